/*
 * Leads to the deletion of the account and carries it out. The typed word starts one routine,
 * which sends the request, repeats it if the player wishes, shows the outcome and restarts the
 * game. It runs in RoutineProvider and uses nothing of the popup.
 */
#include "game/menu/settings/account_controller.h"

#include "game/core/device_helper.h"
#include "game/core/routine_provider.h"
#include "game/data/local_storage.h"
#include "game/flow/popup_order.h"
#include "game/menu/typed_text.h"
#include "game/net/messages/account.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(AccountController);
REGISTER_COMPONENT(AccountDeleteController);

void AccountController::createAndPopup() { UIManager::Instance().Open<AccountController>(); }

void AccountController::onDeleteAccount() {
    AccountDeleteController::createAndPopup();
    Close();
}

void AccountDeleteController::createAndPopup() { UIManager::Instance().Open<AccountDeleteController>(); }

void AccountDeleteController::onDeleteAccount() {
    // Must match exactly: "delete" in small letters only shows the hint.
    const bool confirmed = typedText(*codeInput) == "DELETE";
    tipLabel->setActive(!confirmed);
    // A second press while the request is under way must not send another.
    if (confirmed && !deleting_.isRunning())
        deleting_ = RoutineProvider::StartRoutine("deleteAccount", Delete());
}

Flow<> AccountDeleteController::Delete() {
    C2SDeleteAccount deletion;
    deletion.platform = DeviceHelper::Instance().getPlatformType();
    deletion.appleToken = LocalStorage::GetString("AppleToken", "", false);
    const RequestOptions options{.spinner = Spinner::WhenSlow};

    auto answer = co_await request<S2CDeleteAccount>(deletion, options);
    // Repeats only while there is no answer at all. A refusal by the server is an answer too and
    // leaves the loop.
    while (!answer) {
        Later<bool> again;
        const auto notice = NoticeController::Show("", answer.errorText(), [again] { again.set(true); });
        if (notice) notice->onClosed.listen(nobody, [again] { again.set(false); });
        const bool resend = co_await again;
        // Giving up here changes nothing on the device and doesn't restart the game.
        if (!resend) co_return;
        answer = co_await request<S2CDeleteAccount>(deletion, options);
    }
    // However this notice is closed: the game can't go on with an account that may be gone.
    co_await closed(NoticeController::Show(
        "", answer.succeeded() ? LocaleManager::L(EnumTextKey::account_delete_success) : answer.errorText()));
    // Signing out is awaited before the storage is emptied and the game restarts, and an error
    // from it is ignored. After a refusal just the appleId key is removed.
    if (answer.succeeded()) {
        const Later<bool> signedOut;
        FacebookManager::Instance().Logout([signedOut](const std::string&) { signedOut.set(true); });
        co_await signedOut;
        LocalStorage::DeleteAll();
    } else LocalStorage::DeleteKey("appleId", false);
    DeviceHelper::Instance().RestartApplication();
}
