/*
 * Mirrors the shown `Body`, `Collider` and `Hinge` components in a Box2D world and carries the
 * results back to their objects. `shown` enters a component in the lists of `Simulation`, `hidden`
 * takes it out together with what Box2D held for it, and `follow` builds or updates bodies,
 * fixtures, masses and joints in between. A step runs `follow`, sets speeds and wind, lets Box2D
 * compute, moves the objects and last tells listeners of new contacts. Ray and overlap queries run
 * `follow` first as well, and `Body::shape` draws between the stances before and after the last
 * step.
 */
#include "engine/physics/physics.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <glm/ext/matrix_transform.hpp>
#include <map>
#include <tuple>

#include "engine/base/clock.h"
#include "engine/drawing/stage.h"

REGISTER_COMPONENT(Body);
REGISTER_COMPONENT(Hinge);
REGISTER_COMPONENT(WindArea);

namespace {

constexpr auto stepLength = static_cast<float>(Clock::fixedStep);

b2Vec2 b2(Vec2 v) { return {v.x, v.y}; }
Vec2 vec(b2Vec2 v) { return {v.x, v.y}; }

struct Stance {
    Vec2 at{0};
    float angle = 0;  // radians
    bool operator==(const Stance&) const = default;
};

// The angle is the sum over all parents and is not wrapped into one turn: 350 degrees above and 20
// here give 370.
Stance stanceOf(const Object& object) {
    float degrees = 0;
    for (const Object* o = &object; o; o = o->parent()) degrees += o->angles().z;
    return {object.worldPosition(), glm::radians(degrees)};
}
Stance stanceOf(const b2Body& body) { return {vec(body.GetPosition()), body.GetAngle()}; }

void stand(Object& object, Stance stance) {
    object.setWorldPosition({stance.at, 0});
    // Objects store angles relative to their parent: a stance of 90 degrees under a parent at 30
    // is set as 60. The parent must already have its final angle.
    const float above = object.parent() ? stanceOf(*object.parent()).angle : 0;
    object.setAngles({0, 0, glm::degrees(stance.angle - above)});
}

// From the units of an object to metres from the pivot of one above it.
Place placeIn(const Object& object, const Object& frame) {
    // `frame` must be the object itself or one above it, or the loop runs past the root. Its own
    // matrix is left out, but its world scale is multiplied in, because a Box2D body has a
    // position and an angle but no scale. For an object in its own frame only that scale remains.
    glm::mat4 matrix(1);
    for (const Object* o = &object; o != &frame; o = o->parent()) matrix = o->matrix() * matrix;
    const Vec2 scale = frame.worldScale();
    return {Vec2(matrix[0]) * scale, Vec2(matrix[1]) * scale, Vec2(matrix[3]) * scale};
}

// Filled in by hand: the library's own `Set` aborts the program for a sliver. False for what has no area.
bool makePolygon(std::vector<Vec2> corners, b2PolygonShape& shape) {
    const std::size_t count = corners.size();
    if (count < 3 || count > b2_maxPolygonVertices) return false;
    // Signed area as a fan of triangles from the first corner: a counterclockwise unit square
    // gives 0.5 + 0.5 = 1, a clockwise one -1.
    float area = 0;
    for (std::size_t i = 2; i < count; ++i)
        area += b2Cross(b2(corners[i - 1] - corners[0]), b2(corners[i] - corners[0])) / 2;
    // Written as a negation so that an area that is not a number is refused too.
    if (!(std::abs(area) > 1e-4f)) return false;
    // Box2D expects counterclockwise corners; only then do the normals below point outwards, as
    // (0, -1) does for a bottom edge running along (1, 0).
    if (area < 0) std::ranges::reverse(corners);

    shape.m_count = static_cast<int>(count);
    shape.m_centroid.SetZero();
    for (std::size_t i = 0; i < count; ++i) {
        shape.m_vertices[i] = b2(corners[i]);
        shape.m_normals[i] = b2Cross(b2(corners[(i + 1) % count] - corners[i]), 1.0f);
        shape.m_normals[i].Normalize();
        // The mean of the corners, not the centre of the area.
        shape.m_centroid += b2(corners[i] / static_cast<float>(count));
    }
    return true;
}

// `addFixtures` stores the collider's address in each fixture it makes.
Collider* colliderOf(b2Fixture* fixture) {
    return reinterpret_cast<Collider*>(fixture->GetUserData().pointer);
}

int depthOf(const Object& object) { return object.parent() ? depthOf(*object.parent()) + 1 : 0; }

}  // namespace

