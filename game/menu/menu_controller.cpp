/*
 * Runs the menu board from sliding in to sliding out, and opens the chosen place only after that.
 * A button stores its row in _waitingOperation and closes the board; HideOver then starts a flow
 * that opens the destination one frame later. Show and Hide hold back touches while the board
 * moves, and ShowOver and HideOver let them go. Other parts of the game follow along through the
 * events sent by announce.
 */
#include "game/menu/menu_controller.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/drawing/screen.h"
#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/daily_bonus/daily_bonus_controller.h"
#include "game/flow/daily_wheel/daily_wheel_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/top_ui_controller.h"
#include "game/hud/widgets/atlas_sprite.h"
#include "game/island/map/map_controller.h"
#include "game/menu/settings/setting_controller.h"
#include "game/social/facebook_manager.h"
#include "game/social/friends/friend_controller.h"
#include "game/social/gifts/gifts_controller.h"
#include "game/social/gifts_manager.h"
#include "game/social/invite/invite_controller.h"
#include "game/social/leaderboard/leaderboard_controller.h"
#include "game/social/news/island_message_controller.h"
#include "game/store/store_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(MenuController);

namespace {

// In the wheel's own scene the button just closes the board.
void openDailyWheel() {
    if (SceneManager::Instance().CurrSceneType() != SceneType::DailyWheel)
        DailyWheelManager::Instance().switchDailyWheel();
}

// The action of each button, and what it leads to.
constexpr struct {
    // The name under which the button's Action is registered. Rows can be added or moved freely,
    // as their numbers are counted afresh in the constructor.
    const char* action;
    void (*open)();
} destinations[] = {
    {"OnPlay", [] { GameManager::Instance().SwitchToSlot(); }},
    {"OnIsland", [] { GameManager::Instance().SwitchToIsland(false); }},
    {"OnIslandShop", [] { GameManager::Instance().SwitchToIsland(true); }},
    {"OnMap", [] { UIManager::Instance().Open<MapController>(true); }},
    {"OnCard", CardPackPopupController::createAndPopup},
    {"OnShop", [] { StoreController::createAndPopup(); }},
    {"onGifts", [] { GiftsController::createAndPopup(); }},
    {"OnFriends", [] { UIManager::Instance().Open<FriendController>(); }},
    {"OnInviteFriends", [] { InviteController::createAndPopup("menu"); }},
    {"OnLeaderboard", LeaderboardController::createAndPopup},
    {"OnSetting", [] { UIManager::Instance().Open<SettingController>(); }},
    {"OnDailyWheel", openDailyWheel},
    {"OnDailyBonus", [] { DailyBonusController::createAndPopup(); }},
};

// Sent as plain numbers in the event: 1 on Show, 2 on Hide, 3 on HideOver.
enum MenuStatus { Opening = 1, Closing, Closed };

void announce(MenuStatus status) {
    OpenMenuEventParam menu;
    menu.OpenStatus = status;
    EventManager::Instance().TriggerEvent(EventKeys::OnOpenMenu, menu);
}

// Nothing else may open between the board and where it leads.
Flow<> lead(void (*open)()) {
    // Held until the flow ends, so across the frame of waiting and the call of open.
    const Turn turn;
    co_await nextFrame();
    open();
}

}  // namespace

MenuController::MenuController() {
    const auto add = [this](const char* action, std::function<void()> run) {
        // Held by pointer, so an Action keeps its address when the vector grows.
        buttons_.push_back(std::make_unique<Action>(this, action, std::move(run)));
    };
    // Rows count from 1, because 0 means that nothing was chosen. OnPlay stores 1 and OnIsland 2,
    // and HideOver takes 1 off again to index the table.
    for (int row = 1; const auto& destination : destinations)
        add(destination.action, [this, chosen = row++] {
            _waitingOperation = chosen;
            Close();
        });
    add("OnIslandNews", [this] { OnIslandNews(); });
    add("onDebug", [] { UIManager::Instance().ShowDebugPanel(); });
}

void MenuController::Init() {
    Screen::fit(*this, [this] { fitBoard(); });
}

