/*
 * Shows one plot from data that it points to, and decides which signs are visible and whether a
 * tap counts. Init sets data and mode and calls Refresh, which shows the matching level and then
 * updates the signs. A build runs from BeginBuild to SinkAndRise, and animFlag blocks taps and
 * sign updates in between. The flag is cleared at the bottom of the sinking, before animMid, so a
 * refresh made in that callback reaches the signs.
 */
#include "game/island/view/building_controller.h"

#include "game/app/game_manager.h"
#include "game/island/player_island_manager.h"

REGISTER_COMPONENT(BuildingController);

void BuildingController::created() {
    for (BuildingButton* button : object().allInChildren<BuildingButton>())
        button->OnClickEvent.listen(*this, [this] { OnClick(); });
}

void BuildingController::Init(IslandData::BuildingData& data, IslandMode mode, int maxBuildingLevel) {
    // Held by pointer, so the data must outlive its use here. Before Init the pointer leads to an
    // empty record of its own, which keeps Data() valid.
    _data = &data;
    _islandMode = mode;
    _maxBuildingLevel = maxBuildingLevel;
    Refresh();
}

void BuildingController::Refresh() {
    if (site) site->setActive(_data->Level < 1);
    for (const auto& level : levelCtrls) {
        if (level->level == _data->Level) level->Show(_data->Damaged);
        else level->Hide();
    }
    refreshButtonStatus();
}

void BuildingController::refreshButtonStatus() {
    if (animFlag) return;
    if (_islandMode != IslandMode::Player) {
        buildingButton->object().setActive(false);
        return hideQuickButton();
    }
    const GameManager& game = GameManager::Instance();
    const bool quick = game.isQuickBuildAccess(), damaged = _data->Damaged;
    // Damage comes before building: a damaged plot can show a repair sign but no build sign. With
    // quick access, a whole building at level 3 of 5 and enough coins, quickBuildButton alone is
    // on.
    const bool buildable = quick && !damaged && _data->Level < _maxBuildingLevel;
    // The coins are asked for only when a sign would show. Without a player's island manager the
    // answer is no, which gives the gray sign.
    const bool affordable = (damaged || buildable) && game.playerIslandManager &&
                            game.playerIslandManager->haveEnoughCoin(*_data);
    buildingButton->object().setActive(!quick && _data->Level > 0);
    quickFixButton->object().setActive(damaged && affordable);
    quickFixButtonGray->object().setActive(damaged && !affordable);
    quickBuildButton->object().setActive(buildable && affordable);
    quickBuildButtonGray->object().setActive(buildable && !affordable);
}

void BuildingController::hideQuickButton() {
    for (const auto* button :
         {&quickFixButton, &quickFixButtonGray, &quickBuildButton, &quickBuildButtonGray})
        (*button)->object().setActive(false);
}

void BuildingController::OnClick() {
    if (!animFlag && _islandMode == IslandMode::Player && OnClicked) OnClicked(*this);
}

void BuildingController::BeginBuild() {
    animFlag = true;
    // With a holder the signs shrink together and keep their own states, so SinkAndRise can bring
    // them back. Without one they are switched off and need refreshButtonStatus to return.
    if (quickButtonHolder) PopButtons(0, 0.12, 0.18);
    else hideQuickButton();
}

void BuildingController::EndBuild(std::function<void()> animMid, std::function<void()> animEnd) {
    run(*this, SinkAndRise(std::move(animMid), std::move(animEnd)));
}

Flow<> BuildingController::SinkAndRise(std::function<void()> animMid, std::function<void()> animEnd) {
    co_await scaleTo(object(), 0.0f, 0.4).ease(Ease::InBack);
    animFlag = false;
    if (animMid) animMid();

    // It shoots up thin, lands broad and settles.
    Sequence rise(*this);
    rise.append(scaleTo(object(), Vec3(0.82f, 1.22f, 1), 0.2));
    rise.append(scaleTo(object(), Vec3(1.12f, 0.88f, 1), 0.1));
    rise.append(scaleTo(object(), 1.0f, 0.1));
    co_await rise.asTween();
    if (animEnd) animEnd();
    // Another build may have begun during the rise or in animEnd; its signs then stay shrunk.
    if (quickButtonHolder && !animFlag) PopButtons(1, 0.18, 0.12);
}

void BuildingController::PopButtons(float to, double swell, double settle) {
    // The running tween is stopped first, or two would scale the same holder at once.
    buttonsPopping.kill();
    buttonsPopping = Sequence(*this)
                         .append(scaleTo(*quickButtonHolder, 1.1f, swell))
                         .append(scaleTo(*quickButtonHolder, to, settle))
                         .asTween();
}