// The pointers are borrowed: the Box2D world owns bodies and fixtures, so this must be cleared
// whenever they are destroyed.
struct Collider::State {
    b2Body* carrier = nullptr;  // none while it is out of the world
    Body* owner = nullptr;      // whose that is; none: its own, static one
    std::vector<b2Fixture*> fixtures;
    Place place;
};

struct Body::State {
    b2Body* body = nullptr;
    b2Joint* pin = nullptr;
    // The settings last written to Box2D. Emptied when fixtures come or go, so that the next
    // `applySettings` weighs the body anew.
    std::optional<std::tuple<b2BodyType, float, bool, bool, bool>> applied;
    // Where the body stood before the last step; drawing starts from here.
    Stance before;
    bool stopsAfterStep = false;
};

struct Hinge::State {
    b2Joint* joint = nullptr;
    Body *own = nullptr, *other = nullptr;
};

// Keeps the library's world like the shown components. The world lasts as long as there are any, so that a level
// plays the same whatever was played before it.
class Simulation : b2ContactListener {
public:
    static Simulation& get() {
        static Simulation& simulation = *new Simulation;  // outlives every component
        return simulation;
    }

    std::vector<Collider*> colliders;
    std::vector<Body*> bodies;
    std::vector<Hinge*> hinges;
    float shareOfStep = 0;

    b2World& world() {
        if (world_) return *world_;
        // Has to be set before `makeBody` below, which calls `world` again and would otherwise
        // never come to an end.
        world_ = std::make_unique<b2World>(b2Vec2(0, -9.81f));
        world_->SetContinuousPhysics(false);
        world_->SetContactListener(this);
        // A fixed body on which `applySettings` hangs the pins of bodies that may only turn.
        ground_ = makeBody({});
        return *world_;
    }

    void step() {
        // Without colliders nothing moves, not even a body under gravity.
        if (colliders.empty()) return;
        // Must come first: the loop below relies on each listed body having its Box2D counterpart.
        follow();
        for (Body* body : bodies) {
            b2Body& moved = *body->state_->body;
            body->state_->before = stanceOf(moved);
            // A kinematic body is led by its component: it gets the speed that covers the distance
            // in just this step. If it lags 0.1 behind and a step takes 0.02 seconds, that is 5
            // per second.
            if (body->kinematic)
                moved.SetLinearVelocity(b2((body->position() - body->state_->before.at) / stepLength));
        }
        blow();
        world().Step(stepLength, 8, 3);
        moveObjects();
        // The list is taken out before anyone is told, so listeners can change the world without
        // disturbing this loop. The normal each side hears points from the other one towards
        // itself.
        for (const Meeting& meeting : std::exchange(meetings_, {})) {
            tell(meeting.a, meeting.b, -meeting.normal);
            tell(meeting.b, meeting.a, meeting.normal);
        }
    }

    // The world becomes what the objects and their settings say.
    void follow() {
        // The order matters: colliders need the bodies they hang on, masses need the finished
        // fixtures, and hinges join bodies that have their settings.
        for (Body* body : bodies) made(*body);
        for (Collider* collider : colliders) follow(*collider);
        for (Body* body : bodies) applySettings(*body);
        for (Hinge* hinge : hinges) connect(*hinge);
    }

