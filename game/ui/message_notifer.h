#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

struct MessageInfo {
    std::string infoStr;
    Color color;
    float time;  // seconds it stays fully shown
};

// One line of text that fades in and out.
class UINotifyMessageBar : public Component {
public:
    bool isShow = false;

    Flow<> ShowMessage(MessageInfo message);  // ends when the line is gone
    void Clear();
    void created() override { Clear(); }
};

// Short messages that don't block the game: one line that each new message replaces, and a column of bars
// that works off a queue, several at a time.
class MessageNotifer : public Component {
public:
    void ShowMessagePopup(std::string text, Color color = {1, 1, 1, 1}, float showTime = 10);
    void ClearMessagePopup();
    void ShowMessageBar(std::string text, Color color = {0, 0, 0, 1}, float showTime = 1);

private:
    Flow<> ShowQueue();
    UINotifyMessageBar* FreeBar();

    Field<UINotifyMessageBar> messagePopup{this, "messagePopup"};
    Field<Object> messageNode{this, "messageNode"};
    Setting<Ref<Template>> messageBarPrefab{this, "messageBarPrefab"};
    Setting<int> maxShowCount{this, "maxShowCount", 5};

    Routine popupRoutine;
    std::deque<MessageInfo> messageInfoQueue;
    std::vector<Ref<UINotifyMessageBar>> messageBarPool;
};
