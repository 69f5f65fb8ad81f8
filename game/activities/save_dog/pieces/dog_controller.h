#pragma once

#include "game/activities/save_dog/pieces/map_piece.h"

// What the player protects. Its death loses the level; a bone that it touches is eaten.
class DogController : public MapPiece {
public:
    void init(LevelController& level) override;
    void startGame() override;
    Body* getDogBody() const { return dogBody.get(); }

    void boomAnim();  // it vanishes
    void noEatBoneAnim();

    void onTouch(Collider& other, Vec2 normal) override;
    void onOverlap(Collider& other) override;

private:
    void idle();
    void eatBoneAnim();
    void injuriedAnim();
    void bittenAnim();
    void gameOver();
    Ref<Sprite> face(std::string_view name) const;
    void animate(std::vector<FrameAnimation::Frame> frames);

    Field<SpriteView> dogRenderer{this, "dogRenderer"};
    Ref<Body> dogBody;
    bool _dead = false;
};
