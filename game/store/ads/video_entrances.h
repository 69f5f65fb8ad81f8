#pragma once

#include <string>
#include <string_view>

#include "engine/widgets/widgets.h"
#include "game/store/ad_manager.h"

struct adParam;

// A button of the top bar that offers a video for a reward, while there is one to watch.
class VideoEntrance : public Component {
public:
    void init();
    void showEntrance();
    void hideEntrance() { object().setActive(false); }

protected:
    VideoEntrance(AdManager::RewardAdType type, std::string_view scene) : adType(type), sceneName(scene) {}
    virtual std::string prizeText(const AdSlot& slot) const = 0;  // empty when it has none
    virtual void onClick() = 0;

private:
    void refreshTime();
    void refreshLabel();
    void onReachLimit(const adParam& slot);

    Field<Text> prizeLabel{this, "prizeLabel"};
    Action click{this, "onClick", [this] { onClick(); }};
    AdManager::RewardAdType adType;
    std::string_view sceneName;  // where it shows
    bool isInited = false;
};

// On the slot: opens the wheel.
class VideoSpinEntranceController : public VideoEntrance {
public:
    VideoSpinEntranceController() : VideoEntrance(AdManager::SLOT_SCENE, "slot") {}

private:
    std::string prizeText(const AdSlot& slot) const override;
    void onClick() override;
};

// On the island: plays the video at once.
class VideoCoinEntranceController : public VideoEntrance {
public:
    VideoCoinEntranceController() : VideoEntrance(AdManager::ISLAND_SCENE, "island") {}

private:
    std::string prizeText(const AdSlot& slot) const override;
    void onClick() override;
};
