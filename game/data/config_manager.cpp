/*
 * Keeps JSON configurations in a map by name and copies the switches of game_config into plain
 * fields. At login the values of the reply are stored first, then game_config is loaded and its
 * sections are entered under their own names. Later lookups are answered from the map, so new
 * content shows only after the old entry is erased.
 */
#include "game/data/config_manager.h"

#include "game/content/res_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/net/messages/login.h"

static const AtLogin configAtLogin{
    LoginStep::Config, [](const S2CLogin& reply) { ConfigManager::Instance().initConfig(reply); }};
static const ReleasedAtRestart configAtRestart{ReleaseStep::Config, ConfigManager::Release};

const Json& ConfigManager::LoadConfigByName(std::string_view name) {
    if (const auto known = configMap.find(name); known != configMap.end()) return known->second;

    Json config = ResManager::Instance().LoadJsonConfig(name);
    // Only a name without a file of its own is looked for in game_config. A null result is stored
    // as well, which spares later calls the search.
    if (config.is_null() && name != "game_config")
        config = member(ResManager::Instance().LoadJsonConfig("game_config"), name);
    return configMap[std::string(name)] = std::move(config);
}

const Json& ConfigManager::getConfigByName(std::string_view name) const {
    static const Json none;
    const auto known = configMap.find(name);
    return known == configMap.end() ? none : known->second;
}

void ConfigManager::initConfig(const S2CLogin& reply) {
    accountDeletionOn = reply.accountDeletionOn;
    configMap["fbInviteFriendReward"] = member(reply.socialConfig, "inviteReward");
    loadGameConfig();
}

void ConfigManager::loadGameConfig() {
    const Json& config = LoadConfigByName("game_config");
    // Without game_config the switches keep the values they had.
    if (config.is_null()) return;

    const Json& general = member(config, "generalConfig");
    for (const char* name : {"fbLoginReward", "newIslandReward", "equipFuncConfig"})
        configMap[name] = member(general, name);
    logSwitch = as<Json>(member(general, "log"));

    const auto firstIsland = [&](const char* feature) {
        return as<int32_t>(member(member(general, feature), "openIslandId"));
    };
    quickBuildOpenIsland = firstIsland("quickBuild");
    autoSpinOpen = firstIsland("autoSpin");
    dailyBonusOpenIsland = firstIsland("dailyBonus");
    betOpenIsland = firstIsland("betMultiplier");
    cardOpenIsland = firstIsland("cardCollect");
    adOpen = firstIsland("ad");

    for (const char* name :
         {"special_cards", "pet_func", "pet_des", "game_threshold", "equip", "cards_for_chests",
          "rareCardIdList", "quest_bonus_wheel", "token_wheel_client", "chest_equip"})
        configMap[name] = member(config, name);
}

void ConfigManager::reloadGameConfig() {
    // Otherwise LoadConfigByName() would answer with the old entry. Configurations that
    // loadGameConfig() doesn't write stay as they are.
    configMap.erase("game_config");
    loadGameConfig();
}
