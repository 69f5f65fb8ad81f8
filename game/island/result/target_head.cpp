/*
 * Fills the head of a panel with its owner and bet; showBetOn is a free function because the
 * result sign writes its own plate with it.
 */
#include "game/island/result/target_head.h"

#include "game/data/records/player.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(TargetHead);

void TargetHead::showOwner(EnumTextKey title, const std::shared_ptr<KPlayer>& owner) {
    avatarNameController->IniWithoutTrunc(LocaleManager::LFormat(title, owner->name), owner);
}

void TargetHead::showBet(int bet) { showBetOn(*betTextTop, bet); }

void showBetOn(Text& text, int bet) {
    text.setText(LocaleManager::LFormat(EnumTextKey::common_winx, bet));
    // The plate is the text's parent; without one, only the words change.
    if (Object* plate = text.object().parent()) plate->setActive(bet > 1);
}
