#pragma once

#include <memory>

#include "game/ui/ui_base.h"

struct TriggerProduct;

// The icons of two offers in the top bar's left column. None when one can't be shown.

class AchievementPackEntranceController : public UIBase {
public:
    static Ref<AchievementPackEntranceController> CreateEntranceIcon();
};

class TriggerPackEntranceController : public UIBase {
public:
    static Ref<TriggerPackEntranceController> createPackIcon(std::shared_ptr<TriggerProduct> product);
};
