/*
 * Runs the popup in which two wheels show a random building and its level. createAndPop leads: it
 * opens the popup, waits for spinAsked, gets the result, starts the animation and returns once the
 * popup is gone. The result is fixed before the wheels turn, so they only act it out. A tap on
 * spin and the closing of the popup both answer spinAsked, with true and false. After the spin,
 * showRewardEffect flies the building to its plot on the current island.
 */
#include "game/island/wheel/island_wheel_controller.h"

#include <fmt/format.h>

#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/local_storage.h"
#include "game/flow/popup_order.h"
#include "game/hud/effects/burst.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/effects/flights.h"
#include "game/island/island_loader_base.h"
#include "game/island/player_island_manager.h"
#include "game/net/messages/island.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/ui/ui_manager.h"
#include "game/ui/until_answered.h"

REGISTER_COMPONENT(IslandWheelController);

namespace {

constexpr float SMALL_WHEEL_END_ROTATION[] = {-128.5f, -228.5f, -50, 50, 0};  // from level 1 on

// Guards the later indexing by type and by level - 1. The table's length sets the highest level:
// with five entries, 1 to 5 pass while 0 and 6 are refused.
bool isOnTheWheels(int type, int level) {
    return isBuildingType(type) && level >= 1 && level <= std::ssize(SMALL_WHEEL_END_ROTATION);
}

}  // namespace

Flow<std::optional<IslandWheelController::Result>> IslandWheelController::createAndPop(std::int64_t guid) {
    const auto popup = UIManager::Instance().Open<IslandWheelController>();
    if (!popup) co_return std::nullopt;
    // Both are taken while the popup surely exists. It can go during any wait below, which is why
    // it is checked again before each later use.
    const Later<bool> gone = closed(popup), spinAsked = popup->spinAsked;
    // Without this, closing the popup unspun would leave the flow waiting for a tap.
    popup->onClosed.listen(nobody, [spinAsked] { spinAsked.set(false); });
    if (!co_await spinAsked) co_return std::nullopt;

    std::optional<Result> result;
    // Test values that lie on the wheels replace the request to the server and count as one added
    // star.
    if (isOnTheWheels(popup->testBuildingType, popup->testBuildingLevel))
        result = {static_cast<BuildingType>(popup->testBuildingType.get()), popup->testBuildingLevel, 1};
    else result = co_await Exchange(guid);
    // The animation is only started here. Its end closes the popup, which answers the wait below;
    // without a result the popup is closed directly. If the player's popup went early, the result
    // is still returned.
    if (popup && result) run(popup, popup->onGetRewardIndex(*result));
    else if (popup) popup->Close();
    co_await gone;
    co_return result;
}

Flow<std::optional<IslandWheelController::Result>> IslandWheelController::Exchange(std::int64_t guid) {
    C2SExchangeRandomBuilding exchange;
    exchange.guid = guid;
    const auto answer = co_await requestUntilAnswered<S2CExchangeRandomBuilding>(exchange);
    // A building that the wheels can't show is treated as a failure even in a successful answer:
    // nothing is saved, and since there is no error text the notice uses the one for a timeout.
    if (answer.succeeded() && isOnTheWheels(answer->buildingType, answer->buildingLevel)) {
        saveAttackProtectTime(answer->attackProtectionTime);
        co_return Result{static_cast<BuildingType>(answer->buildingType), answer->buildingLevel,
                         answer->addedStars};
    }
    co_await noticeRead(answer.succeeded() ? NetErrorCode::getDescription(NetErrorCode::TimeOut::TIMEOUT)
                                           : answer.errorText());
    co_return std::nullopt;
}

void IslandWheelController::saveAttackProtectTime(std::int64_t time) {
    LocalStorage::SetString("attackProtectionTime", std::to_string(time));
    // Triggered after saving, so that listeners read the new time.
    EventManager::Instance().TriggerEvent(EventKeys::BuildRandomBuilding);
}

void IslandWheelController::Open() {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    // Without a current island the atlas stays as it was, and when there is none ShowIcon clears
    // the image's sprite.
    if (const auto* island = PlayerIslandManager::Current()) {
        _islandAtlas = island->GetShopIconAtlas();
        _islandName = island->getIslandName();
    }
    // Each building starts with its icon of level 1; showRewardEffect later swaps the won one for
    // the level that was drawn.
    for (BuildingType type : buildingTypes) ShowIcon(buildingImageList[static_cast<int>(type)], type, 1);
    run(*this, FlyIn());
}

void IslandWheelController::ShowIcon(Image& image, BuildingType type, int level) const {
    const std::string name = IslandLoaderBase::IconName(_islandName, type, level);
    image.setSprite(_islandAtlas ? _islandAtlas->sprite(name) : nullptr);
    image.setNativeSize();
}

