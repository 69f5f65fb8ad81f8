#pragma once

#include <memory>

#include "game/activities/entrances/activity_entrance_controller.h"

struct TriggerProduct;

// The icon of a special offer, which waits for the end of the tutorial.
class PackEntranceController : public ActivityEntranceController {
    void refreshTime() override;
};

// The icon of a pack that belongs to no event, in the top bar's left column. It counts down, and hides at the end.
class PackIcon : public UIBase {
public:
    void Open();

private:
    virtual std::int64_t secondsLeft() = 0;  // none once it is bought up
    virtual void openPopup() = 0;
};

class AchievementPackEntranceController : public PackIcon {
public:
    static Ref<AchievementPackEntranceController> CreateEntranceIcon();

private:
    std::int64_t secondsLeft() override;
    void openPopup() override;
};

class TriggerPackEntranceController : public PackIcon {
public:
    static Ref<TriggerPackEntranceController> createPackIcon(
        std::shared_ptr<TriggerProduct> product);  // none without its bundle
    void Open(std::shared_ptr<TriggerProduct> product);

private:
    std::int64_t secondsLeft() override;
    void openPopup() override;

    std::shared_ptr<TriggerProduct> _triggerProduct;
};
