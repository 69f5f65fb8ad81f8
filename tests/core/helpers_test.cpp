/*
 * Tries out the small helpers of the game's core: the cache, reward merging, named routines, the
 * object pool, delays, animation callbacks, transforms and a label's moving dots. The plain ones
 * are tested on values alone. The others run inside the app fixture, where play() moves time on,
 * and the checks compare what has happened before and after a given moment.
 */
#include <gmock/gmock.h>

#include "engine/widgets/animator.h"
#include "engine/widgets/clips.h"
#include "engine/widgets/widgets.h"
#include "game/core/delay.h"
#include "game/core/extension_methods.h"
#include "game/core/game_util.h"
#include "game/core/lru_cache.h"
#include "game/core/object_pool.h"
#include "game/core/routine_provider.h"
#include "game/core/skeleton_anim_helper.h"
#include "game/core/util.h"
#include "tests/app_test.h"

namespace {

using testing::ElementsAre;
using Helpers = AppTest;

Shared<Item> item(ItemType type, int64_t count, int32_t id = 0) {
    return std::make_shared<Item>(type, count, id);
}

TEST(LRUCache, ForgetsWhatWasNotUsedForLongest) {
    LRUCache<std::string, int> cache(2);
    int value = 0;
    cache.Set("a", 1);
    cache.Set("b", 2);
    // Reading "a" makes it the newest, so with room for two the arrival of "c" pushes out "b".
    // Keys come newest first.
    EXPECT_TRUE(cache.TryGet("a", value) && value == 1);
    cache.Set("c", 3);
    EXPECT_THAT(cache.Keys(), ElementsAre("c", "a"));
    EXPECT_FALSE(cache.TryGet("b", value));

    // Setting a known key renews it as well, so shrinking to one entry keeps "a" with 4 and drops
    // "c". A capacity of 0 is ignored here, and becomes 50 in the constructor.
    cache.Set("a", 4);
    cache.SetCapacity(0);
    EXPECT_EQ(cache.Count(), 2);
    cache.SetCapacity(1);
    EXPECT_THAT(cache.Values(), ElementsAre(4));
    EXPECT_EQ((LRUCache<int, int>(0).Capacity()), 50);
}

TEST(GameUtil, EqualRewardsBecomeOne) {
    List<Shared<Item>> origin{item(ItemType::Coin, 100), item(ItemType::Shield, 1)};
    // Coins add up to 100 + 50 + 5 = 155. Tokens join only when their ids match, giving 2 for id 1
    // and 1 for id 2. Shields stay apart, and the card and the null entry are left out.
    auto merged =
        GameUtil::mergeItems(origin, {item(ItemType::Coin, 50), item(ItemType::Gem, 3),
                                      item(ItemType::Card, 1), nullptr, item(ItemType::Coin, 5),
                                      item(ItemType::JIGSAW_TOKEN, 1, 1), item(ItemType::JIGSAW_TOKEN, 1, 2),
                                      item(ItemType::JIGSAW_TOKEN, 1, 1), item(ItemType::Shield, 1)});
    std::vector<std::string> shown;
    for (const auto& i : merged) shown.push_back(i->toString());
    EXPECT_THAT(shown, ElementsAre("[Coin,155,0]", "[Shield,1,0]", "[Gem,3,0]", "[JIGSAW_TOKEN,2,1]",
                                   "[JIGSAW_TOKEN,1,2]", "[Shield,1,0]"));
    // Merging adds to the shared item itself, so the caller's own list changes too.
    EXPECT_EQ(origin[0]->itemCount, 155);

    merged.push_back(item(ItemType::Box, 1));
    EXPECT_EQ(GameUtil::sortItems(merged).front()->itemType, ItemType::Box);
    EXPECT_NEAR(GameUtil::getDiffPercentTime(1, 0), 38 / 60.0, 1e-5);
}

TEST_F(Helpers, ARoutineTakesThePlaceOfTheOneWithItsName) {
    std::vector<int> done;
    // The captures live in this function object and not in the coroutine, so it must outlast every
    // routine it has started. The number is a parameter and is copied into the coroutine.
    const auto work = [&](int number) -> Flow<> {
        co_await seconds(1);
        done.push_back(number);
    };
    RoutineProvider::StartRoutine("download", work(1));
    // Starting a second "download" ends the first before its second is over. After two seconds
    // only 2 is noted, since 3 was stopped by name.
    RoutineProvider::StartRoutine("download", work(2));
    RoutineProvider::StartRoutine("other", work(3));
    RoutineProvider::StopRoutine("other");
    play(2);
    EXPECT_THAT(done, ElementsAre(2));

    RoutineProvider::StartRoutine("download", work(4));
    RoutineProvider::DestroySelf();
    play(2);
    EXPECT_THAT(done, ElementsAre(2));
}

TEST_F(Helpers, APoolOwnsWhatItHandsOut) {
    const auto view = Template::parse("Coin", R"(<Node name="Coin"/>)");
    ObjectPool& pool = ObjectPool::Create(*view, 3);
    Ref<Object> first = pool.Obtain(), second = pool.Obtain();
    EXPECT_EQ(first->parent()->name(), "ObjectPool");
    pool.Recycle(*first);
    // The reference empties on recycling. Release also ends the second object, although it was
    // never given back.
    EXPECT_FALSE(first);
    pool.Release();
    EXPECT_FALSE(second);
}

TEST_F(Helpers, ADelayedObjectAppearsAMomentLater) {
    Object& sign = Object::create("Sign");
    sign.add<Delay>().delayTime = 0.5f;
    play(0.3);
    EXPECT_FALSE(sign.isShown());
    play(0.4);
    EXPECT_TRUE(sign.isShown());
}

TEST_F(Helpers, ACharacterTellsOnceThatItsAnimationIsThrough) {
    Clips::add("parrot", R"(<Clips><Clip name="idle" seconds="0.5"/><Clip name="fly" seconds="1"/></Clips>)");
    Object& parrot = Object::create("Parrot");
    Skeleton& view = parrot.add<Skeleton>();
    view.load("parrot");
    std::string heard;

    // The clip lasts one second and nothing is heard after 0.4. By 2.4 seconds the callback has
    // still come only once.
    SkeletonAnimHelper::playAnim(
        &view, 0, "fly", true, [&] { heard += "round "; }, 2);
    play(0.4);
    EXPECT_EQ(heard, "");
    play(2);
    EXPECT_EQ(std::exchange(heard, ""), "round ");

    // A clip that doesn't exist still calls back, so a chain of animations goes on instead of
    // hanging.
    SkeletonAnimHelper::playAnim(parrot, "idle", [&] {
        SkeletonAnimHelper::playAnim(parrot, "unknown", [&] { heard += "went on "; });
    });
    play(1);
    EXPECT_EQ(std::exchange(heard, ""), "went on ");

    // Without a view the callback is dropped, and stopping an animation drops its callback too.
    SkeletonAnimHelper::playAnim(nullptr, "fly", [&] { heard += "nobody "; });
    SkeletonAnimHelper::playAnim(parrot, "fly", [&] { heard += "stopped "; });
    SkeletonAnimHelper::stopAnim(parrot, 0, 0);
    play(2);
    EXPECT_EQ(heard, "");
}

TEST_F(Helpers, OnePartOfAPlaceChangesAlone) {
    using namespace EngineExtensionMethods;
    Object& parent = Object::create("Parent");
    Object& child = Object::create("Child", &parent);
    parent.setPosition({10, 20, 5});
    setRotationZ(parent, 30);
    SetPositionZ(child, 7);
    // The child sits at its parent's origin, so it shares x and y. Only its z is replaced,
    // measured in the world.
    EXPECT_EQ(child.worldPosition(), Vec3(10, 20, 7));
    // The angle is set in the world as well: 90 less the parent's 30 leaves 60 for the child
    // itself.
    setRotationZ(child, 90);
    EXPECT_EQ(child.angles().z, 60);
    removeAllChildren(parent);
    play(0.1);
    EXPECT_TRUE(parent.children().empty());
}

TEST_F(Helpers, ALabelShowsThatSomethingIsComing) {
    Text& label = Object::create("Label").add<Text>();
    Tween dots = Util::labelLoadingAnim(&label, "Loading", 0.5f);
    std::vector<std::string> shown;
    for (int i = 0; i < 5; ++i) {
        shown.push_back(label.text);
        play(0.5);
    }
    // The blank stage is seen only at the start; after three dots comes one. Spaces fill the text
    // up to the same number of characters each time.
    EXPECT_THAT(shown, ElementsAre("Loading   ", "Loading.  ", "Loading.. ", "Loading...", "Loading.  "));
    dots.kill();
    EXPECT_FALSE(Util::labelLoadingAnim(nullptr, "", 1).isRunning());
}

}  // namespace
