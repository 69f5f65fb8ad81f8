/*
 * Runs the popups of the egg event: the meadow with its trades, the popup that makes one trade,
 * and the rules. refreshUI draws the meadow from the activity's counts, so it has to be called
 * again whenever a new record is in. A trade goes from exchangeEvent through exchange to
 * askForTrade; then its record is taken over, the meadow redrawn and the rewards shown. As either
 * popup may close while the server is asked, exchange checks its reference to each before using
 * it.
 */
#include "game/activities/egg_raids/egg_raids_screens.h"

#include <fmt/format.h>

#include "game/activities/activity_claim.h"
#include "game/activities/activity_request.h"
#include "game/activities/activity_screens.h"
#include "game/activities/egg_raids/egg_raids_activity.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/collection.h"
#include "game/net/request.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_color.h"

REGISTER_COMPONENT(EggRaidsCellHelper);
REGISTER_COMPONENT(EggRaidsInfoHelper);
REGISTER_COMPONENT(EggRaidsConfirmHelper);
REGISTER_COMPONENT(EggRaidsDesHelper);

// The meadow

void EggRaidsInfoController::Open(const EggRaidsActivity& activity) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    _activity = activity;
    view = object().getOrAdd<EggRaidsInfoHelper>();
    view->closeEvent.listen(*this, [this] { Close(); });
    view->infoEvent.listen(*this, [this] { onClickInfo(); });
    // Cells count from 0 and groups from 1: a tap on cell 2 sends index 2, from which onExchange
    // makes group 3.
    for (int cell = 0; cell < EggRaidsActivity::kinds; ++cell) {
        view->cellHelperList[cell].setIndex(cell);
        view->cellHelperList[cell].clickEvent.listen(*this, [this](int index) { onExchange(index); });
    }
    showEndsIn(*view->timeLabel, activity);
    refreshUI();
    LogManager::Instance().logEggRaidEnter(activity.getActivityId());
}

// Also called by exchange after its waits, when the event may have ended; then the meadow stays as
// it was drawn last.
void EggRaidsInfoController::refreshUI() {
    if (!_activity) return;
    const EggRaidsActivity& event = *_activity.get();
    for (int id = 1; id <= EggRaidsActivity::kinds; ++id) {
        view->curEggLabelList[id - 1].setText(std::to_string(event.getEggCount(id)));
        EggRaidsCellHelper& cell = view->cellHelperList[id - 1];
        const Shared<EggGroup> group = event.getGroup(id);
        cell.object().setActive(group != nullptr);
        if (!group) continue;

        for (std::size_t i = 0; i < cell.eggImageList.size(); ++i) {
            // Pictures beyond the group's kinds are hidden: with three kinds, pictures 0 to 2
            // stay. The check also keeps the lines below within eggNums.
            cell.eggImageList[i].object().setActive(i < group->eggNums.size());
            if (i >= group->eggNums.size()) continue;
            // With 2 eggs held and 3 needed the picture fades to an alpha of about 0.39; with 3
            // held it is shown in full.
            const bool isMissing = event.getEggCount(group->eggTypes[i]) < group->eggNums[i];
            cell.eggLabelList[i].setText(std::to_string(group->eggNums[i]));
            cell.eggImageList[i].setAlpha(isMissing ? 100 / 255.0f : 1);
        }
        cell.limitLabel->setText(fmt::format("{}/{}", event.getExchangeCount(id), event.getLimitCount(id)));
        // The arrow goes by canExchange, the same test that decides whether the confirm popup's
        // button can be tapped.
        cell.arrowImage->setSprite(
            event.getSpriteByName(event.canExchange(id) ? "egg_raids_arrow" : "egg_raids_arrow_grey"));
    }
}

void EggRaidsInfoController::onExchange(int cellIndex) {
    if (_activity)
        openActivityScreen<EggRaidsConfirmController>(_activity->getViewPath("ConfirmPopup"), *this,
                                                      cellIndex + 1, *_activity.get());
}

void EggRaidsInfoController::onClickInfo() const {
    if (_activity) openActivityScreen<EggRaidsDesController>(_activity->getViewPath("InfoPopup"));
}

