// The top bar's two columns of icons: packs at the left edge, events at the right.

#include <algorithm>
#include <set>

#include "engine/world/timer.h"
#include "game/activities/activity_manager.h"
#include "game/activities/entrances/activity_storage_controller.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_type.h"
#include "game/hud/top_ui_controller.h"
#include "game/store/first_charge/first_charge_controller.h"
#include "game/store/packs/pack_entrances.h"
#include "game/store/store_manager.h"

namespace {

// Where the six groups of the bar go when they leave the screen.
constexpr Vec2 hiddenEdgeOffsets[] = {{0, 280}, {0, 250}, {-220, 0}, {220, 0}, {-220, 0}, {220, 0}};
constexpr double edgeSeconds = 0.35;
// Larger than any index a column reaches, so it asks for the place after the icons already there.
constexpr int lastInColumn = INT32_MAX;
constexpr float iconGap = 10;

// Compares the numbers of the types, both ends included: a type numbered between these two counts
// as small too.
bool isSmallEvent(int type) {
    return type >= ActivityType::GOLDEN_TRADE && type <= ActivityType::LUCKY_BUBBLE;
}

// The parent comes first, because the index counts among the children of the new parent. Scale
// goes back to 1 since shrinking is done on the column as a whole, by fitColumn.
void putInto(Object& column, Object& icon, int index) {
    icon.setParent(&column);
    icon.setSiblingIndex(index);
    icon.setScale(1);
}

// Puts the icon right below `top`, and gives the top of the next.
float stackBelow(float top, Object& icon) {
    // Subtracting the rect's upper edge puts that edge at `top`, wherever the pivot is. With top
    // -110 and an icon 100 high whose rect reaches up to 50, the position is -160 and the next top
    // is -110 - 100 - 10 = -220.
    icon.setPosition({0, top - icon.rect().max.y, 0});
    return std::trunc(top - icon.size().y - iconGap);
}

// A column stays clear of the reels. One that would reach the pet or the entrances below it shrinks further.
void fitColumn(Object& column, float length) {
    // An upper limit: a short column isn't enlarged beyond it.
    constexpr float besideReels = 0.82f;
    const float taller =
        std::max(DeviceHelper::Instance().getUIScreenSize().y - Constants::DesignHeight, 0.0f);
    // Half of what the screen has beyond the design height goes to the column. With a column 600
    // high on a screen 100 taller, the room is 650: a length of 1000 gives scale 0.65, while a
    // length of 500 would give 1.3 and stays at 0.82.
    const float room = column.size().y + taller / 2;
    // An empty column arrives with a length of -10, so the length is raised to 1 before dividing.
    column.setScale(std::min(besideReels, room / std::max(length, 1.0f)));
}

// On each icon of the left column, whose icons come and go by themselves: the others make room or close up.
class PackColumnIcon : public Component {
public:
    void shown() override { restackSoon(); }
    void hidden() override { restackSoon(); }

    void restackSoon() {
        // The timer is given to the column and not to the icon, which may be on its way out.
        // Several icons changing together ask several times; that does no harm, as restack
        // computes the positions from scratch.
        if (Object* column = object().parent()) after(*column, 0, [column] { restack(*column); });
    }

    static void restack(Object& column) {
        float top = 0;
        // Hidden or dying icons take no room, though they are still children of the column.
        for (Object* icon : column.children())
            if (icon->isAlive() && icon->isActive()) top = stackBelow(top, *icon);
        // `top` has a gap below the last icon, which isn't part of the length: two icons of 100
        // end at -220, and the length is 210.
        fitColumn(column, -top - iconGap);
    }
};

void putIntoPacks(Object& column, Object& icon, int index) {
    putInto(column, icon, index);
    // Asked for here as well, so that an icon which already has the component is stacked after its
    // move.
    icon.getOrAdd<PackColumnIcon>().restackSoon();
}

void closeIcon(std::map<std::string, Ref<UIBase>>& icons, const std::string& key) {
    // The entry leaves the map before Close runs, so code that Close sets off no longer finds it
    // there, while the extracted node still holds the reference. A missing key or an empty
    // reference closes nothing.
    if (const auto entry = icons.extract(key); entry && entry.mapped()) entry.mapped()->Close();
}

}  // namespace

