/*
 * Fills and runs three screens of the quest: a poster that can lead into its scene, a pay table in
 * pages and a big-win show that closes by itself. Each comes from a template whose path the
 * activity supplies. The pay table builds its rows once at opening and afterwards only switches
 * pages, while the show is a single flow that waits for its steps in turn.
 */
#include "game/activities/questslot/popups/quest_info_screens.h"

#include <algorithm>

#include "game/app/game_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/separators.h"
#include "game/data/tables/quest_pay_table.h"
#include "game/hud/effects/effect_manager.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(ZezizoIntroduceController);
REGISTER_COMPONENT(ZezizoQuestPayTableController);
REGISTER_COMPONENT(ZezizoQuestBigWinController);

// One row of the pay table: its symbols, and how many times the bet they bring.
class ZezizoPayRow : public Component {
public:
    void show(const QuestPayRow& row, const ZezizoQuestActivity& activity);

private:
    Fields<Image> symbols{this, "symbols"};
    Field<Text> anyLabel{this, "anyLabel"};
    Field<Text> payoutLabel{this, "payoutLabel"};
};
REGISTER_COMPONENT(ZezizoPayRow);

void ZezizoPayRow::show(const QuestPayRow& row, const ZezizoQuestActivity& activity) {
    // A row that needs fewer symbols than there are images pays wherever they land. With three
    // images, a count of 2 shows one symbol and the label, and a count of 3 shows all three
    // without it.
    const bool isAnyPlace = row.count < std::ssize(symbols);
    for (std::size_t i = 0; i < symbols.size(); ++i) {
        symbols[i].object().setActive(i == 0 || !isAnyPlace);
        // The remainder repeats a short list over the images: a single symbol fills them all. The
        // list must not be empty, which `listPayouts` makes sure of.
        symbols[i].setSprite(
            activity.getSymbolSprite(fmt::format("quest_symbol_{}", row.symbols[i % row.symbols.size()])));
    }
    anyLabel->object().setActive(isAnyPlace);
    anyLabel->setText(LocaleManager::L(row.count == 1 ? EnumTextKey::skerrin_quest_info_paytable_any1
                                                      : EnumTextKey::skerrin_quest_info_paytable_any2));
    // `winRate` counts in hundredths, so 250 stands for two and a half times the bet. A row that
    // starts the wheel names the wheel instead.
    payoutLabel->setText(row.startsWheel() ? LocaleManager::L(EnumTextKey::skerrin_quest_bonus_wheel)
                                           : "x" + hundredthsText(row.winRate));
}

void ZezizoIntroduceController::createAndPopup(const ZezizoQuestActivity& activity) {
    openActivityScreen<ZezizoIntroduceController>(activity.getIntroducePath(), activity);
}

void ZezizoIntroduceController::Open(const ZezizoQuestActivity& activity) {
    quest = activity;
    begin(activity, *timeLabel, clickEvent, closeEvent);
    tipsLabel1->setText(
        LocaleManager::LFormat(EnumTextKey::island_mania_desc_from, activity.getStartIsland()));
}

void ZezizoIntroduceController::onClick() {
    // Checked at the tap, because the quest may have ended while the poster was up. The poster
    // closes either way.
    if (quest && quest->isOpen()) GameManager::Instance().SwitchToZezizo();
    Close();
}

Ref<ZezizoQuestPayTableController> ZezizoQuestPayTableController::createAndPopup(
    const ZezizoQuestActivity& activity) {
    return openActivityScreen<ZezizoQuestPayTableController>(activity.getPayTablePrefab(), activity);
}

void ZezizoQuestPayTableController::Open(const ZezizoQuestActivity& activity) {
    UIPopupBase::Open();
    listPayouts(activity);
    showPage(1);
}

void ZezizoQuestPayTableController::listPayouts(const ZezizoQuestActivity& activity) {
    // Rows without symbols are skipped, since `show` divides by the number of symbols.
    for (const auto& row : QuestPayRow::LoadTables())
        if (!row->symbols.empty()) addRow(rowView, *payRows).getOrAdd<ZezizoPayRow>().show(*row, activity);
}

void ZezizoQuestPayTableController::showPage(int page) {
    constexpr int maxType = 2;
    // Keeps the page within 0 to 2, so a step past either end stays where it is. `infoNodeList`
    // has to hold at least three nodes. The arrow that would lead nowhere is hidden.
    infoType = std::clamp(page, 0, maxType);
    for (int i = 0; i <= maxType; ++i) infoNodeList[i].setActive(i == infoType);
    leftBtn->setActive(infoType != 0);
    rightBtn->setActive(infoType != maxType);
}

Ref<ZezizoQuestBigWinController> ZezizoQuestBigWinController::createAndPopup(
    const ZezizoQuestActivity& activity) {
    return openActivityScreen<ZezizoQuestBigWinController>(activity.getBigWinPrefab());
}

void ZezizoQuestBigWinController::Open() {
    UITipsBase::Open();
    AudioManager::Instance().playEffectSound(AudioNames::BigWin);
    run(*this, celebrate());
}

Flow<> ZezizoQuestBigWinController::celebrate() {
    // The lock belongs to this flow's frame and is released when the flow ends, so nothing has to
    // unlock by hand.
    const Hold lock = UIManager::Instance().LockTouches();
    bigWinImage->setScale(0.1f);
    co_await scaleTo(*bigWinImage, 1.1f, 0.35);
    co_await scaleTo(*bigWinImage, 0.95f, 0.1);
    EffectManager::Instance().getEffectObject("Effect/Prefab/lihua", fireworksNode.get());
    // Not awaited, so the lights come up while the banner settles from 0.95 to its full size.
    fadeTo(*lights, 1, 0.3);
    co_await scaleTo(*bigWinImage, 1, 0.1);
    co_await effectNode->rise();
    co_await seconds(2);

    // The banner and the lights go without being waited for, at the same time as the coins. The
    // popup closes as soon as the coins are done.
    scaleTo(*bigWinImage, 0, 0.3);
    fadeTo(*lights, 0, 0.5);
    fireworksNode->setActive(false);
    co_await effectNode->streamAway();
    Close();
}
