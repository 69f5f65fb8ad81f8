/*
 * Shows short messages as one replaceable line or as a column of bars. A new popup message stops
 * the routine of the one before. Bar messages wait in a queue, and each run of `ShowQueue` works
 * through it with bars from the pool. `isShow` marks a bar as taken, both for the count of bars in
 * use and for `FreeBar`.
 */
#include "game/ui/message_notifer.h"

#include <algorithm>
#include <utility>

#include "engine/assets/assets.h"
#include "engine/motion/tween.h"

REGISTER_COMPONENT(UINotifyMessageBar);
REGISTER_COMPONENT(MessageNotifer);

constexpr double fadeTime = 0.5;

Flow<> UINotifyMessageBar::ShowMessage(MessageInfo message) {
    // A stopped run never reaches its own last `Clear`, so this one kills the fade it may have
    // left, which would otherwise pull against the new one.
    Clear();
    isShow = true;
    Group& group = object().getOrAdd<Group>();
    if (Text* line = object().inChildren<Text>()) {
        line->setText(message.infoStr);
        line->setColor(message.color);
    }
    fadeTo(group, 1, fadeTime);
    // The wait covers the fade in too: a message with time 1 takes 0.5 + 1 + 0.5 = 2 seconds in
    // all.
    co_await seconds(fadeTime + message.time);
    fadeTo(group, 0, fadeTime);
    co_await seconds(fadeTime);
    Clear();
}

void UINotifyMessageBar::Clear() {
    isShow = false;
    killTweens(object());
    object().getOrAdd<Group>().setAlpha(0);
    if (Text* line = object().inChildren<Text>()) line->setText("");
}

void MessageNotifer::ShowMessagePopup(std::string text, Color color, float showTime) {
    popupRoutine.stop();
    popupRoutine = run(*this, messagePopup->ShowMessage({std::move(text), color, showTime}));
}

void MessageNotifer::ClearMessagePopup() {
    popupRoutine.stop();
    messagePopup->Clear();
}

void MessageNotifer::ShowMessageBar(std::string text, Color color, float showTime) {
    messageInfoQueue.push_back({std::move(text), color, showTime});
    auto inUse = std::ranges::count_if(messageBarPool, [](auto& bar) { return bar && bar->isShow; });
    // At the limit the message just waits in the queue, and a run already under way takes it once
    // its bar is done.
    if (inUse < maxShowCount) run(*this, ShowQueue());
}

// One bar at work: it shows one message after the other until none waits.
Flow<> MessageNotifer::ShowQueue() {
    while (!messageInfoQueue.empty()) {
        UINotifyMessageBar* bar = FreeBar();
        // The message is taken out only after this check, so without a bar it stays queued.
        if (!bar) co_return;
        MessageInfo message = std::move(messageInfoQueue.front());
        messageInfoQueue.pop_front();

        bar->object().setActive(true);
        bar->object().moveToBack();  // the newest message is the first of the column
        co_await bar->ShowMessage(std::move(message));
        bar->object().setActive(false);
        co_await nextFrame();
    }
}

UINotifyMessageBar* MessageNotifer::FreeBar() {
    for (auto& bar : messageBarPool)
        if (bar && !bar->isShow) return bar.get();
    if (!messageBarPrefab.get()) return nullptr;
    auto* bar = messageBarPrefab.get()->instantiate(messageNode.get()).get<UINotifyMessageBar>();
    if (bar) messageBarPool.push_back(bar);
    return bar;
}
