#include "game/activities/tournament/tournament_reward_screens.h"

#include <fmt/format.h>

#include "game/activities/activity_claim.h"
#include "game/activities/activity_screens.h"
#include "game/activities/tournament/tournament_activity.h"
#include "game/activities/tournament/tournament_holders.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"

REGISTER_COMPONENT(TournamentRewardController);
REGISTER_COMPONENT(TournamentCommonFinalNormalController);

// A section's gift

void TournamentRewardController::createAndPopup(const std::string& path, const TournamentActivity& event,
                                                Callback callback, Vec3 worldPos) {
    if (!openActivityScreen<TournamentRewardController>(path, event, callback, worldPos)) callback(true);
}

void TournamentRewardController::Open(const TournamentActivity& event, Callback callback, Vec3 worldPos) {
    logicCanCloseFlag = popupSoundFlag = popupAnimFlag = false;
    UIPopupBase::Open();
    _activity = event;
    closeCallback = std::move(callback);
    giftBox->begin(event.standing().collectRewardIndex % 3, {.pace = 0.7, .showsCards = true});
    run(*this, arrive(worldPos));
}

Flow<> TournamentRewardController::arrive(Vec3 worldPos) {
    co_await giftBox->flyIn(worldPos);
    co_await claimOnTap();
}

Flow<> TournamentRewardController::claimOnTap() {
    co_await giftBox->tap();
    if (_activity) run(ActivityManager::Instance(), claim(*this, _activity));
    else Close();
}

Flow<> TournamentRewardController::claim(Ref<TournamentRewardController> popup,
                                         ActivityRef<TournamentActivity> event) {
    const ActivityData before = event->standing();
    const std::string name = event->getActivityName();
    C2SClaimActivityReward ask;
    ask.activityId = event.id();
    const auto answer =
        co_await request<S2CClaimActivityReward>(ask, {.spinner = Spinner::WhenSlow, .timeout = 20});

    if (answer.succeeded()) {
        LogManager::Instance().logActivityCollect(before.collectCount, before.collectRewardIndex, name,
                                                  event.id(), before.collectMax);
        ActivityClaim::takeRecords(event.id(), answer->activityData, answer->activityList);
        // The box shows these cards, so the reward animation neither shows nor adds them.
        for (const Shared<Item>& item : answer->items)
            if (item && item->itemType == ItemType::DynamicCard && !item->items.empty() && item->items[0])
                KProfileManager::Instance().AddCard(item->items[0]->itemId,
                                                    static_cast<std::int32_t>(item->items[0]->itemCount),
                                                    fmt::format("DynamicCard_Tournament_{}", event.id()));
        if (popup) co_await popup->present(answer->items);
        co_await EffectManager::Instance().showRewardAnim(answer->items, name,
                                                          {.cardPackRewards = answer->cardPackRewards});
        if (popup) popup->Close();
        co_return;
    }

    co_await ActivityClaim::tell(answer.errorText());
    if (!answer) {
        if (popup) run(*popup, popup->claimOnTap());
        co_return;
    }
    ActivityManager::Instance().updateOneActivity(answer->activityData, true);
    ActivityClaim::correctTotals(answer->coins, answer->spins);
    EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
    if (!popup) co_return;
    popup->isError = true;
    popup->Close();
}

Flow<> TournamentRewardController::present(Items items) {
    constexpr std::size_t mostShown = 5;
    if (items.size() > mostShown) items.resize(mostShown);
    co_await giftBox->open(items);
    co_await giftBox->tap();
    co_await giftBox->close();
}

void TournamentRewardController::DestroySelf() {
    UIPopupBase::DestroySelf();
    if (const Callback callback = std::exchange(closeCallback, {})) callback(isError);
}

// The prize at the end

void TournamentFinalClaimPopup::Open(const TournamentActivity& event) {
    logicCanCloseFlag = false;
    backAlpha = 200;
    UIPopupBase::Open();
    activity = event;
}

void TournamentFinalClaimPopup::onClickCollect() {
    if (std::exchange(onceFlag, true)) return;
    if (activity) run(ActivityManager::Instance(), claim(*this, activity));
    else Close();
}

Flow<> TournamentFinalClaimPopup::claim(Ref<TournamentFinalClaimPopup> popup,
                                        ActivityRef<TournamentActivity> event) {
    const ActivityData last = event->standing();
    const std::string name = event->getActivityName();
    C2SClaimActivityRankReward ask;
    ask.activityId = event.id();
    const auto answer =
        co_await request<S2CClaimActivityRankReward>(ask, {.spinner = Spinner::WhenSlow, .timeout = 30});
    if (!answer.succeeded()) {
        co_await ActivityClaim::tell(answer.errorText());
        if (popup && answer) popup->Close();
        else if (popup) popup->onceFlag = false;
        co_return;
    }

    AudioManager::Instance().playEffectSound(AudioNames::ActRewardClose);
    if (event && event->isJoinActivity()) event->getActivityData()->awardClaimStatus = 2;
    ActivityManager::Instance().updateActivitys(answer->activityList);
    LogManager::Instance().logActivityRank(
        name, event.id(), last.activityRank, last.collectCount, last.collectRewardIndex,
        fmt::format("{}_{}", std::string(last.rankGroupName), last.rankIndexOfGroup));
    if (popup) popup->FakeHide();
    co_await EffectManager::Instance().showRewardAnim(answer->items, name,
                                                      {.cardPackRewards = answer->cardPackRewards});
    if (popup) popup->Close();
}

Ref<TournamentFinalRewardController> TournamentFinalRewardController::createAndPopup(
    const TournamentActivity& event) {
    return openActivityScreen<TournamentFinalRewardController>(
        event.getViewPath("TournamentFinalRewardPopup"), event);
}

void TournamentFinalRewardController::Open(const TournamentActivity& event) {
    TournamentFinalClaimPopup::Open(event);
    auto& view = object().getOrAdd<TournamentFinalRewardHelper>();
    view.clickEvent.listen(*this, [this] { onClickCollect(); });
    view.avatar->Init(KProfileManager::Instance().getSelfInfo());

    const int rank = event.standing().activityRank;
    const bool onPodium = rank < 3;
    view.rankLabel->setText(std::to_string(rank + 1));
    view.topSprite->setSprite(event.getSpriteByName(onPodium ? "title_top3" : "title_top10"));
    view.topSprite->setNativeSize();
    view.rankSprite->setSprite(event.getSpriteByName(
        onPodium ? fmt::format("final_reward{}_name_back", rank + 1) : "final_reward_name_back"));
    for (const Shared<Item>& item : event.hasRankReward(rank) ? event.getTournamentRewardItems()[rank]
                                                              : event.getTournamentNormalReward())
        RewardItemBigController::createRewardItem(*view.rewardNode, item,
                                                  ResManager::Instance().RewardItemFinalPrefab());
}

Ref<TournamentCommonFinalNormalController> TournamentCommonFinalNormalController::createAndPopup(
    const TournamentActivity& event) {
    return UIManager::Instance().Open<TournamentCommonFinalNormalController>(event);
}

void TournamentCommonFinalNormalController::Open(const TournamentActivity& event) {
    TournamentFinalClaimPopup::Open(event);
    for (const Shared<Item>& item : event.getTournamentNormalReward())
        RewardItemBigController::createRewardItem(*rewardNode, item);
}
