/*
 * Three small windows of the battle pass: today's quests with their progress, the rules in steps,
 * and a short text tip. The quest list builds one cell for each quest, refreshes its countdown
 * every second and closes together with the screen it was opened from. From a share quest it leads
 * on to the invitation, closing that screen and itself first.
 */
#include "game/activities/battle_pass/battle_pass_tips.h"

#include <fmt/format.h>

#include "game/activities/battle_pass/battle_pass_holders.h"
#include "game/hud/widgets/countdown.h"
#include "game/social/invite/invite_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(BattlePassTextTipController);

void BattlePassInfoController::Open(const BattlePassActivity& pass, Vec3 position, UIPopupBase& mainScreen,
                                    float closeTime) {
    activeTapToClose(0.5f, false);
    UITipsBase::Open();
    screen = mainScreen;
    mainScreen.onClosed.listen(*this, [this] { Close(); });
    standAt(position + Vec3(0.45f, 0.1f, 0));
    if (closeTime > 0) after(*this, closeTime, [this] { Close(); });

    auto& view = object().getOrAdd<BattlePassInfoHelper>();
    for (const BattlePassQuest& quest : pass.getBattlePassQuest())
        if (Object* cell = placePassView(pass, "InfoCell", *view.scrollView->content))
            showQuest(cell->getOrAdd<BattlePassInfoCellHelper>(), pass, quest);

    // Holds a reference to the event that can become empty, because the event may go away while
    // the list is still open; the clock then shows zero.
    everySecond(*view.timeLabel, [&label = *view.timeLabel, event = ActivityRef(pass)] {
        const std::string time = clockText(event ? timeUntil(event->getTaskUpdateTime()) : 0);
        label.setText(LocaleManager::LFormat(EnumTextKey::battlepass_task_refresh, time));
    });
}

void BattlePassInfoController::showQuest(BattlePassInfoCellHelper& cell, const BattlePassActivity& pass,
                                         const BattlePassQuest& quest) {
    cell.taskIcon->setSprite(
        pass.getSpriteByName(fmt::format("battle_pass_quest{}", static_cast<int>(quest.passQuestType))));
    cell.taskIcon->setNativeSize();
    cell.scoreLabel->setText(std::to_string(quest.rewardBadges));
    cell.taskLabel->setText(quest.getQuestDes());
    // The last cell has no dividing line. The test compares addresses, so the quest passed in must
    // be the element of the pass's own list and not a copy of it.
    cell.line->setActive(&quest != &pass.getBattlePassQuest().back());
    if (quest.passQuestType == BattlePassQuestType::SHARE)
        cell.clickEvent.listen(*this, [this] { onClickShare(); });

    const int done = pass.getQuestItemCurrentCount(quest.passQuestId), target = quest.passQuestTarget;
    // Quests that count an amount show the amount reached, the others how often they were done.
    // Once an amount quest is done its bar is shown full: with a target of 5000 and one completion
    // it reads 5000 of 5000, whatever the running value is.
    if (!countsAmount(quest.passQuestType)) cell.bar().show(done, quest.maxCount);
    else cell.bar().show(done > 0 ? target : pass.getQuestItemSubTaskValue(quest.passQuestId), target);
}

void BattlePassInfoController::onClickShare() {
    // A second tap while the screen is already closing must not open another invitation.
    if (!screen || screen->IsClosing()) return;
    screen->Close();
    Close();
    InviteController::createAndPopup("battle_pass");
}

void BattlePassDesController::Open() {
    logicCanCloseFlag = false;
    backAlpha = 200;
    UIPopupBase::Open();
    auto& view = object().getOrAdd<BattlePassDesHelper>();
    constexpr EnumTextKey texts[] = {EnumTextKey::battlepass_info_desc1, EnumTextKey::battlepass_info_desc2,
                                     EnumTextKey::battlepass_info_desc3, EnumTextKey::battlepass_info_desc4,
                                     EnumTextKey::battlepass_info_desc5, EnumTextKey::tap_to_continue};
    // The shorter of the two lists sets the end, so a layout with fewer labels shows only the
    // first texts.
    for (std::size_t i = 0; i < std::min(view.tipLabelList.size(), std::size(texts)); ++i)
        view.tipLabelList[i].setText(LocaleManager::L(texts[i]));
    view.closeEvent.listen(*this, [this] {
        if (logicCanCloseFlag) Close();
    });
    after(*this, 1, [this] { logicCanCloseFlag = true; });
}

void BattlePassTextTipController::createAndPopup(Vec3 position, float heightOffset, float closeTime) {
    UIManager& screens = UIManager::Instance();
    // While one tip is open a further request is dropped, along with its position and time.
    if (!screens.ExistsUI<BattlePassTextTipController>())
        screens.Open<BattlePassTextTipController>(position, heightOffset, closeTime);
}

void BattlePassTextTipController::Open(Vec3 position, float heightOffset, float closeTime) {
    constexpr float untilTaps = 0.5f;
    activeTapToClose(untilTaps);
    UITipsBase::Open();
    standAt({position.x, position.y + heightOffset, 1});
    // A time no longer than the wait for taps sets no timer: 2 closes the tip after two seconds,
    // while 0 leaves it to the player's tap.
    if (closeTime > untilTaps) after(*this, closeTime, [this] { Close(); });
}
