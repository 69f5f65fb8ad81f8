/*
 * Draws a line behind the finger and turns it into a physics body when it is dropped. Each call of
 * follow() begins the line, extends it, or stops it at an obstacle or the ceiling with a rubber
 * band to the finger. addPoint keeps length in step with the points, and reset() clears both for a
 * new line.
 */
#include "game/activities/save_dog/level/drawn_line.h"

#include "engine/base/log.h"

REGISTER_COMPONENT(DrawnLine);

void DrawnLine::reset() {
    collider->setEnabled(false);
    if (Body* body = object().get<Body>()) object().remove(*body);
    object().resetTransform();
    stroke->points.clear();
    clearSubLine();
    length = 0;
    lastCanAdd = false;
    firstPointInCollision.reset();
}

void DrawnLine::follow(Vec2 finger, float ceiling, float budget) {
    if (finger.y >= ceiling) return stopAt(finger, {});
    if (getPointCount() == 0) return begin(finger);
    if (const auto obstacle = Physics::cast(getLastPoint(), finger)) stopAt(finger, obstacle);
    else extend(finger, budget);
}

// A finger that comes out of an obstacle begins the line at its edge.
void DrawnLine::begin(Vec2 finger) {
    if (!Physics::overlapCircle(finger, 0.01f).empty()) {
        firstPointInCollision = finger;
        return;
    }
    const std::optional<Vec2> inside = std::exchange(firstPointInCollision, std::nullopt);
    // The ray runs from the finger back to the remembered spot, so it meets the obstacle's outer
    // edge. The line then starts 95% of the way there, just short of touching it.
    if (inside && glm::distance(finger, *inside) > maxGap)
        if (const auto edge = Physics::cast(finger, *inside)) {
            logInfo("hit2D.point = ({}, {}) , to : ({}, {}) , from : ({}, {})", edge->point.x, edge->point.y,
                    finger.x, finger.y, inside->x, inside->y);
            addPointBefore(finger, edge->point);
        }
    addPoint(finger);
}

void DrawnLine::extend(Vec2 finger, float budget) {
    const float step = glm::distance(getLastPoint(), finger);
    // The sum has to stay below the budget: at length 9 with a budget of 10, a step of 0.5 is
    // added and one of 1 isn't. Tiny steps add no points.
    if (step > 0.01f && length + step < budget) {
        addPoint(finger);
        lastCanAdd = true;
    }
    clearSubLine();
}

void DrawnLine::stopAt(Vec2 finger, const std::optional<Physics::Hit>& obstacle) {
    // The exchange clears the flag whatever the other tests say, so the piece up to an obstacle is
    // added once and not in every frame that the finger stays behind it.
    if (std::exchange(lastCanAdd, false) && obstacle && glm::distance(finger, getLastPoint()) > maxGap)
        addPointBefore(getLastPoint(), obstacle->point);
    if (getPointCount() >= 2) setSubLinePos(getLastPoint(), finger);
}

void DrawnLine::addPoint(Vec2 point) {
    if (getPointCount() > 0) length += glm::distance(getLastPoint(), point);
    stroke->points.push_back(point);
}

bool DrawnLine::drop() {
    if (getPointCount() < 2) {
        reset();
        return false;
    }
    clearSubLine();
    collider->setPath(stroke->points, stroke->width);
    collider->setEnabled(true);
    object().add<Body>().autoMass = true;
    return true;
}
