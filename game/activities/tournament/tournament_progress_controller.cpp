/*
 * Shows the way through the tournament's sections as a bar with up to three gift boxes, and plays
 * its advance. A stage is cut out of all sections and turns points into a share of the bar; the
 * controller keeps the stage it shows and compares it with the one the record calls for. Both
 * stories, the small bar at the icon and the big one in the ranking, end up in one loop: change
 * the stage if needed, fill up to the next box, pay it, repeat. setActivityId has to come before
 * any of the animations, because it binds the view.
 */
#include "game/activities/tournament/tournament_progress_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/tournament/tournament_activity.h"
#include "game/activities/tournament/tournament_holders.h"
#include "game/activities/tournament/tournament_info_screens.h"
#include "game/activities/tournament/tournament_ranking_screens.h"
#include "game/cards/card_manager.h"
#include "game/cards/views/card_tips.h"
#include "game/core/game_util.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_item.h"
#include "game/ui/ui_manager.h"

namespace {

// Tied to the view: there are as many box images to fill and box events to listen to, so it can't
// be changed here alone.
constexpr int boxesOnBar = 3;
// Where the small bar rests out of place before it slides in and after it slides out.
constexpr float hidePosX = 340;
constexpr double moveTime = 0.35;

bool paysDynamicCard(const CollectItem& section) {
    return section.item && section.item->itemType == ItemType::DynamicCard;
}

}  // namespace

// A stage that is too long for the bar is shown in parts.
TournamentStage TournamentStage::holding(int sectionIndex, const List<std::int32_t>& stageSizes,
                                         const List<Shared<CollectItem>>& allSections) {
    // An index outside the list, or past the sum of the stage sizes, gives an empty stage, which
    // the callers read as nothing left to show.
    TournamentStage stage;
    if (sectionIndex < 0 || sectionIndex >= std::ssize(allSections)) return stage;
    std::int64_t start = 0;
    for (const std::int32_t size : stageSizes) {
        // Negative sizes count as 0 and the end is held to the list, so a config that doesn't fit
        // the sections can't lead outside it.
        const std::int64_t end = std::min<std::int64_t>(start + std::max(size, 0), std::ssize(allSections));
        if (sectionIndex < end) {
            // Moves to the part of three that holds the section. With stage sizes 3 and 5, section
            // 6 lies in the stage from 3 to 8; (6 - 3) / 3 * 3 = 3 moves the start to 6, so
            // sections 6 and 7 show, and the bar begins at the points of section 5.
            start += (sectionIndex - start) / boxesOnBar * boxesOnBar;
            for (std::int64_t i = start; i < std::min(end, start + boxesOnBar); ++i)
                stage.sections.push_back(allSections[i]);
            stage.basePoints = start > 0 ? allSections[start - 1]->collectCount : 0;
            break;
        }
        start = end;
    }
    return stage;
}

// Searches by rewardIndex, not by position; -1 means that the section isn't on this bar, which is
// the sign to change the stage.
int TournamentStage::boxOf(int sectionIndex) const {
    const auto found = std::ranges::find(sections, sectionIndex, &CollectItem::rewardIndex);
    return found == sections.end() ? -1 : static_cast<int>(found - sections.begin());
}

// Share of the bar from 0 to 1: between 100 and 400 points, 250 lies at 0.5. No sections means a
// full bar, and a stage without length gives 0 instead of a division by zero. Doubles keep the
// subtraction from overflowing.
float TournamentStage::placeOf(int points) const {
    if (sections.empty()) return 1;
    const double length = static_cast<double>(sections.back()->collectCount) - basePoints;
    if (length <= 0) return 0;
    return static_cast<float>(std::clamp((static_cast<double>(points) - basePoints) / length, 0.0, 1.0));
}

// Stops the fill at the current box even if the points reach further, so each gift is paid before
// the bar goes on: with 350 points and an unpaid box at 250, it halts at 250.
float TournamentStage::fillFor(int points, int sectionIndex) const {
    const int box = boxOf(sectionIndex);
    return placeOf(box < 0 ? points : std::min(points, sections[box]->collectCount));
}

void TournamentProgressController::placeIn(Object& parent, float scale) {
    object().setParent(&parent);
    object().setPosition(Vec3(0));
    object().setScale(scale);
}

