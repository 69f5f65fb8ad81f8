#pragma once

#include <gmock/gmock.h>

#include <concepts>
#include <list>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/widgets/widgets.h"
#include "game/core/event_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"
#include "tests/app_test.h"
#include "tests/running_game.h"
#include "tests/same_day.h"
#include "tools/soaker/detour.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// Every run of a test has the same dice and the same day, and nothing that an earlier test has stored.
struct SameStart {
    SameStart() {
        App::step(0);  // from here on only frames move the wall clock
        SameDay{};
        Options::set("seed", 1);
        Random::seed(1);
        LocalStorage::DeleteAll();
    }
};

// A test with the whole game around it, as a new player on an empty phone has it.
class GameTest : public AppTest, private SameStart, public RunningGame {
protected:
    using Texts = std::vector<std::string>;

    template <class... Args>
    explicit GameTest(Args... args) : RunningGame(args...) {
        Options::set("facebook.answer", "ok");  // its dialogs would stop the game
        Options::set("ads.answer", "none");     // until a test wants videos
        run(ownLife, keepServersInStep());
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        takeDetourIfWanted(*this, fmt::format("{}.{}", test.test_suite_name(), test.name()));
    }
    ~GameTest() override { captureLog(realLog); }

    static GameManager& game() { return GameManager::Instance(); }
    static KProfile& profile() { return *KProfileManager::Instance().Profile(); }
    static void fire(std::string_view event) { EventManager::Instance().TriggerEvent(event); }

    // With the server's record of the player, and with its realm for who wants that too.
    template <class Action>
    void onServer(Action action) {
        server.with([&, id = KProfileManager::Instance().UserId()](Realm& realm) {
            Player& player = *realm.find(id);
            if constexpr (std::invocable<Action, Player&, Realm&>) action(player, realm);
            else action(player);
        });
    }

    std::vector<Json> logins() { return server.requests("login"); }
    [[nodiscard]] bool hearsLogins(std::size_t count) {
        return until([&] { return logins().size() == count; });
    }

    // The text of the notice that shows; empty without one.
    static std::string notice() {
        if (!UIManager::InstanceExists()) return "";
        const auto* shown = UIManager::Instance().object().inChildren<NoticeController>(false);
        if (!shown || shown->IsClosing()) return "";
        return static_cast<Field<Text>*>(Binding::find(*shown, "content", Binding::Kind::Node))->get()->text;
    }
    [[nodiscard]] static bool seesNotice() {
        return until([] { return !notice().empty(); });
    }
    [[nodiscard]] static bool confirmsNotice() {
        return seesNotice() && command("until btnYes 7") && command("wait 0.5") && command("tap btnYes");
    }

    // From now on these events are written into `heard`.
    void listenTo(std::initializer_list<std::string_view> events) {
        for (std::string_view event : events) ears.emplace_back(event, heard);
    }

    Texts heard, log;

private:
    // No frame begins before the servers have answered, so that a busy machine plays like an idle one.
    Flow<> keepServersInStep() {
        for (;;) {
            co_await nextTick();
            server.pass(Clock::frameTime());
            waitForOtherThreads();
        }
    }
    struct Life : Entity {
        ~Life() override = default;
    } ownLife;

    struct Ear : Entity {
        Ear(std::string_view event, Texts& heard) : event(event), heard(heard) {
            EventManager::Instance().AddListener(event, {this, &Ear::hear});
        }
        ~Ear() override = default;
        void hear() { heard.emplace_back(event); }
        std::string_view event;
        Texts& heard;
    };
    std::list<Ear> ears;
    std::function<void(LogLevel, std::string_view)> realLog =
        captureLog([this](LogLevel, std::string_view line) { log.emplace_back(line); });
};

// The same, with the player before their slot machine.
class PlayingTest : public GameTest {
protected:
    using GameTest::GameTest;
    void SetUp() override { ASSERT_TRUE(logsIn()); }
};