    // None for one that takes no part.
    b2Body* ready(Body& body) {
        if (!takesPart(&body)) return nullptr;
        // `applied` is empty after a change of fixtures; the mass has to be right before a force
        // or an impulse is turned into speed.
        if (!body.state_->body || !body.state_->applied) follow();
        return body.state_->body;
    }

    // On a body only this collider's fixtures go, and the body is to be weighed again; a static
    // carrier of its own goes as a whole. Box2D reports the end of touching contacts during this,
    // which also clears them from `touching_`. With the empty state the next `follow` builds the
    // collider anew.
    void detach(Collider& collider) {
        Collider::State& state = *collider.state_;
        if (state.owner) {
            for (b2Fixture* fixture : state.fixtures) state.carrier->DestroyFixture(fixture);
            state.owner->state_->applied.reset();
        } else if (state.carrier) {
            world().DestroyBody(state.carrier);
        }
        state = {};
    }

    void leave(Collider& collider) {
        detach(collider);
        std::erase(colliders, &collider);
        endWhenEmpty();
    }

    void leave(Body& body) {
        // Hinges go first: destroying a body destroys its joints as well, and their `joint`
        // pointers would be left dangling.
        for (Hinge* hinge : hinges)
            if (hinge->state_->own == &body || hinge->state_->other == &body) release(*hinge);
        // Their fixtures vanish with the body, so the states are only cleared. The next `follow`
        // finds these colliders a new carrier.
        for (Collider* collider : colliders)
            if (collider->state_->owner == &body) *collider->state_ = {};
        if (body.state_->body) world().DestroyBody(body.state_->body);
        *body.state_ = {};
        std::erase(bodies, &body);
        endWhenEmpty();
    }

    void release(Hinge& hinge) {
        if (hinge.state_->joint) world().DestroyJoint(hinge.state_->joint);
        *hinge.state_ = {};
    }

    std::vector<Collider*> overlapping(const b2Shape& shape) {
        struct Query : b2QueryCallback {
            const b2Shape* shape;
            b2Transform origin{b2Vec2_zero, b2Rot(0)};
            std::vector<Collider*> found;

            bool ReportFixture(b2Fixture* fixture) override {
                // A collider made of several pieces is listed once. Box2D offers whatever has a
                // bounding box near the shape's, so the exact test has to follow. Triggers are
                // found as well.
                if (std::ranges::find(found, colliderOf(fixture)) == found.end() &&
                    b2TestOverlap(shape, 0, fixture->GetShape(), 0, origin,
                                  fixture->GetBody()->GetTransform()))
                    found.push_back(colliderOf(fixture));
                return true;
            }
        } query;
        // Returns before `world` would create an empty world for nothing.
        if (colliders.empty()) return {};
        follow();
        query.shape = &shape;
        b2AABB bounds;
        shape.ComputeAABB(&bounds, query.origin, 0);
        world().QueryAABB(&query, bounds);
        return query.found;
    }

private:
    // References rather than plain pointers, since a listener told earlier may have removed one of
    // the two; `tell` checks them.
    struct Meeting {
        Ref<Collider> a, b;
        Vec2 normal;  // from a to b
    };

    bool takesPart(const Body* body) const { return body && body->isEnabled() && body->object().isShown(); }

    // Hinges do not count, as a joint cannot exist without bodies. `ground_` goes with the world
    // and is set again with the next one.
    void endWhenEmpty() {
        if (colliders.empty() && bodies.empty()) world_.reset();
    }

    b2Body* makeBody(Stance stance, b2BodyType type = b2_staticBody) {
        b2BodyDef definition;
        definition.type = type;
        definition.position = b2(stance.at);
        definition.angle = stance.angle;
        definition.angularDamping = 0.05f;
        return world().CreateBody(&definition);
    }

    b2Body* made(Body& body) {
        Body::State& state = *body.state_;
        // Starts as dynamic; `applySettings` chooses the real type. `before` gets the same stance,
        // so the first picture does not glide in from the origin.
        if (!state.body) state.body = makeBody(state.before = stanceOf(body.object()), b2_dynamicBody);
        return state.body;
    }

