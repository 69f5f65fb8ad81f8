/*
 * Names the reasons and item kinds that go into the currency events. LogManager::logPropGet and
 * logPropConsume turn the ItemType into prop_type through itemTypeToDes and take the reason as a
 * free text for get_scene or consume_scene. The texts, not the constant names, end up in the data,
 * so changing one breaks its history there, while renaming a constant does not matter. No two
 * constants share a text.
 */
#pragma once

#include <string>
#include <string_view>

#include "game/data/records/item_type.h"

// Why a currency changed, as the event log names it. Features pass texts of their own beside these.
struct ItemChangeReason {
    // Never empty: a kind without a name falls back to its number.
    static std::string itemTypeToDes(ItemType itemType);  // "coin", and how the log names the other kinds

    // These are texts and not an enum, so the compiler does not check that a reason passed
    // elsewhere is one of them.
    static constexpr std::string_view PURCHASE = "purchase";
    static constexpr std::string_view WELCOME_BACK = "welcome_back";
    static constexpr std::string_view DAILY = "daily";
    static constexpr std::string_view GIFTS = "gifts";
    // The reasons that start with slot_ are separate from the plain slot below; a filter on the
    // exact text slot misses them.
    static constexpr std::string_view SLOT_SMALL_COINS = "slot_small_coins";
    static constexpr std::string_view SLOT_MEDIUM_COINS = "slot_medium_coins";
    static constexpr std::string_view SLOT_BIG_COINS = "slot_big_coins";
    static constexpr std::string_view SLOT_ATTACK = "slot_attack";
    static constexpr std::string_view SLOT_RAID = "slot_raid";
    static constexpr std::string_view SLOT_SPIN = "slot_spin";
    static constexpr std::string_view SLOT_SHIELD = "slot_shield";
    static constexpr std::string_view INVITE_FRIEND = "invite_friend";
    static constexpr std::string_view BIND_FB = "bind_fb";
    static constexpr std::string_view SHIELD_TO_SPIN = "shield_to_spin";
    static constexpr std::string_view NEW_ISLAND_REWARD = "new_island_reward";
    static constexpr std::string_view SPIN_AUTO_RECOVER = "spin_auto_recover";
    static constexpr std::string_view BEGINNER_REWARD = "beginner_reward";
    static constexpr std::string_view LIKEUS_REWARD = "likeus_reward";
    static constexpr std::string_view CARD_PACK_COMPLETED = "card_pack_completed";
    static constexpr std::string_view FAN_PAGE_REWARD = "fan_page_reward";
    static constexpr std::string_view COMPENSATE_REWARD = "compensate_reward";
    static constexpr std::string_view SYSTEM_REWARD = "system_reward";
    static constexpr std::string_view DAILY_WHEEL = "daily_wheel";
    static constexpr std::string_view MULTI_TIERS_PACK = "multi_tiers_pack";
    static constexpr std::string_view ISLAND_MASTER = "island_master";
    static constexpr std::string_view LUCKY_BUBBLE = "lucky_bubble";
    static constexpr std::string_view VOYAGE_TREASURE = "voyage_treasure";
    static constexpr std::string_view COIN_BOOM = "coin_boom";
    static constexpr std::string_view CARD_FOR_CHEST = "card_for_chest";
    static constexpr std::string_view QUEST_ACTIVITY = "quest_activity";
    static constexpr std::string_view NET_ERROR_RETURN = "net_error_return";
    static constexpr std::string_view SEASON_ALBUM_COMPLETED = "season_album_completed";
    static constexpr std::string_view SLOT = "slot";
    static constexpr std::string_view BUILDING_FIX = "building_fix";
    static constexpr std::string_view BUILDING_BUY = "building_buy";
    // Here and in the next line the text differs from the constant's name, so search the data for
    // defend and be_raided.
    static constexpr std::string_view ISLAND_DEFENCE = "defend";
    static constexpr std::string_view ISLAND_RAID = "be_raided";
    // Also the name of the event that logQuestSpin sends; here it is only a field's value.
    static constexpr std::string_view QUEST_SPIN = "quest_spin";
    static constexpr std::string_view BUY_CHEST = "buy_chest";
    static constexpr std::string_view BUY_EQUIP_CHEST = "buy_equip_chest";
    static constexpr std::string_view AD_REWARD = "ad_reward";
    static constexpr std::string_view WEAPON_UPGRADE_CUT_CD = "weapon_upgrade_cut_cd";
    // Begins with the text of VOYAGE_TREASURE, so a filter by prefix on that one counts both.
    static constexpr std::string_view VOYAGE_TREASURE_REVIVE = "voyage_treasure_revive";
    static constexpr std::string_view UNKNOWN = "unknown";
    static constexpr std::string_view TOKEN_WHEEL = "token_wheel";
    static constexpr std::string_view TARGET_SHOOTING = "target_shooting";
    static constexpr std::string_view SAVE_THE_DOG = "save_the_dog";
};
