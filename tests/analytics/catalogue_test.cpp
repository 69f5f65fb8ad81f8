/*
 * Calls methods of the LogManager one after another and compares what reaches the analytics
 * service with a fixed line of text. The table pairs a call with its expected line, and a single
 * test walks it from top to bottom after one login and one start of the services, so the entries
 * share that state. Reading the sink after a call also empties it, which keeps the entries apart.
 * The test knows only what the table holds: an event without an entry here can change without
 * being noticed.
 */
#include <regex>

#include "game/login/login_manager.h"
#include "tests/analytics/analytics_test.h"

namespace {

// Arguments for the events that carry rewards. A list is written with its items side by side, as
// '[Coin,5000,0][Spins,10,0]' in west_rush_reward, while vot_stage takes just prizes[0] and gives
// '[Coin,5000,0]'. They live at namespace scope so that the lambdas of the table can use them
// without a capture, which a plain function pointer would not allow.
const Items prizes{std::make_shared<Item>(ItemType::Coin, 5000), std::make_shared<Item>(ItemType::Spins, 10)};

// The makers' reports are built on these names: a change here breaks them. NOW is a reading of the clock.
struct Event {
    // A plain function pointer is enough because the lambdas capture nothing. The LogManager comes
    // in as a parameter, so building the table before the tests run touches no manager; the test
    // hands over the live one when it makes the call.
    void (*log)(LogManager&);
    // The text that AnalyticsTest::events() makes of the call: the event's name, then its
    // parameters in the order in which they were sent, so a changed order fails too. Texts stand
    // in quotes and numbers don't, which also shows the type: order_amount=0.0 is a floating-point
    // zero, duplicate=0 a whole one. Parameters called islandId, coins, spins or gems never show
    // up here, since events() drops them as part of the stamp; an entry can't check them.
    const char* sent;
};
// Wraps one method call in a lambda that fits Event::log. The text inside the parentheses is
// pasted behind "log.", so LOG(logMapShow("a")) becomes a lambda that runs log.logMapShow("a").
// The arguments are evaluated when the test calls the lambda, not when the table is built.
#define LOG(...) [](LogManager& log) { log.__VA_ARGS__; }
// Most arguments tell their own position, as 1, 2, "c", 4, so that two swapped parameters show up.
// Values such as 5000000003 don't fit in 32 bits and reveal a narrowed number. Not all arguments
// are sent: logLevelEnd(1, "b", 3, 4, 5) tells nothing of the 4. Some are changed on the way:
// 1.2509 seconds become 1250 milliseconds, cut and not rounded; the device id and token given to
// logReloginError become 'held', and an empty one 'null'. Some parameters depend on others:
// order_scene and the two infos follow only a "success", and an empty card list is left out.
const Event catalogue[] = {
    {LOG(logFirebaseInit()), "firebase_init"},
    {LOG(logCreateUser()), "create_user"},
    {LOG(logUserState(1, 2, "c", 4, 5, 6)),
     "user_state stars=1 shields=2 language='c' shovel=4 gun=5 bet=6 supportASTC=0"},
    {LOG(logAppStart("Normal", 1.2509f)), "app_start cost_time=1250 start_from='Normal' app_version=77"},
    {LOG(logAppLogin("guest", 0.5f)), "app_login login_type='guest' cost_time=500 app_version=77"},
    {LOG(logLoginFail("a", "b")), "login_fail failure_reason='b' login_type='a' app_version=77"},
    {LOG(LogNoNetwork()), "no_network app_version=77"},
    {LOG(LogConnectServer(10, "")), "connect_server extra_info='' host='example.org' step=10 app_version=77"},
    {LOG(LogReconnect("a", "b")), "reconnect type='a' value='b'"},
    {LOG(logReloginError("device", "token", "", "d", "e")),
     "relogin_error udid='held' fbToken='held' appleId='null' oldId='d' nowId='e'"},
    {LOG(logEnterBackGround(5000000001)), "enter_background hideTime=5000000001"},
    {LOG(logEnterForeGround(5000000001, 5000000002, 3)),
     "enter_foreground hideTime=5000000001 showTime=5000000002 restart=3"},
    {LOG(logShowForceUpdate()), "force_update_show appVersion=77"},
    {LOG(logGotoStore()), "force_update_go_store appVersion=77"},
    {LOG(logShopShow("a")), "prop_shop_show show_from='a'"},
    {LOG(logOrderSubmit("a", "b", "c", 1.5, "e")),
     "order_submit order_from='a' item_id='b' item_name='c' order_amount=1.5 currency_type='e'"},
    {LOG(logOrderPay("cancel", "b", "c", 0, "e", 0, "g", "h", "i")),
     "order_pay pay_result='cancel' order_id='b' item_id='c' order_amount=0.0 fail_reason='e' ext_reason='i' "
     "duplicate=0"},
    {LOG(logOrderPay("success", "b", "c", 1.5, "e", 1, "g", Str(), "i")),
     "order_pay pay_result='success' order_id='b' item_id='c' order_amount=1.5 fail_reason='e' "
     "ext_reason='i' duplicate=1 order_scene='g' collect_info='0_0_0_0_0' tournament_info='0_0_0_0_0_0'"},
    {LOG(logPurchaseEvent(1.5f, "b", "c", "d", 1, "USD", 2)),
     "InAppPurchase currency='USD' value=1.5 product_id='b'"},
    {LOG(logActivityShow("a")), "activity_show activity_name='a'"},
    {LOG(logGiftsShow("a")), "gifts_show show_from='a'"},
    {LOG(logIslandNewsShow("a")), "island_news_show show_from='a'"},
    {LOG(logMapShow("a")), "map_show show_from='a'"},
    {LOG(logFriendsShow(1, 2)), "friends_show friend_number=1 rank=2"},
    {LOG(logDailyBonus(1, 2, 3)), "daily_bonus_provide what_day=1 coin_number=2 spin_number=3"},
    {LOG(logFreePropGet("a", 2, 5000000003)),
     "free_prop_get prop_type='a' friend_number=2 prop_number=5000000003"},
    {LOG(logInviteShow("a")), "invite_show show_from='a'"},
    {LOG(logInviteConfirm("a")), "invite_confirm show_from='a'"},
    {LOG(logInviteEnd("a", "b", "c")), "invite_end show_from='a' invite_result='b' fbIds='c'"},
    {LOG(logShareShow("a")), "share_show show_from='a'"},
    {LOG(logShareClick("a")), "share_click show_from='a'"},
    {LOG(logShareEnd("a", "b")), "share_end show_from='a' share_result='b'"},
    {LOG(logSettingSwitch("a", "b")), "setting_switch_click switch_name='a' switch_state='b'"},
    {LOG(logLikeShow("a")), "like_show show_from='a'"},
    {LOG(logLikeClick("a")), "like_click show_from='a'"},
    {LOG(logRateShow()), "rate_show show_from='auto_pop'"},
    {LOG(logRateClick()), "rate_click show_from='auto_pop'"},
    {LOG(logRateClose("a")), "rate_close close_type='a'"},
    {LOG(logSlotSpin("a", "b", 5000000003, 4, "e", 5000000006, 7, 8)),
     "spin_slot slot_type='a' result='b' prop_get_number=5000000003 bet=4 coin_king_id='e' "
     "coin_king_coins=5000000006 net_time=7 activity_symbol=8"},
    {LOG(LogBuildingPurchase("a", "b", "c", 4, 5000000005, 5000000006)),
     "building_purchase show_id='a' purchase_type='b' building_type='c' building_level=4 "
     "cost_coins=5000000005 current_coins=5000000006"},
    {LOG(LogBuildingFix("a", "b", 3, 5000000004, 5000000005)),
     "building_fix building_type='a' fix_state='b' buiding_level=3 cost_coins=5000000004 "
     "current_coins=5000000005"},
    {LOG(LogAttackEvent("a", "b", "c", "d", "e", 5000000006, 7, 8, 5000000009, 5000000010, 5000000011)),
     "attack_event attack_type='a' attack_object_id='b' attack_target='c' target_state='d' attack_result='e' "
     "coin_number=5000000006 is_friend=7 bet=8 attack_coins=5000000009 pet_coins=5000000010 "
     "equip_coins=5000000011"},
    {LOG(LogRaidEvent(5000000001, 2, "c", 4, 5000000005, 5000000006, 5000000007)),
     "raid_event raid_coins=5000000001 is_friend=2 target_id='c' bet=4 dig_coins=5000000005 "
     "pet_coins=5000000006 equip_coins=5000000007"},
    {LOG(LogNewGuideBuild()), "new_guide_build scr_name='island'"},
    {LOG(LogNewGuideBuy()), "new_guide_buy scr_name='island_shop'"},
    {LOG(LogNewGuideStar()), "new_guide_star scr_name='island'"},
    {LOG(LogNewGuideName("a", "b", "c")), "new_guide_name head_id='a' user_name='b' name_type='c'"},
    {LOG(LogNewGuideSlot()), "new_guide_slot scr_name='slot'"},
    {LOG(LogGrtFinishIsland2()), "grt_fin_isl_2"},
    {LOG(LogGrtFixIsland1()), "grt_fix_isl_1"},
    {LOG(LogGrtAttack5()), "grt_attack_5"},
    {LOG(LogGrtRaid5()), "grt_raid_5"},
    {LOG(LogGrtRevenge1()), "grt_revenge_1"},
    {LOG(LogBeginner("a", "b")), "beginner event_name='a' event_value='b'"},
    {LOG(logPropGet(ItemType::PetExp, 5000000002, "c")),
     "prop_get prop_type='PetExp' prop_number=5000000002 get_scene='c' param1=''"},
    {LOG(logPropConsume(ItemType::Spins, 2, "c")),
     "prop_consume prop_type='spin' prop_number=2 consume_scene='c'"},
    {LOG(LogCardChest(1, {101, 205, 0}, 3)),
     "card_chest_get chest_id=1 card_id_arr_str='101,205,0' season_card=3"},
    {LOG(LogCardChest(1, {}, 0)), "card_chest_get chest_id=1 season_card=0"},
    {LOG(LogCardPackReward(1)), "card_pack_complete card_pack_id=1"},
    {LOG(logAlbumComplete("a")), "album_complete activityName='a'"},
    {LOG(logCardSend("a")), "card_send cardId='a'"},
    {LOG(logCardGiftCollect(1, 2)), "card_gift_collect cardId=1 isNew=2"},
    {LOG(logCardAsk(5000000001, 2)), "card_ask show_id=5000000001 cardId=2"},
    {LOG(logCardAskSuccess(5000000001)), "card_ask_success show_id=5000000001"},
    {LOG(logWildCardExchange(1)), "wild_card_exchange cardId=1"},
    {LOG(logWildCardGet()), "wild_card_get cardId=-1"},
    {LOG(logGoldenCardGet(1, 2, "c")), "golden_card_get cardId=1 isNew=2 from='c'"},
    {LOG(logGetNewCard(1, 2, "c")), "new_card_get cardId=1 isNew=2 from='c'"},
    {LOG(logCardRecycleEnter()), "card_recycle_enter show_id=NOW"},
    {LOG(logCardRecycleSelectChest(1, 2)), "card_recycle_select_chest chest_id=1 current_card_stars=2"},
    {LOG(logCardRecycleSkipCD(1, 5000000002)), "card_recycle_skipcd chest_id=1 cost_coins=5000000002"},
    {LOG(logCardRecycleTrade(1, 2, 3)), "card_recycle_trade chest_id=1 help_select=2 star_overflow=3"},
    {LOG(logAdStart("a", "b", "c", "d", "e")),
     "ad_start adsource_id='a' network_type='b' network_placement_id='c' ad_slot_name='d' desc='e'"},
    {LOG(logAdClose("a", "b", "c", "d", 5, "f", "g")),
     "ad_close adsource_id='a' network_type='b' network_placement_id='c' ad_slot_name='d' get_reward=5 "
     "desc='f' error='g'"},
    {LOG(logIntersAd("a")), "ad_inters placement='a'"},
    {LOG(LogEquipChestGet(1, "b", {{"305", 4}})),
     "equipment_chest_get chest_id=1 get_scene='b' equips='{\"305\":4}'"},
    {LOG(logEquipMergeShow(5000000001, "b", 3, 4, 5)),
     "equipment_upgrade_show show_id=5000000001 show_from='b' island_id=3 cannon_id=4 shovel_id=5"},
    {LOG(logEquipMerge(1, 2, 3, 4)),
     "equipment_merge equip_count_former=1 equip_id_former=2 equip_count_later=3 equip_id_later=4"},
    {LOG(logEquipConfirm("a")), "equipment_confirm equip_json='a'"},
    {LOG(logEquipUse(1)), "equipment_use equip_id=1"},
    {LOG(logEquipSpeedupShow(5000000001, 2)), "speedup_show show_id=5000000001 equip_id=2"},
    {LOG(logEquipSpeedup(5000000001, 2, "c", 4)),
     "equip_speedup show_id=5000000001 equip_id=2 speed_type='c' gem_count=4"},
    {LOG(logPetEnter()), "pet_enter show_id=NOW"},
    {LOG(logPetFeed(1, "b", 3, 4, 5, 6, 7)),
     "pet_feed pet_id=1 use_time=NOW type='b' use_state=3 level_up=4 pet_food=5 pet_level=6 pet_xp=7"},
    {LOG(logPetSelect(1, 2)), "pet_select pet_id=1 pet_level=2"},
    {LOG(logPetSkill(1, 2, 3, 4, 5, 6, 7, 8)),
     "pet_skill pet_id=1 current_bet=2 skill_gain=3 pet_level=4 pet_xp=5 later_pet_level=6 later_pet_xp=7 "
     "pet_skill_xp=8"},
    {LOG(logMultiPackReward(1, 2, 3)), "multi_pack_reward activityId=1 index=2 price=3"},
    {LOG(logBoxGet(1, "b", "c", "d")), "box_get boxId=1 cards='c' equips='d' other='b'"},
    {LOG(logUseQuickBuild(1)), "use_quick_build use=1"},
    {LOG(logFriendRequest(5000000001, "b", "c")),
     "friend_request show_id=5000000001 result='b' friend_id='c'"},
    {LOG(logNativeShare("a", 2, 3)), "native_share show_id=NOW show_from='a' current_native=2 current_fb=3"},
    {LOG(logInviteReward("a", 2, 3)), "invite_reward friend_id='a' spin_amount=2 reason=3"},
    {LOG(logFriendVisit("a")), "friend_visit friend_id='a'"},
    {LOG(logFriendRemove("a")), "friend_remove friend_id='a'"},
    {LOG(logLevelUp()), "level_up"},
    {LOG(logWheelShow(5000000001, 2)), "wheel_show show_id=5000000001 current_level=2"},
    {LOG(logWheelSpin(1, 2, 3, 5000000004)),
     "wheel_spin wheel_type=1 wheel_result=2 current_level=3 coin_amount=5000000004"},
    {LOG(logActivityChange(1, 2, "c", 4, 5, 6, 7)),
     "activity_change collectCount=1 section=2 activityName='c' activityId=4 collectMax=5 oldCount=6 "
     "oldSection=7"},
    {LOG(logActivityCollect(1, 2, "c", 4, 5)),
     "activity_collect collectCount=1 section=2 activityName='c' activityId=4 collectMax=5"},
    {LOG(logActivityRank("a", 2, 3, 4, 5, "f")),
     "activity_rank activityName='a' activityId=2 rank=3 collectCount=4 section=5 group='f'"},
    {LOG(logOutOfSpin()),
     "out_of_spin cId=0 cIndex=0 cCount=0 cMax=0 cRewardIndex=0 tId=0 tIndex=0 tCount=0 tMax=0 "
     "tRewardIndex=0 tRank=0"},
    {LOG(logCrossPromotion("cp_popup", 2, "c")), "cp_popup activity_id=2 sub_type='c'"},
    {LOG(logVotStart(1, 5000000002)), "vot_start show_id=NOW activity_item_id=1 guid=5000000002"},
    {LOG(logVotStage(1, prizes[0], 5000000003, 4)),
     "vot_stage stage_id=1 stage_reward='[Coin,5000,0]' guid=5000000003 enough_gems=4"},
    {LOG(logVotRevive(1, 5000000002, 5000000003, "d", 5)),
     "vot_revive stage_id=1 revive_cost=5000000002 guid=5000000003 purchase='d' stop_list=5"},
    {LOG(logVotEnd("a", 2, 5000000003)), "vot_end result='a' stage_id=2 guid=5000000003"},
    {LOG(logQuestEnter("a", "b")), "quest_enter show_id=NOW quests_name='a' activity_id='b'"},
    {LOG(logQuestSpin("a", "b", 3, 5000000004, 5000000005, 6, "g", "h")),
     "quest_spin slot_type='a' result='b' result_payout=3 bet=5000000004 prop_get_number=5000000005 "
     "quest_index=6 quests_name='g' activity_id='h'"},
    {LOG(logQuestReward(1, "b", "c")), "quest_reward quest_index=1 quests_name='b' activity_id='c'"},
    {LOG(logTokenWheelEnter(1)), "token_wheel_click activity_id=1"},
    {LOG(logTokenWheelSpin(1, 2, 3, 4, 5)),
     "token_wheel_spin activity_id=1 reward_id=2 spin_time=3 activity_spin_time=4 token_count=5"},
    {LOG(logTokenWheelExit(1)), "token_wheel_close_click activity_id=1"},
    {LOG(logPassReward(1, 2, 3)), "pass_reward reward_index=2 pass_active=3 activity_id=1"},
    {LOG(logPassBonusBank(1, 2)), "pass_bonus_bank activity_id=1 bonus_bank_spins=2"},
    {LOG(logPassQuest(1, "12")), "pass_quest pass_quest_id=12 activity_id=1"},
    {LOG(logPassPay(1, 2)), "pass_pay collect_count=2 activity_id=1"},
    {LOG(logPassLevelUp(1, 2)), "pass_level_up stage=2 activity_id=1"},
    {LOG(logLevelEnter(1)), "level_enter level_id=1"},
    {LOG(logLevelEnd(1, "b", 3, 4, 5)), "level_end level_id=1 result='b' tips=3 skip=5"},
    {LOG(logLevelComplete("a", 2, 3, 4)), "level_complete show_id='a' level_id=2 ad_popup=3 stars=4"},
    {LOG(logDogReward(1, 2, 3)), "dog_reward activity_id=1 level_id=2 energy=3"},
    {LOG(logEggRaidEnter(1)), "egg_raid_enter activity_id=1"},
    {LOG(logEggRaidExchange(1, 2, "c")), "egg_raid_exchange activity_id=1 exchange_type=2 current_eggs='c'"},
    {LOG(logEggRaidGain(1, 2, 3)), "egg_raid_gain activity_id=1 egg_type=2 egg_count=3"},
    {LOG(logBoatRaceJoin(1, 2, 3)), "boat_race_join activity_id=1 index=2 goal=3"},
    {LOG(logBoatRaceCollect(1, 2, 3, 4, {11, 12, 13, 0}, 5000000006)),
     "boat_race_collect activity_id=1 index=2 goal=3 collect=4 robot1=11 robot2=12 robot3=13 robot4=0 "
     "collect_time=5000000006"},
    {LOG(logBoatRaceReward(1, 2, 3, 4, 5000000005, {})),
     "boat_race_reward activity_id=1 index=2 goal=3 finish_time=5000000005 rank=4 reward=''"},
    {LOG(logWestRushCollect(1, 2, 3, "d")),
     "west_rush_collect activity_id=1 collect_count=2 collect_bet=3 slot_result='d'"},
    {LOG(logWestRushSpin(1, 2, 3, 4)),
     "west_rush_spin activity_id=1 spin_result=2 spin_bet=3 double_result=4"},
    {LOG(logWestRushReward(1, 2, "c", prizes, 5, 6)),
     "west_rush_reward activity_id=1 reward_step=2 reward_type='c' reward_item='[Coin,5000,0][Spins,10,0]' "
     "reward_index=5 difficulty=6"},
    {LOG(logTreasureHuntEnter(1)), "treasure_hunt_click activity_id=1"},
    {LOG(logTreasureHuntKey(1, 2, "c")), "treasure_hunt_key activity_id=1 key_count=2 collect_from='c'"},
    {LOG(logTreasureHuntReward(1, "b", 3, 4)),
     "treasure_hunt_reward activity_id=1 reward_type='b' stage_id=3 rewardListIndex=4"},
    {LOG(LogNewbie("text_begin")), "nb_3_text_begin param=''"},
    {LOG(LogNewbie("lv2", "attack:1,raid:2")), "nb_47_lv2 param='attack:1,raid:2'"},
    {LOG(LogNewbie("collect1")), "nb_56_collect1 param=''"},
    {LOG(LogNewbieSpin(18)), "nb_33_spin18 param=''"},
    {LOG(LogNewbieSpin(21)), "nb_49_spin21_attack1 param=''"},
    {LOG(LogNewbieSpin(53)), "nb_54_spin53_raid2 param=''"},
};

using Catalogue = AnalyticsTest;

// The steps before the loop are preconditions of the expected lines. No activities are set up
// here, which is why out_of_spin and the infos of order_pay are full of zeros; an entry that needs
// a running activity belongs in a test of its own, as in the tests of the event log.
TEST_F(Catalogue, EveryEventHasItsNameAndItsParameters) {
    // connect_server reports this host although its caller passes only the step and the extra
    // text, so the option must be set before the table is walked.
    Options::set("server.host", "example.org");
    // Gives the clock a reading of 13 digits, 1700000000000 milliseconds, which is the length that
    // the pattern below looks for. With a much smaller reading the times would have fewer digits
    // and would not turn into NOW.
    LoginManager::Instance().updateServerTime(1'700'000'000'000);
    // The player stands on island 1. Keep it so: with a player on island 2, another test expects
    // that LogBeginner sends nothing, and the "beginner" entry here needs its event.
    login(R"({"_id": "abc", "island": {"id": 1}})");
    startServices();
    // Drops what the start itself has sent. Its firebase_init would otherwise be counted together
    // with the one from the first entry, and the check for exactly one event would fail.
    events();
    // Matches a number of 13 digits right behind the equals sign, so show_id=1700000000000 becomes
    // show_id=NOW. Numbers in quotes are left alone, because a quote follows the sign there. The
    // arguments in the table must stay shorter than 13 digits: 5000000001 has ten and is compared
    // as it is, while a longer one would be taken for the clock and its value would no longer be
    // checked.
    const std::regex clock("=[0-9]{13}");
    for (const Event& event : catalogue) {
        event.log(log());
        // Takes the events of this entry alone, because the look before it has removed the older
        // lines. The services are already running, so the event is in the file without any further
        // play.
        const Texts sent = events();
        // Must stop the test, since sent[0] below would not exist if nothing was sent. Two events
        // are an error as well: an entry for 5001 spins through logPropGet could not stand in this
        // table, because ItemGetWarning follows the prop_get. The expected line is printed to tell
        // which entry it was.
        ASSERT_EQ(sent.size(), 1u) << event.sent;
        // Goes on after a mismatch, so one run lists all the entries whose text has changed, up to
        // one that sends the wrong number of events.
        EXPECT_EQ(std::regex_replace(sent[0], clock, "=NOW"), event.sent);
    }
}

}  // namespace