    void follow(Collider& collider) {
        Collider::State& state = *collider.state_;
        Body* owner = collider.body();
        // Below a hidden or disabled body the collider stands in the world by itself, as a static
        // one.
        if (!takesPart(owner)) owner = nullptr;
        const Place place = placeIn(collider.object(), owner ? owner->object() : collider.object());

        // Built anew for a new carrier or a changed place within it, except for circles, which
        // `growInPlace` adjusts. Friction, bounce, trigger, group, density and outline are not
        // compared here: they are read when fixtures are built, which `reshape` brings about.
        if (!state.carrier || owner != state.owner ||
            (place != state.place && !growInPlace(collider, place))) {
            detach(collider);
            state = {owner ? made(*owner) : makeBody(stanceOf(collider.object())), owner, {}, place};
            addFixtures(collider);
            if (owner) owner->state_->applied.reset();
        } else if (!owner) {
            // A static collider that was moved keeps its fixtures; its place holds only the scale,
            // so a move or turn does not count as a change above.
            const Stance stance = stanceOf(collider.object());
            if (stance != stanceOf(*state.carrier)) state.carrier->SetTransform(b2(stance.at), stance.angle);
        }
    }

    static void fit(b2CircleShape& circle, const Collider& collider, const Place& place) {
        circle.m_p = b2(place(collider.centre));
        // A circle stays round under uneven scaling, following the x axis alone: radius 0.5 with x
        // scaled by 2 becomes 1. The lower bound keeps it from shrinking to nothing.
        circle.m_radius = std::max(collider.outline().radius * glm::length(place.x), b2_linearSlop);
    }

    // A circle that pulses keeps its contacts.
    static bool growInPlace(Collider& collider, const Place& place) {
        Collider::State& state = *collider.state_;
        if (state.fixtures.empty() || state.fixtures[0]->GetType() != b2Shape::e_circle) return false;
        fit(*static_cast<b2CircleShape*>(state.fixtures[0]->GetShape()), collider, state.place = place);
        // The body stays where it is; the call makes Box2D refresh the bounding boxes, which still
        // have the old size.
        state.carrier->SetTransform(state.carrier->GetPosition(), state.carrier->GetAngle());
        return true;
    }

    static void addFixtures(Collider& collider) {
        Collider::State& state = *collider.state_;
        const auto add = [&](const b2Shape& shape) {
            b2FixtureDef definition;
            definition.shape = &shape;
            definition.isSensor = collider.trigger;
            definition.friction = collider.friction;
            definition.restitution = collider.bounce;
            // In Box2D, fixtures with the same negative group never collide: group 3 becomes -3,
            // and its members pass through each other. Group 0 sets no such rule.
            definition.filter.groupIndex = static_cast<int16>(-collider.group);
            definition.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
            // Weighed once, by `applySettings`, and not anew with each piece.
            state.fixtures.push_back(state.carrier->CreateFixture(&definition));
            state.fixtures.back()->SetDensity(collider.trigger ? 0 : std::max(collider.density.get(), 0.0f));
        };
        Collider::Outline outline = collider.outline();
        if (b2CircleShape circle; outline.radius > 0) fit(circle, collider, state.place), add(circle);
        for (std::vector<Vec2>& piece : outline.pieces) {
            // The offset is in the object's units and is scaled along: corner 1 plus centre 1 with
            // x scaled by 2 lies at 4. Pieces that `makePolygon` refuses are left out.
            for (Vec2& corner : piece) corner = state.place(corner + collider.centre.get());
            if (b2PolygonShape polygon; makePolygon(piece, polygon)) add(polygon);
        }
    }

