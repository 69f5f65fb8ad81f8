/*
 * Draws the calendar days, the milestone bar and the bar's tip. The track keeps the milestones
 * sorted by day together with the counted and claimed days, and its other methods work from that
 * state, so show has to come first. After a claim, setDays changes the numbers without redrawing,
 * fillUp moves the bar to them, dueMilestone names the box to give, and tickOff removes it. Box
 * indexes follow the ascending order of the milestones' days.
 */
#include "game/flow/daily_bonus/daily_bonus_views.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/content/atlas_loader.h"
#include "game/hud/effects/burst.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(DailyBonusItemController);
REGISTER_COMPONENT(DailyBonusTrack);
REGISTER_COMPONENT(DailyBonusTipController);

void DailyBonusItemController::setData(const Items& items, int index, int day, bool todayClaimed) {
    constexpr int wideDay = 7;
    dayLabel->setText(LocaleManager::LFormat(EnumTextKey::common_day, index));
    dayLabel->setColor(index == day ? Color::parse("#014B00") : Color::parse("#7D4D1C"));
    today->setActive(index == day);
    otherDay->setActive(index != day);
    // The shadow marks days that are over: those before today, and today itself once it is
    // claimed.
    shadowSprite->setActive(index < day || (index == day && todayClaimed));
    rewardLayer->destroyChildren();
    for (const auto& item : items) RewardItemController::createRewardItem(*rewardLayer, item);
    // Several rewards are shrunk to fit side by side, except on day 7, whose cell keeps its scale.
    if (index != wideDay && items.size() > 1) rewardLayer->setScale(Vec3(0.8f, 0.8f, 1));
}

void DailyBonusTrack::show(Milestones milestones, int days, int claimedDay) {
    accumulativeBonusDic = std::move(milestones);
    // Days below 1 go first, so that the last day, which getPercent and showBox divide by, is
    // above zero.
    std::erase_if(accumulativeBonusDic, [](const auto& milestone) { return milestone.first < 1; });
    // This must precede the loop below, as showBox reads accumulativeClaimed to choose between
    // open and closed boxes.
    setDays(days, claimedDay);
    object().setActive(!accumulativeBonusDic.empty());
    accumulativeProgress->setFill(getPercent(accumulativeBonusDic, days));
    for (std::size_t index = 0; const auto& [day, items] : accumulativeBonusDic)
        if (index < mostBoxes) showBox(index++, day, items);
}

// The last milestone's random box may bring a picture of its own.
static Ref<Sprite> ownBoxSprite(const Items& items, bool open) {
    constexpr int boxWithoutPicture = 10001;
    if (items.empty() || !items[0] || items[0]->itemType != ItemType::Box) return nullptr;
    const int boxId = items[0]->itemId;
    const Ref<Atlas> atlas =
        boxId == boxWithoutPicture ? nullptr : AtlasLoader::Instance().getRandomBoxAtlas(boxId);
    // A null result, for want of an atlas or of a suitable first item, makes showBox fall back on
    // the common picture.
    return atlas ? atlas->sprite(fmt::format("box_{}_small_{}", boxId, open ? "open" : "close")) : nullptr;
}

void DailyBonusTrack::showBox(std::size_t index, int day, const Items& items) {
    const bool claimed = accumulativeClaimed >= day;
    dayLabelList[index].setText(std::to_string(day));
    dayLabelList[index].object().setActive(!claimed);
    getImgList[index].object().setActive(claimed);

    Ref<Sprite> sprite = index == mostBoxes - 1 ? ownBoxSprite(items, claimed) : nullptr;
    if (!sprite && bonusAtlas.get())
        sprite =
            bonusAtlas.get()->sprite(fmt::format("dailybonus_box{}{}", index + 1, claimed ? "_open" : ""));
    boxImgList[index].setSprite(sprite);
    boxImgList[index].setNativeSize();

    // A box stands at its day's share of the last milestone, measured from the bar's centre. With
    // a last day of 28, day 7 has share 0.25 and stands a quarter of the width left of the centre;
    // day 14 stands at 0.
    const float share = static_cast<float>(day) / static_cast<float>(accumulativeBonusDic.rbegin()->first);
    for (Object* node : {&boxList[index], &dayList[index]}) {
        node->setActive(true);
        node->setPosition({(share - 0.5f) * object().size().x, node->position().y, 0});
    }
}

