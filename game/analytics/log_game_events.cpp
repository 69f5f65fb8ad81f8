/*
 * Sends the events of start, login, screens, slot, island, tutorial and currencies. Most methods
 * pass their parameters through FIELDS, so parameter names and field names are the same thing;
 * where the value is a literal or an expression, add gives the name. Only a few do more:
 * logCreateUser also tells the attribution service, LogBeginner checks the island, and logPropGet
 * adds a warning for large gains of spins. Conversions such as seconds to milliseconds happen in
 * locals named after the field.
 */
#include <fmt/format.h>

#include "game/analytics/adjust_manager.h"
#include "game/analytics/log_manager.h"
#include "game/core/constants.h"
#include "game/data/profile_manager.h"
#include "game/net/net_manager.h"

namespace {
// The same number under two names, because FIELDS takes the field name from the code: the force
// update events send appVersion, the start, login and connection events app_version.
constexpr int app_version = Constants::AppVersion;
constexpr int appVersion = Constants::AppVersion;
constexpr std::int64_t spinThreshold = 5000;  // a larger gain is reported as well

// Cuts off the fraction: 1.2345 seconds become 1234.
int milliseconds(float seconds) { return static_cast<int>(seconds * 1000); }

// What logs a player in is never sent, only whether there is one.
Str marker(const Str& credential) { return credential.empty() ? "null" : "held"; }
}  // namespace

// Start, login and connection

void LogManager::logFirebaseInit() { sendToServer("firebase_init"); }

void LogManager::logCreateUser() {
    sendToServer("create_user");
    // The attribution service gets its registration milestone here; nothing guards against a
    // second call, so call this once for a new player.
    AdjustManager::Instance().logRegistration();
}

void LogManager::logUserState(int stars, int shields, const Str& language, int shovel, int gun, int bet) {
    // Fixed at 0; a local only because FIELDS needs a name for it.
    const int supportASTC = 0;
    sendToServer("user_state", FIELDS(stars, shields, language, shovel, gun, bet, supportASTC));
}

void LogManager::logAppStart(const Str& start_from, float seconds) {
    const int cost_time = milliseconds(seconds);
    sendToServer("app_start", FIELDS(cost_time, start_from, app_version));
}

void LogManager::logAppLogin(const Str& login_type, float seconds) {
    const int cost_time = milliseconds(seconds);
    sendToServer("app_login", FIELDS(login_type, cost_time, app_version));
}

void LogManager::logLoginFail(const Str& login_type, const Str& failure_reason) {
    sendToServer("login_fail", FIELDS(failure_reason, login_type, app_version));
}

void LogManager::LogNoNetwork() { sendToServer("no_network", FIELDS(app_version)); }

void LogManager::LogConnectServer(int step, const Str& extra_info) {
    // Read when the event is logged, so it is whatever NetManager returns then, not the host of an
    // earlier step.
    const Str host = NetManager::GetServerHostAndPort().host;
    sendToServer("connect_server", FIELDS(extra_info, host, step, app_version));
}

void LogManager::LogReconnect(const Str& type, const Str& value) {
    sendToServer("reconnect", FIELDS(type, value));
}

void LogManager::logReloginError(const Str& udid, const Str& fbToken, const Str& appleId, const Str& oldId,
                                 const Str& nowId) {
    // Built with add, because FIELDS would name a field marker(udid). A udid that is there is sent
    // as the text held and an empty one as the text null; oldId and nowId go out as they are.
    sendToServer("relogin_error", LogEvent()
                                      .add("udid", marker(udid))
                                      .add("fbToken", marker(fbToken))
                                      .add("appleId", marker(appleId))
                                      .add("oldId", oldId)
                                      .add("nowId", nowId));
}

void LogManager::logEnterBackGround(std::int64_t hideTime) {
    sendToServer("enter_background", FIELDS(hideTime));
}

void LogManager::logEnterForeGround(std::int64_t hideTime, std::int64_t showTime, int restart) {
    sendToServer("enter_foreground", FIELDS(hideTime, showTime, restart));
}

void LogManager::logShowForceUpdate() { sendToServer("force_update_show", FIELDS(appVersion)); }

