#pragma once

#include "engine/widgets/widgets.h"

// A button that makes its click sound only when its template says so.
class UIButton : public Button {
public:
    Setting<bool> clickSound{this, "clickSound"};
};
