#pragma once

#include <optional>

#include "game/activities/activity_base.h"

class UIBase;

// Advertises another app, for as long as that isn't installed.
class CrossPromotionActivity : public ActivityBase {
public:
    Ref<UIBase> openIntroducePopup(bool byItself) const;
    void openPromotionUrl() const;

    // It may show by itself so many times a day.
    bool canShowPromotion() const;
    void addAutoShowCount() const;

    void onInit(const Json& config) override;
    bool isOpen() const override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    bool isInstallApp() const;
    std::optional<int> autoShowsToday() const;  // none on a new day

    Str appURL;
    int maxPopCount = 0;
    Str androidBundleId, iosBundleId;
    mutable std::optional<bool> isInstalled;  // the phone is asked once
};