void DailyBonusTrack::explainBox(std::size_t index) const {
    if (index >= accumulativeBonusDic.size()) return;
    const auto& [day, items] = *std::next(accumulativeBonusDic.begin(), static_cast<int>(index));
    // Only a box still to be claimed explains itself; a claimed one ignores the tap.
    if (day > accumulativeClaimed)
        RewardTipController::createAndPopup(items, boxImgList[index].object().worldPosition(), 0.5f);
}

void DailyBonusTrack::setDays(int days, int claimedDay) {
    accumulativeDayCount = days;
    accumulativeClaimed = claimedDay;
}

Tween DailyBonusTrack::fillUp() {
    return fillTo(*accumulativeProgress, getPercent(accumulativeBonusDic, accumulativeDayCount), 0.2);
}

// Looks only at the first milestone after the claimed day. With milestones 7 and 14 and day 7
// claimed, 13 days give nothing and 14 days give 14. For a further one, setDays must first move
// the claimed day on.
std::optional<int> DailyBonusTrack::dueMilestone() const {
    const auto next = accumulativeBonusDic.upper_bound(accumulativeClaimed);
    if (next == accumulativeBonusDic.end() || next->first > accumulativeDayCount) return std::nullopt;
    return next->first;
}

std::size_t DailyBonusTrack::indexOf(int day) const {
    const auto index = std::distance(accumulativeBonusDic.begin(), accumulativeBonusDic.find(day));
    // A fifth milestone is at distance 4 and is cut to 3, so it uses the fourth box.
    return std::min(static_cast<std::size_t>(index), mostBoxes - 1);
}

Flow<> DailyBonusTrack::tickOff(std::size_t index, Object& effectNode) {
    playBurst("daily_bonus_frame", effectNode, dayList[index].worldPosition());
    getImgList[index].object().setActive(true);
    getImgList[index].setAlpha(0);
    fadeTo(getImgList[index], 1, 0.4);
    fadeTo(dayLabelList[index], 0, 0.4);
    // The two fades run side by side for 0.4 seconds, and the finished mark stays for another 0.5
    // before the box goes.
    co_await seconds(0.4 + 0.5);
    boxList[index].setActive(false);
}

// Gives the filled share of the bar, from 0 to 1. With milestones 5 and 10, day 5 gives exactly
// 0.5. Day 7 lies between them: the range is 6 to 9, so 6 + 2/5 * 3 = 7.2, and 7.2 / 10 = 0.72.
// Before the first milestone the range starts at 0, so day 2 gives 1.6 / 10 = 0.16. Past the last
// milestone, or without any, the bar is full.
float DailyBonusTrack::getPercent(const Milestones& milestones, int days) {
    const auto next = milestones.lower_bound(days);
    if (next == milestones.end()) return 1;
    const double last = milestones.rbegin()->first, upper = next->first;
    if (days == next->first) return static_cast<float>(upper / last);

    const double lower = next == milestones.begin() ? 0 : std::prev(next)->first;
    const double from = next == milestones.begin() ? 0 : lower + 1, to = upper - 1;
    return static_cast<float>((from + (days - lower) / (upper - lower) * (to - from)) / last);
}

// While a tip is open a further request is dropped, and the open one keeps its place.
void DailyBonusTipController::createAndPopup(Vec3 position) {
    UIManager& ui = UIManager::Instance();
    if (!ui.ExistsUI<DailyBonusTipController>()) ui.Open<DailyBonusTipController>(position);
}

void DailyBonusTipController::Open(Vec3 position) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    standAt(position);
}
