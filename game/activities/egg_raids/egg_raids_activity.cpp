/*
 * Holds the rules and counts of an event whose eggs are traded in groups for rewards. The groups
 * come from the config, while the eggs held and the trades made are read from activityData, and
 * count as 0 until there is a record. The eggs of the last raid are kept apart from that:
 * setChangedValue stores their kind and number, and the entrance reads both when it lets them fly.
 */
#include "game/activities/egg_raids/egg_raids_activity.h"

#include <fmt/format.h>

#include "game/activities/egg_raids/egg_raids_screens.h"
#include "game/activities/entrances/activity_entrance_controller.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/ui/ui_util.h"

// The icon into which the eggs of a raid fly, back at the slot.
class EggRaidsEntranceController : public ActivityEntranceController {
public:
    void setActivity(int id) override;

private:
    Flow<> showActivityAnim() override;
};

void EggRaidsEntranceController::setActivity(int id) {
    ActivityEntranceController::setActivity(id);
    listenToChangedValue();
}

// The cast gives null if there is no event or it is of another type; then nothing flies and only
// the red dot is refreshed. Otherwise the dot waits for the flight.
Flow<> EggRaidsEntranceController::showActivityAnim() {
    if (const auto* event = dynamic_cast<EggRaidsActivity*>(activity()))
        co_await flyIcons(event->getChangedValue(),
                          UIUtil::getItemSprite(ItemType::EasterEgg, true, event->getGetEggGroup()));
    refreshRedDot(true);
}

static const ActivityClass<EggRaidsActivity> eggRaidsClass{ActivityType::EGG_RAIDS};

void EggRaidsActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    readValue(_eggExchange, member(config, "eggExchange"));
    // Groups without a value are dropped here, since getAllRewards uses every entry of the map
    // without a check.
    std::erase_if(_eggExchange, [](const auto& group) { return !group.second; });
}

Ref<ActivityEntranceBase> EggRaidsActivity::createEntrance(bool) {
    return ActivityEntranceController::create<EggRaidsEntranceController>(*this, true);  // it never slides in
}

void EggRaidsActivity::onEntranceClicked() { introduce<EggRaidsInfoController>(*this); }

Ref<Sprite> EggRaidsActivity::getRewardIcon(ItemType type, bool isBig, int itemId) const {
    // For kind 3 the sprite is "egg_raids_egg3", or "egg_raids_egg3_big" for the big one.
    if (type != ItemType::EasterEgg || !isOpen()) return nullptr;
    return getSpriteByName(fmt::format("egg_raids_egg{}{}", itemId, isBig ? "_big" : ""));
}

Items EggRaidsActivity::getAllRewards() const {
    Items all;
    for (const auto& [id, group] : _eggExchange)
        all.insert(all.end(), group->rewards.begin(), group->rewards.end());
    return all;
}

int EggRaidsActivity::getEggCount(int kind) const {
    return activityData ? EggGroup::countIn(activityData->eggDic, kind) : 0;
}

// Each kind keeps its place even when none is held: before the first record this gives
// "0,0,0,0,0,".
std::string EggRaidsActivity::getCurEggs() const {
    std::string counts;
    for (int kind = 1; kind <= kinds; ++kind) counts += fmt::format("{},", getEggCount(kind));
    return counts;
}

Shared<EggGroup> EggRaidsActivity::getGroup(int groupId) const {
    return _eggExchange.contains(groupId) ? _eggExchange.at(groupId) : nullptr;
}

int EggRaidsActivity::getExchangeCount(int groupId) const {
    return activityData ? EggGroup::countIn(activityData->eggExchangeDic, groupId) : 0;
}

int EggRaidsActivity::getLimitCount(int groupId) const {
    return getGroup(groupId) ? getGroup(groupId)->exchangeLimit : 0;
}

// False for an unknown group and before the first record. Otherwise the group decides, from the
// eggs held and the trades already made.
bool EggRaidsActivity::canExchange(int groupId) const {
    const Shared<EggGroup> group = getGroup(groupId);
    return group && activityData && group->canBeTraded(activityData->eggDic, getExchangeCount(groupId));
}

// The kind is set first, so that whoever reacts to changedValue finds the kind that belongs to it.
void EggRaidsActivity::setChangedValue(int kind, int count) {
    _getEggGroup = kind;
    changedValue = count;
}

// Without this the kind would be back at 0 when a new object replaces the old one, and eggs still
// waiting to fly would lose their picture.
void EggRaidsActivity::takeOver(const ActivityBase& old) {
    ActivityBase::takeOver(old);
    if (const auto* raids = dynamic_cast<const EggRaidsActivity*>(&old)) _getEggGroup = raids->_getEggGroup;
}