// The guide places its holes by the world positions of its targets, so it starts when the popup
// has finished showing, and not if it is closing already.
void EggRaidsInfoController::ShowOver() {
    UIPopupBase::ShowOver();
    if (!IsClosing() && !GuideUtil::IsGuideFinished(GuideStep::EggRaidStart)) run(*this, guide());
}

// Leads a new player through the meadow, one tap at a time. Each step puts up a tip and returns a
// Later that the tap sets, so awaiting it holds back the next step.
Flow<> EggRaidsInfoController::guide() {
    const auto step = [](EnumTextKey text, const Object& target, Vec2 hole, float tipAbove,
                         bool isButton = false) {
        const Vec3 place = target.worldPosition();
        // The tip stands at x 0, tipAbove higher than the target; a negative value puts it below.
        const GuideTip tip{LocaleManager::L(text), {0, place.y + tipAbove, 0}, !isButton, true};
        const GuideStyle style{.pointer = isButton ? GuidePointer::Hand : GuidePointer::None, .scale = 0.7f};
        // The callback sets its own copy while the guide awaits the returned one, so this relies
        // on copies of a Later sharing one state.
        const Later<bool> tapped;
        // The hole grows with its target: {5.5, 1} becomes 550 by 100 at a world scale of 1, and
        // 275 by 50 at 0.5.
        UIGuider::Instance().GuideWithTip(
            {place, hole * target.worldScale().x * 100.0f}, tip, style, [tapped] { tapped.set(true); },
            isButton ? GuideHole::Circle : GuideHole::Rect);
        return tapped;
    };
    // Kept in a local so that the turn lasts until the guide is through.
    const Turn turn = co_await nextTurn(*this);
    co_await step(EnumTextKey::egg_raids_guide1, *view->eggNode, {5.5f, 1}, -2);
    // Set after the first step and not the last, so a player who leaves halfway isn't led through
    // it all again next time.
    GuideUtil::SetGuideFinished(GuideStep::EggRaidStart);
    co_await step(EnumTextKey::egg_raids_guide2, view->cellHelperList[2].boxBtn->object(), {1, 5.8f}, 3.7f);
    co_await step(EnumTextKey::egg_raids_guide3, view->cellHelperList[0].limitLabel->object(), {0.8f, 0.6f},
                  -1.2f);
    // The only step on a button, hence the hand and the round hole. After the tap the guide opens
    // the rules itself, as infoEvent would.
    co_await step(EnumTextKey::egg_raids_guide4, *view->infoBtn, Vec2(0.8f), 1.4f, true);
    UIGuider::Instance().Hide();
    onClickInfo();
}

// A trade

void EggRaidsConfirmController::Open(EggRaidsInfoController& meadow, int groupId,
                                     const EggRaidsActivity& activity) {
    backAlpha = 200;
    UIPopupBase::Open();
    auto& view = object().getOrAdd<EggRaidsConfirmHelper>();
    view.closeEvent.listen(*this, [this] { Close(); });
    view.exchangeEvent.listen(
        *this, [this, groupId, meadow = Ref<EggRaidsInfoController>(meadow), event = ActivityRef(activity)] {
            // _netFlag lets one trade run at a time: std::exchange returns the old value, so a
            // second tap finds true and does nothing. The event is tested first, so that one that
            // has ended doesn't set the flag. The flow is run on ActivityManager and not on this
            // popup, so that closing the popup doesn't cut off a trade the server may have made.
            if (event && !std::exchange(_netFlag, true))
                run(ActivityManager::Instance(), exchange(this, meadow, event, groupId));
        });

    view.boxImage->setSprite(activity.getSpriteByName(fmt::format("egg_raids_box{}_big", groupId)));
    const Shared<EggGroup> group = activity.getGroup(groupId);
    for (const Shared<Item>& item : group ? group->rewards : nullptr) {
        Object& cell = RewardItemController::createRewardItem(*view.rewardNode, item).object();
        if (item && item->itemType == ItemType::Box) cell.setScale(BoxManager::getBoxItemScale(item->itemId));
    }
    view.exchangedLabel->setText(fmt::format("{}: {}/{}", LocaleManager::L(EnumTextKey::egg_raids_exchaged),
                                             activity.getExchangeCount(groupId),
                                             activity.getLimitCount(groupId)));
    // A trade that can't be made still shows its rewards and count; only its button turns grey and
    // stops taking taps.
    if (activity.canExchange(groupId)) return;
    view.exchangeBtn->interactable = false;
    view.exchangeBtn->object().getOrAdd<Image>().setSprite("common_button_grey_small");
    view.btnLabel->outlineColor = UIColor::GreyButtonColor;
    view.btnLabel->shadow = 0;
}

