/*
 * Lays out the stages as points on a long strip and keeps the ship in view on it. initMap() builds
 * the strip piece by piece and fills `points`, whose index is the stage; mapMoveAnim() later reads
 * the activity's stage and moves the ship and the strip there together. The final reward tip hangs
 * on the label with the number of stages.
 */
#include "game/activities/voyage/deck/voyage_map_controller.h"

#include "game/activities/voyage/deck/voyage_reward_item_controller.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/activities/voyage/voyage_treasure_activity.h"

static constexpr int stagesInAPiece = 4;
static constexpr float pieceWidth = 351, mapOffset = 50, passedAlpha = 135 / 255.0f;

void VoyageMapController::initMap(Shared<VoyageTreasureActivity> voyage) {
    activity = std::move(voyage);
    view = object().getOrAdd<VoyageMapHelper>();
    currentShowStage = activity->getStage();

    view->maxStageLabel->setText(std::to_string(activity->getStageLength()));
    if (activity->costsGems()) {
        view->maxStageLabel->object().parent()->getOrAdd<Button>().onClick.listen(
            *this, [this] { showFinalReward(2); });
        if (!activity->isDead() && !activity->isFinish()) showFinalReward(2);  // else a popup covers the map
    }

    const Ref<Template>& piece = view->mapItemPrefab;
    // Without the prefab there are no points, and mapMoveAnim() later returns before moving
    // anything.
    if (!piece) return;
    while (std::ssize(points) < activity->getStageLength()) addPiece(*piece);
    // After the pieces have been added, which would otherwise lie over the ship.
    view->shipImage->moveToFront();
    view->shipImage->setPosition(points[currentShowStage].place);
    view->mapNode->setPosition({stripXFor(points[currentShowStage]), 0, 0});
}

void VoyageMapController::addPiece(const Template& piece) {
    // `first` is a multiple of four, as a piece adds four points unless it is the last. With ten
    // stages the pieces start at stages 0, 4 and 8, at x 0, 351 and 702, and the last one hides
    // two of its points.
    const auto first = static_cast<int>(points.size()), length = activity->getStageLength();
    const Vec3 origin(pieceWidth * static_cast<float>(first / stagesInAPiece), 0, 0);
    auto& parts = piece.instantiate(&*view->mapNode).getOrAdd<VoyageMapItemHelper>();
    parts.object().setPosition(origin);

    for (int i = 0, stage = first; i < stagesInAPiece; ++i, ++stage) {
        Image& image = parts.stageImageList[i];
        Text& label = parts.numLabel[i];
        image.object().setActive(stage < length);
        // A line leads to the next stage, so the last stage has none.
        parts.lineList[i].setActive(stage + 1 < length);
        if (stage >= length) continue;

        label.setText(std::to_string(stage + 1));
        image.setSprite(activity->getSpriteByName(activity->isSpecialStage(stage) ? "voyage_point_safe"
                                                                                  : "voyage_point"));
        // The same look that mapMoveAnim() fades to, for stages reached before the map was built.
        if (stage <= currentShowStage) {
            image.setAlpha(passedAlpha);
            label.object().setActive(false);
        }
        points.push_back({image, label, origin + image.object().position()});
    }
}

// The ship keeps to the left edge until the last stage is in sight.
float VoyageMapController::stripXFor(const Point& point) const {
    // With the last point at 1200 and a view 600 wide, the limit is 650. A point at 300 puts the
    // strip at -250, with the ship 50 from the edge; a point at 1000 would need -950 and is held
    // at -650.
    const float maxMapOffset = points.back().place.x - view->mapView->size().x + mapOffset;
    return std::max(mapOffset - point.place.x, -maxMapOffset);
}

Flow<> VoyageMapController::mapMoveAnim() {
    currentShowStage = activity->getStage();
    // Past the last stage there is no point to sail to, and the map stays as it is.
    if (currentShowStage >= std::ssize(points)) co_return;
    const Point& point = points[currentShowStage];
    moveTo(*view->shipImage, point.place, 1);
    fadeTo(*point.image, passedAlpha, 1);
    fadeTo(*point.numLabel, 0, 1);
    // The moves and fades above also last one second, so this wait covers them.
    co_await moveXTo(*view->mapNode, stripXFor(point), 1);
}

void VoyageMapController::showFinalReward(float closeTime) {
    if (const Items& items = activity->getFinalRewardItems(); !items.empty())
        VoyageFinalRewardDetailController::createAndPopup(
            items, view->maxStageLabel->object().worldPosition(), closeTime);
}
