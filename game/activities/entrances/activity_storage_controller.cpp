/*
 * Fills the drawer with the icons of small events and slides its strip in and out. storageActivity
 * picks the icons from the host's dictionary, moves them onto the strip and leaves it closed.
 * expand holds the state that a slide is heading for, and the red dot is worked out from the icons
 * in stored.
 */
#include "game/activities/entrances/activity_storage_controller.h"

#include <algorithm>

#include "game/core/event_manager.h"

REGISTER_COMPONENT(ActivityStorageController);

void ActivityStorageController::created() {
    EventManager::Instance().AddListener(EventKeys::RefreshRedDot,
                                         {this, &ActivityStorageController::refreshRedDot});
}

// The strip has its pivot at its right end, and its icons stand from the left.
void ActivityStorageController::storageActivity(const Entrances& dictionary, std::vector<int> storageList) {
    constexpr float cellWidth = 100, rim = 5, room = 540;
    sortEntrances(storageList);
    stored.clear();
    for (int id : storageList)
        if (const auto icon = dictionary.find(id); icon != dictionary.end() && icon->second)
            stored.push_back(icon->second);

    const float width = cellWidth * static_cast<float>(stored.size()) + 2 * rim;
    activityNode->setSize({width, 110});
    // Three icons make 3 * 100 + 10 = 310 and keep scale 1; six make 610 and shrink the strip to
    // 540 / 610, about 0.89.
    activityNode->setScale(std::min(1.0f, room / width));
    // With three icons the centres come to -255, -155 and -55.
    float x = -width + rim + cellWidth / 2;
    for (const Ref<ActivityEntranceBase>& icon : stored) {
        Object& node = icon->object();
        node.setParent(&*activityNode);
        node.setScale(1.0f);
        node.setPosition({x, -node.rect().centre().y, 0});
        x += cellWidth;
    }

    object().setActive(true);
    sliding.kill();
    activityNode->setActive(expand = false);
    refreshRedDot();
}

void ActivityStorageController::shrink() {
    if (expand) slide(false);
}

void ActivityStorageController::hide() {
    stored.clear();
    object().setActive(expand = false);
}

void ActivityStorageController::slide(bool open) {
    const float outside = activityNode->size().x;
    expand = open;
    sliding.kill();
    if (open) {
        activityNode->setPosition({outside, activityNode->position().y, 0});
        activityNode->setActive(true);
    }
    // A closing strip is switched off only once it has slid out; after opening, expand is true and
    // it stays active.
    sliding =
        moveXTo(*activityNode, open ? -30 : outside, 0.2).onDone([this] { activityNode->setActive(expand); });
}

void ActivityStorageController::refreshRedDot() {
    after(*this, 0.1, [this] {
        redDot->setActive(
            std::ranges::any_of(stored, [](auto& icon) { return icon && icon->getRedDotFlag(); }));
    });
}
