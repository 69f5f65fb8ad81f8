#pragma once

#include <functional>

#include "game/ui/ui_base.h"

// For a screen whose opener goes on when it has gone. Calls back once, and at once for one that didn't open.
inline void whenClosed(const Ref<UIBase>& screen, std::function<void()> callback) {
    if (!callback) return;
    if (screen) screen->onClosed.listen(nobody, std::move(callback));
    else callback();
}
