/*
 * Fills three informing popups of the tournament: the introduction, the payout board and the tip
 * for a gift box. The introduction can open the board beside its info button. The board is sized
 * by its content and then kept within the screen, while the tip stands beside the box it explains
 * and closes by timer. All three take the event as an argument to Open and read it there, so later
 * changes of the points don't reach their texts.
 */
#include "game/activities/tournament/tournament_info_screens.h"

#include "engine/drawing/screen.h"
#include "game/activities/activity_screens.h"
#include "game/activities/countdown.h"
#include "game/activities/tournament/tournament_activity.h"
#include "game/activities/tournament/tournament_holders.h"
#include "game/analytics/log_manager.h"
#include "game/core/device_helper.h"
#include "game/core/util.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_item.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(TournamentCommonDesController);
REGISTER_COMPONENT(TournamentCommonRewardTipController);

void TournamentIntroduceController::Open(const TournamentActivity& event) {
    UIPopupBase::Open();
    auto& view = object().getOrAdd<TournamentIntroduceHelper>();
    view.closeEvent.listen(*this, [this] { Close(); });
    // Holds an ActivityRef and not the reference, as the event may be gone when the button is
    // tapped.
    view.clickInfoEvent.listen(*this, [&view, event = ActivityRef<TournamentActivity>(event)] {
        if (event) event->showDescription(view.btnInfo->worldPosition());
    });
    showTimeLeft(*view.timeLabel, event, EnumTextKey::event_time_left);
    view.tipLabel->setText(
        LocaleManager::LFormat(EnumTextKey::event_tournament_desc1, event.getRankMinCollect()));
    view.contentLabel->setText(
        LocaleManager::LFormat(EnumTextKey::event_tournament_score, event.standing().collectCount));
    LogManager::Instance().logActivityShow(event.getActivityName());
}

void TournamentCommonDesController::createAndPopup(const ActivityBase& event, Vec3 worldPos) {
    UIManager::Instance().Open<TournamentCommonDesController>(event, worldPos);
}

void TournamentCommonDesController::Open(const ActivityBase& event, Vec3 worldPos) {
    // The content has to be filled first, since its height decides the size and place of the
    // background.
    const float boardHeight = infoNode->show(event), height = boardHeight + 150;
    background->setSize({560, height});
    // World units become UI units by 100. The position is the board's middle, so half the height
    // and a gap of 20 put its lower edge just above the button: y 1 and height 600 give 100 + 20 +
    // 300 = 420.
    Screen::fit(*this, [this, height, wished = worldPos.y * 100 + 20 + height / 2] {
        constexpr float titleHeight = 68;
        // Keeps the board clear of the title: on a screen 1280 high a board of 600 may move by
        // (1280 - 600) / 2 - 68 = 272 either way. The floor of 0 centres a board that is too high,
        // and keeps the lower bound of the clamp from passing the upper.
        const float room =
            std::max((DeviceHelper::Instance().getUIScreenSize().y - height) / 2 - titleHeight, 0.0f);
        background->setPosition({0, std::clamp(wished, -room, room), 0});
    });
    UIPopupBase::Open();
    if (boardHeight <= 0) delayClose();
    after(*this, 1, [this] { canClose = true; });
}

void TournamentCommonRewardTipController::createAndPopup(const ActivityBase& event,
                                                         const CollectItem& section, Vec3 worldPos,
                                                         bool isFinal, float closeTime) {
    // A request made while a tip is up is dropped, not queued; payBox therefore closes the tip
    // itself before it pays.
    if (UIManager::Instance().ExistsUI<TournamentCommonRewardTipController>()) return;
    openActivityScreen<TournamentCommonRewardTipController>("UI/ActivityCommon/TournamentCommonRewardTip",
                                                            event, section, worldPos, isFinal, closeTime);
}

void TournamentCommonRewardTipController::Open(const ActivityBase& event, const CollectItem& section,
                                               Vec3 worldPos, bool isFinal, float closeTime) {
    finalNode->setActive(isFinal);
    normalNode->setActive(!isFinal);
    collectLabel->setText(Util::toThreeParts(section.collectCount));
    activityIcon->setSprite(event.getSpriteByName("activityIconSmall"));
    // A section may carry one gift or two, and an empty slot is skipped.
    for (const Shared<Item>& item : {section.item, section.item2})
        if (item) RewardItemController::createRewardItem(*rewardNode, item, true);
    OpenBeside(worldPos, 0.45f, {300, 196});
    after(*this, closeTime, [this] { Close(); });
}
