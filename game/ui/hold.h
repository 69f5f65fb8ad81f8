#pragma once

#include <utility>

#include "engine/world/component.h"

// An object that is shown while anybody holds it: the waiting spinner, the touch lock.
class HeldView : public Component {
public:
    // A share in the view. It ends with this object, or earlier by `release`.
    class Hold {
    public:
        Hold() = default;
        explicit Hold(HeldView& view) : view_(view) { view.AddHold(); }
        Hold(Hold&& other) noexcept : view_(std::exchange(other.view_, nullptr)) {}
        Hold& operator=(Hold&& other) noexcept {
            std::swap(view_, other.view_);
            return *this;
        }
        ~Hold() { release(); }

        void release() {
            if (Ref<HeldView> view = std::exchange(view_, nullptr)) view->RemoveHold();
        }

    private:
        Ref<HeldView> view_;
    };

    bool IsHeld() const { return holds_ > 0; }

protected:
    void AddHold();
    void RemoveHold();  // harmless when nobody holds it

private:
    int holds_ = 0;
};

using Hold = HeldView::Hold;
