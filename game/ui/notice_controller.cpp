/*
 * Opens the game's dialogs through `UIManager` and carries the player's tap back to the caller.
 * The `Open` methods store the callbacks and set up texts, buttons and countdown; a tap then ends
 * in `Answer` or `Confirm`. Both run the callback before `Close` and ignore taps once the notice
 * is closing.
 */
#include "game/ui/notice_controller.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <utility>

#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(NoticeController);
REGISTER_COMPONENT(ReLoginNoticeController);
REGISTER_COMPONENT(NetNoticeController);

Ref<NoticeController> NoticeController::Show(std::string title, std::string content, Callback yesCallback,
                                             int countDown, Callback noCallback) {
    const auto last = UIManager::Instance().FindUI<NoticeController>(true);
    // Only a notice without callbacks and countdown may be answered with the one already open;
    // otherwise the caller's callbacks would be lost. The title isn't compared.
    if (!yesCallback && !noCallback && countDown < 0 && last && last->alreadySays(content)) return last;
    return UIManager::Instance().Open<NoticeController>(
        std::move(title), std::move(content), std::move(yesCallback), countDown, std::move(noCallback));
}

Ref<ReLoginNoticeController> ReLoginNoticeController::Show(std::string title, std::string content,
                                                           Callback yesCallback, int countDown,
                                                           Callback noCallback) {
    return UIManager::Instance().Open<ReLoginNoticeController>(
        std::move(title), std::move(content), std::move(yesCallback), countDown, std::move(noCallback));
}

Later<bool> NoticeController::Ask(std::string content, std::string title) {
    Later<bool> answer;
    auto say = [answer](bool yes) { return [answer, yes] { answer.set(yes); }; };
    // Passing both callbacks gives the notice its cancel button and keeps `Show` from returning an
    // older notice, whose closing would say nothing about this question.
    auto notice = Show(std::move(title), std::move(content), say(true), -1, say(false));
    // `Answer` runs its callback before it closes the notice, so a tap on OK sets yes ahead of the
    // no sent from here.
    if (notice) notice->onClosed.listen(nobody, say(false));
    else answer.set(false);
    return answer;
}

static bool meansNotice(std::string title) {
    // Capitals make "Notice" and "notice" equal. The lambda takes an unsigned char because
    // `toupper` is undefined for negative values other than EOF.
    std::transform(title.begin(), title.end(), title.begin(),
                   [](unsigned char c) { return std::toupper(c); });
    return title.empty() || title == "NOTICE";
}

void NoticeController::Open(std::string titleText, std::string contentText, Callback yesCallback,
                            int countDown, Callback noCallback) {
    UIPopupBase::Open();
    onYesCallback = std::move(yesCallback);
    onNoCallback = std::move(noCallback);
    secondsLeft = countDown;
    // A missing cancel callback or any countdown from 0 up clears the flag. Otherwise it is left
    // alone rather than set to true, so `ReLoginNoticeController` keeps the false from its
    // constructor.
    if (!onNoCallback || countDown >= 0) logicCanCloseFlag = false;

    title->setText(meansNotice(titleText) ? LocaleManager::L(EnumTextKey::common_notice) : titleText);
    content->setText(std::move(contentText));
    if (!onNoCallback) {
        Vec3 place = btnYes->object().position();
        // OK stands alone here, so it moves to x 0 and keeps its height.
        btnYes->object().setPosition({0, place.y, place.z});
        labelYes->setText(LocaleManager::L(EnumTextKey::common_ok));
    }

    // Both -1 and 0 show the buttons at once; only a positive countdown starts the timer.
    ShowButtons(countDown <= 0);
    if (countDown > 0) countdownTimer = every(*this, 1, [this] { CountDown(); });
}

bool NoticeController::alreadySays(std::string_view text) const {
    return !IsClosing() && !onYesCallback && !onNoCallback && content->text.get() == text;
}

void NoticeController::ShowButtons(bool shown) {
    btnYes->object().setActive(shown);
    btnNo->object().setActive(shown && onNoCallback);
    countdownObj->setActive(!shown);
    // The lower bound keeps the -1 that ends a countdown out of the label.
    countdownText->setText(fmt::format("00:{:02}", std::max(secondsLeft, 0)));
}

void NoticeController::CountDown() {
    // From 3 the label goes through 00:02, 00:01 and 00:00; the fourth tick reaches -1, brings the
    // buttons and cancels the timer.
    ShowButtons(--secondsLeft < 0);
    if (secondsLeft < 0) countdownTimer.cancel();
}

void NoticeController::Answer(const Callback& callback) {
    if (IsClosing()) return;  // tapped again while it goes
    if (callback) callback();
    Close();
}

Ref<NetNoticeController> NetNoticeController::Show(std::string content, Callback yesCallback,
                                                   bool needClose) {
    return UIManager::Instance().Open<NetNoticeController>(std::move(content), std::move(yesCallback),
                                                           needClose);
}

void NetNoticeController::Open(std::string contentText, Callback yesCallback, bool needClose) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    content->setText(std::move(contentText));
    onYesCallback = std::move(yesCallback);
    closesOnYes = needClose;
}

void NetNoticeController::Confirm() {
    if (IsClosing()) return;
    if (onYesCallback) onYesCallback();
    // While the notice stays open, each further tap runs the callback again.
    if (closesOnYes) Close();
}