    void applySettings(Body& body) {
        Body::State& state = *body.state_;
        b2Body& moved = *state.body;
        moved.SetGravityScale(body.gravityScale);
        // `kinematic` wins over the freezes; with both position and rotation frozen the body is
        // static.
        const b2BodyType type = body.kinematic                               ? b2_kinematicBody
                                : body.freezePosition && body.freezeRotation ? b2_staticBody
                                                                             : b2_dynamicBody;
        const std::tuple wanted{type, body.mass.get(), body.autoMass.get(), body.freezePosition.get(),
                                body.freezeRotation.get()};
        // The costly part below runs only after a change, or when `applied` was emptied. Gravity
        // is outside the comparison and is written each time.
        if (std::exchange(state.applied, wanted) == wanted) return;

        moved.SetType(type);
        moved.SetFixedRotation(body.freezeRotation);
        // Takes mass, centre and inertia from the fixtures' densities. `weigh` starts from these
        // values, so it has to come after this.
        moved.ResetMassData();
        if (!body.autoMass) weigh(moved, std::max(body.mass.get(), 1e-3f));
        if (state.pin) world().DestroyJoint(std::exchange(state.pin, nullptr));
        // May turn but not move: a joint to the ground holds it where it stands now.
        if (type == b2_dynamicBody && body.freezePosition) {
            b2RevoluteJointDef pin;
            pin.Initialize(ground_, &moved, moved.GetPosition());
            state.pin = world().CreateJoint(&pin);
        }
    }

    // Box2D gives and takes inertia about the body's origin, so the share of the offset centre is
    // taken off before the lower bound is applied and added again afterwards. Mass 2, centre (1,
    // 0) and 0.01 of its own per unit of mass give 2 * (0.02 + 1) = 2.04.
    static void weigh(b2Body& body, float mass) {
        constexpr float leastInertia = 0.02f;  // for a unit of mass; links of a chain that have less whirl
        const b2Vec2 centre = body.GetLocalCenter();
        const float own =
            body.GetMass() > 0 ? body.GetInertia() / body.GetMass() - centre.LengthSquared() : 0;
        const b2MassData data{mass, centre, mass * (std::max(own, leastInertia) + centre.LengthSquared())};
        body.SetMassData(&data);
    }

    void connect(Hinge& hinge) {
        Hinge::State& state = *hinge.state_;
        Body *own = hinge.object().get<Body>(), *other = hinge.connected.get();
        // An existing joint is kept until `connected` names another body, so a new `pin` or
        // `limit` alone does not rebuild it.
        if (state.joint && state.other == other) return;
        release(hinge);
        if (own == other || !takesPart(own) || !takesPart(other)) return;
        b2RevoluteJointDef joint;
        joint.Initialize(made(*own), made(*other), b2(hinge.object().toWorld({hinge.pin.get(), 0})));
        // A limit of 45 allows 45 degrees to either side of the angle the two bodies have to each
        // other now; 0 or less leaves the hinge free.
        joint.enableLimit = hinge.limit > 0;
        joint.upperAngle = glm::radians(std::abs(hinge.limit));
        joint.lowerAngle = -joint.upperAngle;
        state = {world().CreateJoint(&joint), own, other};
    }

    // Box2D drops forces after each step, so the wind is applied anew every time. Each pair is
    // tried both ways round, as either of the two may be the area. The force acts along the area's
    // own upward direction, once for each collider inside, so a body with two of them there gets
    // it twice.
    void blow() {
        for (const auto& [pair, pieces] : touching_)
            for (const auto& [area, inside] : {pair, std::pair(pair.second, pair.first)}) {
                const auto* wind = area->trigger ? area->object().get<WindArea>() : nullptr;
                // Without an owner the carrier is static and no force would move it.
                if (!wind || !inside->state_->owner) continue;
                const b2Vec2 up = b2Rot(stanceOf(area->object()).angle).GetYAxis();
                inside->state_->carrier->ApplyForceToCenter(wind->force * up, true);
            }
    }

