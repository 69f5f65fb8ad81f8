/*
 * Carries bees from the hive through a cycle of dive, bounce and brake. HiveController creates
 * them in waves and calls init, start and flyOut on each, in that order. From then on fixedUpdate
 * drives the bee: it is moved to a random point, startAttack gives it one push towards a dog, a
 * touch turns that into a bounce, and brake slows it until it attacks again. Changes of state are
 * written to _nextBeeStatus and take effect at the next fixedUpdate.
 */
#include "game/activities/save_dog/pieces/bees.h"

#include <glm/trigonometric.hpp>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/world/timer.h"
#include "game/activities/save_dog/level/drawn_line.h"
#include "game/activities/save_dog/level/level_controller.h"
#include "game/activities/save_dog/level/map_tool.h"

REGISTER_COMPONENT(Bee2Controller);
REGISTER_COMPONENT(HiveController);

namespace {

// The first two multiply the bee's speed: at the default 1.8 it flies out at 2.7 and dives at
// 2.16. The acceleration is negative because brake adds it along the direction of travel.
constexpr float flyAwayCoefficient = 1.5f, attackCoefficient = 1.2f, collisionAcceleration = -10;

}  // namespace

void BeeBase::init(LevelController& level) {
    MapPiece::init(level);
    std::vector<FrameAnimation::Frame> wings;
    // Five pictures of 0.067 seconds each make one wing beat of about a third of a second.
    for (int number = 1; number <= 5; ++number)
        wings.push_back({0.067f, level.getSprite(fmt::format("bee0_{}", number))});
    object().add<FrameAnimation>().play(*beeRenderer, std::move(wings), true);
}

Vec2 BeeBase::RotateVector2(Vec2 v, float degrees) {
    const float cos = std::cos(glm::radians(degrees)), sin = std::sin(glm::radians(degrees));
    // Positive degrees turn clockwise: (0, 1) turned by 90 becomes (1, 0).
    return {v.x * cos + v.y * sin, v.y * cos - v.x * sin};
}

BeeBase* Bee2Controller::createBee(LevelController& level, int index) {
    Object* bee =
        level.activity ? MapTool::generateMapItemGo(*level.activity.get(), "Bee2", *level.mapNode) : nullptr;
    if (!bee) return nullptr;
    bee->setName(fmt::format("Bee2_{}", index));
    return bee->get<BeeBase>();
}

void Bee2Controller::flyOut(Vec2 bornPos, bool leftToWards) {
    // fixedUpdate does nothing until this body is set, so a bee stays put before flyOut.
    body = object().getOrAdd<Body>();
    body->freezeRotation = true;
    body->setPosition(bornPos);
    clockwise = Random::range(0.0f, 1.0f) < 0.75f ? 1 : -1;
    _collisionCoefficient = Random::range(1.5f, 1.8f);
    // The target lies 1 to 5 units from the hive, within 30 degrees of the horizontal, on the side
    // that leftToWards picks.
    const float far = Random::range(1.0f, 5.0f),
                angle = glm::radians(static_cast<float>(Random::range(-30, 30)));
    flyAwayPos = bornPos + far * Vec2(leftToWards ? -std::cos(angle) : std::cos(angle), std::sin(angle));
}

void Bee2Controller::fixedUpdate() {
    if (!body) return;
    if (level().isLevelOver()) return body->sleep();
    // Taken over once per step, so a touch between two steps cannot change the state halfway
    // through one.
    _beeStatus = _nextBeeStatus;
    if (_beeStatus == BeeStatus::FlyAway) flyAway();
    if (_beeStatus == BeeStatus::Collision) brake();
}

void Bee2Controller::flyAway() {
    const float step = static_cast<float>(Clock::fixedStep) * speed * flyAwayCoefficient;
    const Vec2 at = body->position();
    // Within one step of the target the bee is put right on it, as a full step would carry it past
    // and it would swing to and fro.
    if (glm::distance(at, flyAwayPos) <= step) {
        body->setPosition(flyAwayPos);
        return startAttack();
    }
    body->moveTo(at + unit(flyAwayPos - at) * step);
    body->setRotation(getBeeAngle(at, flyAwayPos));
}

void Bee2Controller::brake() {
    const float change = collisionAcceleration * static_cast<float>(Clock::fixedStep);
    Vec2 velocity = body->velocity();
    // -change is the speed lost in one step. A bee slower than that would be pushed backwards by
    // more braking, so it attacks instead. A bounce at 2.7 takes about 0.27 seconds to get here.
    if (glm::length(velocity) < -change) return startAttack();
    velocity.x += unit(velocity).x * change;
    velocity.y += unit(velocity).y * change;
    body->setVelocity(velocity);
}

// Sting first.
void Bee2Controller::startAttack() {
    _nextBeeStatus = BeeStatus::Attack;
    const Vec2 at = body->position(), dog = level().getNearDog(at).worldPosition();
    // Aimed once at where the dog is now. The Attack state has no work in fixedUpdate, so the bee
    // does not follow a dog that moves.
    body->setVelocity(unit(dog - at) * (speed * attackCoefficient));
    body->setRotation(getBeeAngle(at, dog) + 180);
}

float Bee2Controller::getBeeAngle(Vec2 from, Vec2 to) {
    // Zero when the target is straight above, -90 when it is straight to the right, as angles grow
    // counterclockwise.
    return glm::degrees(std::atan2(from.x - to.x, to.y - from.y));
}

void Bee2Controller::onTouch(Collider& other, Vec2 normal) {
    // Only a bee still braking from an earlier bounce changes its turning side here; a first hit
    // keeps the side drawn in flyOut.
    if (_beeStatus == BeeStatus::Collision && (DrawnLine::is(other) || nameHas(other, "Ground")))
        clockwise = -clockwise;
    // The bounce leaves along the normal, turned by up to 60 degrees to the bee's current side, so
    // it seldom goes straight back.
    const Vec2 away = RotateVector2(normal, static_cast<float>(Random::range(0, 60) * clockwise));
    body->setVelocity(away * (speed * _collisionCoefficient));
    _nextBeeStatus = BeeStatus::Collision;
}

void Bee2Controller::onOverlap(Collider& other) {
    if (!isNamed(other, {"Magma", "Water", "Water2", "BottomEdge"})) return;
    if (Object* puff = vanish("yan")) puff->setScale(0.5f);
}

void HiveController::startGame() {
    // The end index is left out: 0 to 2, 3 to 5, then 6 and 7.
    beesOut(0, 3);
    after(*this, 1, [this] { beesOut(3, 6); });
    after(*this, 2, [this] { beesOut(6, 8); });
}

void HiveController::beesOut(int startIndex, int endIndex) {
    for (int index = startIndex; index < endIndex; ++index)
        if (BeeBase* bee = Bee2Controller::createBee(level(), index)) {
            // init comes first because it supplies the level that level() dereferences, and start
            // lets contacts through.
            bee->init(level());
            bee->start();
            bee->flyOut(bornNode->worldPosition(), leftTowards);
        }
}
