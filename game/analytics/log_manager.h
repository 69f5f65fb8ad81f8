/*
 * Declares the class that game code calls to report events, with its methods grouped by feature.
 * In the usual case a method packs its arguments into a LogEvent and passes it to sendToServer,
 * which adds the player's state and hands it to FirebaseManager; purchases and level-ups also
 * reach AdjustManager. The only state the class declares is the cache of log switches. Apart from
 * getLogSwitch the methods return nothing, so a caller cannot tell from a call whether an event
 * went out.
 */
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "game/analytics/error_log_type.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_event.h"
#include "game/core/singleton.h"
#include "game/data/records/item.h"

// Declaring these two is enough for the signatures below: Item appears only inside Shared, and an
// enum with a fixed underlying type is complete once declared, so ItemType can be passed by value.
// The underlying type must match the one in the enum's definition.
struct Item;
enum class ItemType : std::int32_t;

// The event log: the one door through which the game reports what the player does, errors and purchases. Each
// event has its method; a missing text is left out of the event.
class LogManager : public Singleton<LogManager> {
public:
    // Something went wrong. The type names the report; the key, when there is one, shows beside it.
    void logError(std::string_view errorType, std::string_view errorMessage, std::string_view customKey = {});
    // Reports under DOWNLOAD_ERROR through logError. The custom key is what HttpConstants::PathOf
    // makes of the url, not the url as given.
    void logDownloadError(std::string_view errorMessage, std::string_view url);

    // Stamps the event with the player's island and currencies as they are now.
    void sendToServer(std::string_view eventName, LogEvent event = {});
    // Whether the configuration asks for the optional events of that key.
    bool getLogSwitch(std::string_view key);

    // Start, login and connection
    void logFirebaseInit();
    void logCreateUser();
    void logUserState(int stars, int shields, const Str& language, int shovel, int gun, int bet);
    void logAppStart(const Str& start_from, float seconds);
    void logAppLogin(const Str& login_type, float seconds);
    void logLoginFail(const Str& login_type, const Str& failure_reason);
    void LogNoNetwork();
    void LogConnectServer(int step, const Str& extra_info);
    void LogReconnect(const Str& type, const Str& value);
    void logReloginError(const Str& udid, const Str& fbToken, const Str& appleId, const Str& oldId,
                         const Str& nowId);
    void logEnterBackGround(std::int64_t hideTime);
    void logEnterForeGround(std::int64_t hideTime, std::int64_t showTime, int restart);
    void logShowForceUpdate();
    void logGotoStore();

    // Store
    void logShopShow(const Str& show_from);
    // Carries no order id, unlike logOrderPay. Apart from the stamp the two events share only
    // item_id and order_amount, so pass the same values to both if they are to be matched.
    void logOrderSubmit(const Str& order_from, const Str& item_id, const Str& item_name, double order_amount,
                        const Str& currency_type);
    // order_scene and order_param are used only when pay_result is "success", and are dropped for
    // other results. Put what explains a failure into fail_reason or ext_reason, which are handed
    // over either way.
    void logOrderPay(const Str& pay_result, const Str& order_id, const Str& item_id, double order_amount,
                     const Str& fail_reason, int duplicate, const Str& order_scene, const Str& order_param,
                     const Str& ext_reason);
    // Goes straight to AdjustManager and FirebaseManager without sendToServer, so the island and
    // currency stamp is not added here. iapCount must already include this purchase: 1 marks it as
    // the first, while 0 or 2 gives only the ordinary report.
    void logPurchaseEvent(float price, const Str& productId, const Str& contentType, const Str& receiptId,
                          int quantity, const Str& currency, int iapCount);