void LogManager::logGotoStore() { sendToServer("force_update_go_store", FIELDS(appVersion)); }

// Screens and settings

void LogManager::logActivityShow(const Str& activity_name) {
    sendToServer("activity_show", FIELDS(activity_name));
}

void LogManager::logGiftsShow(const Str& show_from) { sendToServer("gifts_show", FIELDS(show_from)); }

void LogManager::logIslandNewsShow(const Str& show_from) {
    sendToServer("island_news_show", FIELDS(show_from));
}

void LogManager::logMapShow(const Str& show_from) { sendToServer("map_show", FIELDS(show_from)); }

void LogManager::logFriendsShow(int friend_number, int rank) {
    sendToServer("friends_show", FIELDS(friend_number, rank));
}

void LogManager::logDailyBonus(int what_day, int coin_number, int spin_number) {
    sendToServer("daily_bonus_provide", FIELDS(what_day, coin_number, spin_number));
}

void LogManager::logFreePropGet(const Str& prop_type, int friend_number, std::int64_t prop_number) {
    sendToServer("free_prop_get", FIELDS(prop_type, friend_number, prop_number));
}

void LogManager::logInviteShow(const Str& show_from) { sendToServer("invite_show", FIELDS(show_from)); }

void LogManager::logInviteConfirm(const Str& show_from) { sendToServer("invite_confirm", FIELDS(show_from)); }

void LogManager::logInviteEnd(const Str& show_from, const Str& invite_result, const Str& fbIds) {
    sendToServer("invite_end", FIELDS(show_from, invite_result, fbIds));
}

void LogManager::logShareShow(const Str& show_from) { sendToServer("share_show", FIELDS(show_from)); }

void LogManager::logShareClick(const Str& show_from) { sendToServer("share_click", FIELDS(show_from)); }

void LogManager::logShareEnd(const Str& show_from, const Str& share_result) {
    sendToServer("share_end", FIELDS(show_from, share_result));
}

void LogManager::logSettingSwitch(const Str& switch_name, const Str& switch_state) {
    sendToServer("setting_switch_click", FIELDS(switch_name, switch_state));
}

void LogManager::logLikeShow(const Str& show_from) { sendToServer("like_show", FIELDS(show_from)); }

void LogManager::logLikeClick(const Str& show_from) { sendToServer("like_click", FIELDS(show_from)); }

// With FIELDS the quoted text itself would become the field's name. The literal is no arithmetic
// type, so it takes the Str overload of add.
void LogManager::logRateShow() { sendToServer("rate_show", LogEvent().add("show_from", "auto_pop")); }

void LogManager::logRateClick() { sendToServer("rate_click", LogEvent().add("show_from", "auto_pop")); }

void LogManager::logRateClose(const Str& close_type) { sendToServer("rate_close", FIELDS(close_type)); }

// Slot, island, attack and raid

void LogManager::logSlotSpin(const Str& slot_type, const Str& result, std::int64_t prop_get_number, int bet,
                             const Str& coin_king_id, std::int64_t coin_king_coins, int net_time,
                             int activity_symbol) {
    // A new field must be a plain name: LogEvent::of cuts the names at commas, so an argument with
    // a comma inside, such as a call with two arguments, would shift every name after it.
    sendToServer("spin_slot", FIELDS(slot_type, result, prop_get_number, bet, coin_king_id, coin_king_coins,
                                     net_time, activity_symbol));
}

void LogManager::LogBuildingPurchase(const Str& show_id, const Str& purchase_type, const Str& building_type,
                                     int building_level, std::int64_t cost_coins,
                                     std::int64_t current_coins) {
    sendToServer("building_purchase",
                 FIELDS(show_id, purchase_type, building_type, building_level, cost_coins, current_coins));
}

void LogManager::LogBuildingFix(const Str& building_type, const Str& fix_state, int buiding_level,
                                std::int64_t cost_coins, std::int64_t current_coins) {
    // The field is buiding_level, as the parameter is spelled, while building_purchase has
    // building_level; a query over both events needs both names.
    sendToServer("building_fix", FIELDS(building_type, fix_state, buiding_level, cost_coins, current_coins));
}