// The item shows itself and flies out at the top, from where the wheels come down.
Flow<> IslandWheelController::FlyIn() {
    const Vec2 screen = DeviceHelper::Instance().getUIScreenSize();
    // On a screen of 750 by 1334 the item leaves at (375, 767), while the wheels wait a full
    // screen height up, at y 1334.
    const Vec3 out(screen.x / 2, screen.y / 2 + 100, 0);
    const Flights::PopUp popUp{.path = Flights::bendSideways(Vec3(0), out), .space = Space::Local};
    rootNode->setPosition({0, screen.y, 0});
    // Touches stay locked during the item's flight and the short pause after it, and are released
    // just before the wheels begin to slide in.
    Hold lock = UIManager::Instance().LockTouches();
    co_await Flights::popUpAndLeave(*flyIconNode, *blackAlpha, popUp);
    flyIconNode->setActive(false);
    co_await seconds(0.3);
    lock.release();
    moveYTo(*rootNode, 0, 0.35);
}

void IslandWheelController::onClickSpin() { spinAsked.set(true); }

Flow<> IslandWheelController::onGetRewardIndex(Result result) {
    // Hidden first, so that spin can't be tapped again while the wheels turn.
    buttonNode->setActive(false);
    // Both wheels turn at the same time: the big one in a routine of its own, the small one
    // awaited here. The loop below then waits for the big one, so the reward starts after the
    // slower of the two.
    const Routine big = run(*this, bigWheel->Spin(bigWheel->AngleOfGrid(static_cast<int>(result.type))));
    // Level 4 reads index 3 and stops at 50.
    co_await smallWheel->Spin(SMALL_WHEEL_END_ROTATION[result.level - 1]);
    while (big.isRunning()) co_await nextFrame();
    co_await showRewardEffect(result);
    Close();
}

// The level jumps onto the building, which grows and flies to its plot.
Flow<> IslandWheelController::showRewardEffect(Result result) {
    Object& label = resultLabel->object();
    Object& levelLabel = levelLabelList[result.level - 1].object();
    Image& building = buildingImageList[static_cast<int>(result.type)];
    // Read before anything moves, then used as the label's goal, the place of the burst and the
    // start of the flight.
    const Vec3 from = building.object().worldPosition();
    resultLabel->setText(fmt::format("LV{}", result.level));
    if (result.level == 5) {
        resultLabel->setColor(Color::parse("#FCFF02"));
        resultLabel->outlineColor = Color::parse("#AB1D04");
    }
    // The label takes the exact place of the wheel's own level label, which is hidden in the same
    // step, so the text seems to lift off the wheel.
    label.setWorldPosition(levelLabel.worldPosition());
    label.setActive(true);
    levelLabel.setActive(false);

    // Not awaited: the scaling runs beside the move below, which takes the same 0.3 seconds and is
    // the one waited for.
    scaleTo(label, Vec3(1.5f, 1.5f, 1), 0.3).ease(Ease::InOutSine);
    co_await worldMoveYTo(label, 0, 0.3).ease(Ease::InOutSine);
    co_await seconds(0.5);
    scaleTo(label, Vec3(0.5f, 0.5f, 1), 0.3).ease(Ease::InOutSine);
    co_await worldMoveYTo(label, from.y, 0.3).ease(Ease::InOutSine);
    label.setActive(false);
    AudioManager::Instance().playSound("multi_bet");
    playBurst("daily_bonus_boom", *rootNode, from);

    // The icon is changed while the image is almost invisible at 0.01. It then swells past its
    // size to 1.1, dips to 0.95 and settles at 1.
    co_await scaleTo(building.object(), 0.01f, 0.2);
    ShowIcon(building, result.type, result.level);
    co_await scaleTo(building.object(), 1.1f, 0.35);
    co_await scaleTo(building.object(), 0.95f, 0.1);
    co_await scaleTo(building.object(), 1.0f, 0.1);
    co_await seconds(0.7);

    Object& flying = resultImage->object();
    ShowIcon(*resultImage, result.type, result.level);
    flying.setWorldPosition(from);
    flying.setActive(true);
    // Asked for again here because many waits lie behind; without an island the flight ends where
    // it began.
    const auto* island = PlayerIslandManager::Current();
    const Vec3 to = island ? island->getBuildingPos(result.type) : from;
    // The path's side depends on whether the plot lies to the right of the start or straight in
    // line with it, or to the left.
    const std::vector<Vec3> bend = Util::getAverageBezierPath(from, to, to.x >= from.x);
    // The wheels shrink away and the building shrinks to 0.6 alongside the flight. The flight
    // alone is awaited, and onGetRewardIndex closes the popup when it ends.
    scaleTo(*rootNode, 0.0f, 0.3);
    scaleTo(flying, 0.6f, 0.6);
    co_await pathTo(flying, bend, 0.6).ease(Ease::InQuart);
}
