/*
 * Lists the players who could be attacked instead and passes the chosen one to the attack panel.
 * Open starts Fill, which gathers the players, looks for a random one in revenge mode and makes
 * the rows. A click on a row runs OnChangeTarget, which queries the target unless the panel
 * already holds it. The panel may go away during a request, so _controller is tested again after
 * the waits.
 */
#include "game/island/attack/attack_change_controller.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/island/attack/attack_panel_controller.h"
#include "game/net/messages/attack.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(AttackChangeItemController);
REGISTER_COMPONENT(AttackChangeController);

void AttackChangeItemController::Init(const std::shared_ptr<KPlayer>& player,
                                      AttackIslandManager::TargetType type) {
    using Type = AttackIslandManager::TargetType;
    btnRevenge->setActive(type == Type::Revenge);
    btnRandom->setActive(type == Type::Random);
    btnAttack->setActive(type == Type::Friends);
    starNumText->setText(std::to_string(player->stars));
    avatarNameController->Init(player);
}

void AttackChangeController::Open(bool isRevenge, AttackPanelController& panel) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    _controller = panel;
    titleText->setText(
        LocaleManager::L(isRevenge ? EnumTextKey::attack_revenge_title : EnumTextKey::attack_friend_title));
    titleBg->setSize({isRevenge ? 324 : 442, titleBg->size().y});
    run(*this, Fill(isRevenge));
}

Flow<> AttackChangeController::Fill(bool isRevenge) {
    // The hold lasts until this flow ends, so one spinner covers all the requests below and the
    // early returns too.
    const Hold spinner = UIManager::Instance().ShowWaiting();
    const auto answer = co_await request<S2CGetEnemies>(C2SGetEnemies());
    if (!answer) {
        NoticeController::Show("", NetErrorCode::getDescription(NetErrorCode::TimeOut::TIMEOUT));
        co_return;
    }
    const Players friends = co_await FacebookManager::Instance().getFriendList();
    // Comes after the friend list, because the search for a random player has to leave friends
    // out.
    if (isRevenge) co_await FindRandomTarget(friends);
    if (!_controller) co_return;

    const auto random =
        isRevenge && _controller->randomTargetInfo ? _controller->randomTargetInfo->target : nullptr;
    GenItem(random, TargetType::Random);
    // The random player already has a row, so an enemy with the same id is skipped: enemies A, B
    // and C with B as the random one give the rows B, A, C.
    for (const auto& player : isRevenge ? Players(answer->enemies) : friends)
        if (player && (!random || player->_id != random->_id))
            GenItem(player, isRevenge ? TargetType::Revenge : TargetType::Friends);
    nobodyNode->setActive(rows->children().empty());
    if (rows->children().size() > 2)
        seaBattle->setAlpha(0.15f);  // only scraps of it would show between the rows
}

// The player whom the slot chose, unless that is a friend.
Flow<> AttackChangeController::FindRandomTarget(Players friends) {
    // The panel keeps the random target, so opening the list again offers the same player without
    // another request.
    if (!_controller || _controller->randomTargetInfo) co_return;
    if (const auto& origin = _controller->originTargetInfo();
        !FacebookManager::Instance().isFriend(origin->target->_id)) {
        _controller->randomTargetInfo = origin;
        co_return;
    }
    C2SRandomAttackTargetInfo anybody;
    for (const auto& player : friends) anybody.excludeIds.push_back(player->_id);
    const auto answer = co_await request<S2CRandomAttackTargetInfo>(anybody);
    if (answer && !answer.succeeded())
        logError("[AttackChangeController] RequestRandomTarget(): error code={}", answer->errorCode);
    // After a failure randomTargetInfo stays empty, and the list simply has no random row.
    if (answer.succeeded() && _controller) _controller->randomTargetInfo = answer->targetInfo;
}

void AttackChangeController::GenItem(const std::shared_ptr<KPlayer>& player, TargetType type) {
    if (!player) return;
    auto& item = addRow(itemPrefab, *rows).getOrAdd<AttackChangeItemController>();
    item.Init(player, type);
    // The handler copies the id and the type, so it does not depend on the loop that made the row.
    // Clicks are ignored once the popup is closing.
    item.OnClick.listen(*this, [this, id = player->_id, type] {
        if (!IsClosing()) run(*this, OnChangeTarget(id, type));
    });
}

Flow<> AttackChangeController::OnChangeTarget(std::string targetId, TargetType type) {
    Shared<TargetInfo> target = _controller ? _controller->randomTargetInfo : nullptr;
    // The random target is already here as a full TargetInfo. Enemies and friends are known only
    // as players, so theirs is queried by id.
    if (!target || !target->target || target->target->_id != targetId) {
        C2SQueryTargetInfo query;
        query.targetId = targetId;
        const auto answer = co_await request<S2CQueryTargetInfo>(query, {.spinner = Spinner::AtOnce});
        if (!answer)
            NoticeController::Show(
                "", NetErrorCode::getDescription(NetErrorCode::ClientErrorCode::CHECK_NETWORK));
        else if (!answer.succeeded())
            logError("[AttackChangeController] ResponseQueryTarget(): error code={}", answer->errorCode);
        // The list stays open after a failure, so the player can choose again. A missing answer
        // brings a notice, a refusal only a log entry.
        if (!answer.succeeded()) co_return;
        target = answer->targetInfo;
    }
    Close();
    if (_controller) _controller->switchTarget(target, type);
}
