#pragma once

#include <cstdint>
#include <optional>

#include "engine/widgets/animator.h"
#include "game/data/tables/island_tables.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/wheel/wheel_motion.h"

// Turns a random building into a level on the island: the big wheel chooses the building, the small one the
// level.
class IslandWheelController : public UIPopupBase {
public:
    struct Result {
        BuildingType type;
        int level;
        int addedStars;
    };

    // Ends when the popup is gone, with what the server has booked; with none when it has refused. The request
    // is this flow's, not the popup's.
    static Flow<std::optional<Result>> createAndPop(std::int64_t guid);
    void Open();

private:
    static Flow<std::optional<Result>> Exchange(std::int64_t guid);
    static void saveAttackProtectTime(std::int64_t time);

    Flow<> FlyIn();
    void onClickSpin();
    Flow<> onGetRewardIndex(Result result);
    Flow<> showRewardEffect(Result result);
    void ShowIcon(Image& image, BuildingType type, int level) const;

    Field<WheelMotion> bigWheel{this, "bigWheel"};
    Field<WheelMotion> smallWheel{this, "smallWheel"};
    Fields<Image> buildingImageList{this, "buildingImageList"};
    Fields<Text> levelLabelList{this, "levelLabelList"};
    Field<Object> buttonNode{this, "buttonNode"};
    Field<Text> resultLabel{this, "resultLabel"};
    Field<Object> rootNode{this, "rootNode"};
    Field<Object> flyIconNode{this, "flyIconNode"};
    Field<Object> blackAlpha{this, "blackAlpha"};
    Field<Image> resultImage{this, "resultImage"};
    // With both the button plays that result, without the server.
    Setting<int> testBuildingType{this, "testBuildingType", -1};
    Setting<int> testBuildingLevel{this, "testBuildingLevel", -1};
    Action spinTap{this, "onClickSpin", [this] { onClickSpin(); }};

    Later<bool> spinAsked;  // false: closed before that
    Ref<Atlas> _islandAtlas;
    std::string _islandName;
};
