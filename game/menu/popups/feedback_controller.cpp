/*
 * Leads from a notice to a feedback form and sends what the player wrote. The reason and the
 * product id are given to the notice, passed on to the form and sent with the text, so the report
 * names the purchase concerned.
 */
#include "game/menu/popups/feedback_controller.h"

#include "game/menu/typed_text.h"
#include "game/net/messages/account.h"
#include "game/net/request.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/tips.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(ContactNoticeController);
REGISTER_COMPONENT(FeedbackController);

void ContactNoticeController::CreateAndPopup(std::string reason, std::string productId) {
    UIManager::Instance().Open<ContactNoticeController>(std::move(reason), std::move(productId));
}

void ContactNoticeController::Open(std::string reason, std::string productId) {
    _reason = std::move(reason);
    _productId = std::move(productId);
    UIPopupBase::Open();
}

void ContactNoticeController::onFeedback() {
    // While the notice slides away its button can still be pressed, and that must not open a
    // second form.
    if (IsClosing()) return;
    FeedbackController::CreateAndPopup(_reason, _productId);
    Close();
}

void FeedbackController::CreateAndPopup(std::string reason, std::string productId) {
    UIManager::Instance().Open<FeedbackController>(std::move(reason), std::move(productId));
}

void FeedbackController::Open(std::string reason, std::string productId) {
    _reason = std::move(reason);
    _productId = std::move(productId);
    UIPopupBase::Open();
}

void FeedbackController::onSubmit() {
    C2SGiveFeedback feedback;
    feedback.content = typedText(*contentInput);
    // Set on each press, so the warning also goes away once there is text.
    warningNode->setActive(feedback.content.empty());
    // Only the content is required; the email may be empty. The test for closing keeps a second
    // press from sending the report twice.
    if (feedback.content.empty() || IsClosing()) return;
    feedback.email = typedText(*emailInput);
    feedback.reason = _reason;
    feedback.productId = _productId;
    request<S2CGiveFeedback>(NetManager::Instance(), feedback,
                             nullptr);  // the form is gone before the answer
    SmallTipController::createAndPopup(LocaleManager::L(EnumTextKey::contact_support_received), Vec3(0),
                                       true);
    Close();
}
