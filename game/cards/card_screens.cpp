/*
 * Small helpers that fill in widgets or build texts for the card screens. They keep no state: the
 * caller passes the widgets and the numbers, and the boost is read afresh from its activity. The
 * reward line of a set is put together from the texts for single prizes.
 */
#include "game/cards/card_screens.h"

#include <fmt/format.h>

#include "game/activities/boosts/card_set_boost_activity.h"
#include "game/core/util.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_util.h"

void CardScreens::showProgress(Image& bar, Text& label, int64_t held, int64_t all) {
    // A total of 0 gives an empty bar instead of a division by zero; 7 of 9 fills it to about
    // 0.78.
    bar.setFill(all > 0 ? static_cast<float>(held) / static_cast<float>(all) : 0);
    label.setText(fmt::format("{}/{}", held, all));
}

void CardScreens::showSetBoost(Object& badge, Text& label) {
    const int percent = CardSetBoostActivity::getCardSetBoostPercent();
    badge.setActive(percent > 0);
    label.setText("+" + LocaleManager::Percent(percent));
}

void CardScreens::showReady(Image& button, bool ready) {
    button.setSprite(ready ? "common_button_green_middle" : "common_button_grey_middle");
    // The label is optional, so a button without text just changes its picture.
    if (Text* label = button.object().inChildren<Text>())
        label->outlineColor = ready ? Color{0.18f, 0.42f, 0.06f, 1} : Color{0.3f, 0.35f, 0.44f, 1};
}

std::string CardScreens::prizeText(const Item& prize) {
    const std::string count = Util::toThreeParts(prize.itemCount);
    switch (prize.itemType) {
        case ItemType::Spins: return LocaleManager::LFormat(EnumTextKey::common_count_spins1, count);
        case ItemType::PetExp: return LocaleManager::LFormat(EnumTextKey::card_set_win_xp, count);
        case ItemType::PetFoodComm: return LocaleManager::LFormat(EnumTextKey::card_set_win_food, count);
        case ItemType::Pet:
            // A pet's count is worded with the help of its id, unlike the other kinds, which need
            // the number alone.
            return LocaleManager::LFormat(
                EnumTextKey::card_set_win_pet,
                UIUtil::getItemCountValue(ItemType::Pet, prize.itemCount, prize.itemId));
        default: return "";
    }
}

// Spins come first wherever they stand in the list. The other kinds share one slot, so with both a
// pet and pet food the later one is shown.
std::string CardScreens::setRewardText(const Items& prizes) {
    std::string spins, more;
    for (const auto& prize : prizes) {
        // A null prize becomes None, which matches none of the tests below, so it is passed over
        // without being read.
        const ItemType type = prize ? prize->itemType : ItemType::None;
        if (type == ItemType::Spins)
            spins = fmt::format("<color=#87F258>{} {}</color>", Util::toThreeParts(prize->itemCount),
                                LocaleManager::L(EnumTextKey::slot_result_spins));
        if (type == ItemType::Pet) more = " & " + prizeText(*prize);
        if (type == ItemType::PetExp) more = fmt::format(" & <color=#FEA935>{}</color>", prizeText(*prize));
        if (type == ItemType::PetFoodComm)
            more = fmt::format(" & <color=#FF93DA>{}</color>", prizeText(*prize));
    }
    return spins + more;
}