    // Screens and settings
    void logActivityShow(const Str& activity_name);
    void logGiftsShow(const Str& show_from);
    void logIslandNewsShow(const Str& show_from);
    void logMapShow(const Str& show_from);
    void logFriendsShow(int friend_number, int rank);
    void logDailyBonus(int what_day, int coin_number, int spin_number);
    void logFreePropGet(const Str& prop_type, int friend_number, std::int64_t prop_number);
    void logInviteShow(const Str& show_from);
    void logInviteConfirm(const Str& show_from);
    void logInviteEnd(const Str& show_from, const Str& invite_result, const Str& fbIds);
    void logShareShow(const Str& show_from);
    void logShareClick(const Str& show_from);
    void logShareEnd(const Str& show_from, const Str& share_result);
    void logSettingSwitch(const Str& switch_name, const Str& switch_state);
    void logLikeShow(const Str& show_from);
    void logLikeClick(const Str& show_from);
    void logRateShow();
    void logRateClick();
    void logRateClose(const Str& close_type);

    // Slot, island, attack and raid
    void logSlotSpin(const Str& slot_type, const Str& result, std::int64_t prop_get_number, int bet,
                     const Str& coin_king_id, std::int64_t coin_king_coins, int net_time,
                     int activity_symbol);
    void LogBuildingPurchase(const Str& show_id, const Str& purchase_type, const Str& building_type,
                             int building_level, std::int64_t cost_coins, std::int64_t current_coins);
    void LogBuildingFix(const Str& building_type, const Str& fix_state, int buiding_level,
                        std::int64_t cost_coins, std::int64_t current_coins);
    void LogAttackEvent(const Str& attack_type, const Str& attack_object_id, const Str& attack_target,
                        const Str& target_state, const Str& attack_result, std::int64_t coin_number,
                        int is_friend, int bet, std::int64_t attack_coins, std::int64_t pet_coins,
                        std::int64_t equip_coins);
    void LogRaidEvent(std::int64_t raid_coins, int is_friend, const Str& target_id, int bet,
                      std::int64_t dig_coins, std::int64_t pet_coins, std::int64_t equip_coins);

    // Tutorial and milestones
    void LogNewGuideBuild();
    void LogNewGuideBuy();
    void LogNewGuideStar();
    void LogNewGuideName(const Str& head_id, const Str& user_name, const Str& name_type);
    void LogNewGuideSlot();
    void LogGrtFinishIsland2();
    void LogGrtFixIsland1();
    void LogGrtAttack5();
    void LogGrtRaid5();
    void LogGrtRevenge1();
    void LogBeginner(const Str& event_name, const Str& event_value);  // on the first island only
    // The key must equal a name in the step table letter for letter; with another one the call
    // does nothing and logs no error. The number in the event name comes from the table, so the
    // caller passes "build", not "nb_4_build".
    void LogNewbie(std::string_view key, const Str& param = "");      // a step of the tutorial
    // Spins 1 to 18 have a step each, and so do 21, 27, 36, 41, 48 and 53. It can be called after
    // every spin, since counts such as 19 or 54 send nothing.
    void LogNewbieSpin(int spinCount);  // the step of the n-th spin, if it has one

    // Currencies; the reasons are those of ItemChangeReason and the features' own
    void logPropGet(ItemType itemType, std::int64_t prop_number, const Str& get_scene,
                    const Str& param1 = "");
    void logPropConsume(ItemType itemType, std::int64_t prop_number, const Str& consume_scene);

    // Cards and albums
    void LogCardChest(int chest_id, const List<int>& card_id_arr, int season_card);
    void LogCardPackReward(int card_pack_id);
    void logAlbumComplete(const Str& activityName);
    void logCardSend(const Str& cardId);
    void logCardGiftCollect(int cardId, int isNew);
    void logCardAsk(std::int64_t show_id, int cardId);
    void logCardAskSuccess(std::int64_t show_id);
    void logWildCardExchange(int cardId);
    void logWildCardGet();
    void logGoldenCardGet(int cardId, int isNew, const Str& from);
    void logGetNewCard(int cardId, int isNew, const Str& from);
    void logCardRecycleEnter();
    void logCardRecycleSelectChest(int chest_id, int current_card_stars);
    void logCardRecycleSkipCD(int chest_id, std::int64_t cost_coins);
    void logCardRecycleTrade(int chest_id, int help_select, int star_overflow);

