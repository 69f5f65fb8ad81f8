/*
 * Shows the dog's faces and turns what it meets into a lost level or an eaten bone. init sets the
 * resting look and startGame adds the body. Contacts are told apart by object name, and each
 * deadly one ends in gameOver, which marks the dog dead and tells the level.
 */
#include "game/activities/save_dog/pieces/dog_controller.h"

#include "game/activities/save_dog/level/level_controller.h"

REGISTER_COMPONENT(DogController);

void DogController::init(LevelController& level) {
    MapPiece::init(level);
    // The first idle picture only comes after its wait of 0.117 seconds, so a face is set at once.
    dogRenderer->setSprite(face("1"));
    idle();
}

void DogController::startGame() { dogBody = object().add<Body>(); }

void DogController::onTouch(Collider& other, Vec2) {
    // A dead dog can neither die again nor eat a bone.
    if (_dead) return;
    if (nameHas(other, "Spikes")) {
        injuriedAnim();
    } else if (nameHas(other, "Bee") || isNamed(other, {"Spider"})) {
        bittenAnim();
    } else if (nameHas(other, "Bone")) {
        other.object().destroy();
        level().setIsEatBone();
        eatBoneAnim();
    }
}

void DogController::onOverlap(Collider& other) {
    if (isNamed(other, {"Magma", "Water", "Water2", "Hole", "BottomEdge"})) boomAnim();
}

Ref<Sprite> DogController::face(std::string_view name) const {
    return level().getSprite(fmt::format("head0_{}", name));
}

void DogController::animate(std::vector<FrameAnimation::Frame> frames) {
    object().getOrAdd<FrameAnimation>().play(*dogRenderer, std::move(frames), true);
}

void DogController::idle() {
    // Pairs of wait in seconds and face number; one round lasts 2.5 seconds.
    constexpr std::pair<float, int> looks[] = {
        {0.117f, 3}, {0.117f, 2}, {0.133f, 3}, {0.117f, 1}, {0.117f, 3}, {0.083f, 3}, {0.15f, 5}, {0.133f, 5},
        {0.133f, 4}, {0.133f, 4}, {0.117f, 6}, {0.167f, 6}, {0.2f, 7},   {0.15f, 3},  {0.633f, 3}};
    std::vector<FrameAnimation::Frame> frames;
    for (const auto& [wait, number] : looks) frames.push_back({wait, face(std::to_string(number))});
    animate(std::move(frames));
}

void DogController::eatBoneAnim() {
    dogRenderer->setSprite(face("eat_1"));
    animate({{0.15f, face("eat_1")}, {0.15f, face("eat_2")}});
}

void DogController::noEatBoneAnim() {
    // An empty list stops the running animation, which would otherwise replace the hurt face.
    animate({});
    dogRenderer->setSprite(face("hurt"));
}

void DogController::injuriedAnim() {
    noEatBoneAnim();
    gameOver();
}

void DogController::bittenAnim() {
    // The second bite_2 holds that face for 0.133 seconds. Without it the zero wait of bite_1
    // would replace the face as soon as it appeared.
    animate({{0, face("bite_1")}, {0.133f, face("bite_2")}, {0.133f, face("bite_2")}});
    gameOver();
}

void DogController::boomAnim() {
    // Checked here as well, since bombs and overlaps call this without asking whether the dog is
    // alive.
    if (_dead) return;
    vanish("yan");
    gameOver();
}

void DogController::gameOver() {
    _dead = true;
    level().gameOver();
}
