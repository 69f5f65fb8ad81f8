/*
 * Gives the sound clips' names as compile-time strings, grouped by the part of the game they
 * belong to. AudioManager hands such a name unchanged to ResManager, which looks for it under
 * "audios", so a value has to match its clip. A mistyped constant stops the build, while a
 * mistyped value shows only when the clip is asked for. The views point at string literals and
 * stay valid for the whole run.
 */
#pragma once

#include <string_view>

// The clips of the sound bundle. Some names take a number at their end: "slot_spin_0".
struct AudioNames {
    // Music and ambience
    static constexpr std::string_view BgmIsland = "bgm_island";
    // AudioManager starts the island's tune above by itself, in init and when music is switched
    // on; this one has to be passed to playMusic.
    static constexpr std::string_view BgmAction = "bgm_action";
    // The way it is played decides what becomes of the current music: playMusic by name stops that
    // first, while playEffectSound with loop set doesn't touch it.
    static constexpr std::string_view SeaSound = "sea_sound";

    // Screens
    static constexpr std::string_view Popup = "popup";
    // Used by playButtonSound, which goes through playSound, so the sound switch silences it and
    // the music switch doesn't.
    static constexpr std::string_view Button = "button";
    static constexpr std::string_view Awesome = "awesome";
    static constexpr std::string_view BigWin = "big_win";
    static constexpr std::string_view CoinUpdate = "coin_update";
    static constexpr std::string_view ExpIncrease = "exp_increase";

    // Slot
    static constexpr std::string_view ClickSpin = "click_spin";
    // The caller adds the underscore together with the number, as this value doesn't end in one.
    // BubbleBoomBase further down does, so there only the number is added.
    static constexpr std::string_view SlotSpin = "slot_spin";
    static constexpr std::string_view SlotStop = "slot_stop";
    static constexpr std::string_view MultiBet = "multi_bet";
    static constexpr std::string_view ChangeBet = "change_bet";
    static constexpr std::string_view SpinAnim = "spin_anim";
    static constexpr std::string_view SymbolFly = "symbol_fly";
    static constexpr std::string_view SymbolWheel = "symbol_wheel";
    static constexpr std::string_view SymbolSkerrin = "symbol_skerrin";
    static constexpr std::string_view CollectSpin = "collect_spin";

    // Coins and shields
    static constexpr std::string_view GetSmallCoin = "get_small_coin";
    // The three coin sizes are separate names, not one base with a number, so the caller picks a
    // whole constant.
    static constexpr std::string_view GetMediumCoin = "get_medium_coin";
    static constexpr std::string_view GetBigCoin = "get_big_coin";
    static constexpr std::string_view CoinFly = "coin_fly";
    static constexpr std::string_view ShieldObtain = "shield_obtain";
    static constexpr std::string_view ShieldBreak = "shield_break";
    static constexpr std::string_view ShieldAppear = "shield_appear";
    static constexpr std::string_view ShiledFly = "shield_fly";

    // Attack and raid
    static constexpr std::string_view RaidDig = "raid_dig";
    static constexpr std::string_view AttackBomb = "attack_bomb";
    static constexpr std::string_view AttackFly = "attack_fly";
    static constexpr std::string_view AttackHit = "attack_hit";
    static constexpr std::string_view AttackDefense = "attack_defense";
    static constexpr std::string_view GoAttack = "go_attack";
    static constexpr std::string_view GoRaid = "go_raid";
    // The value shares little with the constant: look for the clip as "action_result_appear".
    static constexpr std::string_view AttackRaidResultShow = "action_result_appear";
    static constexpr std::string_view RaidNoCoins = "raid_no_coins";
    static constexpr std::string_view LoadCannon = "load_cannon";

    // Building and islands
    static constexpr std::string_view BuildCost = "build_cost";
    static constexpr std::string_view Build_Ing = "build_ing";
    static constexpr std::string_view BuildStar = "build_star";
    static constexpr std::string_view IslandFinishFireworks = "island_finish_fireworks";
    static constexpr std::string_view FlagPlant = "flag_plant";

    // Rewards and boxes
    static constexpr std::string_view OpenBox = "open_box";
    static constexpr std::string_view ActReward = "act_reward";
    static constexpr std::string_view ActRewardClose = "act_reward_close";
    // In the two gift box values "giftbox" is one word, though the constants part it. Take the
    // spelling from the clip, not from the constant.
    static constexpr std::string_view OpenGiftBox = "open_giftbox";
    static constexpr std::string_view GiftBoxReward = "giftbox_reward";
    static constexpr std::string_view CollectReward = "collect_reward";
    static constexpr std::string_view DailyBonusStar = "dailybonus_star";

    // Cards
    static constexpr std::string_view CardChestAppear = "card_chest_appear";
    static constexpr std::string_view CardFly = "card_fly";
    // Values for packs write "cardpack" as one word, while those for chests write "card_chest"
    // with an underscore; a new name has to follow its clip.
    static constexpr std::string_view CardPackReward = "cardpack_reward";
    static constexpr std::string_view CardChestOpen = "card_chest_open";
    static constexpr std::string_view CardPackOpen = "cardpack_open";
    static constexpr std::string_view CardsBoomAppear = "cards_boom_appear";
    static constexpr std::string_view CardsBoomFly = "cards_boom_fly";

    // Equipment
    static constexpr std::string_view EquipChange = "equip_change";
    static constexpr std::string_view EquipDown = "equip_down";
    static constexpr std::string_view EquipFinish = "equip_finish";
    static constexpr std::string_view EquipFly = "equip_fly";
    static constexpr std::string_view EquipMerge = "equip_merge";
    static constexpr std::string_view EquipUp = "equip_up";

    // Wheel
    static constexpr std::string_view WheelGetReward = "wheel_getReward";
    static constexpr std::string_view WheelRoll = "wheel_roll";
    // The value ends in "floating", not "float", so it can't be derived from the constant.
    static constexpr std::string_view WheelCoinFloat = "wheel_coin_floating";
    // A clip of its own, apart from "coin_fly" among the coins and shields.
    static constexpr std::string_view WheelCoinFly = "wheel_coin_fly";

    // Pets
    static constexpr std::string_view PetEggBreak = "pet_egg_break";
    static constexpr std::string_view PetHatch = "pet_hatch";
    static constexpr std::string_view PetEatFood = "pet_eat_food";
    static constexpr std::string_view PetEatXp = "pet_eat_xp";
    static constexpr std::string_view PetLevelUp = "pet_level_up";
    static constexpr std::string_view PetParrotSkill = "pet_parrot_skill";
    static constexpr std::string_view PetSharkSkill = "pet_shark_skill";
    static constexpr std::string_view PetParrotClick = "pet_parrot_click";
    static constexpr std::string_view PetSharkClick = "pet_shark_click";
    // The turtle has a click clip but, unlike the parrot and the shark, no skill clip in this
    // list. Code that picks a clip by pet has to allow for that.
    static constexpr std::string_view PetTurtleClick = "pet_turtle_click";

    // Events
    static constexpr std::string_view BubbleBoomBase = "bubble_boom_";
    // As with "cardpack", the first two words are joined in the value: "battlepass".
    static constexpr std::string_view BattlePassLevelUp = "battlepass_levelup";
    static constexpr std::string_view TokenInlay = "token_inlay";
    static constexpr std::string_view TokenGetReward = "token_get_reward";
    static constexpr std::string_view TokenRewardFlyEnd = "token_reward_fly_end";
};