    // Ads
    void logAdStart(const Str& adsource_id, const Str& network_type, const Str& network_placement_id,
                    const Str& ad_slot_name, const Str& desc);
    // Takes the fields of logAdStart and adds get_reward and error. Nothing is remembered from the
    // start, so the caller has to hand over the ad's ids again.
    void logAdClose(const Str& adsource_id, const Str& network_type, const Str& network_placement_id,
                    const Str& ad_slot_name, int get_reward, const Str& desc, const Str& error);
    void logIntersAd(const Str& placement);

    // Equipment and pets
    void LogEquipChestGet(int chest_id, const Str& get_scene, const Json& equipCounts);
    // The show_id is the caller's to make, unlike in logPetEnter. The three item ids are plain
    // neighbouring ints, so a swapped pair compiles and is sent under the wrong names.
    void logEquipMergeShow(std::int64_t show_id, const Str& show_from, int island_id, int cannon_id,
                           int shovel_id);
    // Count comes before id, and the state before the merge comes before the state after it. Three
    // pieces of id 101 turned into one of id 102 are reported as (3, 101, 1, 102).
    void logEquipMerge(int equip_count_former, int equip_id_former, int equip_count_later,
                       int equip_id_later);
    // Expects text that is already JSON; LogEquipChestGet takes a Json value instead and does the
    // writing itself.
    void logEquipConfirm(const Str& equip_json);
    void logEquipUse(int equip_id);
    void logEquipSpeedupShow(std::int64_t show_id, int equip_id);
    // Pass the show_id given to logEquipSpeedupShow if the two events are to be joined. The class
    // does not carry it over from one call to the other.
    void logEquipSpeedup(std::int64_t show_id, int equip_id, const Str& speed_type, int gem_count);
    // Makes its show_id from the server clock and does not return it, so later pet events cannot
    // repeat it.
    void logPetEnter();
    // The time of feeding is not a parameter: the method adds it as use_time from the server
    // clock.
    void logPetFeed(int pet_id, const Str& type, int use_state, int level_up, int pet_food, int pet_level,
                    int pet_xp);
    void logPetSelect(int pet_id, int pet_level);
    // Eight ints in a row, so the compiler cannot catch a wrong order. Level and xp from before
    // the skill come first, then the later pair; the method sends both and works out no
    // difference.
    void logPetSkill(int pet_id, int current_bet, int skill_gain, int pet_level, int pet_xp,
                     int later_pet_level, int later_pet_xp, int pet_skill_xp);

    // Offer packs and boxes
    void logMultiPackReward(int activityId, int index, int price);
    // The last three parameters have the same type, with other ahead of cards and equips. Check
    // the order at the call, as a mix-up compiles.
    void logBoxGet(int boxId, const Str& other, const Str& cards, const Str& equips);
    void logUseQuickBuild(int use);

    // Friends
    void logFriendRequest(std::int64_t show_id, const Str& result, const Str& friend_id);
    // Needs no show_id from the caller; the method takes one from the clock.
    void logNativeShare(const Str& show_from, int current_native, int current_fb);
    void logInviteReward(const Str& friend_id, int spin_amount, int reason);
    void logFriendVisit(const Str& friend_id);
    void logFriendRemove(const Str& friend_id);

    // Island and daily wheel
    void logLevelUp();
    void logWheelShow(std::int64_t show_id, int current_level);
    // Has no show_id, so it cannot be joined by id to the event of logWheelShow; current_level is
    // the one argument both take.
    void logWheelSpin(int wheel_type, int wheel_result, int current_level, std::int64_t coin_amount);

