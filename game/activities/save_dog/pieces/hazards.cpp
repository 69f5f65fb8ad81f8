/*
 * Runs the bomb, the hole and the spider, all of which wait for startGame. The bomb counts down in
 * update and ends in boomAnim, which pushes bodies nearby and kills dogs through their own
 * boomAnim. The hole pulls at the dogs' bodies in each physics step. The spider moves between its
 * states in fixedUpdate, and a catch or the lower edge sends it back up.
 */
#include "game/activities/save_dog/pieces/hazards.h"

#include "engine/base/clock.h"
#include "game/activities/save_dog/level/drawn_line.h"
#include "game/activities/save_dog/level/level_controller.h"
#include "game/activities/save_dog/level/map_tool.h"
#include "game/activities/save_dog/pieces/dog_controller.h"

REGISTER_COMPONENT(BombController);
REGISTER_COMPONENT(HoleController);
REGISTER_COMPONENT(SpiderController);
REGISTER_COMPONENT(SpikesBallController);

// The bomb

void BombController::prepareForGame() {
    // Pulses until boomAnim ends the tween.
    scaleTo(object(), 1.05f, 0.2).pingPong();
    timeLabel->setText(std::to_string(timeCountDown));
    if (const auto fuse = Resources::load<Template>("Effect/Fuse"))
        fuse->instantiate(&object()).setPosition({-0.15f, 0.32f, 0});
}

void BombController::startGame() {
    _start = true;
    _time = static_cast<float>(timeCountDown);
    object().add<Body>().mass = mass.get();
}

void BombController::update(float seconds) {
    if (!_start) return;
    _time -= seconds;
    // Rounds up to the second that is running: 4.2 seconds left shows 5, and 0.3 shows 1.
    timeLabel->setText(std::to_string(static_cast<int>(std::floor(_time)) + 1));
    if (_time <= 0) boomAnim(Blast::Timed);
}

void BombController::onOverlap(Collider& other) {
    if (isNamed(other, {"Magma"})) boomAnim(Blast::Big);
}

void BombController::boomAnim(Blast blast) {
    // Stops the countdown, so update cannot set the bomb off a second time.
    _start = false;
    killTweens(object());
    vanish(blast == Blast::Big ? "BigBoom" : "Boom");

    const Vec2 at = object().worldPosition();
    // A cell is gridWidth / 100 wide in world units, as the moving platform reckons it, so this
    // circle has a radius of seven cells.
    for (Collider* near : Physics::overlapCircle(at, MapTool::gridWidth * 0.07f))
        if (Body* body = near->body(); body && (isNamed(*near, {"Dog"}) || DrawnLine::is(*near)))
            body->addImpulse(boomForce.get() * (body->position() - at));
    // A Big blast skips the test of sight and range. The cast below is unchecked, so the Dogs list
    // must hold nothing but DogController pieces.
    for (const Ref<MapPiece>& dog : level().list(PieceList::Dogs))
        if (blast == Blast::Big || reaches(dog->object())) static_cast<DogController&>(*dog).boomAnim();
}

bool BombController::reaches(const Object& dog) const {
    const Vec2 at = object().worldPosition();
    // Only the first thing on the way to the dog counts, so whatever the ray meets before it
    // shields the dog.
    const auto first = Physics::cast(at, dog.worldPosition());
    return first && isNamed(*first->collider, {"Dog"}) &&
           glm::distance(at, first->point) <= blastRange * MapTool::gridWidth;
}

// The hole

void HoleController::startGame() {
    _start = true;
    // An even pace over 12 seconds lets each full turn run into the next without a visible stop.
    turnTo(object(), {0, 0, 360}, 12).ease(Ease::Linear).loop();
}

void HoleController::fixedUpdate() {
    if (!_start) return;
    // The direction is cut to length one, so the pull is equally strong at any distance. A dog has
    // no body before its own start and is passed over until then.
    for (const Ref<MapPiece>& dog : level().list(PieceList::Dogs))
        if (Body* body = static_cast<DogController&>(*dog).getDogBody())
            body->addForce(holeForce.get() * unit(Vec2(object().worldPosition()) - body->position()));
}

// The spider

void SpiderController::startGame() {
    // Marks the height to climb back to, and also tells lateUpdate that the spider has started.
    originPos = object().worldPosition();
    _status = Status::GoingDown;
    animator->setTrigger("stretch");
}

void SpiderController::fold() {
    _status = Status::GoingUp;
    animator->setTrigger("fold");
}

void SpiderController::fixedUpdate() {
    const Vec3 at = object().worldPosition(), step(0, speed * Clock::fixedStep, 0);
    if (_status == Status::GoingDown) {
        // At the lowest point it turns back even without a catch.
        if (at.y <= edgeBottm) fold();
        else object().setWorldPosition(at - step);
    } else if (_status == Status::GoingUp) {
        // Nothing sets GoingDown again, so the spider goes down once per start.
        if (at.y >= originPos->y) _status = Status::Resting;
        else object().setWorldPosition(at + step);  // the hinge takes its catch along
    }
}

void SpiderController::lateUpdate(float) {
    // The points are relative to the spider, so the thread must grow as it sinks to keep its top
    // in place: 1.5 units down gives a length of 1.8.
    if (originPos) thread->points = {Vec2(0), Vec2(0, 0.3f + originPos->y - object().worldPosition().y)};
    else thread->points = {Vec2(0), Vec2(0, 0.3f)};
}

void SpiderController::onTouch(Collider& other, Vec2) {
    // Once something hangs on the hinge, later touches are ignored.
    if (_targetRigidbody2D || !(isNamed(other, {"Dog"}) || DrawnLine::is(other))) return;
    _targetRigidbody2D = other.body();
    object().getOrAdd<Hinge>().connected = _targetRigidbody2D;
    fold();
}