    // Parents first: an object is placed relative to them.
    void moveObjects() {
        std::vector<Body*> moved = bodies;
        std::ranges::stable_sort(moved, {}, [](Body* body) { return depthOf(body->object()); });
        for (Body* body : moved) {
            b2Body& simulated = *body->state_->body;
            // Static and kinematic bodies are led by their objects and are not written back.
            if (simulated.GetType() == b2_dynamicBody) stand(body->object(), stanceOf(simulated));
            // Ends the one-step movement that `Body::moveTo` started.
            if (std::exchange(body->state_->stopsAfterStep, false)) simulated.SetLinearVelocity(b2Vec2_zero);
        }
    }

    // Sorted by address, so that beginning and end of a contact find the same key whichever
    // fixture Box2D names first.
    static std::pair<Collider*, Collider*> pairOf(b2Contact& contact) {
        Collider *a = colliderOf(contact.GetFixtureA()), *b = colliderOf(contact.GetFixtureB());
        return std::less()(a, b) ? std::pair(a, b) : std::pair(b, a);
    }

    // The world is locked here, so listeners hear of it after the step.
    void BeginContact(b2Contact* contact) override {
        // Counts touching pieces: a ball lying on three pieces of a stroke counts 3 but is
        // announced once.
        if (++touching_[pairOf(*contact)] > 1) return;
        b2WorldManifold manifold;
        // Contacts with triggers have no points, and Box2D then leaves the normal unwritten;
        // listeners get zero.
        manifold.normal.SetZero();
        contact->GetWorldManifold(&manifold);
        // Kept in Box2D's order, not that of `pairOf`, because the normal points from fixture A to
        // fixture B.
        meetings_.push_back(
            {colliderOf(contact->GetFixtureA()), colliderOf(contact->GetFixtureB()), vec(manifold.normal)});
    }

    void EndContact(b2Contact* contact) override {
        const auto found = touching_.find(pairOf(*contact));
        if (found != touching_.end() && --found->second == 0) touching_.erase(found);
    }

    static void tell(const Ref<Collider>& hearer, const Ref<Collider>& other, Vec2 normal) {
        if (!hearer || !other || !hearer->object().isShown()) return;
        auto* listener = hearer->object().get<ContactListener>();
        // A listener on the collider's own object goes before the one on its body.
        if (!listener && hearer->body()) listener = hearer->body()->object().get<ContactListener>();
        if (!listener) return;
        // One trigger of the two is enough for both sides to hear `onTrigger`.
        if (hearer->trigger || other->trigger) listener->onTrigger(*other);
        else listener->onContact(*other, normal);
    }

    std::unique_ptr<b2World> world_;
    b2Body* ground_ = nullptr;
    std::map<std::pair<Collider*, Collider*>, int> touching_;  // with so many of their pieces
    std::vector<Meeting> meetings_;
};

void Physics::step() { Simulation::get().step(); }
void Physics::showBetweenSteps(float share) { Simulation::get().shareOfStep = std::clamp(share, 0.0f, 1.0f); }

Collider::Collider() : state_(std::make_unique<State>()) {}
Collider::~Collider() = default;
// Only enters the list; fixtures come with the next `follow`.
void Collider::shown() { Simulation::get().colliders.push_back(this); }
void Collider::hidden() { Simulation::get().leave(*this); }
void Collider::reshape() { Simulation::get().detach(*this); }

Hinge::Hinge() : state_(std::make_unique<State>()) {}
Hinge::~Hinge() = default;
void Hinge::shown() { Simulation::get().hinges.push_back(this); }

void Hinge::hidden() {
    Simulation::get().release(*this);
    std::erase(Simulation::get().hinges, this);
}

Body::Body() : state_(std::make_unique<State>()) {}
Body::~Body() = default;
void Body::shown() { Simulation::get().bodies.push_back(this); }
void Body::hidden() { Simulation::get().leave(*this); }