// None when no trade was made, of which the player has read. Sent again, a trade whose answer was lost would be
// made twice: the count of trades tells whether the server's latest is that one.
static Flow<Shared<S2CExchangeEasterEgg>> askForTrade(ActivityRef<EggRaidsActivity> event, int groupId) {
    const std::string name = event->getActivityName();
    // Must be read before the request goes out, as it is what the server's count is compared with
    // after a timeout.
    const int tradesBefore = event->getExchangeCount(groupId);
    C2SExchangeEasterEgg ask;
    ask.eggExchangeId = groupId;
    ask.activityId = event.id();
    const auto answer = co_await requestOnceForActivity<S2CExchangeEasterEgg>(ask, name, "buy");
    // With an answer the matter is settled: the reply if the trade was made, otherwise null.
    if (answer) co_return answer.succeeded() ? answer.reply : nullptr;
    // Only a timeout leaves open whether the server made the trade, so any other reason counts as
    // no trade.
    if (answer.reason != NetManager::TimeoutReason::Timeout) co_return nullptr;

    // The same message with lastTrade in place of a group asks for the latest trade and makes
    // none, so it needn't be limited to a single sending.
    ask.eggExchangeId = EggGroup::lastTrade;
    const auto latest = co_await requestForActivity<S2CExchangeEasterEgg>(ask, name, "buy");
    // It is still unknown whether the eggs are spent, so no record is handed over here and the
    // current one has to be asked for.
    if (!latest.succeeded()) ActivityClaim::takeRecords(event.id(), {}, {});
    // With 2 trades before, a record that counts 3 means the lost trade was made, and its reply is
    // returned. If it still counts 2, the reply belongs to some earlier trade and is dropped.
    const Shared<ActivityData> record = latest.succeeded() ? latest->activityData : nullptr;
    co_return record&& EggGroup::countIn(record->eggExchangeDic, groupId) > tradesBefore ? latest.reply
                                                                                         : nullptr;
}

Flow<> EggRaidsConfirmController::exchange(Ref<EggRaidsConfirmController> popup,
                                           Ref<EggRaidsInfoController> meadow,
                                           ActivityRef<EggRaidsActivity> event, int groupId) {
    // Taken before the wait, since the log wants the eggs as they were and takeRecords changes the
    // counts.
    const std::string name = event->getActivityName(), eggsBefore = event->getCurEggs();
    const Shared<S2CExchangeEasterEgg> answer = co_await askForTrade(event, groupId);
    if (!answer) {
        // Frees the button for another try. After a successful trade the flag stays set, as the
        // popup is about to close.
        if (popup) popup->_netFlag = false;
        co_return;
    }

    // Has to come before refreshUI, which reads the eggs and trades from the activity's record.
    ActivityClaim::takeRecords(event.id(), answer->activityData, {});
    LogManager::Instance().logEggRaidExchange(event.id(), groupId, eggsBefore);
    if (meadow) meadow->refreshUI();
    // The popup is only hidden while the rewards fly, and is closed at the end when they have
    // landed.
    if (popup && !popup->IsClosing()) popup->FakeHide();
    const RewardOptions sets{.cardPackRewards = answer->cardPackRewards};
    const Finish landed = EffectManager::Instance().showRewardAnim(answer->items, name, sets);
    co_await landed;
    if (meadow) meadow->refreshUI();  // a record that had to be asked for is there by now
    if (popup) popup->Close();
}

void EggRaidsDesController::Open() {
    backAlpha = 200;
    UIPopupBase::Open();
    // Closing is listened to only after the delay of 0.5, so a tap too many on the way here
    // doesn't shut the rules at once.
    after(*this, 0.5,
          [this] { object().getOrAdd<EggRaidsDesHelper>().closeEvent.listen(*this, [this] { Close(); }); });
}
