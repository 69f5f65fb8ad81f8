/*
 * Runs the popups for a won level and a full bar, and the tip that shows the bets. Closing the win
 * popup reports the level to the server and caches the reward in the scene; destroying the popup
 * then ends the game, which shows that reward. The reward popup claims one section of the bar and
 * tells its opener through a callback whether it failed.
 */
#include "game/activities/save_dog/screens/save_the_dog_popups.h"

#include "game/activities/activity_screens.h"
#include "game/activities/save_dog/save_the_dog_scene_controller.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/game_util.h"
#include "game/core/saturate.h"
#include "game/core/time_util.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/activity.h"
#include "game/net/messages/collection.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/until_answered.h"

REGISTER_COMPONENT(SaveTheDogWinController);
REGISTER_COMPONENT(SaveTheDogRewardController);
REGISTER_COMPONENT(SaveTheDogInfoController);

// A level is won

void SaveTheDogWinController::createAndPopup(SaveTheDogSceneController& scene,
                                             const ActivityRef<SaveTheDogActivity>& event, int level) {
    const std::string path = event ? event->getWinUI() : "";
    // If the popup doesn't open, its DestroySelf will never end the game, so that is done here.
    if (!openActivityScreen<SaveTheDogWinController>(path, scene, event, level)) scene.endGame();
}

void SaveTheDogWinController::Open(SaveTheDogSceneController& wonIn,
                                   const ActivityRef<SaveTheDogActivity>& event, int wonLevel) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    scene = wonIn;
    activity = event;
    level = wonLevel;
    levelLabel->setText(LocaleManager::LFormat(EnumTextKey::equip_level, level));
    LogManager::Instance().logLevelComplete(std::to_string(TimeUtil::getTimeStamp()), level, 0, 0);
}

void SaveTheDogWinController::onClose() {
    // A further tap while the request is under way or the popup is closing does nothing, so the
    // completion isn't sent twice at once.
    if (netFlag || IsClosing()) return;
    // A replayed level needs no request: with 12 levels finished, winning level 9 closes at once,
    // while 13 is reported.
    if (KProfileManager::Instance().SaveTheDogLevel() >= level) return Close();
    netFlag = true;
    // The flow belongs to the manager and not to the popup, so the answer is still handled if the
    // popup goes away first.
    run(ActivityManager::Instance(), onLevelComplete(*this, scene, activity, level));
}

Flow<> SaveTheDogWinController::onLevelComplete(Ref<SaveTheDogWinController> popup,
                                                Ref<SaveTheDogSceneController> scene,
                                                ActivityRef<SaveTheDogActivity> event, int level) {
    C2SCompleteSaveDogLevel completion;
    completion.activityId = event.id();
    completion.levelId = level;
    const auto answer = co_await request<S2CCompleteSaveDogLevel>(completion, {.spinner = Spinner::WhenSlow});
    if (answer.succeeded()) {
        KProfileManager& player = KProfileManager::Instance();
        // Event and scene are tested separately because either may be gone by now; the profile is
        // updated in any case.
        if (event) event->updateStageRewards(answer->stageRewards);
        // Has to be cached before the popup closes, since DestroySelf calls endGame, which shows
        // the cache and empties it.
        if (scene) scene->cacheLevelReward(answer->items, answer->cardPackRewards);
        player.SetSaveTheDogEnergy(answer->saveDogEnergy);
        player.SetSaveTheDogLevel(level);
    } else {
        co_await noticeRead(answer.errorText());
    }
    if (!popup) co_return;
    // Cleared after a failure too, so a popup that stays open can send the completion again.
    popup->netFlag = false;
    if (answer) popup->Close();
}

void SaveTheDogWinController::DestroySelf() {
    UIPopupBase::DestroySelf();
    // The exchange empties the field first, so the game is ended once even if this runs again.
    if (const auto wonIn = std::exchange(scene, nullptr)) wonIn->endGame();
}

// The bar is full

void SaveTheDogRewardController::createAndPopup(int activityId, int levelId, const Items& items,
                                                Callback callback) {
    // A popup that doesn't open is reported as an error; otherwise fillBar would wait for its
    // answer for ever.
    if (!UIManager::Instance().Open<SaveTheDogRewardController>(activityId, levelId, items, callback))
        callback(true);
}

void SaveTheDogRewardController::Open(int eventId, int level, const Items& items, Callback callback) {
    levelId = level;
    const ActivityBase* event = ActivityManager::Instance().getActivity(eventId);
    // Records the section as it stands on opening, which may differ from the record by the time
    // the player claims.
    if (event) section = ActivityClaim::ShownSection(*event);
    // isError is read when the callback runs, not here, so it carries the outcome of the claim.
    RewardGridPopup::Open(
        items, [this, callback] { callback(isError); }, event ? event->getActivityName() : "");
    // Energy goes without its amount in every other list.
    const auto cells = object().allInChildren<RewardItemView>();
    // Cells and items are matched by position, and the smaller count limits the loop.
    for (std::size_t i = 0; i < std::min(cells.size(), items.size()); ++i)
        if (const Shared<Item>& item = items[i]; item && item->itemType == ItemType::SaveTheDogEnergy)
            cells[i]->rewardLabel->setText(std::to_string(item->itemCount));
}

// Claims the given section. Unless it was paid, the claim goes back unchanged, with no sound,
// event or log entry.
Flow<Claim> SaveTheDogRewardController::claimEnergy(ActivityClaim::ShownSection section, int levelId) {
    Claim claim = co_await ActivityClaim::claimSection(section);
    if (claim.outcome != Claim::Outcome::Paid) co_return claim;

    AudioManager::Instance().playEffectSound(AudioNames::ActRewardClose);
    std::int64_t energy = 0;
    // Adds up the energy for the log alone: entries of 5 and 3 are logged as 8, and other items
    // are left out.
    for (const Shared<Item>& item : claim.items)
        if (item->itemType == ItemType::SaveTheDogEnergy) energy = saturatedSum(energy, item->itemCount);
    // Sent after the claim has been paid, so the entrance's red dot is checked against the new
    // state.
    EventManager::Instance().TriggerEvent(EventKeys::SaveTheDogClaimEnergy);
    LogManager::Instance().logDogReward(section.activityId, levelId, static_cast<int>(energy));
    claim.items = GameUtil::mergeItems({}, claim.items);
    co_return claim;
}

// A refused claim closes the popup as well, once both events are out.
void SaveTheDogRewardController::onRefused() {
    EventManager::Instance().TriggerEvent(EventKeys::CollectActivityRefresh);
    EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
    Close();
}

// The info tip

void SaveTheDogInfoController::createAndPopup(const std::string& path, int attackBet, int raidBet,
                                              Vec3 fromPos, float closeTime) {
    // A tip that is already open stays as it is, so repeated taps don't stack tips.
    if (!UIManager::Instance().ExistsUI<SaveTheDogInfoController>())
        openActivityScreen<SaveTheDogInfoController>(path, attackBet, raidBet, fromPos, closeTime);
}

void SaveTheDogInfoController::Open(int attackBet, int raidBet, Vec3 fromPos, float closeTime) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    // A closeTime of 0.5 or less sets no timer, and the tip then stays until it is tapped away.
    if (closeTime > 0.5f) after(*this, closeTime, [this] { Close(); });
    // Placed 0.45 below the given point, with z set to 0 whatever the button's own depth is.
    standAt({fromPos.x, fromPos.y - 0.45f, 0});
    attackBetLabel->setText(std::to_string(attackBet));
    raidBetLabel->setText(std::to_string(raidBet));
}
