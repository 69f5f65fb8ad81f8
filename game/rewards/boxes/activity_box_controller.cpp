/*
 * Puts the template of a gift box into the popup's own view and tells the caller when it is open.
 * Open must come first, since it places the box and listens for the end of its clip. showBoxAnim
 * then keeps the callback and starts the clip, whose end event runs it. Without a box or a clip
 * the callback runs at once, so the caller isn't left waiting.
 */
#include "game/rewards/boxes/activity_box_controller.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/widgets/animator.h"
#include "game/content/res_manager.h"
#include "game/rewards/cells/place_view.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(BoxController);
REGISTER_COMPONENT(ActivityBoxController);

bool BoxController::showBoxAnim() {
    Animator* animator = object().get<Animator>();
    if (!animator || !animator->hasClip("openBox")) return false;
    animator->setTrigger("openBox");
    return true;
}

void BoxController::closeBoxAnim() {
    if (Animator* animator = object().get<Animator>()) animator->setTrigger("closeBox");
}

Ref<ActivityBoxController> ActivityBoxController::createActivityBox(int boxIndex) {
    return UIManager::Instance().Open<ActivityBoxController>(boxIndex);
}

void ActivityBoxController::Open(int boxIndex) {
    UIBase::Open();
    const auto load = [](int number) {
        const std::string name = fmt::format("gift_box{}", number);
        return ResManager::Instance().loadShareAnimPrefab(name, name);
    };
    // Index 0 loads gift_box1 and 9 loads gift_box10; 12 is clamped to 9 and -1 to 0. A template
    // that doesn't load is replaced by gift_box1.
    const Ref<Template> view = load(std::clamp(boxIndex, 0, 9) + 1);
    boxController = placeView<BoxController>(view ? view : load(1), object());
    boxController->animEndEvent.listen(*this, [this] { showBoxAnimEnd(); });
}

void ActivityBoxController::showBoxAnim(std::function<void()> callback) {
    closeCallback = std::move(callback);
    if (!boxController || !boxController->showBoxAnim()) showBoxAnimEnd();
}

void ActivityBoxController::closeBoxAnim() {
    if (boxController) boxController->closeBoxAnim();
}

void ActivityBoxController::showBoxAnimEnd() {
    // The callback is taken out before it runs, so a second end event finds none, and the callback
    // may itself start another opening.
    if (const auto callback = std::exchange(closeCallback, {})) callback();
}