// Both scales depend on the screen's height, so a change of the screen has to redo both columns
// even if no icon came or went.
void TopUIController::stackColumns() {
    updateActivityIconPos();
    PackColumnIcon::restack(*rechargeNode);
}

void TopUIController::createPackIcon() {
    StoreManager& store = StoreManager::Instance();
    // When no icon could be made, nothing is stored, and the next call of createPackIcon tries
    // again.
    const auto keep = [this](const std::string& key, const Ref<UIBase>& icon, int index) {
        if (!icon) return;
        putIntoPacks(*rechargeNode, icon->object(), index);
        rechargeIconDic[key] = icon;
    };

    // Looking up with [] leaves an empty reference under a new key. That counts as "no icon" here
    // and in closeIcon.
    if (!rechargeIconDic["firstCharge"])
        keep("firstCharge", FirstChargeEntranceController::createActivityIcon(), 0);

    store.openWindowIfDue();
    if (!store.IsAchievementPackAvailable()) closeIcon(rechargeIconDic, "achievementPack");
    else if (!rechargeIconDic["achievementPack"])
        keep("achievementPack", AchievementPackEntranceController::CreateEntranceIcon(), 2);

    // Without a product the icon goes. With one, an icon that is already there stays, and a new
    // one is made only when there is none.
    const auto product = store.getTriggerProduct(false);
    if (!product) removeTriggerPack();
    else if (!rechargeIconDic["triggerPack"])
        keep("triggerPack", TriggerPackEntranceController::createPackIcon(product), lastInColumn);
}

void TopUIController::removeTriggerPack() { closeIcon(rechargeIconDic, "triggerPack"); }

void TopUIController::createActivityIcon(bool fromLogin) {
    for (const auto& [id, activity] : ActivityManager::Instance().getActivityMap()) {
        // Events that have an entrance are passed over, which allows this to run at login and
        // again for each new event without doubling icons.
        if (!activity->reachIsland() || hasActivityEntrance(id)) continue;
        if (const auto entrance = ActivityEntranceBase::createFor(*activity, fromLogin))
            addEntrance(*activity, *entrance);
    }
    updateActivityIconPos();
}

void TopUIController::onCreateNewActivity() { createActivityIcon(false); }

// The icon of an event whose content has come takes the place of the one that said "loading".
void TopUIController::onJoinActivity(const joinActivityParam& joined) {
    for (int id : joined.activityIdList) {
        ActivityBase* activity = ActivityManager::Instance().getActivity(id);
        if (!activity || !hasActivityEntrance(id)) continue;
        // A copy of the reference, not a reference into the map: addEntrance overwrites the map's
        // entry, and the old icon must still be reachable to be closed.
        const Ref<ActivityEntranceBase> placeholder = activityIconDic[id];
        if (!placeholder->isLoadingPlaceholder() || !activity->isResExist()) continue;
        // If no entrance comes of it, the placeholder stays. Otherwise the new one is entered
        // before the old one closes, so the event has an entry throughout.
        if (const auto entrance = activity->createEntrance(false)) {
            addEntrance(*activity, *entrance);
            placeholder->Close();
        }
    }
    updateActivityIconPos();
}

// Icons on the left restack by themselves through PackColumnIcon. Those on the right don't, so
// callers finish with updateActivityIconPos.
void TopUIController::addEntrance(const ActivityBase& activity, ActivityEntranceBase& entrance) {
    const int type = activity.getActivityType();
    // The places are shared with createPackIcon, which asks for 0 for the first charge and 2 for
    // the achievement pack. A change here has to fit those.
    const int leftPlace = type == ActivityType::BATTLE_PASS     ? 1
                          : type == ActivityType::SPECIAL_OFFER ? 2
                                                                : lastInColumn;
    if (activity.inRight()) putInto(*activityNode, entrance.object(), 0);  // below the drawer's strip
    else putIntoPacks(*rechargeNode, entrance.object(), leftPlace);
    activityIconDic[activity.getActivityId()] = entrance;
}

