#pragma once

#include <optional>

#include "engine/physics/physics.h"
#include "engine/widgets/stroke.h"

// The player's one line. It follows the finger as far as obstacles and its budget allow, and then becomes a body.
// Points are the world's.
class DrawnLine : public Component {
public:
    static bool is(const Collider& collider) { return collider.object().get<DrawnLine>() != nullptr; }

    void reset();
    void follow(Vec2 finger, float ceiling,
                float budget);  // once a frame; nothing is drawn from `ceiling` up
    bool drop();                // false, and reset, when it has no two points

    const std::vector<Vec2>& getPointList() const { return stroke->points; }
    std::size_t getPointCount() const { return stroke->points.size(); }
    Vec2 getLastPoint() const { return stroke->points.back(); }
    float getLineLength() const { return length; }

private:
    void begin(Vec2 finger);
    void extend(Vec2 finger, float budget);
    void stopAt(Vec2 finger, const std::optional<Physics::Hit>& obstacle);
    void addPoint(Vec2 point);
    void addPointBefore(Vec2 from, Vec2 obstacle) { addPoint(from + 0.95f * (obstacle - from)); }
    void setSubLinePos(Vec2 from, Vec2 to) { subLine->points = {from, to}; }
    void clearSubLine() { subLine->points.clear(); }

    Field<Stroke> stroke{this, "DrawnLine"};
    Field<StrokeCollider> collider{this, "DrawnLine"};
    Field<Stroke> subLine{this, "subLine"};       // the rubber band to a finger that is blocked
    Setting<float> maxGap{this, "maxGap", 0.5f};  // from so far on the line is drawn up to an obstacle

    float length = 0;
    bool lastCanAdd = false;  // a point has been added since the last obstacle
    std::optional<Vec2> firstPointInCollision;
};
