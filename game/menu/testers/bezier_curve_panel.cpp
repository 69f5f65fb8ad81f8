/*
 * Moves tagged points with the pointer, and on Draw logs their places and starts the run of
 * moveNode.
 */
#include "game/menu/testers/bezier_curve_panel.h"

#include "engine/base/log.h"
#include "engine/drawing/camera.h"
#include "engine/motion/tween.h"
#include "engine/platform/input.h"

REGISTER_COMPONENT(BezierCurvePanel);

void BezierCurvePanel::pointerDown(const Pointer& pointer) {
    // A press on anything else clears dragGo, so drag() then moves nothing.
    dragGo = pointer.hit && pointer.hit->tag == "dragItem" ? pointer.hit : nullptr;
}

void BezierCurvePanel::drag(const Pointer& pointer) {
    if (dragGo) dragGo->setPosition({Canvas::screenToLocal(object(), pointer.screen), 0});
}

void BezierCurvePanel::Draw() {
    const auto logged = [](std::string_view name, const Object& node) {
        const Vec3 place = node.worldPosition();
        logInfo("{} = ({}, {}, {})", name, place.x, place.y, place.z);
        return place;
    };
    // Ends a run still under way, which would pull the node along its old path.
    killTweens(*moveNode);
    moveNode->setWorldPosition(logged("startPos", *starNode));
    pathTo(*moveNode, {logged("endPos", *endNode), logged("c1Pos", *c1Node), logged("c2Pos", *c2Node)}, 20);
}