    // Progress of timed events
    void logActivityChange(int collectCount, int section, const Str& activityName, int activityId,
                           int collectMax, int oldCount, int oldSection);
    // Takes the first five arguments of logActivityChange in the same order and leaves out the old
    // count and section.
    void logActivityCollect(int collectCount, int section, const Str& activityName, int activityId,
                            int collectMax);
    // Name and id come first here, whereas the two methods above start with collectCount and
    // section. Arguments copied over from one of those calls have to be reordered.
    void logActivityRank(const Str& activityName, int activityId, int rank, int collectCount, int section,
                         const Str& group);
    // Looks up the current collecting event and tournament itself, so call it while they are still
    // the current ones; an event that is missing is reported as zeros.
    void logOutOfSpin();
    // The caller supplies the complete event name, which is sent with no prefix or check.
    void logCrossPromotion(std::string_view eventName, int activity_id, const Str& sub_type);

    // Dice voyage
    void logVotStart(int activity_item_id, std::int64_t guid);
    void logVotStage(int stage_id, const Shared<Item>& item, std::int64_t guid, int enough_gems);
    void logVotRevive(int stage_id, std::int64_t revive_cost, std::int64_t guid, const Str& purchase,
                      int stop_list);
    void logVotEnd(const Str& result, int stage_id, std::int64_t guid);

    // Quest slot
    void logQuestEnter(const Str& quests_name, const Str& activity_id);
    void logQuestSpin(const Str& slot_type, const Str& result, int result_payout, std::int64_t bet,
                      std::int64_t prop_get_number, int quest_index, const Str& quests_name,
                      const Str& activity_id);
    void logQuestReward(int quest_index, const Str& quests_name, const Str& activity_id);

    // Token wheel and target shooting
    void logTokenWheelEnter(int activity_id);
    void logTokenWheelSpin(int activity_id, int reward_id, int spin_time, int activity_spin_time,
                           int token_count);
    void logTokenWheelExit(int activity_id);

    // Battle pass
    void logPassReward(int activity_id, int reward_index, int pass_active);
    void logPassBonusBank(int activity_id, int bonus_bank_spins);
    void logPassQuest(int activity_id, const Str& questKey);
    void logPassPay(int activity_id, int collect_count);
    void logPassLevelUp(int activity_id, int stage);

    // Save-the-dog
    void logLevelEnter(int level_id);
    void logLevelEnd(int level_id, const Str& result, int tips, int star, int skip);
    void logLevelComplete(const Str& show_id, int level_id, int ad_popup, int stars);
    void logDogReward(int activity_id, int level_id, int energy);

    // Egg raids
    void logEggRaidEnter(int activity_id);
    void logEggRaidExchange(int activity_id, int exchange_type, const Str& current_eggs);
    void logEggRaidGain(int activity_id, int egg_type, int egg_count);

    // Boat race
    void logBoatRaceJoin(int activity_id, int index, int goal);
    // The array type fixes the number of robot scores at four; a race with another number needs a
    // new signature here and at the callers.
    void logBoatRaceCollect(int activity_id, int index, int goal, int collect,
                            const std::array<int, 4>& robotScore, std::int64_t collect_time);
    void logBoatRaceReward(int activity_id, int index, int goal, int rank, std::int64_t finish_time,
                           const List<Shared<Item>>& rewards);

    // West rush
    void logWestRushCollect(int activity_id, int collect_count, int collect_bet, const Str& slot_result);
    void logWestRushSpin(int activity_id, int spin_result, int spin_bet, int double_result);
    void logWestRushReward(int activity_id, int reward_step, const Str& reward_type,
                           const List<Shared<Item>>& rewards, int reward_index, int difficulty);

    // Treasure hunt
    void logTreasureHuntEnter(int activity_id);
    void logTreasureHuntKey(int activity_id, int key_count, const Str& collect_from);
    void logTreasureHuntReward(int activity_id, const Str& reward_type, int stage_id, int rewardListIndex);

private:
    // Answers already given by getLogSwitch. A key is entered once its value is found in the
    // configuration and is then answered from here, so a later configuration does not change it; a
    // key not found is looked up again next time. std::less<> lets find take a string_view without
    // building a std::string.
    std::map<std::string, bool, std::less<>> logSwitchDic;
};
