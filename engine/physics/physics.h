#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/drawing/graphic.h"

// Things that fall, roll and meet, in the plane. World units are metres. A step follows the `fixedUpdate` of all
// components, and its contacts are told when it is over. What is hidden or switched off takes no part.

class Body;
class Simulation;

// The shape of an object. It belongs to the nearest `Body` from its object upwards, and without one stands where
// its object does.
class Collider : public Component {
public:
    Setting<Vec2> centre{this, "centre"};
    Setting<bool> trigger{this, "trigger"};  // only tells who enters it
    Setting<float> friction{this, "friction", 0.4f};
    Setting<float> bounce{this, "bounce"};
    Setting<float> density{this, "density", 1.0f};
    Setting<int> group{this, "group"};  // those of one group above 0 pass through each other

    Body* body() const;

    Collider();
    ~Collider() override;
    void shown() override;
    void hidden() override;

protected:
    // In the units of its object: a circle, or convex pieces.
    struct Outline {
        float radius = 0;
        std::vector<std::vector<Vec2>> pieces;
    };
    virtual Outline outline() const = 0;
    void reshape();

private:
    friend class Simulation;
    struct State;
    std::unique_ptr<State> state_;
};

class BoxCollider : public Collider {
public:
    Setting<Vec2> box{this, "box", Vec2(1)};

private:
    Outline outline() const override;
};

class CircleCollider : public Collider {
public:
    Setting<float> radius{this, "radius", 0.5f};

private:
    Outline outline() const override { return {radius, {}}; }
};

class PolygonCollider : public Collider {
public:
    Setting<std::string> corners{this, "corners"};  // "0 0, 1 0, 0 1": convex, eight at most

private:
    Outline outline() const override;
};

// A band along points. It may cross itself, and a loop stays hollow.
class StrokeCollider : public Collider {
public:
    void setPath(std::vector<Vec2> points, float width);

private:
    Outline outline() const override;

    std::vector<Vec2> points_;
    float width_ = 0;
};

// Lets the simulation move its object, which shows between its last two places.
class Body : public Visual {
public:
    Setting<bool> kinematic{this, "kinematic"};  // follows its object instead, and carries what lies on it
    Setting<float> mass{this, "mass", 1.0f};
    Setting<bool> autoMass{this, "autoMass"};  // from the area and density of its colliders
    Setting<float> gravityScale{this, "gravityScale", 1.0f};
    Setting<bool> freezePosition{this, "freezePosition"};
    Setting<bool> freezeRotation{this, "freezeRotation"};

    float weight() const { return autoMass ? massOfArea() : mass.get(); }
    Vec2 position() const { return object().worldPosition(); }
    void setPosition(Vec2 position);
    void setRotation(float degrees);
    Vec2 velocity() const;
    void setVelocity(Vec2 velocity);
    void moveTo(Vec2 position);  // in the next step, meeting what is in the way; then it stands
    void addForce(Vec2 force);   // for the next step
    void addImpulse(Vec2 impulse);
    void sleep();  // until something touches it

    Body();
    ~Body() override;
    void shown() override;
    void hidden() override;
    void shape(Look& look) const override;

private:
    friend class Simulation;
    float massOfArea() const;

    struct State;
    std::unique_ptr<State> state_;
};

// Pins the body of its object to another one, which it then passes through.
class Hinge : public Component {
public:
    Setting<Vec2> pin{this, "pin"};       // in the units of its object
    Setting<float> limit{this, "limit"};  // degrees to either side; 0: none
    OptionalField<Body> connected{this, "connected"};

    Hinge();
    ~Hinge() override;
    void shown() override;
    void hidden() override;

private:
    friend class Simulation;
    struct State;
    std::unique_ptr<State> state_;
};

// Pushes the bodies inside the trigger of its object towards that object's top.
class WindArea : public Component {
public:
    Setting<float> force{this, "force"};
};

// A component that hears what the colliders of its object, or of its body, meet.
class ContactListener : public Component {
public:
    virtual void onContact(Collider& /*other*/, Vec2 /*normal*/) {}  // which points away from the other
    virtual void onTrigger(Collider& /*other*/) {}
};

// Triggers count here as well.
namespace Physics {

struct Hit {
    Collider* collider;
    Vec2 point;
};
std::optional<Hit> cast(Vec2 from, Vec2 to);  // the first on the way, but none that `from` lies in
std::vector<Collider*> overlapCircle(Vec2 centre, float radius);
std::vector<Collider*> overlapBox(Vec2 centre, Vec2 size);

// For App
void step();
void showBetweenSteps(float share);  // how far the frame lies behind the last one

}  // namespace Physics
