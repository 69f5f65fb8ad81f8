#pragma once

#include "game/app/camera/screen_swiper.h"
#include "game/app/scenes/event_scene.h"

class PetUIController;

// The scene of the pets: it holds their screen, and tells it of swipes, also of those that begin on its widgets.
class PetSceneController : public EventSceneController {
public:
    bool OnShow(ActivityBase*) override;
    bool canLeaveScene() const override;
    void Release() override;

    void update(float) override;

private:
    Ref<PetUIController> _petUIController;
    SwipeReader swipes;
};
