#pragma once

#include "engine/world/fields.h"

// Lets a tester drag the four points of a curve, and sends a coin along it.
class BezierCurvePanel : public Component {
public:
    void pointerDown(const Pointer& pointer) override;
    void drag(const Pointer& pointer) override;
    void dragEnd(const Pointer&) override { dragGo = nullptr; }

private:
    void Draw();

    Field<Object> starNode{this, "starNode"};
    Field<Object> endNode{this, "endNode"};
    Field<Object> c1Node{this, "c1Node"};
    Field<Object> c2Node{this, "c2Node"};
    Field<Object> moveNode{this, "moveNode"};
    Action draw{this, "Draw", [this] { Draw(); }};
    Action close{this, "Close", [this] { object().destroy(); }};
    Ref<Object> dragGo;
};
