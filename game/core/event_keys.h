/*
 * Gives the game's events their names as constants, so that sender and listener can't drift apart
 * by a typing slip. An event is told by the text of its key, and two constants with the same text
 * would be one event. The record named beside a key is a convention that the type of the key
 * doesn't enforce: sender and listener have to agree on it themselves. The keys view string
 * literals, which live as long as the program, so they can be copied and kept freely.
 */
#pragma once

#include <string_view>

// The names of all events of the game. The value is what travels; a comment names the record that comes
// along.
struct EventKeys {
    using Key = std::string_view;

    // Separate from ItemToActivityChanged further down, which has a record of its own; a listener
    // to one doesn't hear the other.
    static constexpr Key ItemChanged = "ItemChanged";  // ItemChangeEventParam
    static constexpr Key BetChanged = "BetChanged";
    // PetSceneSwiped carries the same record, so one handler can read both.
    static constexpr Key ScreenSwiped = "ScreenSwiped";      // SwipingScreenEventParam
    // Shares its record with ShowQuestSpinResult. The keys differ, so a listener that wants both
    // kinds of spin has to register for both.
    static constexpr Key ShowSpinResult = "ShowSpinResult";  // SpinResultEventParam
    static constexpr Key MasterChanged = "MasterChanged";    // animParam
    // Success and failure of a login are two keys with different records, loginSuccessParam and
    // loginFailParam, and not one key with a flag.
    static constexpr Key OnLoginSuccess = "OnLoginSuccess";  // loginSuccessParam
    static constexpr Key OnReconnectSuccess = "OnReconnectSuccess";
    static constexpr Key OnOpenMenu = "OnOpenMenu";  // OpenMenuEventParam
    static constexpr Key OnEnterPlayerIsland = "OnEnterPlayerIsland";
    static constexpr Key OnExitPlayerIsland = "OnExitPlayerIsland";
    static constexpr Key OnEnterSlot = "OnEnterSlot";
    static constexpr Key OnEnterDailyWheel = "OnEnterDailyWheel";
    static constexpr Key OnExitDailyWheel = "OnExitDailyWheel";
    static constexpr Key OnGoToNextIsland = "OnGoToNextIsland";  // GoToNextIslandEventParam
    static constexpr Key OnShowNextIsland = "OnShowNextIsland";
    static constexpr Key GiftChanged = "GiftChanged";
    static constexpr Key OnLoginFailed = "OnLoginFailed";  // loginFailParam
    static constexpr Key OnStoreUpdate = "OnStoreUpdate";
    static constexpr Key OnFinishGuide = "OnFinishGuide";
    static constexpr Key CheckNextTip = "CheckNextTip";
    static constexpr Key CheckNextLoginPopup = "CheckNextLoginPopup";
    static constexpr Key CloseGift = "CloseGift";
    static constexpr Key OnBindFacebook = "OnBindFacebook";
    static constexpr Key OnReturnToSlot = "OnReturnToSlot";          // ReturnToSlotEventParam
    // This key and the next carry the same record but are two moments, the purchase itself and the
    // end of its animation. What has to wait for the animation belongs to the second.
    static constexpr Key OnPurchaseSuccess = "OnPurchaseSuccess";    // PurchaseEventParam
    static constexpr Key OnPurchaseAnimOver = "OnPurchaseAnimOver";  // PurchaseEventParam
    static constexpr Key SuperBet = "SuperBet";
    // The text differs from the constant's name: in a log or a search by text this event is
    // "CheckVersion".
    static constexpr Key UpdateNewVersion = "CheckVersion";
    static constexpr Key IslandBeAttacked = "IslandBeAttacked";  // IslandBeAttackedParam
    // Here too the text is not the name, as it lacks "RealTime".
    static constexpr Key OnReceivedRealTimeIslandMessage =
        "OnReceivedIslandMessage";  // ReceivedRealTimeIslandMessageParam
    // Not the same event as ZezizoSlotAnimEnd, which has its own key.
    static constexpr Key SlotItemAnimEnd = "SlotItemAnimEnd";
    static constexpr Key LikeUsEnd = "LikeUsEnd";
    static constexpr Key StartSwitchIsland = "StartSwitchIsland";
    static constexpr Key PurchaseEndSwitchToSlot = "PurchaseEndSwitchToSlot";
    static constexpr Key CloseFirstCharge = "CloseFirstCharge";
    // ActivityParam is another type than the ActivityIdParam that goes with ActivityStart,
    // ActivityEnd and ShowEntranceRedDot.
    static constexpr Key ActivityValueChanged = "ActivityValueChanged";      // ActivityParam
    // The record's type is spelled without the second "e", and a search has to use that spelling.
    static constexpr Key CollectActivityRefresh = "CollectActivityRefresh";  // refrshActivityParam
    static constexpr Key LoadAdOver = "LoadAdOver";
    static constexpr Key AdReachLimit = "AdReachLimit";          // adParam
    // The four Merge keys from here on have a record type each, so a handler written for one can't
    // read another's.
    static constexpr Key MergeError = "MergeError";              // mergeErrorParam
    static constexpr Key MergeSpeedEnd = "MergeSpeedEnd";        // mergeSpeedUpParam
    static constexpr Key MergeUpgradeEnd = "MergeUpgradeEnd";    // mergeUpgradeParam
    static constexpr Key MergeGetNewEquip = "MergeGetNewEquip";  // mergeNewEquipParam
    static constexpr Key GetNewEquip = "GetNewEquip";
    static constexpr Key CardRefresh = "CardRefresh";
    static constexpr Key GiftsCountRefresh = "GiftsCountRefresh";
    static constexpr Key FriendCountRefresh = "FriendCountRefresh";
    static constexpr Key RestartApp = "RestartApp";
    static constexpr Key OpenIslandShop = "OpenIslandShop";
    static constexpr Key FixBuilding = "FixBuilding";
    static constexpr Key OnBuildBuilding = "OnBuildBuilding";
    static constexpr Key OnInitDailyWheel = "OnInitDailyWheel";
    static constexpr Key OnWildCardEvent = "OnWildCardEvent";
    static constexpr Key OnEnterPetScene = "OnEnterPetScene";
    static constexpr Key OnExitPetScene = "OnExitPetScene";
    static constexpr Key PetSceneSwiped = "PetSceneSwiped";  // SwipingScreenEventParam
    static constexpr Key JoinActivity = "JoinActivity";      // joinActivityParam
    static constexpr Key CreateNewActivity = "CreateNewActivity";
    static constexpr Key UpdateActivityIconPos = "UpdateActivityIconPos";
    static constexpr Key BetBlastStart = "BetBlastStart";
    static constexpr Key BetBlastEnd = "BetBlastEnd";
    // One key for whatever arrives as s2cProtoParam, so a listener has to look into the record to
    // see whether it is concerned.
    static constexpr Key S2CProtoEvent = "S2CProtoEvent";  // s2cProtoParam
    static constexpr Key ReturnToPlayerScene = "ReturnToPlayerScene";
    static constexpr Key ExitPlayerScene = "ExitPlayerScene";
    static constexpr Key RefreshQuickBuild = "RefreshQuickBuild";
    static constexpr Key ShowLuckyBubble = "ShowLuckyBubble";              // luckyBubbleParam
    static constexpr Key ItemToActivityChanged = "ItemToActivityChanged";  // itemToActivityChangedParam
    static constexpr Key VoyageRevive = "VoyageRevive";
    static constexpr Key VoyageOver = "VoyageOver";
    // Start and end of an activity share a record, so the key alone tells a common handler which
    // of the two happened.
    static constexpr Key ActivityEnd = "ActivityEnd";      // ActivityIdParam
    static constexpr Key ActivityStart = "ActivityStart";  // ActivityIdParam
    static constexpr Key CardTradeOver = "CardTradeOver";
    static constexpr Key CardTradeFull = "CardTradeFull";
    static constexpr Key EnterCardPack = "EnterCardPack";
    static constexpr Key CreateNewTriggerPack = "CreateNewTriggerPack";
    static constexpr Key RemoveTriggerPack = "RemoveTriggerPack";
    static constexpr Key ShowQuestSpinResult = "ShowQuestSpinResult";  // SpinResultEventParam
    static constexpr Key ZezizoSlotAnimEnd = "ZezizoSlotAnimEnd";
    static constexpr Key InActivityDownloadOver = "InActivityDownloadOver";
    static constexpr Key OnGetNewCard = "OnGetNewCard";
    static constexpr Key OnCloseCardPop = "OnCloseCardPop";
    static constexpr Key RefreshBattlePassRedDot = "RefreshBattlePassRedDot";
    static constexpr Key BuildRandomBuilding = "BuildRandomBuilding";
    static constexpr Key WorldCupUpdate = "WorldCupUpdate";
    static constexpr Key SaveTheDogLevelChange = "SaveTheDogLevelChange";
    static constexpr Key SaveTheDogClaimEnergy = "SaveTheDogClaimEnergy";
    static constexpr Key ShowEntranceRedDot = "ShowEntranceRedDot";  // ActivityIdParam
    static constexpr Key OnWatchCardPackAd = "OnWatchCardPackAd";    // commonParam
    static constexpr Key RaceEnd = "RaceEnd";
    static constexpr Key RefreshRank = "RefreshRank";
    // There is a key for leaving this scene but none here for entering it; the same holds for
    // OnExitTreasureHunt. The voyage scene has both.
    static constexpr Key OnExitWestRushScene = "OnExitWestRushScene";
    static constexpr Key RefreshRedDot = "RefreshRedDot";
    static constexpr Key JoinSeasonCard = "JoinSeasonCard";
    static constexpr Key RewardFlyEvent = "RewardFlyEvent";  // ItemFlyEventParam
    static constexpr Key OnExitTreasureHunt = "OnExitTreasureHunt";
    static constexpr Key OnEnterVoyageScene = "OnEnterVoyageScene";
    static constexpr Key OnExitVoyageScene = "OnExitVoyageScene";
};
