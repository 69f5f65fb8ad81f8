/*
 * Keeps the number of stars on show, and flies a copy of the icon from a place in the world to the
 * counter before the number is set anew.
 */
#include "game/hud/counters/star_controller.h"

#include "engine/drawing/camera.h"
#include "game/data/profile_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(StarController);

void StarController::Refresh() { setStarNum(KProfileManager::Instance().Stars()); }

void StarController::setStarNum(int star) { starNumText->setText(std::to_string(star)); }

void StarController::FlyStar(Vec3 fromPos) {
    Object& star = starTrans->copy(&*starFlyToHolder);
    const Canvas* canvas = object().inParents<Canvas>();
    // With no canvas above it there is nothing to convert to, and the position serves as it is.
    star.setWorldPosition(canvas ? UIUtil::WorldToUISpace(*canvas, fromPos) : fromPos);
    worldMoveTo(star, starTrans->worldPosition(), 0.7)
        .onDone([this, &star, stars = KProfileManager::Instance().Stars()] {
            star.destroy();
            setStarNum(stars);
        });
}
