#pragma once

#include <string>

#include "engine/widgets/widgets.h"
#include "game/ui/ui_tips_base.h"

// The common tips. Positions are world positions of what a tip speaks of, as a rule of the tapped widget.

// A bubble with an arrow that stays inside the screen. One at a time.
class CommonTextTipController : public UITipsBase {
public:
    static void createAndPopup(Vec3 pos, std::string text, float closeTime = 0);  // 0.5 and less: until a tap
    void Open(Vec3 pos, std::string text, float closeTime);

private:
    Field<Text> textLabel{this, "textLabel"};
    Field<Object> rootNode{this, "rootNode"};
    Field<Object> bgNode{this, "bgNode"};
    Field<Object> arrow{this, "arrow"};
};

// A box of the given size. One at a time.
class SmallTipController : public UITipsBase {
public:
    static void createAndPopup(std::string content, Vec3 pos, bool autoClose = false, Vec2 size = Vec2(0));
    void Open(std::string content, Vec3 pos, bool autoClose, Vec2 size);

private:
    Field<Object> rootNode{this, "rootNode"};
    Field<Text> contentLabel{this, "contentLabel"};
};

// A line that rises from where something happened and fades.
class TextTipsController : public UITipsBase {
public:
    static void createAndPopup(std::string content, Vec3 pos);
    static void showBlackTips(std::string content, Vec3 pos);  // in place of the one that shows
    void Open(std::string content, Vec3 pos);

private:
    Field<Text> contentLabel{this, "contentLabel"};
};

// A box in the middle of the screen for three seconds.
class TipsController : public UITipsBase {
public:
    static void createAndPopup(std::string content, Vec2 size = Vec2(0), int fontSize = 0);
    void Open(std::string content, Vec2 size, int fontSize);

private:
    Field<Object> background{this, "background"};
    Field<Text> contentLabel{this, "contentLabel"};
};
