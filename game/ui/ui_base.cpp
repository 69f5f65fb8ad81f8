/*
 * Shows, hides and ends a screen and starts the clips of its animator. Closing hides the object,
 * then destroys it and releases its bundle, or leaves a permanent one hidden for the next opening;
 * either way `onClosed` is called last.
 */
#include "game/ui/ui_base.h"

#include <utility>

#include "engine/widgets/animator.h"
#include "engine/world/object.h"
#include "game/content/res_manager.h"

void UIBase::Show() { object().setActive(true); }

void UIBase::Hide() { object().setActive(false); }

void UIBase::Close() {
    Hide();
    DestroySelf();
}

void UIBase::DestroySelf() {
    if (!isAlive()) return;
    object().setActive(false);
    if (!IsPermanent) {
        object().destroy();
        // A restart releases the bundles before the scenes close their screens.
        if (!bundle_.empty() && ResManager::InstanceExists())
            ResManager::Instance().UnloadAssetBundle(bundle_);
    }
    // Emptied before the call, so a permanent screen doesn't call its old listeners again at the
    // next closing.
    std::exchange(onClosed, {})();
}

bool UIBase::Animate(std::string_view clip) {
    Animator* animator = object().get<Animator>();
    if (!animator || !animator->isEnabled() || !animator->hasClip(clip) || !object().isShown()) return false;
    animator->setTrigger(clip);
    return true;
}

void UIBase::ResetTrigger(std::string_view clip) {
    if (Animator* animator = object().get<Animator>()) animator->resetTrigger(clip);
}