void TournamentProgressController::setActivityId(const TournamentActivity& event,
                                                 Ref<TournamentMainController> screen) {
    activity = event;
    // Null for the small bar at the icon. It decides later between rolling and sliding, and
    // whether a screen has to be hidden during a payment.
    _controller = screen;
    view = object().getOrAdd<TournamentProgressHelper>();
    view->clickBox1.listen(*this, [this] { showRewardTip(0); });
    view->clickBox2.listen(*this, [this] { showRewardTip(1); });
    view->clickBox3.listen(*this, [this] { showRewardTip(2); });
    view->clickIcon.listen(*this, [this] { showFinalRewardTip(5); });
    // Has to be read before resetProgress or roll moves the icon, since roll returns it to this x.
    iconOriginPosX = view->iconBack->position().x;
    resetProgressRewardList(false);
}

int TournamentProgressController::sectionIndex() const {
    return activity ? activity->standing().collectRewardIndex : -1;
}

// Worked out anew from the record, while the member stage is what the bar still shows. The
// animations depend on the two being able to differ.
TournamentStage TournamentProgressController::currentStage() const {
    if (!activity) return {};
    return TournamentStage::holding(sectionIndex(), activity->getStageBoxList(), activity->getCollectItems());
}

float TournamentProgressController::getPercent() const {
    return activity ? stage.fillFor(activity->standing().collectCount, sectionIndex()) : 0;
}

void TournamentProgressController::resetProgressRewardList(bool animFlag) {
    if (!activity) return;
    stage = currentStage();
    const float width = view->progressBack->size().x + 26;
    for (std::size_t i = 0; i < stage.sections.size(); ++i) {
        const CollectItem& section = *stage.sections[i];
        Image& box = view->boxList[i];
        // The middle of the bar is x 0, so a share of 0.5 stands at 0 and the last box, at 1, at
        // half the width.
        box.object().setPosition(
            {width * (stage.placeOf(section.collectCount) - 0.5f), box.object().position().y, 0});
        // The looks repeat every three sections: index 4 gives 4 % 3 + 1 = 2, so box2_small.
        // Without such a sprite the box keeps its image.
        const std::string look = fmt::format("box{}_small", section.rewardIndex % boxesOnBar + 1);
        if (const Ref<Sprite> sprite = activity->getSpriteByName(look)) box.setSprite(sprite);
    }
    showRewardList(false);
    // With animFlag the bar starts empty, and fill() then runs it up from there.
    view->progress->setFill(animFlag ? 0 : getPercent());
}

void TournamentProgressController::showRewardList(bool anim) {
    for (std::size_t i = 0; i < view->boxList.size(); ++i) {
        Object& box = view->boxList[i].object();
        // Boxes of paid sections stay hidden, as do those the stage has no section for.
        box.setActive(i < stage.sections.size() && stage.sections[i]->rewardIndex >= sectionIndex());
        if (!anim) continue;
        box.setScale(0.0f);
        // The boxes pop up in turn, 0.15 seconds apart; nobody waits for these tweens here.
        scaleTo(box, 1, 0.2).delay(0.15 * static_cast<double>(i));
    }
}

// The two stories

Flow<> TournamentProgressController::showProgressAnim() {
    if (currentStage().sections.empty()) co_return;
    // The section may have moved to another stage while the bar was hidden, so it is rebuilt
    // before it comes into sight.
    if (stage.boxOf(sectionIndex()) < 0) resetProgressRewardList(true);
    showRewardList(false);
    object().setActive(true);
    object().setPosition({hidePosX, 0, 0});
    {
        // The lock ends with the slide, because a reward popup in the loop below needs the
        // player's taps. The steps of the loop take locks of their own.
        const Hold lock = UIManager::Instance().LockTouches();
        co_await moveXTo(object(), 0, moveTime);
    }
    co_await continueProgressAnim();

    const Hold lock = UIManager::Instance().LockTouches();
    co_await moveXTo(object(), hidePosX, moveTime);
    object().setActive(false);
}

// Rolls everything up at once, without animation, as the starting state that showFirstProgressAnim
// unrolls.
void TournamentProgressController::resetProgress() {
    for (const Ref<Image>& box : view->boxList) box->object().setActive(false);
    view->progressBack->setScale(Vec3(0, 1, 1));
    view->iconBack->setPosition({0, view->iconBack->position().y, 0});
    view->progress->setFill(0);
}

Flow<> TournamentProgressController::showFirstProgressAnim() {
    {
        const Hold lock = UIManager::Instance().LockTouches();
        co_await roll(true);
        if (!stage.sections.empty()) showFinalRewardTip(1.5f);
        showRewardList(true);
        co_await seconds(moveTime);
    }
    co_await continueProgressAnim();
    // Settles boxes and fill on the record, however the loop has ended.
    resetProgressRewardList(false);
}

