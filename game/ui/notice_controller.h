#pragma once

#include <functional>
#include <string>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "engine/world/timer.h"
#include "game/ui/ui_popup_base.h"

// The game's common dialog: a title, a text, OK, perhaps cancel, perhaps a countdown that holds both back.
//
//   NoticeController::Show("", text, [] { retry(); });
//   if (co_await NoticeController::Ask(text)) App::quit();
class NoticeController : public UIHighestPopupBase {
public:
    using Callback = std::function<void()>;

    // Without title it is the player's word for "notice". `countDown`: seconds until the buttons appear.
    // Without `noCallback` there is no cancel button. What asks for no answer and is on the screen stays alone.
    static Ref<NoticeController> Show(std::string title, std::string content, Callback yesCallback = {},
                                      int countDown = -1, Callback noCallback = {});

    // With OK and cancel. A notice that closes unanswered says no.
    static Later<bool> Ask(std::string content, std::string title = {});

    void Open(std::string title, std::string content, Callback yesCallback, int countDown,
              Callback noCallback);

private:
    bool alreadySays(std::string_view text) const;
    void ShowButtons(bool shown);
    void CountDown();
    void Answer(const Callback& callback);

    Field<Text> title{this, "title"};
    Field<Text> content{this, "content"};
    Field<Button> btnYes{this, "btnYes"};
    Field<Button> btnNo{this, "btnNo"};
    Field<Text> labelYes{this, "labelYes"};
    Field<Text> labelNo{this, "labelNo"};
    Field<Object> countdownObj{this, "countdownObj"};
    Field<Text> countdownText{this, "countdownText"};
    Action onClickYes{this, "onClickYes", [this] { Answer(onYesCallback); }};
    Action onClickNo{this, "onClickNo", [this] { Answer(onNoCallback); }};

    Callback onYesCallback;
    Callback onNoCallback;
    int secondsLeft = -1;
    Timer countdownTimer;
};

// The same over everything else, and the back key never closes it: the connection is gone.
class ReLoginNoticeController : public NoticeController {
public:
    static constexpr UILayer layer = UILayer::NetHighestPopup;

    static Ref<ReLoginNoticeController> Show(std::string title, std::string content,
                                             Callback yesCallback = {}, int countDown = -1,
                                             Callback noCallback = {});
    ReLoginNoticeController() { logicCanCloseFlag = false; }
};

// One text and OK, which leaves the notice open unless `needClose`.
class NetNoticeController : public UIHighestPopupBase {
public:
    using Callback = std::function<void()>;

    static Ref<NetNoticeController> Show(std::string content, Callback yesCallback = {},
                                         bool needClose = true);
    void Open(std::string content, Callback yesCallback, bool needClose);

private:
    Field<Text> content{this, "content"};
    Action onClickYes{this, "onClickYes", [this] { Confirm(); }};

    void Confirm();
    Callback onYesCallback;
    bool closesOnYes = true;
};
