/*
 * Shows the player's way through the event and starts its levels. Open stores the scene and the
 * event, listens for changes and draws everything once; after that a change of energy or level
 * redraws what depends on it. Level and energy are read from the profile, the bar from the
 * activity's record. A full bar is handled by refreshProgress and fillBar, which call each other
 * until the count no longer fills it or a claim fails.
 */
#include "game/activities/save_dog/screens/save_the_dog_main_ui_controller.h"

#include "engine/drawing/screen.h"
#include "game/activities/activity_screens.h"
#include "game/activities/countdown.h"
#include "game/activities/save_dog/save_the_dog_scene_controller.h"
#include "game/activities/save_dog/screens/save_the_dog_path.h"
#include "game/activities/save_dog/screens/save_the_dog_popups.h"
#include "game/analytics/item_change_reason.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_item.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/effect_manager.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/rewards/popups/voyage_multi_reward_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(SaveTheDogMainUIController);

namespace {

constexpr int path2Count = 8;  // stages on a piece of the path
constexpr float path2Height = 515, bottomOffsetY = 40;

// Levels 1 to 50 are block 0, 51 to 100 are block 1.
int blockOf(int level) { return (level - 1) / 50; }  // the path grows by one of these at a time

}  // namespace

Ref<SaveTheDogMainUIController> SaveTheDogMainUIController::createAndPop(SaveTheDogSceneController& scene,
                                                                         const SaveTheDogActivity& event) {
    return openActivityScreen<SaveTheDogMainUIController>(event.getMainUIPath(), scene, event);
}

void SaveTheDogMainUIController::Open(SaveTheDogSceneController& scene, const SaveTheDogActivity& event) {
    UISceneBase::Open();
    saveTheDogSceneController = scene;
    activity = event;
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::ItemChanged, {this, &SaveTheDogMainUIController::OnItemChanged});
    events.AddListener(EventKeys::SaveTheDogLevelChange, {this, &SaveTheDogMainUIController::onLevelChanged});
    AudioManager::Instance().stopMusic();
    refreshUI();
}

// Meant to run once, from Open: initPath appends to pathList without clearing it, so a second call
// would lay the path twice. refreshLevel comes first because the path is drawn by levelId.
void SaveTheDogMainUIController::refreshUI() {
    refreshLevel();
    initPath();
    if (activity) showTimeLeft(*timeLabel, *activity.get());
    refreshEnergy(false);
    refreshBigReward();
    refreshProgress(false);
}

// The tutorial comes when the bar has paid what is due.
void SaveTheDogMainUIController::enterOver() {
    refreshProgress(true);
    openInTurn(
        *this, [this] { checkGuide(); }, Moment::AnyMode);
}

// The profile holds the last finished level, so 0 gives level 1 and 12 gives 13. With all 550
// finished the result is 551, one past the path, which refreshViewSize and currentStage cut back
// to 550.
void SaveTheDogMainUIController::refreshLevel() {
    levelId =
        std::clamp(KProfileManager::Instance().SaveTheDogLevel(), 0, SaveTheDogActivity::getTotalLevel()) + 1;
}

void SaveTheDogMainUIController::refreshEnergy(bool anim) {
    const int energy = KProfileManager::Instance().SaveTheDogEnergy();
    if (anim) EffectManager::showNumChangeAnim(*energyLabel, originEnergy, energy);
    else energyLabel->setText(std::to_string(energy));
    // Kept as the start of the next animation: after 3 was shown, a change to 8 counts from 3 to
    // 8.
    originEnergy = energy;
}

void SaveTheDogMainUIController::OnItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType == ItemType::SaveTheDogEnergy) refreshEnergy(true);
}

void SaveTheDogMainUIController::refreshBigReward() {
    // The node is emptied first because this runs again whenever the level enters another block.
    rewardNode->destroyChildren();
    if (!activity) return;
    const Items prize = activity->getBigReward();
    bigPrizeSign->setActive(!prize.empty());
    for (const Shared<Item>& item : prize)
        RewardItemBigController::createRewardItem(*rewardNode, item,
                                                  ResManager::Instance().RewardItemFinalPrefab());
}

// The path

void SaveTheDogMainUIController::initPath() {
    const Ref<Template> piece = activity->loadActivityPrefab("path2");
    // Pieces start at levels 1, 9, 17 and so on up to 545, which makes 69 pieces for 550 levels.
    // Without the template the list stays empty, and currentStage falls back to the scroll view.
    for (int start = 1; piece && start <= activity->getTotalLevel(); start += path2Count) {
        Object& node = piece->instantiate(&*scrollView->content);
        node.moveToBack();  // the top stage of a piece reaches into the next
        pathList.push_back(node.getOrAdd<SaveTheDogPath>());
        pathList.back()->init(*this, levelId, start, activity->getTotalLevel());
    }
    // The pieces need their positions before locateScrollview can measure where the current stage
    // is.
    refreshViewSize();
    Screen::fit(*this, [this] { locateScrollview(); });
}

