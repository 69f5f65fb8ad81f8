#pragma once

#include <vector>

#include "engine/motion/flow.h"
#include "engine/world/component.h"
#include "game/data/records/record.h"

class Image;
class Template;
class Text;
class VoyageTreasureActivity;
struct VoyageMapHelper;

// The sea chart above the table: a point for each stage, and the ship on the one that is played.
class VoyageMapController : public Component {
public:
    void initMap(Shared<VoyageTreasureActivity> voyage);  // on the object of its `VoyageMapHelper`
    Flow<> mapMoveAnim();                                 // to the voyage's stage
    int getCurrentShowStage() const { return currentShowStage; }
    void showFinalReward(float closeTime);

private:
    struct Point {
        Ref<Image> image;
        Ref<Text> numLabel;
        Vec3 place;  // on the strip
    };

    void addPiece(const Template& piece);
    float stripXFor(const Point& point) const;

    Shared<VoyageTreasureActivity> activity;
    Ref<VoyageMapHelper> view;
    std::vector<Point> points;
    int currentShowStage = 0;
};