// Blends the two stances for the picture alone, leaving the object as it is: from x 1 to x 2 with
// a share of 0.25 it is drawn at 1.25. Before the body exists, `look` stays untouched.
void Body::shape(Look& look) const {
    if (!state_->body) return;
    const Stance from = state_->before, to = stanceOf(*state_->body);
    const float share = Simulation::get().shareOfStep;
    look.world = glm::translate(glm::mat4(1), Vec3(glm::mix(from.at, to.at, share), 0));
    look.world = glm::rotate(look.world, glm::mix(from.angle, to.angle, share), Vec3(0, 0, 1));
    look.world = glm::scale(look.world, object().worldScale());
}

float Body::massOfArea() const { return state_->body ? state_->body->GetMass() : 0; }

void Body::setPosition(Vec2 position) {
    object().setWorldPosition({position, 0});
    // Object and body have to move together: for a dynamic body, a change to the object alone is
    // overwritten after the next step.
    if (state_->body) state_->body->SetTransform(b2(position), state_->body->GetAngle());
}

void Body::setRotation(float degrees) {
    stand(object(), {position(), glm::radians(degrees)});
    // Keeps `shape` from sweeping through the angles between the old rotation and the new one.
    state_->before.angle = glm::radians(degrees);
    if (state_->body) state_->body->SetTransform(state_->body->GetPosition(), glm::radians(degrees));
}

Vec2 Body::velocity() const { return state_->body ? vec(state_->body->GetLinearVelocity()) : Vec2(0); }

void Body::setVelocity(Vec2 velocity) {
    // A speed set now replaces an earlier `moveTo`, whose stop must not cancel it.
    state_->stopsAfterStep = false;
    if (b2Body* body = Simulation::get().ready(*this)) body->SetLinearVelocity(b2(velocity));
}

void Body::moveTo(Vec2 target) {
    setVelocity((target - position()) / stepLength);
    // Set after `setVelocity`, which clears it. The body travels at the speed that reaches the
    // target in one step, so contacts on the way still act on it.
    state_->stopsAfterStep = true;
}

void Body::addForce(Vec2 force) {
    // A force works during the next step, whereas an impulse changes the speed at once.
    if (b2Body* body = Simulation::get().ready(*this)) body->ApplyForceToCenter(b2(force), true);
}

void Body::addImpulse(Vec2 impulse) {
    if (b2Body* body = Simulation::get().ready(*this)) body->ApplyLinearImpulseToCenter(b2(impulse), true);
}

void Body::sleep() {
    // Box2D also sets the speed to zero here; a later push or contact can wake the body.
    if (b2Body* body = Simulation::get().ready(*this)) body->SetAwake(false);
}

std::optional<Physics::Hit> Physics::cast(Vec2 from, Vec2 to) {
    struct Nearest : b2RayCastCallback {
        std::optional<Hit> hit;

        float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2&, float fraction) override {
            hit = Hit{colliderOf(fixture), vec(point)};
            // Box2D reports fixtures in no fixed order, so each hit shortens the ray and the last
            // one reported is the nearest.
            return fraction;  // from here on only nearer ones are reported
        }
    } nearest;
    Simulation& simulation = Simulation::get();
    // Box2D does not accept a ray without length; the negated comparison also refuses coordinates
    // that are not numbers.
    if (simulation.colliders.empty() || !(glm::distance(from, to) > 1e-5f)) return {};
    simulation.follow();
    simulation.world().RayCast(&nearest, b2(from), b2(to));
    return nearest.hit;
}

std::vector<Collider*> Physics::overlapCircle(Vec2 centre, float radius) {
    b2CircleShape circle;
    circle.m_p = b2(centre);
    circle.m_radius = radius;
    return Simulation::get().overlapping(circle);
}

std::vector<Collider*> Physics::overlapBox(Vec2 centre, Vec2 size) {
    b2PolygonShape box;
    // `SetAsBox` takes half the width and half the height.
    box.SetAsBox(size.x / 2, size.y / 2, b2(centre), 0);
    return Simulation::get().overlapping(box);
}
