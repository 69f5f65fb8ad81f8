/*
 * Reads a battle pass quest out of the configuration's JSON and turns its type and target into the
 * localized line that tells the player what to do.
 */
#include "game/activities/battle_pass/battle_pass_quest.h"

#include "game/core/util.h"
#include "game/ui/locale/locale_manager.h"

BattlePassQuest BattlePassQuest::parse(const Json& json) {
    const auto number = [&](const char* key) { return as<int32_t>(member(json, key)); };
    return {number("passQuestId"), BattlePassQuestType{number("passQuestType")}, number("passQuestTarget"),
            number("rewardBadges"), number("maxCount")};
}

std::string BattlePassQuest::getQuestDes() const {
    // Indexed by the numeric quest type, so the order must follow the enum's values: type 2 picks
    // battlepass_rule3.
    static constexpr EnumTextKey byType[] = {
        EnumTextKey::battlepass_rule2,  EnumTextKey::battlepass_rule4,  EnumTextKey::battlepass_rule3,
        EnumTextKey::battlepass_rule5,  EnumTextKey::battlepass_rule1,  EnumTextKey::battlepass_rule7,
        EnumTextKey::battlepass_rule6,  EnumTextKey::battlepass_rule8,  EnumTextKey::battlepass_rule9,
        EnumTextKey::battlepass_rule10, EnumTextKey::battlepass_rule11, EnumTextKey::battlepass_rule12};
    // A negative type turns into a huge index here, so the one bound check rejects it as well.
    const auto type = static_cast<std::size_t>(passQuestType);
    if (type >= std::size(byType)) return "";
    if (!countsAmount(passQuestType)) return LocaleManager::L(byType[type]);
    return LocaleManager::LFormat(byType[type], Util::toThreeParts(passQuestTarget));
}