// The height follows the block of the current level: 3380 for levels 1 to 50, 6630 for 51 to 100.
// Each piece gets a position, even one that lies above the present height.
void SaveTheDogMainUIController::refreshViewSize() {
    // With room for the dog above the last stage of a block.
    const auto height =
        static_cast<float>(blockOf(std::min(levelId, SaveTheDogActivity::getTotalLevel())) * 3250 + 3380);
    scrollView->content->setSize({0, height});
    // The first piece stands at 40 - height and each next one 515 higher; with a height of 3380
    // that is -3340, -2825, -2310. The exchange hands out the old y while moving on to the next.
    for (float y = bottomOffsetY - height; const Ref<SaveTheDogPath>& piece : pathList)
        piece->object().setPosition({0, std::exchange(y, y + path2Height), 0});
}

// The dog, or the end of the path, comes to the middle.
void SaveTheDogMainUIController::locateScrollview() {
    const Object& view = scrollView->object();
    // The stage's world position is converted to the view's own space, so it can be compared with
    // the view's centre. The distance between them is then taken off the present offset, which
    // makes repeated calls settle on the same place.
    const float aboveMiddle = view.toLocal(currentStage().worldPosition()).y - view.rect().centre().y;
    scrollView->scrollTo(scrollView->offset() - Vec2(0, aboveMiddle));
}

// Level 20 is stage 19 counted from 0, so it is found in piece 2 at index 3. Level 551 is treated
// as 550, in piece 68 at index 5; without the cut the index would point to a stage past the end of
// the path.
Object& SaveTheDogMainUIController::currentStage() const {
    if (pathList.empty()) return scrollView->object();
    const int stage = std::min(levelId, SaveTheDogActivity::getTotalLevel()) - 1;
    return pathList[stage / path2Count]->getStage(stage % path2Count);
}

void SaveTheDogMainUIController::lateUpdate(float) {
    constexpr float overhang = 140;
    const Rect view = scrollView->object().rect();
    for (const Ref<SaveTheDogPath>& piece : pathList) {
        const float y = scrollView->content->position().y + piece->object().position().y;
        // A piece reaches from y to y + 655, its height plus the part of the top stage that sticks
        // out. Without the overhang that stage would vanish while still partly in view.
        piece->object().setActive(y < view.max.y && y + path2Height + overhang > view.min.y);
    }
}

void SaveTheDogMainUIController::onLevelChanged() {
    // Taken before refreshLevel overwrites it, since the block comparison below needs both levels.
    const int old = levelId;
    refreshLevel();
    for (const Ref<SaveTheDogPath>& piece : pathList) piece->refreshPath(levelId);
    // Going from level 50 to 51 enters a new block and changes the height; from 12 to 13 the
    // height and the big prize stay as they are.
    if (blockOf(old) != blockOf(levelId)) {
        refreshViewSize();
        refreshBigReward();
    }
    locateScrollview();
}

Shared<Item> SaveTheDogMainUIController::getLeveLReward(int level) const {
    return activity ? activity->getLevelReward(level) : nullptr;
}

// Levels beyond the current one are ignored. A finished level can be replayed without energy,
// while the current one needs at least 1. Nothing is deducted here: the profile's energy is set
// from the server's answer when the level is completed.
void SaveTheDogMainUIController::startGame(int level) {
    if (level > levelId || !saveTheDogSceneController) return;
    if (level < levelId || KProfileManager::Instance().SaveTheDogEnergy() > 0)
        saveTheDogSceneController->startGame(level);
    else NoticeController::Show("", LocaleManager::L(EnumTextKey::savethedog_outofenergy));
}

void SaveTheDogMainUIController::showRewardAnim(const Items& items,
                                                const List<Shared<Reward>>& cardPackRewards) {
    // endGame calls this after a level whether or not a reward was cached, so an empty list opens
    // nothing.
    if (!items.empty())
        VoyageMultiRewardController::createAndPopup(items, cardPackRewards, {},
                                                    std::string(ItemChangeReason::SAVE_THE_DOG));
}

// The bar

