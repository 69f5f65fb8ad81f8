/*
 * Shows how far the runner has come on a bar of boxes, and what a box holds in a tip beside it.
 * init() keeps the step of each milestone and makes a box for all but the last, which has a fixed
 * one. refreshProgress() turns a step into fill and scroll through standingAt(), while the
 * finished boxes and the label follow the claimed count instead.
 */
#include "game/activities/road_race/screen/west_rush_progress_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/data/records/collect_item.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(WestRushRewardTipController);
REGISTER_COMPONENT(WestRushGiftBox);
REGISTER_COMPONENT(WestRushProgressController);

static constexpr float boxInterval = 154;

// The tip

void WestRushRewardTipController::createAndPopup(const WestRushActivity& race, int index, Vec3 worldPos,
                                                 double closeTime) {
    // Open() indexes the milestones unchecked, so an index past the end is stopped here. A request
    // while a tip is open is dropped, not queued.
    if (index < std::ssize(race.getCollectItems()) &&
        !UIManager::Instance().ExistsUI<WestRushRewardTipController>())
        openActivityScreen<WestRushRewardTipController>(race.getRewardTipPath(), race, index, worldPos,
                                                        closeTime);
}

void WestRushRewardTipController::Open(const WestRushActivity& race, int index, Vec3 worldPos,
                                       double closeTime) {
    const auto milestones = race.getCollectItems();
    const CollectItem& milestone = *milestones[index];
    // Boxes are claimed in order, so the claimed count is also the index of the next one.
    const bool isNext = index == race.getClaimedCount();
    // Three items make it 340 wide; one or two keep the minimum of 250.
    OpenBeside(
        worldPos, 0.55f,
        {std::max(250.0f, 100.0f * static_cast<float>(milestone.items.size()) + 40), isNext ? 180 : 140});

    for (const Shared<Item>& item : milestone.items)
        RewardItemController::createRewardItem(*rewardNode, item);
    finalNode->setActive(index + 1 == std::ssize(milestones));
    normalNode->setActive(isNext);
    // Never negative: a milestone at 120 is 25 steps away from 95, and 0 away from 130.
    tipLabel->setText(LocaleManager::LFormat(
        EnumTextKey::westrush_steps,
        std::max(milestone.collectCount, race.getTrailCount()) - race.getTrailCount()));
    after(*this, closeTime, [this] { Close(); });
}

// A box

void WestRushGiftBox::init(int milestone, ActivityRef<WestRushActivity> event) {
    index = milestone;
    race = event;
}

void WestRushGiftBox::refreshBoxStatus() {
    // With two claimed, the boxes 0 and 1 are shown as finished.
    if (race) finishImage->setActive(index < race->getClaimedCount());
}

void WestRushGiftBox::showRewardTip(double closeTime) const {
    if (race)
        WestRushRewardTipController::createAndPopup(*race.get(), index, object().worldPosition(), closeTime);
}

// The bar

void WestRushProgressController::init(const WestRushActivity& event, int step) {
    race = event;
    const auto milestones = event.getCollectItems();
    progressNode->setSize({43, boxInterval * static_cast<float>(milestones.size())});
    for (const Shared<CollectItem>& milestone : milestones) {
        steps.push_back(milestone->collectCount);
        const Ref<Template>& look = WestRushActivity::paysSpins(*milestone) ? spinBoxPrefab : otherBoxPrefab;
        // The step is stored before this line, so `steps` has the last milestone too, though its
        // box is not on the strip.
        if (milestone == milestones.back() || !look) continue;
        auto& box = look->instantiate(&*progressNode).getOrAdd<WestRushGiftBox>();
        // steps already counts this milestone, so the first box stands at 154, the upper end of
        // the first section.
        box.object().setPosition({0, boxInterval * static_cast<float>(steps.size()), 0});
        box.init(milestone->rewardIndex, race);
        giftBoxes.push_back(box);
    }
    // Reads the last milestone, so the event must have at least one.
    finalBox->init(milestones.back()->rewardIndex, race);
    giftBoxes.push_back(*finalBox);
    refreshProgress(step);
}

// The ends of a section lie under its boxes, so the way between them is spread over the rest.
WestRushProgressController::Standing WestRushProgressController::standingAt(int step,
                                                                            std::span<const int> milestones) {
    constexpr float covered = 28 / boxInterval;
    const auto count = static_cast<int>(milestones.size());
    // The first milestone still ahead. A runner exactly on one has it behind him.
    const auto section = static_cast<int>(
        std::ranges::find_if(milestones, [=](int at) { return at > step; }) - milestones.begin());
    // Past the last milestone the bar is full; this also keeps the index below in range.
    if (section == count) return {count, 1};

    const auto start = static_cast<float>(section == 0 ? 0 : milestones[section - 1]);
    const float way = (static_cast<float>(step) - start) / (static_cast<float>(milestones[section]) - start);
    // The first section has a box only at its upper end, the others at both. With milestones 10,
    // 30 and 60, step 5 is half of the first: 0.82 * 0.5 = 0.41, a fill of 0.14. Step 10 gives
    // exactly 1/3, and step 11 jumps to about 0.40, past the covered 28 of 154, so that even a
    // small advance shows.
    const float inside = way <= 0.01f   ? 0
                         : section == 0 ? (1 - covered) * way
                                        : covered + (1 - 2 * covered) * way;
    return {section, (static_cast<float>(section) + inside) / static_cast<float>(count)};
}

void WestRushProgressController::refreshProgress(int step) {
    if (!race) return;
    const Standing standing = standingAt(step, steps);
    // Keeps the last box passed in view and stops three sections before the end: with six
    // milestones, three of them behind, it scrolls by 2, and with three or fewer it never scrolls.
    const int count = static_cast<int>(steps.size()),
              scrolled = std::clamp(standing.section - 1, 0, std::max(count - 3, 0));
    progress->setFill(standing.fill);
    const float windowBottom = -progressNode->parent()->size().y / 2;
    // In a window 400 high, a scroll of 2 gives -200 - 29 - 308 = -537.
    progressNode->setPosition(
        {0, windowBottom + (scrolled == 0 ? 5 : -29) - boxInterval * static_cast<float>(scrolled), 0});

    for (const auto& box : giftBoxes) box->refreshBoxStatus();
    giftLabel->setText(fmt::format("{}/{}", race->getClaimedCount(), count));
}

const WestRushGiftBox& WestRushProgressController::getGiftBox(int index) const {
    return index < std::ssize(giftBoxes) ? *giftBoxes[index] : *finalBox;
}
