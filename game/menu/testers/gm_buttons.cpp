/*
 * Holds what the buttons of the testers' panel do, and the table from which GMPanel builds them. A
 * press reaches its handler only after GMPanel::press() has checked the input against `needs`, so
 * handlers index parts and numbers without checks of their own. Since numbers holds just the parts
 * marked n, its indices differ from those of parts. Handlers change things here through the
 * managers, ask the server through command(), send() or request(), or do both. Outcomes are told
 * in the result line by say() and showResult().
 */
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/world/timer.h"
#include "game/activities/activity_manager.h"
#include "game/app/game_manager.h"
#include "game/content/download/download_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/player/set_avatar_controller.h"
#include "game/menu/testers/gm_panel.h"
#include "game/net/messages/debug.h"
#include "game/net/messages/store.h"
#include "game/net/messages/voyage.h"
#include "game/net/request.h"
#include "game/pets/pet_entrance_button.h"
#include "game/social/facebook_manager.h"
#include "game/social/gifts_manager.h"
#include "game/social/social_reward_manager.h"
#include "game/store/ad_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

// The buttons of the testers' panel. What they do stands first, their table at the end.
namespace {

using In = const GMPanel::Input&;

// The time stamp counts milliseconds, hence the factor: 60 gives the present stamp plus 60000, as
// text. Inputs from the panel are at most 1000000000, so the product stays far inside 64 bits.
std::string inSeconds(std::int64_t seconds) {
    return std::to_string(TimeUtil::getTimeStamp() + seconds * 1000);
}

Shared<Item> testItem(ItemType type, std::int64_t count, int32_t id = 0) {
    return std::make_shared<Item>(type, count, id);
}

// The player

void OnClearArchive(GMPanel& panel, In in) {
    // An empty command line means the player of this device. The entry has no `needs`, so press()
    // lets the empty text through.
    const std::string playerId = in.text.empty() ? KProfileManager::Instance().UserId() : in.text;
    // Local storage belongs to this device, so it stays when another player is named.
    if (in.text.empty()) LocalStorage::DeleteAll();
    C2SDebugComond clear;
    clear.debugRoute = "gm.gmHandler.debugClearArchives";
    clear.obj = {{"playerIds", Json::array({playerId})}};
    // Nothing here loads the profile again, hence the restart that the button's label asks for.
    panel.send(clear);
}

void onChangeToGuest(GMPanel&, In) {
    for (const char* key : {"fbToken", "fbId"}) LocalStorage::DeleteKey(key, false);
    // The restart waits in the callback until the logout reports back, whatever text it brings.
    // Restarting right after the call could cut the logout short.
    FacebookManager::Instance().Logout(
        [](const std::string&) { DeviceHelper::Instance().RestartApplication(); });
}

void OnSetName(GMPanel& panel, In) {
    UIManager::Instance().Open<SetAvatarController>();
    panel.OnClose();
}

void OnFinishAllGuide(GMPanel& panel, In) {
// GUIDE_STEPS expands STEP for the steps in its list, so a step added there is finished here
// without a change. The value is not needed, only the name.
#define STEP(name, value) GuideUtil::SetGuideFinished(GuideStep::name);
    GUIDE_STEPS(STEP)
#undef STEP
    if (const auto bar = UIManager::Instance().topUIController) bar->RefreshGuide();
    // No answer is waited for, so success is shown at once.
    panel.showResult(true);
}

void onClearGuideStep(GMPanel& panel, In in) {
    // The key here and the name sent to the server are built alike and must stay so: the input
    // "intro" clears guide_intro on both sides.
    LocalStorage::DeleteKey("guide_" + in.text);
    panel.command("delGuides guide_" + in.text);
}

// Friends

void OnSendGifts(GMPanel& panel, In in) {
    // Makes two gifts, one spin and 10000 coins. Each gets a Gift object of its own, with this
    // player as the sender, and both go to the player id typed in.
    std::vector<Shared<Gift>> gifts;
    for (const auto& item : {testItem(ItemType::Spins, 1), testItem(ItemType::Coin, 10'000)}) {
        gifts.push_back(std::make_shared<Gift>());
        gifts.back()->item = item;
        gifts.back()->sender = Gift::getSelfInfo();
        gifts.back()->time = TimeUtil::getTimeStamp();
    }
    GiftsManager::Instance().debugSendGifts(in.text, gifts);
    // Tells only that the call was made; no reply is looked at here.
    panel.say("Sent");
}

void OnClearGifts(GMPanel& panel, In in) {
    // As in OnClearArchive, an empty command line stands for the player of this device.
    GiftsManager::Instance().debugClearGifts(in.text.empty() ? KProfileManager::Instance().UserId()
                                                             : in.text);
    panel.say("Sent");
}

void onAddFriend(GMPanel&, In in) { SocialRewardManager::Instance().ResolveInvite(in.text, true); }

// Cuts off what stands before the link, so a whole message can be pasted: "Join me: " followed by
// the link passes on the link and all that comes after it. A text without the base is dropped, and
// the result line stays empty because press() has cleared it.
void receiveLinkIn(const std::string& text, const std::string& base) {
    if (const std::size_t start = text.find(base); start != text.npos)
        SocialRewardManager::Instance().OnDynamicLinkReceived(text.substr(start));
}

void onInviteLink(GMPanel&, In in) { receiveLinkIn(in.text, SocialRewardManager::inviteUrlPrefix()); }
void onFangePageLink(GMPanel&, In in) { receiveLinkIn(in.text, SocialRewardManager::fanpageUrlPrefix()); }

Flow<> shareTestLink() {
    // The flow rests here until the link has come, so the text that is logged and shared already
    // holds it.
    const std::string link = co_await SocialRewardManager::Instance().GetInviteLink(true);
    const std::string text = fmt::format("Test Share: isShort={}, url={}", true, link);
    logInfo("{}", text);
    Phone::share(text);
}

void OnNativeShare(GMPanel& panel, In) { run(panel, shareTestLink()); }

// Events and offers

void onSetActivity(GMPanel& panel, In in) {
    C2SDebugCommon open;
    open.command = "setActivityConfig";
    // For "egg,60,3600" parts[0] is egg, numbers[0] is 60 and numbers[1] is 3600: the event runs
    // from one minute from now until one hour from now.
    open.params1 = in.parts[0];
    open.params2 = inSeconds(in.numbers[0]);
    open.params3 = inSeconds(in.numbers[1]);
    panel.send(open);
}

// Takes the same input as onSetActivity but packs it into one command line, with the island id of
// this player between the name and the two times.
void onSetSpecialOffer(GMPanel& panel, In in) {
    panel.command(fmt::format("setSuperSale {} {} {} {}", in.parts[0], KProfileManager::Instance().IslandId(),
                              inSeconds(in.numbers[0]), inSeconds(in.numbers[1])));
}

void onSetZezizoResult(GMPanel& panel, In) {
    // The order must match the options of zezizoDropdown, since the chosen position is the index
    // into this table.
    constexpr const char* results[] = {"bonus", "bigwin", "skerrin3", "skerrin2", "skerrin1", "clear"};
    // A negative position becomes a huge number in the cast, so the one comparison below refuses
    // both ends. Nothing is sent then.
    const auto chosen = static_cast<std::size_t>(panel.zezizoDropdown->value.get());
    if (chosen < std::size(results)) panel.command(std::string("debugQuestSpin ") + results[chosen]);
}

void onShowLuckyBubble(GMPanel& panel, In) {
    for (const auto& [id, activity] : ActivityManager::Instance().getActivityMap()) {
        // Only the first event of this type is shown, as the return below leaves the loop. The
        // message after the loop is reached when there is none.
        if (activity->getActivityType() != ActivityType::LUCKY_BUBBLE) continue;
        luckyBubbleParam bubbles;
        bubbles.activityId = id;
        // Nine bubbles with made-up contents, from 100000 coins in the first to 900000 in the
        // ninth.
        for (int i = 1; i <= 9; ++i) bubbles.bubbleItems.push_back(testItem(ItemType::Coin, i * 100'000));
        EventManager::Instance().TriggerEvent(EventKeys::ShowLuckyBubble, bubbles);
        return panel.OnClose();
    }
    panel.say("no lucky bubble avaliable");
}

void onClickClearCouponApplied(GMPanel& panel, In) {
    LocalStorage::SetInt("CouponAppliedId", 0);
    panel.showResult(true);
}

// Both sides count the videos of a day.
void onClearAdWatchCount(GMPanel& panel, In) {
    // The count here is cleared whatever the server says; the result line then tells only of the
    // server's part.
    AdManager::Instance().debugClearAdWatchCount();
    panel.command("clearAdViews");
}

// Requests as the game makes them

template <class Reply>
void tryRequest(GMPanel& panel, const C2S& c2s, double timeout = 10) {
    // Shows whether the request succeeded and drops the content of the reply. The panel itself is
    // the first argument and the callback holds it by plain reference. GMPanel::send() passes
    // NetManager and a Ref instead, because its callback has to run even when the panel is gone.
    request<Reply>(panel, c2s,
                   [&panel](const Answer<Reply>& answer) { panel.showResult(answer.succeeded()); },
                   {.spinner = Spinner::WhenSlow, .timeout = timeout});
}

// Joins the two with a dot: with an application id of "a.b", the key "chest3" gives "a.b.chest3".
std::string productIdOf(const std::string& key) { return Options::text("billing.applicationId") + "." + key; }

void testRevive(GMPanel& panel, In in) {
    C2SReviveVoyageGem revive;
    // The casts lose nothing, as press() refuses numbers above 1000000000, which fits into 32
    // bits.
    revive.stageIndex = static_cast<int32_t>(in.numbers[0]);
    revive.activityId = static_cast<int32_t>(in.numbers[1]);
    revive.reviveByAd = 1;
    // Does what tryRequest() does and also shows the error text in a notice, which is why it has a
    // callback of its own.
    const auto tell = [&panel](const Answer<S2CReviveVoyageGem>& answer) {
        panel.showResult(answer.succeeded());
        if (!answer) NoticeController::Show("", answer.errorText());
    };
    request<S2CReviveVoyageGem>(panel, revive, tell, {.spinner = Spinner::WhenSlow});
}

void testBuyGemShop(GMPanel& panel, In in) {
    C2SBuyGemShopItem buy;
    buy.productId = productIdOf(in.parts[0]);
    buy.buyByAd = 1;
    // The input "gem1,5" gives the parts gem1 and 5 but a single number, so seq is numbers[0] and
    // not numbers[1].
    buy.seq = static_cast<int32_t>(in.numbers[0]);
    tryRequest<S2CBuyGemShopItem>(panel, buy);
}

void testBuyCardPack(GMPanel& panel, In) {
    C2SBuyChest buy;
    buy.chestProductId = productIdOf("chest3");
    // The requests go out without waiting for one another, so the later ones get 30 seconds
    // instead of the usual 10. Each answer overwrites the result line, which ends up telling of
    // the last to arrive.
    for (int i = 0; i < 100; ++i) tryRequest<S2CBuyChest>(panel, buy, 30);
}

void testDownload(int number, int level) {
    IslandData island;
    // All default buildings get the same level, so the two calls in testMultipleDownload ask for
    // the same island at levels 2 and 4.
    for (int type = 0; type < TableIsland::DEFAULT_BUILDING_NUM; ++type)
        island.GetBuildingData(static_cast<BuildingType>(type)).Level = level;
    // The number goes into the log line only, to tell the progress of the two downloads apart.
    DownloadManager::Instance().checkTargetIslandRes("madagascar", false, &island, [number](float progress) {
        logInfo("download {} progress : {}", number, progress);
    });
}

void testMultipleDownload(GMPanel& panel, In) {
    testDownload(1, 2);
    // The second download starts one second later, whether or not the first has ended. The timer
    // is given to GameManager and its lambda captures nothing, so it doesn't need the panel.
    after(GameManager::Instance(), 1, [] { testDownload(2, 4); });
    panel.say("See the log");
}

// To look at

void onTest(GMPanel& panel, In) {
    EffectManager::Instance().showRewardAnim(
        {testItem(ItemType::Coin, 100), testItem(ItemType::Spins, 100), testItem(ItemType::Gem, 100)}, "");
    panel.OnClose();
}

void testMultiBoxCardPackReward(GMPanel& panel, In) {
    Items boxes;
    for (int32_t i = 1; i <= 3; ++i) {
        // The boxes get the ids 10001 to 10003. Box i holds i spins and one card with the id 101,
        // so their contents can be told apart.
        boxes.push_back(testItem(ItemType::Box, 1, 10'000 + i));
        boxes.back()->items = {testItem(ItemType::Spins, i), testItem(ItemType::Card, 1, 101)};
    }
    // The reward for the completed pack is handed over beside the boxes, in cardPackRewards, and
    // not as one of them.
    const auto set = std::make_shared<Reward>();
    set->id = 2690;
    set->reason = Reward::RewardReason::CardPackCompleted;
    set->time = 1654766711925;
    set->data = {{"cardPackId", 1}};
    set->items = {testItem(ItemType::Spins, 50)};
    EffectManager::Instance().showRewardAnim(boxes, "", {.cardPackRewards = {set}});
    panel.OnClose();  // the boxes open below it
}

void onClickBezier(GMPanel& panel, In) {
    UIManager::Instance().showBezierCurvePanel();
    panel.OnClose();
}

void onHideAllUI(GMPanel&, In) {
    OpenMenuEventParam menu;
    menu.OpenStatus = 2;
    EventManager::Instance().TriggerEvent(EventKeys::OnOpenMenu, menu);
    // Switches off the object of the UI manager itself, so what hangs below it disappears too.
    // Nothing in this handler brings it back.
    UIManager::Instance().object().setActive(false);
    // The pet button is hidden by a step of its own. There may be none at the moment, hence the
    // check.
    if (Object* petButton = PetEntranceButton::Current()) petButton->setActive(false);
}

// clang-format off
constexpr GMPanel::Entry gmEntries[] = {
    {"onReconnect", "Reconnect", "", [](GMPanel& panel, In) { NetManager::Instance().TestDisconnectByPeer(), panel.OnClose(); }},
    {"OnRestart", "Restart", "", [](GMPanel&, In) { DeviceHelper::Instance().RestartApplication(); }},
    {"OnClearArchive", "Clear player\n[id], then restart", "", OnClearArchive},
    {"OnFinishAllGuide", "Finish tutorial", "", OnFinishAllGuide},
    {"onClearGuideStep", "Clear tutorial step\nname", "t", onClearGuideStep},
    {"OnSetName", "Name and avatar", "", OnSetName},
    {"onSetActivity", "Open event\nname,from s,to s", "tnn", onSetActivity},
    {"onClearActivity", "Clear events", "", [](GMPanel& panel, In) { panel.command("activityClearData"); }},
    {"onShowLuckyBubble", "Lucky bubbles", "", onShowLuckyBubble},
    {"onSetSpecialOffer", "Open offer\nname,from s,to s", "tnn", onSetSpecialOffer},
    {"onClickClearCouponApplied", "Clear coupon", "", onClickClearCouponApplied},
    {"onSetBattlePassCount", "Pass points\nnumber", "n", [](GMPanel& panel, In in) { panel.command("debugPass setBadge " + in.text); }},
    {"onSetZezizoResult", "Next quest spin\nas chosen above", "", onSetZezizoResult},
    {"onClearCardSendCount", "Clear sent cards", "", [](GMPanel& panel, In) { panel.command("clearSendCard"); }},
    {"onClearDailyWheel", "Clear daily wheel", "", [](GMPanel& panel, In) { panel.command("clearDailyWheel"); }},
    {"onClearDailyBonus", "Clear daily bonus", "", [](GMPanel& panel, In) { panel.command("setDailyBonus clear"); }},
    {"onDailyBonusNextDay", "Bonus: next day", "", [](GMPanel& panel, In) { panel.command("setDailyBonus next"); }},
    {"onClearPetData", "Clear pets", "", [](GMPanel& panel, In) { panel.command("pet clear"); }},
    {"onAddPet", "Add pet\nid", "n", [](GMPanel& panel, In in) { panel.command("pet add " + in.text); }},
    {"onDeletePet", "Delete pet\nid", "n", [](GMPanel& panel, In in) { panel.command("pet delete " + in.text); }},
    {"onSetPetFood", "Pet food\nnumber", "n", [](GMPanel& panel, In in) { panel.command("pet food " + in.text); }},
    {"onSetPetExp", "Pet XP\nnumber", "n", [](GMPanel& panel, In in) { panel.command("pet exp " + in.text); }},
    {"onSetPetFreeFoodCD", "Free food in\nseconds", "n", [](GMPanel& panel, In in) { panel.command("pet cd " + in.text); }},

    {"OnSendGifts", "Send gifts\nplayer id", "t", OnSendGifts},
    {"OnClearGifts", "Clear gifts\n[player id]", "", OnClearGifts},
    {"onAddFriend", "Add friend\nplayer id", "t", onAddFriend},
    {"onInviteLink", "Invite link\naddress", "t", onInviteLink},
    {"onFangePageLink", "Fan page link\naddress", "t", onFangePageLink},
    {"OnNativeShare", "Share", "", OnNativeShare},

    {"onClearAdWatchCount", "Clear ad counts", "", onClearAdWatchCount},

    {"onChangeToGuest", "Become a guest", "", onChangeToGuest},
    {"onSetUDID", "Device id\nid", "t", [](GMPanel& panel, In) { panel.say("The device id can't be changed"); }},
    {"testRevive", "Revive voyage\nstage,event id", "nn", testRevive},
    {"testBuyGemShop", "Gem shop\nproduct,seq", "tn", testBuyGemShop},
    {"testBuyCardPack", "Buy 100 chests", "", testBuyCardPack},
    {"testMultipleDownload", "Two downloads", "", testMultipleDownload},
    {"onTest", "Rewards fly", "", onTest},
    {"testMultiBoxCardPackReward", "Three boxes", "", testMultiBoxCardPackReward},
    {"onClickBezier", "Curve", "", onClickBezier},
    {"onHideAllUI", "Hide all screens", "", onHideAllUI},
};
// clang-format on

}  // namespace

// The table lives as long as the program. GMPanel::created() relies on this, as its click handlers
// keep references to the entries. The order of the rows is the order in which the buttons are
// made.
std::span<const GMPanel::Entry> GMPanel::entries() { return gmEntries; }
