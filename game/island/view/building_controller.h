#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "game/data/records/island_data.h"
#include "game/island/view/building_level.h"
#include "game/island/view/island_buttons.h"

enum class IslandMode { Player, Attack, Raid };  // a visit looks like a raid

// One plot of an island: the level that stands on it, and for its owner the signs that build and repair.
class BuildingController : public IslandObjBase {
public:
    // The data stays the manager's, which changes it and then asks for a refresh.
    void Init(IslandData::BuildingData& data, IslandMode mode, int maxBuildingLevel);
    IslandData::BuildingData& Data() const { return *_data; }

    void Refresh();
    void refreshButtonStatus();
    void hideQuickButton();

    // From the one to the middle of the other it takes no taps. It ends by sinking and rising again.
    void BeginBuild();
    void EndBuild(std::function<void()> animMid = {}, std::function<void()> animEnd = {});

    void OnClick();
    std::function<void(BuildingController&)> OnClicked;

    Fields<BuildingLevelController> levelCtrls{this, "levelCtrls"};
    Field<IslandQuickButton> quickBuildButton{this, "quickBuildButton"};

    void created() override;

private:
    Flow<> SinkAndRise(std::function<void()> animMid, std::function<void()> animEnd);
    void PopButtons(float to, double swell, double settle);

    OptionalField<Object> site{this, "site"};  // marks the empty plot
    Field<BuildingButton> buildingButton{this, "buildingButton"};
    Field<IslandQuickButton> quickFixButton{this, "quickFixButton"};
    Field<IslandQuickButton> quickFixButtonGray{this, "quickFixButtonGray"};
    Field<IslandQuickButton> quickBuildButtonGray{this, "quickBuildButtonGray"};
    OptionalField<Object> quickButtonHolder{this, "quickButtonHolder"};

    IslandData::BuildingData nothingBuilt;
    IslandData::BuildingData* _data = &nothingBuilt;
    IslandMode _islandMode = IslandMode::Raid;
    int _maxBuildingLevel = 0;
    bool animFlag = false;
    Tween buttonsPopping;
};
