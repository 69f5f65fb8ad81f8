/*
 * Checks how long a singleton lives: from its first use until Release or, for the persistent kind,
 * until its object is destroyed. Release puts the instance out of reach at once but frees it a
 * little later, so code running inside it can finish. Instances are static and would outlive a
 * test, which is why the fixture releases the plain one at the end.
 */
#include "game/core/singleton.h"

#include "engine/motion/flow.h"
#include "engine/world/timer.h"
#include "tests/app_test.h"

namespace {

struct CounterManager : Singleton<CounterManager> {
    int count = 0;

    int releaseAndCount() {
        // The instance is let go before its own field is touched, which works only because freeing
        // waits.
        Release();
        return ++count;
    }
};

struct SoundKeeper : SingletonPersistent<SoundKeeper> {
    int volume = 0;
    void stopItself() {
        DestroySelf();
        volume = -1;
    }
};

class Singletons : public AppTest {
protected:
    ~Singletons() override { CounterManager::Release(); }
};

TEST_F(Singletons, APlainOneLivesFromItsFirstUseToItsRelease) {
    EXPECT_FALSE(CounterManager::InstanceExists());
    CounterManager::Release();
    CounterManager::Instance().count = 5;
    EXPECT_EQ(CounterManager::Instance().count, 5);

    CounterManager::Release();
    EXPECT_FALSE(CounterManager::InstanceExists());
    EXPECT_EQ(CounterManager::Instance().count, 0);
}

TEST_F(Singletons, AReleasedOneCanFinishWhatItIsDoing) {
    CounterManager& manager = CounterManager::Instance();
    Ref<CounterManager> held = manager;
    bool rang = false;
    // The timer belongs to the manager and would ring within the second played below, so the
    // release has to cancel it.
    after(manager, 0.1, [&] { rang = true; });

    EXPECT_EQ(manager.releaseAndCount(), 1);
    EXPECT_FALSE(held);
    EXPECT_EQ(manager.count, 1);  // still there for whoever is talking to it

    play(1);
    EXPECT_FALSE(rang);
}

TEST_F(Singletons, APersistentOneIsFoundOrMade) {
    EXPECT_FALSE(SoundKeeper::InstanceExists());
    auto& placed = Object::create("Speaker").add<SoundKeeper>();
    EXPECT_EQ(&SoundKeeper::Instance(), &placed);

    Object& second = Object::create("Second");
    Ref<Object> secondAlive = second;
    // A second keeper gives way to the first and takes its whole object with it.
    second.add<SoundKeeper>();
    EXPECT_FALSE(secondAlive);
    EXPECT_EQ(&SoundKeeper::Instance(), &placed);

    SoundKeeper::Instance().stopItself();
    EXPECT_FALSE(SoundKeeper::InstanceExists());
    EXPECT_EQ(SoundKeeper::Instance().object().name(), "SoundKeeper");

    SoundKeeper::Instance().object().destroy();  // by other means
    EXPECT_FALSE(SoundKeeper::InstanceExists());
    EXPECT_EQ(SoundKeeper::Instance().volume, 0);
}

TEST_F(Singletons, TheFlowsOfAReleasedOneEndBeforeItIsFreed) {
    static std::string order;
    struct Farewell {
        const char* word;
        ~Farewell() { order += word; }
    };
    struct Busy : Singleton<Busy> {
        Farewell own{"manager"};
        Flow<> work() {
            Farewell local{"flow "};
            // Nine seconds outlast the 0.1 played, so only the release can end this flow and
            // destroy its local.
            co_await seconds(9);
        }
    };
    run(Busy::Instance(), Busy::Instance().work());
    Busy::Release();
    play(0.1);
    EXPECT_EQ(order, "flow manager");
}

}  // namespace
