/*
 * Runs the top bar's buttons that offer a video. Each is hidden at first and looks once a second
 * whether it may show: the island must be far enough, its own scene on screen and a video ready. A
 * tap on the coin button or a reached limit hides it, and the same check brings it back later.
 */
#include "game/store/ads/video_entrances.h"

#include "game/activities/countdown.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/leaving.h"
#include "game/store/ads/ad_reward_controller.h"
#include "game/store/ads/ad_wheel_controller.h"

REGISTER_COMPONENT(VideoSpinEntranceController);
REGISTER_COMPONENT(VideoCoinEntranceController);

void VideoEntrance::init() {
    // A second call would listen and tick twice.
    if (std::exchange(isInited, true)) return;
    EventManager::Instance().AddListener(EventKeys::LoadAdOver, {this, &VideoEntrance::refreshLabel});
    EventManager::Instance().AddListener(EventKeys::AdReachLimit, {this, &VideoEntrance::onReachLimit});
    hideEntrance();
    everySecond(*this, [this] { refreshTime(); });
}

void VideoEntrance::showEntrance() {
    object().setActive(true);
    refreshLabel();
    AdManager::Instance().logAdButtonShow(adType);
}

// One that shows stays until it is tapped or the bar hides it.
void VideoEntrance::refreshTime() {
    // A button that already shows is passed over, so `showEntrance` logs one showing and not one
    // each second.
    if (!object().isActive() && KProfileManager::Instance().IslandId() >= ConfigManager::Instance().adOpen &&
        SceneManager::Instance().getShowSceneName() == sceneName && AdManager::Instance().isRVReady(adType))
        showEntrance();
}

void VideoEntrance::refreshLabel() {
    const AdSlot* slot = AdManager::Instance().getRewardAdSlot(adType);
    // With no slot or no prize the label keeps its text; `LoadAdOver` brings another try when the
    // slots have come.
    if (const std::string text = slot ? prizeText(*slot) : ""; !text.empty()) prizeLabel->setText(text);
}

void VideoEntrance::onReachLimit(const adParam& slot) {
    if (slot.adType == adType) hideEntrance();
}

std::string VideoSpinEntranceController::prizeText(const AdSlot& slot) const {
    // The list starts with the highest prize, so the button names the most that a turn can win.
    return slot.getSpinWheelRewards().empty() ? "" : fmt::format("+{}", slot.getSpinWheelRewards()[0]);
}

void VideoSpinEntranceController::onClick() {
    if (Leaving::slotAllows()) AdWheelController::createAndPopup();
}

std::string VideoCoinEntranceController::prizeText(const AdSlot& slot) const {
    // Names the first coins in the next view's bonus. A bonus of spins alone gives no text.
    for (const auto& item : slot.getBonus(false))
        if (item->itemType == ItemType::Coin) return Util::formatNumber(item->itemCount);
    return "";
}

void VideoCoinEntranceController::onClick() {
    if (!Leaving::slotAllows() || !Leaving::islandAllows()) return;
    // Captures nothing of the button, so it does not matter what becomes of that while the video
    // plays.
    const auto claim = [](bool rewarded) {
        if (rewarded) AdRewardController::createAndPopup(AdManager::ISLAND_SCENE);
    };
    AdManager::Instance().showRewardVideo(AdManager::ISLAND_SCENE, claim, "buildIcon");
    // Hidden whether or not a video came up; if one is still ready, the next tick shows the button
    // again.
    hideEntrance();
}
