// Stars, eggs and the tokens of events fly as icons along a curve.
#include <algorithm>

#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/activities/jigsaw/jigsaw_activity.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/util.h"
#include "game/data/records/activity_type.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/effects/flights.h"
#include "game/hud/effects/landing_places.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

namespace {

Ref<Template> commonIcon(std::string_view name) {
    return ResManager::Instance().LoadScenePrefab("Common", name);
}

// The clamp works on 64 bits before the cast, so a count of five billion with a limit of 12 gives
// 12, and a negative one gives 0.
int countUpTo(const Item& item, int most) {
    return static_cast<int>(std::clamp<int64_t>(item.itemCount, 0, most));
}

// Half the screen at 100 to the unit, and one unit more upwards so that icons leave the view: 640
// by 1136 gives (3.2, 6.68).
Vec3 aboveTopRightCorner() { return {DeviceHelper::Instance().getUIScreenSize() / 200.0f + Vec2(0, 1), 0}; }

// ---- Stars

Flow<> flyStars(Object& layer, Shared<Item> item, Ref<Object> counter) {
    const Ref<Template> prefab = commonIcon("CommonFlyStar");
    if (!item || !prefab || !counter) co_return;

    Tween last;
    for (int i = 0; i < countUpTo(*item, 5); i++) {
        Object& star = prefab->instantiate(&layer, Template::Place::Reset);
        Object* icon = star.find("icon");
        Graphic* picture = icon ? icon->get<Graphic>() : nullptr;
        if (!picture) co_return star.destroy();
        star.moveToBack();  // the next to leave lies on top
        // Delay and duration match those of `starTo`, so a star shrinks just while it flies.
        // Change them together.
        scaleTo(*icon, 0.4f, 0.55).delay(i * 0.15);
        last = Flights::starTo(*picture, i, LandingPlaces::of(*counter), 0.55).onDone([&star] {
            star.destroy();
        });
    }
    // The last star ends last, as all take equally long: of five it leaves at 0.6 and has faded at
    // 1.25.
    co_await last;
}

// ---- The icon that pops up before it leaves

// Ends with the icon's destruction.
Flow<> popUpAndGo(Ref<Object> icon, Flights::PopUp popUp) {
    // An icon without a backdrop gets an empty child in its place, since `popUpAndLeave` needs
    // something to scale.
    Object* backdrop = icon->find("backAlpha");
    co_await Flights::popUpAndLeave(*icon, backdrop ? *backdrop : Object::create("backAlpha", icon.get()),
                                    popUp);
    if (icon) icon->destroy();
}

// As wide as the picture that it replaces.
void showOnIcon(Object& view, const Ref<Sprite>& sprite) {
    Object* icon = view.find("icon");
    SpriteView* picture = icon ? icon->get<SpriteView>() : nullptr;
    if (!picture || !sprite) return;
    // The old width has to be read before the sprite is changed: 120 replaced by 60 doubles the
    // scale.
    if (const Ref<Sprite> old = picture->sprite)
        icon->setScale(icon->scale() * (old->size().x / sprite->size().x));
    picture->setSprite(sprite);
}

Flow<> flyEgg(Object& layer, Shared<Item> item) {
    if (!item) co_return;
    const ActivityBase* event = ActivityManager::Instance().getActivityByType(ActivityType::EGG_RAIDS);
    const Ref<Template> prefab = event ? event->getFlyIconPrefab() : commonIcon("CommonFlyToken");
    if (!prefab) co_return;

    // The hold lives in the flow, so touches stay locked until the egg has gone. It is taken after
    // the checks, and with nothing to show nothing is locked.
    const Hold lock = UIManager::Instance().LockTouches();
    Object& egg = prefab->instantiate(&layer);
    showOnIcon(egg, UIUtil::getItemSprite(item->itemType, true, item->itemId));
    const Flights::PopUp popUp{.path = Flights::bendSideways(Vec3(0), aboveTopRightCorner())};
    co_await popUpAndGo(egg, popUp);
}

// ---- The trail of icons

Flow<> flyTrail(Object& layer, int count, Ref<Template> prefab, Vec3 start, std::vector<Vec3> path,
                EffectManager::Dress dress) {
    if (!prefab) co_return;
    constexpr double pace = 0.7;
    // The leader counts as one of these, so 5 means four followers. It flies even for 0.
    const int icons = std::clamp(count, 0, 12);
    const double spacing = icons > 4 ? 0.05 : 0.15;

    // The leader stays until its followers are off: with 12 icons it waits 0.05 * 12 * 0.7 = 0.42
    // seconds, and the last follower leaves after 0.35.
    Flights::PopUp leader{.path = path, .stay = spacing * icons, .pace = pace};
    // Runs later, when the leader has grown, and so holds copies of all but the layer. The prefab
    // may be gone by then, hence the test in the loop.
    leader.onPoppedUp = [=, &layer] {
        for (int i = 0; prefab && i < icons - 1; i++) {
            Object& follower = prefab->instantiate(&layer);
            if (dress) dress(follower, false);
            follower.setScale({0.3f, 0.3f, 1});
            follower.setWorldPosition(start);
            follower.moveToBack();
            Sequence(follower)
                .wait(spacing * i * pace)
                .append(pathTo(follower, path, 0.5 * pace).ease(Ease::InQuart))
                .call([&follower] { follower.destroy(); });
        }
    };
    Object& first = prefab->instantiate(&layer);
    if (dress) dress(first, true);
    first.setWorldPosition(start);
    // The leader's end stands for the whole trail. Counted from its pop-up, with 12 icons the last
    // follower lands at 0.7 seconds, the leader at about 0.95.
    co_await popUpAndGo(first, leader);
}

// ---- Tokens

struct TokenKind {
    ItemType type;
    // Not used for jigsaw tokens, whose event is found by the item's id.
    int activityType;
    std::string_view fallback;  // its icon while the event is closed
};
constexpr TokenKind tokenKinds[] = {
    {ItemType::TrailWheelToken, ActivityType::WEST_RUSH, "CommonFlyToken3"},
    {ItemType::Token, ActivityType::TOKEN_WHEEL, "CommonFlyToken"},
    {ItemType::Token2, ActivityType::TARGET_SHOOTING, "CommonFlyToken2"},
    {ItemType::JIGSAW_TOKEN, ActivityType::Jigsaw, "CommonFlyJigsawToken"},
    {ItemType::Treasure_Token, ActivityType::Treasure_Hunt, "CommonFlyTreasureToken"},
};

// Null means closed, and leads to the fallback icon and the corner. A jigsaw may be found and yet
// not be open, so that is asked as well.
const ActivityBase* openEventOf(const TokenKind& kind, const Item& item) {
    if (kind.type != ItemType::JIGSAW_TOKEN)
        return ActivityManager::Instance().getActivityByType(kind.activityType);
    const JigsawActivity* jigsaw = JigsawActivity::getJigsawActivityByToken(item.itemId);
    return jigsaw && jigsaw->isOpen() ? jigsaw : nullptr;
}

Ref<Template> tokenIcon(const TokenKind& kind, const ActivityBase* event) {
    if (!event) return commonIcon(kind.fallback);
    Ref<Template> own;
    if (kind.type == ItemType::Treasure_Token)
        own = ResManager::Instance().LoadActivityPrefab(event->getActivityName(), "flyActivityIcon2");
    // Treasure tokens prefer an icon of their own; the event's general one serves when it isn't
    // there.
    return own ? own : event->getFlyIconPrefab();
}

std::vector<Vec3> tokenPath(const TokenKind& kind, const ActivityBase* event,
                            const Ref<Object>& tokenCustomNode) {
    const Vec3 start(0);
    // Targets in order: the node set by a screen, which only this token uses here; half a unit
    // below the event's entrance; the corner above the screen.
    if (event && kind.type == ItemType::TrailWheelToken && tokenCustomNode)
        return Util::getAverageBezierPath(start, LandingPlaces::of(*tokenCustomNode), true);
    if (const auto entrance = event ? LandingPlaces::entrance(event->getActivityId()) : std::nullopt)
        return Util::getAverageBezierPath(start, *entrance - Vec3(0, 0.5f, 0), true);
    return Util::getAverageBezierPath(start, aboveTopRightCorner(), false);
}

Flow<> revealJigsawPieces(int tokenId) {
    co_await seconds(0.2);
    JigsawActivity* jigsaw = JigsawActivity::getJigsawActivityByToken(tokenId);
    if (!jigsaw) co_return;  // it has ended during the flight
    // The main UI reaches this finish through its callback, and until then the flow, and with it
    // the whole token effect, doesn't end.
    const Finish closed;
    jigsaw->showMainUI(closed.callback(), JigsawActivity::RevealNewPieces);
    co_await closed;
}

void announceTreasureTokens(const Item& item, int activityId, const std::string& reason) {
    ItemChangeEventParam change;
    change.ItemType = item.itemType;
    EventManager::Instance().TriggerEvent(EventKeys::ItemChanged, change);
    LogManager::Instance().logTreasureHuntKey(activityId, static_cast<int>(item.itemCount), reason);
}

Flow<> flyTokens(EffectManager& effects, Shared<Item> item, std::string reason) {
    if (!item) co_return;
    const TokenKind* kind = std::ranges::find(tokenKinds, item->itemType, &TokenKind::type);
    if (kind == std::end(tokenKinds)) co_return;

    const ActivityBase* event = openEventOf(*kind, *item);
    // What is needed after the flight is noted now, because the event may end while the tokens
    // fly; the pointer isn't used after that.
    const bool isOpen = event != nullptr;
    const int activityId = isOpen ? event->getActivityId() : 0;
    const Finish landed = effects._tokenFlyAnim(countUpTo(*item, 12), tokenIcon(*kind, event), Vec3(0),
                                                tokenPath(*kind, event, effects.tokenCustomNode));
    co_await landed;
    // Only after the landing, so that whoever listens for the change hears of it as the tokens
    // arrive.
    if (kind->type == ItemType::Treasure_Token) announceTreasureTokens(*item, activityId, reason);
    if (kind->type == ItemType::JIGSAW_TOKEN && isOpen) co_await revealJigsawPieces(item->itemId);
}

}  // namespace

Finish EffectManager::PlayFlyStarEffect(const Shared<Item>& item, Object* customTransform) {
    return play(flyStars(object(), item, customTransform ? customTransform : LandingPlaces::stars()));
}

Finish EffectManager::showEggGetAnim(const Shared<Item>& item) { return play(flyEgg(object(), item)); }

// The reason is copied, since the flow may go on after the caller's text is gone.
Finish EffectManager::showTokenEffect(const Shared<Item>& item, std::string_view reason) {
    return play(flyTokens(*this, item, std::string(reason)));
}

Finish EffectManager::_tokenFlyAnim(int count, const Ref<Template>& animPrefab, Vec3 startPos,
                                    const std::vector<Vec3>& paths, Dress dress) {
    return play(flyTrail(object(), count, animPrefab, startPos, paths, std::move(dress)));
}
