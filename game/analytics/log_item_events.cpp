/*
 * Turns reports about ads, equipment, pets, offer packs and boxes into named events. Each method
 * collects its values with FIELDS and hands them to sendToServer at once. Nothing is kept between
 * calls, so the showing of a screen and its later use can be tied together only by values the
 * caller passes to both. Most values go through as given; the exceptions are two pet methods that
 * read ServerClock and the chest method that writes its counts as text.
 */
#include "game/analytics/log_manager.h"
#include "game/core/server_clock.h"

// Ads

void LogManager::logAdStart(const Str& adsource_id, const Str& network_type, const Str& network_placement_id,
                            const Str& ad_slot_name, const Str& desc) {
    sendToServer("ad_start", FIELDS(adsource_id, network_type, network_placement_id, ad_slot_name, desc));
}

void LogManager::logAdClose(const Str& adsource_id, const Str& network_type, const Str& network_placement_id,
                            const Str& ad_slot_name, int get_reward, const Str& desc, const Str& error) {
    sendToServer("ad_close", FIELDS(adsource_id, network_type, network_placement_id, ad_slot_name, get_reward,
                                    desc, error));
}

void LogManager::logIntersAd(const Str& placement) { sendToServer("ad_inters", FIELDS(placement)); }

// Equipment

void LogManager::LogEquipChestGet(int chest_id, const Str& get_scene, const Json& equipCounts) {
    // The counts arrive as a Json value and are written out first, so the event carries them as
    // one text, much as logEquipConfirm receives its own already written.
    const Str equips = writeJson(equipCounts);
    sendToServer("equipment_chest_get", FIELDS(chest_id, get_scene, equips));
}

void LogManager::logEquipMergeShow(std::int64_t show_id, const Str& show_from, int island_id, int cannon_id,
                                   int shovel_id) {
    // The event is named after an upgrade, not a merge, so look for equipment_upgrade_show when
    // tracing this call.
    sendToServer("equipment_upgrade_show", FIELDS(show_id, show_from, island_id, cannon_id, shovel_id));
}

void LogManager::logEquipMerge(int equip_count_former, int equip_id_former, int equip_count_later,
                               int equip_id_later) {
    sendToServer("equipment_merge",
                 FIELDS(equip_count_former, equip_id_former, equip_count_later, equip_id_later));
}

void LogManager::logEquipConfirm(const Str& equip_json) {
    sendToServer("equipment_confirm", FIELDS(equip_json));
}

void LogManager::logEquipUse(int equip_id) { sendToServer("equipment_use", FIELDS(equip_id)); }

void LogManager::logEquipSpeedupShow(std::int64_t show_id, int equip_id) {
    // The showing is speedup_show but the speed-up itself is equip_speedup; a search by the prefix
    // "equip" finds only the second.
    sendToServer("speedup_show", FIELDS(show_id, equip_id));
}

void LogManager::logEquipSpeedup(std::int64_t show_id, int equip_id, const Str& speed_type, int gem_count) {
    sendToServer("equip_speedup", FIELDS(show_id, equip_id, speed_type, gem_count));
}

// Pets

void LogManager::logPetEnter() {
    // The clock reading doubles as the id of this visit, so no counter has to be kept. Two calls
    // at the same reading would get the same id.
    const std::int64_t show_id = ServerClock::now();
    sendToServer("pet_enter", FIELDS(show_id));
}

void LogManager::logPetFeed(int pet_id, const Str& type, int use_state, int level_up, int pet_food,
                            int pet_level, int pet_xp) {
    // Read here and not passed in, so use_time is the moment of logging; a caller that reports
    // late shifts it.
    const std::int64_t use_time = ServerClock::now();
    sendToServer("pet_feed",
                 FIELDS(pet_id, use_time, type, use_state, level_up, pet_food, pet_level, pet_xp));
}

void LogManager::logPetSelect(int pet_id, int pet_level) {
    sendToServer("pet_select", FIELDS(pet_id, pet_level));
}

void LogManager::logPetSkill(int pet_id, int current_bet, int skill_gain, int pet_level, int pet_xp,
                             int later_pet_level, int later_pet_xp, int pet_skill_xp) {
    sendToServer("pet_skill", FIELDS(pet_id, current_bet, skill_gain, pet_level, pet_xp, later_pet_level,
                                     later_pet_xp, pet_skill_xp));
}

// Offer packs and boxes

void LogManager::logMultiPackReward(int activityId, int index, int price) {
    sendToServer("multi_pack_reward", FIELDS(activityId, index, price));
}

void LogManager::logBoxGet(int boxId, const Str& other, const Str& cards, const Str& equips) {
    // The field order differs from the parameter order: other is second in the call but last in
    // the event.
    sendToServer("box_get", FIELDS(boxId, cards, equips, other));
}

void LogManager::logUseQuickBuild(int use) { sendToServer("use_quick_build", FIELDS(use)); }
