/*
 * Fills one row of the friends list and the small tip that opens from it. FriendController gives a
 * row its record and itself through show(), and later taps read both, so show() has to come first.
 * Answers and removals go back to the controller, which asks the server and redraws the list.
 */
#include "game/social/friends/friend_cell_controller.h"

#include "game/app/game_manager.h"
#include "game/core/util.h"
#include "game/data/records/player.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/leaderboard/leaderboard_manager.h"
#include "game/social/people.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/tips.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(FriendCellController);
REGISTER_COMPONENT(FriendInfoTipController);

// The same row object can be filled again for another record, so each node is set either way and
// not just switched on.
void FriendCellController::show(Shared<KPlayer> shown, FriendController& controller) {
    _player = std::move(shown);
    _controller = controller;
    const bool self = isSelf(*_player), asks = _player->socialType == SocialType::NativeFriendRequest;
    showPlayer(*player, _player);
    starLabel->setText(Util::toThreeParts(_player->stars));
    selfBgCell->setActive(self);
    bgCell->setActive(!self);
    fbIcon->setActive(!self && _player->socialType == SocialType::FacebookFriend);
    starNode->setActive(!asks);
    requestNode->setActive(asks);
    moreIcon->setActive(!self && !asks);
}

// A request ignores the tap, as its row has buttons of its own. While one tip exists, another tap
// opens none.
void FriendCellController::tap() {
    if (!_controller || _controller->IsClosing()) return;
    UIManager& ui = UIManager::Instance();
    if (isSelf(*_player)) {
        GameManager::Instance().SwitchToIsland(false);
        _controller->Close();
    } else if (_player->socialType != SocialType::NativeFriendRequest &&
               !ui.ExistsUI<FriendInfoTipController>()) {
        ui.Open<FriendInfoTipController>(_player, *_controller, bgCell->worldPosition());
    }
}

void FriendCellController::answer(FacebookManager::HandleType handleType) {
    if (_controller) _controller->answerRequest(_player->_id, handleType);
}

void FriendInfoTipController::Open(Shared<KPlayer> friendData, FriendController& controller, Vec3 pos) {
    activeTapToClose(0, false);
    UITipsBase::Open();
    _friend = std::move(friendData);
    _controller = controller;
    // The tip acts through the controller, so it must not stay open after it.
    controller.onClosed.listen(*this, [this] { Close(); });
    standAt(pos);
    nameLabel->setText(shownName(_friend->name));
}

void FriendInfoTipController::visit() {
    // Runs for the controller and not for the tip, which closes on the next line.
    if (_controller) run(*_controller, LeaderboardManager::Instance().visit(_friend->_id, _controller.get()));
    Close();
}

void FriendInfoTipController::remove() {
    // Copies are captured because the tip closes below while the notice still waits for the
    // player. By then the controller may be gone too, hence the check.
    const auto sayGoodbye = [controller = _controller, id = _friend->_id] {
        if (controller) controller->removeFriend(id);
    };
    if (_friend->socialType == SocialType::NativeFriend)
        NoticeController::Show("",
                               LocaleManager::LFormat(EnumTextKey::friend_goodbye, shownName(_friend->name)),
                               sayGoodbye, -1, [] {});
    else TipsController::createAndPopup(LocaleManager::L(EnumTextKey::friend_cannot));
    Close();
}