// Collects the visible entrances of the right column, moves the small ones into the drawer if
// there are too many, then sorts and stacks the rest. It starts afresh on each call, so it may be
// called after any change.
void TopUIController::updateActivityIconPos() {
    std::vector<int> column, small;
    std::set<int> smallTypes;
    for (const auto& [id, entrance] : activityIconDic) {
        const ActivityBase* activity = ActivityManager::Instance().getActivity(id);
        if (!activity || !activity->inRight() || !entrance || !entrance->object().isActive()) continue;
        column.push_back(id);
        if (!isSmallEvent(entrance->getActivityType())) continue;
        small.push_back(id);
        smallTypes.insert(entrance->getActivityType());
    }

    const std::size_t room = DeviceHelper::Instance().isLongScreen() ? 8 : 6;
    auto& drawer = activityStorage->getOrAdd<ActivityStorageController>();
    // The drawer needs small events of at least two types. With room for 6 and 7 icons, 3 of them
    // small and of two types, 4 stay in the column; were the 3 of one type, all 7 would stay and
    // the column would shrink instead.
    if (column.size() > room && smallTypes.size() > 1) {
        std::erase_if(column, [&](int id) { return std::ranges::count(small, id) > 0; });
        drawer.storageActivity(activityIconDic, small);
    } else {
        drawer.hide();
    }

    sortEntrances(column);
    float top = 0;
    for (int place = 0; int id : column) {
        Object& icon = activityIconDic[id]->object();
        // The index follows the sorted order, replacing the 0 that addEntrance gave.
        putInto(*activityNode, icon, place++);  // whatever order they came in
        top = stackBelow(top, icon);
    }
    // `top` is now just below the last icon, so the drawer follows the column however many icons
    // it has.
    activityStorage->setPosition({0, top, 0});
    // Asked after the drawer was filled or hidden above. Its height counts from `top`: with top
    // -220 and a drawer of 80 the length is 300; without the drawer it is 210, the last gap taken
    // off.
    fitColumn(*activityNode, activityStorage->isActive() ? activityStorage->size().y - top : -top - iconGap);
}

void TopUIController::hideActivityStorage() {
    activityStorage->getOrAdd<ActivityStorageController>().shrink();
}

bool TopUIController::hasActivityEntrance(int activityId) const {
    // Uses find, which adds no entry as [] would; an entry with an empty reference counts as no
    // entrance.
    const auto entry = activityIconDic.find(activityId);
    return entry != activityIconDic.end() && entry->second;
}

bool TopUIController::hasRoutineActivity(int activityType) const {
    return std::ranges::any_of(activityIconDic, [&](const auto& entry) {
        const auto& [id, entrance] = entry;
        const ActivityBase* activity = ActivityManager::Instance().getActivity(id);
        return entrance && entrance->getActivityType() == activityType && entrance->object().isActive() &&
               activity && !activity->isItemToActivity();
    });
}

Vec3 TopUIController::getActivityEntrancePos(int activityId) const {
    const Object& place =
        hasActivityEntrance(activityId) ? activityIconDic.at(activityId)->object() : *activityNode;
    // The centre of the rect and not the object's position, which depends on the pivot.
    return place.toWorld({place.rect().centre(), 0});
}

// Has to run before the first showEdgeNode, while the groups still have their laid-out offsets:
// later these would include a slide.
void TopUIController::initEdges() {
    for (std::size_t i = 0; i < edgeIconOriginOffset.size(); ++i)
        edgeIconOriginOffset[i] = Vec3(EdgeNodeList[i].layout().offset, 0);
}

void TopUIController::showEdgeNode(bool show, bool anim) {
    for (std::size_t i = 0; i < edgeIconOriginOffset.size(); ++i) {
        Object& group = EdgeNodeList[i];
        // Taking the current offset from the current position leaves the anchor, even in the
        // middle of a slide. At y 360 with offset -40 the anchor is 400; a group whose own offset
        // is -40 and whose hidden offset is 280 then goes to 640.
        const Vec3 anchor =
            group.position() - Vec3(group.layout().offset, 0);  // moves with the screen's shape
        const Vec3 place = anchor + edgeIconOriginOffset[i] + Vec3(show ? Vec2(0) : hiddenEdgeOffsets[i], 0);
        // A slide still running would go on writing the position against the new one.
        killTweens(group);
        if (anim) moveTo(group, place, edgeSeconds);
        else group.setPosition(place);
    }
}
