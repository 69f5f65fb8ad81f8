#pragma once

#include "game/ui/ui_tips_base.h"

// A tip in a frame whose arrow points at an icon. It keeps away from the edges of the screen, and a tap
// anywhere but on a button of its own closes it after half a second. Its template uses common/TipFrame.
class IconTip : public UITipsBase {
public:
    // `heightOffset`: from the middle of the icon to the frame, in world units.
    // It stands above the icon, unless it has no room there, or is wished below and has room.
    void OpenBeside(Vec3 worldPos, float heightOffset, Vec2 size, bool wishBelow = false);

protected:
    Field<Object> rootNode{this, "rootNode"};
    Field<Object> arrow{this, "arrow"};
};