// The five texts in front share one type and so do the three coin amounts at the end, so the
// compiler does not notice swapped arguments, and the values would land under the wrong names.
void LogManager::LogAttackEvent(const Str& attack_type, const Str& attack_object_id, const Str& attack_target,
                                const Str& target_state, const Str& attack_result, std::int64_t coin_number,
                                int is_friend, int bet, std::int64_t attack_coins, std::int64_t pet_coins,
                                std::int64_t equip_coins) {
    sendToServer("attack_event",
                 FIELDS(attack_type, attack_object_id, attack_target, target_state, attack_result,
                        coin_number, is_friend, bet, attack_coins, pet_coins, equip_coins));
}

// The order is not that of LogAttackEvent: the raid's coins come first, and target_id stands after
// is_friend.
void LogManager::LogRaidEvent(std::int64_t raid_coins, int is_friend, const Str& target_id, int bet,
                              std::int64_t dig_coins, std::int64_t pet_coins, std::int64_t equip_coins) {
    sendToServer("raid_event",
                 FIELDS(raid_coins, is_friend, target_id, bet, dig_coins, pet_coins, equip_coins));
}

// Tutorial and milestones

void LogManager::LogNewGuideBuild() { sendToServer("new_guide_build", LogEvent().add("scr_name", "island")); }

void LogManager::LogNewGuideBuy() {
    sendToServer("new_guide_buy", LogEvent().add("scr_name", "island_shop"));
}

void LogManager::LogNewGuideStar() { sendToServer("new_guide_star", LogEvent().add("scr_name", "island")); }

// Unlike the other new_guide events, this one has no scr_name.
void LogManager::LogNewGuideName(const Str& head_id, const Str& user_name, const Str& name_type) {
    sendToServer("new_guide_name", FIELDS(head_id, user_name, name_type));
}

void LogManager::LogNewGuideSlot() { sendToServer("new_guide_slot", LogEvent().add("scr_name", "slot")); }

// The number is part of the event name, here and in the next four. Nothing is counted in these
// methods, so the caller must know when the milestone is reached.
void LogManager::LogGrtFinishIsland2() { sendToServer("grt_fin_isl_2"); }

void LogManager::LogGrtFixIsland1() { sendToServer("grt_fix_isl_1"); }

void LogManager::LogGrtAttack5() { sendToServer("grt_attack_5"); }

void LogManager::LogGrtRaid5() { sendToServer("grt_raid_5"); }

void LogManager::LogGrtRevenge1() { sendToServer("grt_revenge_1"); }

void LogManager::LogBeginner(const Str& event_name, const Str& event_value) {
    // Events from any other island are dropped, so callers may report without looking at the
    // island.
    if (KProfileManager::Instance().IslandId() != 1) return;
    sendToServer("beginner", FIELDS(event_name, event_value));
}

// Currencies

void LogManager::logPropGet(ItemType itemType, std::int64_t prop_number, const Str& get_scene,
                            const Str& param1) {
    const Str prop_type = ItemChangeReason::itemTypeToDes(itemType);
    sendToServer("prop_get", FIELDS(prop_type, prop_number, get_scene, param1));
    // The prop_get event is sent in any case. A gain of 5000 spins adds nothing, while 5001 from
    // gifts also logs item_type:Spins,count:5001,get_scene:gifts. Other kinds are not looked at,
    // whatever their number.
    if (itemType == ItemType::Spins && prop_number > spinThreshold)
        logError(ErrorLogType::ITEM_GET_WARNING,
                 fmt::format("item_type:{},count:{},get_scene:{}", "Spins", prop_number, get_scene));
}

// The counterpart of logPropGet, without param1 and without a threshold; the sign is not set here,
// so prop_number goes out as the caller gives it.
void LogManager::logPropConsume(ItemType itemType, std::int64_t prop_number, const Str& consume_scene) {
    const Str prop_type = ItemChangeReason::itemTypeToDes(itemType);
    sendToServer("prop_consume", FIELDS(prop_type, prop_number, consume_scene));
}