void SaveTheDogMainUIController::refreshProgress(bool anim) {
    const Shared<ActivityData> record = activity ? activity->getActivityData() : nullptr;
    if (!record) return;
    const int max = std::max(record->collectMax, 0), count = std::max(record->collectCount, 0);
    const auto sections = activity->getCollectItems();
    // A negative index becomes a huge number through the cast, so the size check below rejects it
    // as well.
    const auto index = static_cast<std::size_t>(record->collectRewardIndex);
    const Shared<Item> prize = index < sections.size() && sections[index] ? sections[index]->item : nullptr;
    countLabel->setText(prize ? std::to_string(prize->itemCount) : "");
    // Without a prize the bar stands full, and with a maximum of 0 it shows 0 of 0.
    if (!prize || max == 0) return bar().show(max, max);

    // A bar that is full is claimed, whatever it has shown before.
    const int last = std::clamp(activity->getLastRewardCount(), 0, max);
    bar().show(last, max);
    // Shown 40, count 70 and maximum 100 fill the bar from 40 to 70; a count of 130 stops at 100.
    // If nothing has changed and the bar isn't full, no flow starts.
    if (anim && (count != last || count >= max)) run(*this, fillBar(last, std::min(count, max), max));
}

// Counts the bar up, remembers what it shows and, when it is full, opens the claim popup and waits
// for its result. After a successful claim refreshProgress may start the next round, so several
// full sections are paid one after another.
Flow<> SaveTheDogMainUIController::fillBar(int last, int end, int max) {
    // Held until the flow ends, so that what enterOver queues behind it waits for the claim too.
    const Turn turn;
    Hold lock = UIManager::Instance().LockTouches();
    co_await bar().countUp(last, end, max, CountBar::usualTime(last, end, max));
    // Touches have to work again before the claim popup opens, as the player must be able to use
    // it.
    lock.release();
    if (!activity) co_return;
    // A full bar is remembered as 0 because the next section starts empty: 100 of 100 stores 0, 70
    // of 100 stores 70.
    activity->setLastRewardCount(end < max ? end : 0);
    const Shared<CollectItem> section = activity->getCurrentSectionItem();
    if (end < max || !section) co_return;

    const Later<bool> claimed;
    // The popup reports an error flag, which is turned round here: true means that the bar may go
    // on.
    SaveTheDogRewardController::createAndPopup(activity.id(), levelId, {section->item},
                                               [claimed](bool isError) { claimed.set(!isError); });
    const bool goesOn = co_await claimed;
    // The event can end while the popup is open, so this is checked again before the record is
    // dereferenced.
    if (!activity || !activity->isJoinActivity()) co_return;
    // After a refusal the bar stands as it is, or the same popup would open for ever.
    const ActivityData& record = *activity->getActivityData();
    if (goesOn) refreshProgress(true);
    else bar().show(std::min(record.collectCount, record.collectMax), record.collectMax);
}

// The first visit

void SaveTheDogMainUIController::checkGuide() {
    if (GuideUtil::IsGuideFinished(GuideStep::SaveTheDogStart)) return;
    UIGuider::Instance().GuideWithTip(
        {progress->object(), {456, 84}, {58, 1}},
        {LocaleManager::L(EnumTextKey::dog_guide_1), -2, true, true}, {},
        [self = Ref(this)] {
            // Marked as finished after the first tip, so leaving during the later ones doesn't
            // bring the tutorial back.
            GuideUtil::SetGuideFinished(GuideStep::SaveTheDogStart);
            if (self) self->guideLevel();
        },
        GuideHole::Rect);
}

void SaveTheDogMainUIController::guideLevel() {
    UIGuider::Instance().GuideWithTip({currentStage(), Vec2(80)},
                                      {LocaleManager::L(EnumTextKey::dog_guide_2), 2, true, true}, {},
                                      [self = Ref(this)] {
                                          // The screen may be gone by the time the tip is
                                          // dismissed, so the reference is tested before the chain
                                          // goes on.
                                          if (self) self->guideInfo();
                                      });
}

void SaveTheDogMainUIController::guideInfo() {
    UIGuider::Instance().GuideWithTip({*infoBtn, Vec2(80)},
                                      {LocaleManager::L(EnumTextKey::dog_guide_3), -2, false, true},
                                      {.pointer = GuidePointer::Hand, .scale = 0.7f}, [self = Ref(this)] {
                                          // Hidden outside the check, so the guide goes away even
                                          // when the screen no longer exists.
                                          UIGuider::Instance().Hide();
                                          if (self) self->onClickInfo();
                                      });
}

// Serves both the info button and the end of the tutorial. The last argument makes the tip close
// by itself after 2 seconds.
void SaveTheDogMainUIController::onClickInfo() {
    if (!activity) return;
    const Json payout = activity->getCollectPayout();
    SaveTheDogInfoController::createAndPopup(activity->getInfoUI(), as<int>(member(payout, "attackBet")),
                                             as<int>(member(payout, "raidBet")), infoBtn->worldPosition(), 2);
}

// Leaves the whole scene; closing the screen alone would leave the scene without its main view.
void SaveTheDogMainUIController::onClose() { SceneManager::Instance().SwitchBack(); }
