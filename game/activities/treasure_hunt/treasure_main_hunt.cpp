/*
 * Spends a hammer on the tapped jar and plays what was in it. A tap leads to one request;
 * takeReply then applies the answer to the activity before refreshJar starts to show it, so the
 * data can be a level ahead of the room on screen. With no level won, the item flies off or a
 * short tip appears over an empty jar; otherwise the level's prize is followed by the next room or
 * the grand reward.
 */
#include <fmt/format.h>

#include "game/activities/activity_claim.h"
#include "game/activities/activity_request.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/treasure_hunt/treasure_jar_item.h"
#include "game/activities/treasure_hunt/treasure_main_controller.h"
#include "game/activities/treasure_hunt/treasure_popups.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/collection.h"
#include "game/net/net_error_code.h"
#include "game/net/protocol_sequencer.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/store/packs/pack_activities.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

void TreasureMainController::onClickJarItem(int jarIndex) {
    if (_netFlag || leaving || !_activity) return;
    if (_guideFlag) UIGuider::Instance().Hide();
    if (_activity->getTokenCount() < 1) offerHammers();
    else run(*this, hunt(jarIndex));
}

void TreasureMainController::offerHammers() const {
    // The notice appears only when offer answers false.
    if (SpecialOfferActivity::offer("treasure_hunt_pack")) return;
    NoticeController::Show("", NetErrorCode::getDescription(NetErrorCode::Common::INSUFFICIENT_TOKENS));
}

// A hammer whose answer was lost may be spent, so the same request goes out until it is answered.
Flow<> TreasureMainController::hunt(int jarIndex) {
    // The request names no jar: jarIndex only picks the one that breaks on screen.
    C2SHuntTreasure ask;
    ask.activityId = _activity.id();
    ask.seq = ProtocolSequencer::TreasureSeq();
    _netFlag = true;
    const auto answer =
        co_await requestForActivity<S2CHuntTreasure>(ask, _activity->getActivityName(), "hunt treasure");
    // Cleared before the answer is looked at, so after an error the jar can be tapped again; it is
    // still whole then.
    _netFlag = false;

    if (!answer.succeeded()) {
        NoticeController::Show("", answer.errorText());
        co_return;
    }
    takeReply(jarIndex, *answer.reply);
    co_await refreshJar(_jarItems.at(jarIndex), answer.reply);
}

void TreasureMainController::takeReply(int jarIndex, const S2CHuntTreasure& reply) {
    // Reached only after success, so a failed hunt doesn't move the number on.
    ProtocolSequencer::AddSequence(ProtocolSequencer::Treasure);
    // Done while the activity still holds the data of the tapped room, before takeRecords passes
    // on the newer data.
    if (_activity) _activity->updateJarInfo(jarIndex);
    ActivityClaim::takeRecords(_activity.id(), reply.activityData, {});
    if (!reply.grandReward.missing()) ActivityManager::Instance().refreshOffers();
    if (!_activity) return;
    _activity->clearChangedValue();
    if (!reply.activityConfig.empty()) _activity->updateActivityConfig(reply.activityConfig);
}

Flow<> TreasureMainController::refreshJar(Ref<TreasureJarItem> jar, Shared<S2CHuntTreasure> reply) {
    const Hold lock = UIManager::Instance().LockTouches();
    const Vec3 place = jar->button().worldPosition();
    jar->disable();
    if (const Ref<Template> prefab = view->hammerPrefab) {
        Object& hammer = prefab->instantiate(&*view->contentNode);
        hammer.setWorldPosition(place);
        hammer.destroyAfter(1);
    }
    co_await seconds(0.5);
    // Counted down by hand as the jar breaks: 5 becomes 4, and max keeps 0 from turning into -1.
    view->hammerLabel->setText(std::to_string(std::max(_hammerCount, 1) - 1));
    playSound("jar_broke");
    jar->setJarItems(!reply->rewards.empty());

    // Read once and cleared, so the next step of the guide follows only the first jar; if that jar
    // wins the level, the step is dropped.
    const bool guided = std::exchange(_guideFlag, false);
    if (reply->levelUp < 1) {
        if (reply->rewards.empty() || !reply->rewards[0]) co_await showEmptyJar(place);
        else co_await showSmallReward(reply->rewards[0], place);
        refreshLabel();
        if (guided) guideBigReward();
        co_return;
    }

    co_await showLevelPrize(place);
    // Not awaited: this flow has to end so that its lock on touches goes and the reward popup can
    // be tapped.
    run(*this, goOnAfterPrize(reply));
}

Flow<> TreasureMainController::goOnAfterPrize(Shared<S2CHuntTreasure> reply) {
    if (_activity)
        co_await closed(TreasureSectionRewardPopController::createAndPopup(
            _activity->getViewPath("RewardPopup"), reply->rewards, *this));
    if (reply->grandReward.missing()) co_await changeToNextLevel();
    else co_await showGrandReward(reply->grandReward);
}

Flow<> TreasureMainController::showSmallReward(Shared<Item> item, Vec3 place) {
    auto& cell = RewardItemController::createRewardItem(*view->bagNode, item);
    Object& node = cell.object();
    cell.infoNode->setActive(false);
    node.setWorldPosition(place);
    co_await treasurePopIn(node);
    co_await seconds(0.2);
    // Not awaited, so the item shrinks during its flight of the same 0.5 s.
    scaleTo(node, 0.3f, 0.5);
    co_await worldMoveTo(node, landingOf(item->itemType), 0.5);
    node.destroy();
    logReward("normal");
}

Flow<> TreasureMainController::showEmptyJar(Vec3 place) {
    if (!_activity) co_return;
    const Ref<Template> prefab =
        ResManager::Instance().LoadActivityPrefab(_activity->getActivityName(), "TextTip");
    if (!prefab) co_return;
    Object& tip = prefab->instantiate(&*view->bagNode);
    tip.setWorldPosition(place);
    tip.setScale(0.0f);
    co_await scaleTo(tip, 1, 0.18);
    co_await scaleTo(tip, 0, 0.18).delay(0.35);
    tip.destroy();
}

Flow<> TreasureMainController::showLevelPrize(Vec3 place) {
    logReward("stage_reward");
    // The lock on touches ends while the reward popup is still open, so the jars left over are
    // switched off here.
    for (const auto& [index, jar] : _jarItems) jar->disable();
    Object& prize = *view->bigRewardNode;
    prize.setActive(true);
    prize.setWorldPosition(place);
    AudioManager::Instance().playEffectSound(AudioNames::CollectReward);
    co_await treasurePopIn(prize);
    co_await scaleTo(prize, 1.1f, 0.15).delay(0.5);
    co_await scaleTo(prize, 0, 0.15);
    prize.setActive(false);
}

void TreasureMainController::logReward(const char* rewardType) const {
    // Logs the level on screen, which is still the one just played, with 0 for the list index when
    // there is no record.
    const Shared<ActivityData> record = ActivityManager::Instance().getActivityData(_activity.id());
    LogManager::Instance().logTreasureHuntReward(_activity.id(), rewardType, _levelIndex,
                                                 record ? record->rewardListIndex : 0);
}