// From box to box and from stage to stage, as far as the points reach.
Flow<> TournamentProgressController::continueProgressAnim() {
    // Runs again only after a payment that moved the section on. The record is read anew each
    // time, and after the last section the stage is empty, which ends the loop.
    while (activity && activity->isOpen() && !currentStage().sections.empty()) {
        if (stage.boxOf(sectionIndex()) < 0) co_await changeStage();
        co_await fill();
        if (!co_await payBox()) break;
    }
}

Flow<> TournamentProgressController::changeStage() {
    const Hold lock = UIManager::Instance().LockTouches();
    // On the ranking screen the bar rolls up and out again in place; at the icon it slides away
    // and is rebuilt before it returns.
    if (_controller) {
        co_await roll(false);
        view->progress->setFill(0);
        co_await roll(true);
        resetProgressRewardList(true);
        showRewardList(true);
        co_await seconds(moveTime);
    } else {
        co_await moveXTo(object(), hidePosX, moveTime);
        resetProgressRewardList(true);
        co_await moveXTo(object(), 0, moveTime);
    }
}

Flow<> TournamentProgressController::fill() {
    const Hold lock = UIManager::Instance().LockTouches();
    // Starts from the fill on view, not from the last points, so it continues wherever an earlier
    // animation stopped. The duration depends on the difference.
    const float last = view->progress->fill, now = getPercent();
    Tween filling = valueTo(*this, last, now, 0.7 * GameUtil::getDiffPercentTime(now, last),
                            [this](float share) { view->progress->setFill(share); });
    co_await filling.ease(Ease::Linear);
    // Leaves the player a moment to look when no gift is due; otherwise the payment follows at
    // once.
    if (activity && !activity->hasSectionReward()) co_await seconds(_controller ? 0.49 : 0.7);
}

Flow<bool> TournamentProgressController::payBox() {
    // Both are taken before the payment, since the record's section moves on with it and the
    // comparison at the end needs the old one.
    const int index = sectionIndex(), place = stage.boxOf(index);
    if (place < 0 || !activity->hasSectionReward()) co_return false;
    Object& box = view->boxList[place].object();
    // The popup starts from the box's place, so that is noted before the box disappears.
    const Vec3 from = box.worldPosition();
    box.setActive(false);
    UIManager::Instance().CloseUI<TournamentCommonRewardTipController>();
    if (_controller) _controller->FakeHide(true);

    // The callback may come at once or only when the popup is done. Setting a Later lets the
    // coroutine wait for either in the same way.
    const Later<bool> failed;
    activity->showTournamentRewardPopup([failed](bool isError) { failed.set(isError); }, from);
    const bool isError = co_await failed;
    showRewardList(false);
    if (_controller) co_await _controller->reOpen();
    // Without an error the section must also have advanced; otherwise the loop would offer the
    // same box over and over.
    co_return !isError && sectionIndex() > index;
}

// Only the bar's tween is returned, but the icon's takes equally long, so waiting for one covers
// both.
Tween TournamentProgressController::roll(bool out) {
    moveXTo(*view->iconBack, out ? iconOriginPosX : 0, moveTime);
    return scaleTo(*view->progressBack, Vec3(out ? 1 : 0, 1, 1), moveTime);
}

// Tips

void TournamentProgressController::showRewardTip(int box) {
    if (!activity || box >= std::ssize(stage.sections)) return;
    const CollectItem& section = *stage.sections[box];
    const Vec3 place = view->boxList[box].object().worldPosition();
    // A dynamic card has a tip of its own, for which the first gold card stands as the example.
    if (paysDynamicCard(section))
        CardRewardTipController::createAndPopup(CardManager::Instance().getFirstGoldCardId(), place, 0.45f,
                                                activity->getSpriteByName("activityIconSmall"),
                                                section.collectCount, 5);
    else TournamentCommonRewardTipController::createAndPopup(*activity.get(), section, place, false, 5);
}

void TournamentProgressController::showFinalRewardTip(float closeTime) {
    if (!activity || activity->getCollectItems().empty()) return;
    // The grand prize is the last section of the whole event, not of the stage on view.
    const Shared<CollectItem> last = activity->getCollectItems().back();
    const Vec3 place = view->iconBack->worldPosition();
    if (paysDynamicCard(*last))
        CardRewardTipController::createAndPopup(CardManager::Instance().getFirstGoldCardId(), place, 0.45f,
                                                nullptr, 0, closeTime);
    else TournamentCommonRewardTipController::createAndPopup(*activity.get(), *last, place, true, closeTime);
}
