/*
 * Gives the level's props their physics bodies and reactions once the game starts. The balloon
 * links its string into a chain and pops on sharp or hot things, the table and the ice answer
 * touches with an animation, and the platform moves itself in fixedUpdate. Most settings come from
 * the piece's own fields, and names decide what a contact means.
 */
#include "game/activities/save_dog/pieces/props.h"

#include "engine/base/clock.h"
#include "game/activities/save_dog/level/drawn_line.h"
#include "game/activities/save_dog/level/level_controller.h"
#include "game/activities/save_dog/level/map_tool.h"

REGISTER_COMPONENT(BalloonController);
REGISTER_COMPONENT(BoneController);
REGISTER_COMPONENT(BoulderController);
REGISTER_COMPONENT(BoxAndPlankController);
REGISTER_COMPONENT(CrossController);
REGISTER_COMPONENT(BoundingTableController);
REGISTER_COMPONENT(FanController);
REGISTER_COMPONENT(IceController);
REGISTER_COMPONENT(MobilePlatformController);

// The balloon

void BalloonController::tieString(bool tied) {
    // Joints and colliders are switched together, so the string is out of the physics until the
    // game starts.
    for (const Ref<Hinge>& joint : lineJointList) joint->setEnabled(tied);
    for (const Ref<Collider>& link : lineColliderList) link->setEnabled(tied);
}

void BalloonController::startGame() {
    Ref<Body> above = object().add<Body>();
    above->mass = balloonMass.get();
    above->gravityScale = balloonGravity.get();
    tieString(true);
    // Each link hangs on the one before: the first joint gets the balloon's body, the second the
    // first link's body, and so on. The exchange leaves the current link in `above` for the next
    // round.
    for (const Ref<Hinge>& joint : lineJointList)
        joint->connected = std::exchange(above, joint->object().get<Body>());

    // Pieces here get their Body in startGame, so a load has to be started before its balloon;
    // without a body nothing is tied on.
    Body* load = targetNode ? targetNode->get<Body>() : nullptr;
    if (!load || lineJointList.empty()) return;
    Hinge& last = lineJointList[lineJointList.size() - 1];
    // A second hinge on the last link, with its pin mirrored to the other end, holds the load.
    Hinge& knot = last.object().add<Hinge>();
    knot.pin = -last.pin.get();
    knot.limit = 15;
    knot.connected = load;
}

void BalloonController::onTouch(Collider& other, Vec2) {
    if (nameHas(other, "Spikes") || nameHas(other, "Bee") || isNamed(other, {"Spider"})) boomAnim();
}

void BalloonController::onOverlap(Collider& other) {
    if (isNamed(other, {"Magma"})) boomAnim();
}

// What only needs a body

void BoneController::startGame() {
    Body& body = object().add<Body>();
    body.mass = bonemass.get();
    body.gravityScale = boneGravityScale.get();
}

void CrossController::startGame() {
    Body& body = object().add<Body>();
    // Holds the middle in place but leaves the rotation free.
    body.freezePosition = true;
    body.gravityScale = 0;
}

// The bouncing table

void BoundingTableController::startGame() {
    if (auto* stand = object().get<BoxCollider>()) stand->setEnabled(false);
    Body& body = object().add<Body>();
    body.freezePosition = true;
    body.freezeRotation = true;
}

void BoundingTableController::onTouch(Collider& other, Vec2) {
    FrameAnimation& animation = object().getOrAdd<FrameAnimation>();
    // A running animation is not restarted. It does not loop, so it stops by itself and the next
    // touch can play it again.
    if (!other.body() || DrawnLine::is(other) || animation.isPlaying()) return;
    const auto look = [this](int number) {
        return level().getSprite(fmt::format("boundingtable_{}", number));
    };
    // With the default interval the pictures change at 0, 0.06, 0.12 and 0.22 seconds, ending on
    // the resting one.
    animation.play(*boundingRender, {{0, look(1)}, {interval, look(0)}, {interval, look(2)}, {0.1f, look(0)}},
                   false);
}

// The fan

void FanController::startGame() {
    animator->setTrigger("blow");
    windArea->setActive(true);
    wind->setActive(true);
}

// The ice

void IceController::onTouch(Collider& other, Vec2) {
    // A weight of exactly maxCapacity still holds; only more breaks the ice.
    if (level().isLevelOver() || !other.body() || other.body()->weight() <= maxCapacity) return;
    // The flag lets the trigger fire once, however many touches follow.
    if (!std::exchange(_isBreaking, true)) animator->setTrigger("break");
}

void IceController::DestroyIce() {
    // The effect is placed by means of this object, so it comes before the destroy.
    vanish("IceBreak");
    object().destroy();
}

// The platform

void MobilePlatformController::startGame() {
    CheckSpikes();
    arrow1->setActive(false);
    arrow2->setActive(false);
    object().add<Body>().kinematic = true;
    origin = object().position();
    // True means right or up. With a direction other than 0, a platform along x starts to the
    // right and one along y starts downwards.
    forwards = (platType != 0) == (direction != 0);
}

void MobilePlatformController::CheckSpikes() {
    // Spikes found near the platform become its children, keeping their place in the world, and so
    // travel with it.
    for (Collider* near : Physics::overlapBox(object().worldPosition(), {2, 1}))
        if (isNamed(*near, {"Spikes", "SpikesDown", "SpikesLeft", "SpikesRight"}))
            near->object().setParent(&object(), Keep::World);
}

// With the steps and not with the frames: what lies on it would slip on an uneven pace.
void MobilePlatformController::fixedUpdate() {
    // isLooping is set at the first end reached, so a platform still on its first leg finishes it
    // even when the level is over.
    if (!origin || (isLooping && level().isLevelOver())) return;
    const float end = forwards ? static_cast<float>(rightorup) : -static_cast<float>(leftordown);
    // The cells covered in one physics step. The lower bound keeps a unitTime of zero from
    // dividing by zero.
    const float step = static_cast<float>(Clock::fixedStep) / std::max(unitTime.get(), 0.01f);
    // Never passes the end. With leftordown 2 and rightorup 3 it runs between -2 and 3, five cells
    // each way.
    cells += std::clamp(end - cells, -step, step);
    if (std::abs(end - cells) < 1e-4f) {
        forwards = !forwards;
        isLooping = true;
    }
    const Vec3 axis = platType != 0 ? Vec3(1, 0, 0) : Vec3(0, 1, 0);
    // Worked out from the origin each time, so rounding errors in the position do not add up.
    object().setPosition(*origin + axis * (cells * MapTool::gridWidth / 100));
}