void MenuController::Show() {
    logInfo("[MenuController] Show()");
    UIBase::Show();
    // Forgets the choice of the previous opening, which would otherwise be opened again when the
    // board is just closed.
    _waitingOperation = 0;
    // Hide compares this with its own frame to tell whether the board has been on screen yet.
    shownInFrame_ = Clock::frame();
    animPlaying = true;
    sliding_ = UIManager::Instance().LockTouches();
    closeBtnObj->setActive(true);
    announce(Opening);
    refreshEntries();
    refreshPlayer();
    // If no animation starts, the end of it is reached right here, so that the touches are
    // released.
    if (!Animate(DeviceHelper::Instance().IsPad() ? "open_pad" : "open")) ShowOver();
}

// As high as the screen; on a short one smaller, so that all rows have room.
void MenuController::fitBoard() {
    const float height = object().size().y;
    // At 0.9 of the design height the scale is 0.9 and the board is set to height / 0.9, the full
    // design height, which drawn at 0.9 just fills the screen. On a taller screen the scale stays
    // 1 and the board takes the screen's height.
    const float scale = std::min(1.0f, height / Constants::DesignHeight);
    board->setScale(scale);
    board->setSize({board->size().x, height / scale});
}

void MenuController::refreshEntries() {
    btnIslandShop->setActive(!KProfileManager::Instance().ReachedMaxIsland());
    cardBtnObj->setActive(CardManager::Instance().Unlocked());
    dailyWheelObj->setActive(DailyWheelManager::Instance().isUnlock());
    dailyBonusObj->setActive(KProfileManager::Instance().IslandId() >=
                             ConfigManager::Instance().dailyBonusOpenIsland);
    giftsRedPoint->SetNum(GiftsManager::Instance().GiftsCount());
    friendRedPoint->SetNum(FacebookManager::Instance().newFriendCount);
    debugNode->setActive(false);
}

void MenuController::refreshPlayer() {
    const KProfileManager& player = KProfileManager::Instance();
    const KProfile& profile = *player.Profile();
    avatarNameController->Init(profile.fbId, profile.avatarId, profile.name);

    const int32_t badge = AvatarAndNameHelper::Instance().getIslandBadge(player.IslandId());
    // Below 1 there is no badge, so the name goes without a background. With badge 3 the pictures
    // are top_ui_headportrait_3 and top_ui_name_bg_3, both from the atlas of the top bar; without
    // that bar they stay as they were.
    nameBack->object().setActive(badge >= 1);
    const auto bar = UIManager::Instance().topUIController;
    if (badge < 1 || !bar) return;
    setAtlasSprite(*avatarNameController->avatarFront, bar->topUIAtlas,
                   fmt::format("top_ui_headportrait_{}", badge));
    setAtlasSprite(*nameBack, bar->topUIAtlas, fmt::format("top_ui_name_bg_{}", badge));
}

void MenuController::ShowOver() {
    UIPopupBase::ShowOver();
    logInfo("[MenuController] ShowOver()");
    // If the board is already closing, the hold now belongs to the slide out, and HideOver
    // releases it.
    if (!IsClosing()) sliding_.release();
}

// Unlike the table's buttons, this opens its popup at once and stores no choice, so HideOver has
// nothing more to open for it.
void MenuController::OnIslandNews() {
    LogManager::Instance().logIslandNewsShow("menu");
    IslandMessageController::createAndPopup();
    Close();
}

void MenuController::Hide() {
    logInfo("[MenuController] Hide()");
    sliding_ = UIManager::Instance().LockTouches();
    announce(Closing);
    // A board closed in the frame in which it was shown has not been seen, so it goes without an
    // animation.
    const bool seen = shownInFrame_ != Clock::frame();
    if (!seen || !Animate(DeviceHelper::Instance().IsPad() ? "close_pad" : "close")) HideOver();
}

void MenuController::HideOver() {
    // A second call must not announce Closed again or open the destination twice.
    if (!IsOpen()) return;
    logInfo("[MenuController] HideOver()");
    sliding_.release();
    closeBtnObj->setActive(false);
    announce(Closed);
    // The flow belongs to GameManager, so it doesn't depend on this board, which is about to be
    // hidden.
    if (_waitingOperation != 0) run(GameManager::Instance(), lead(destinations[_waitingOperation - 1].open));
    UIPopupBase::HideOver();
}
