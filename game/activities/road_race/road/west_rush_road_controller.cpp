/*
 * Dresses the tiles of the road. A section builds its tiles once and is then given a new index
 * each time the scene moves it: init() blanks the tiles, scatters made-up marks if the server's
 * map does not reach them, and lets the server's marks and then the milestones write over these,
 * so the order of the passes matters. Coins, spins and boxes are borrowed from the scene, and a
 * coin or spin goes back when it is switched off.
 */
#include "game/activities/road_race/road/west_rush_road_controller.h"

#include <algorithm>

#include "game/activities/road_race/road/road_plan.h"
#include "game/activities/road_race/road/west_rush_scene_manager.h"
#include "game/core/util.h"
#include "game/data/records/collect_item.h"

// Turns the coin or the spins that hover over a tile.
class StageItemEffect : public Component {
public:
    void update(float seconds) override;
};

void StageItemEffect::update(float seconds) {
    // A quarter turn each second; fmod keeps the angle within one turn however long the effect
    // hovers.
    object().setAngles({0, std::fmod(object().angles().y - 90 * seconds, 360.0f), 0});
}
REGISTER_COMPONENT(StageItemEffect);
REGISTER_COMPONENT(WestRushStageController);

// A tile

void WestRushStageController::setStep(WestRushSceneManager& roadScene, int newStep) {
    scene = roadScene;
    step = newStep;
    // A dip begun on the old stretch would otherwise go on moving the tile after it has been
    // levelled.
    killTweens(*dip);
    dip->setPosition(Vec3(0));
    setStageItem(TrailMark::None, true);
}

void WestRushStageController::setMat(std::string_view look, float yaw) {
    if (looks.get()) top->setSprite(looks.get()->sprite("west_rush_tile_" + std::string(look)));
    // The turn is set with each look, so the next plain one undoes that of a dash.
    top->object().setAngles({0, 0, -yaw});
}

void WestRushStageController::setStageItem(TrailMark mark, bool init) {
    // Finds leave before clearEffect(), so that a refresh with the same mark keeps the effect
    // already hovering there.
    if (mark == TrailMark::Coin || mark == TrailMark::Spin) return setFind(mark, init);
    clearEffect();
    // A heading of 90 degrees runs straight along z and needs no turn; at 60 the arrowless picture
    // is given a yaw of 30.
    if (mark == TrailMark::Dash) setMat("dash", 90 - RoadLayout::headingOf(step));
    else if (mark == TrailMark::BoxPre) setMat("landing");
    else if (step == 0) setMat("start", -12);
    else setMat("plain");
}

void WestRushStageController::setFind(TrailMark mark, bool init) {
    setMat(mark == TrailMark::Coin ? "coin" : "spins");
    // The picture has changed by now in any case. The effect is left as it is when it already
    // fits, or when a refresh meets a tile at or behind the runner.
    if (effectType == mark || (!init && scene->getStep() >= step)) return;
    clearEffect();
    stageEffectObj = scene->getStageEffect(mark == TrailMark::Coin ? ItemType::Coin : ItemType::Spins);
    // With none to lend, the tile shows its picture alone. effectType stays None, so a later
    // refresh tries again.
    if (!stageEffectObj) return;
    stageEffectObj->setPosition(RoadLayout::placeOf(step) + Vec3(0, 0.25f, 0));
    effectType = mark;
}

// The box is not remembered here, so clearing the tile does not hide it. Without showBox the tile
// only gets the box picture.
void WestRushStageController::setGiftBox(int kind, bool showBox) {
    clearEffect();
    setMat("box");
    if (Object* box = showBox ? scene->getStageBox(ItemType::GiftBox, kind) : nullptr)
        box->setPosition(RoadLayout::placeOf(step) + Vec3(0, 0.05f, 0));
}

void WestRushStageController::clearEffect() {
    // Switching the effect off is what returns it: getStageEffect lends out whatever is inactive.
    if (const Ref<Object> effect = std::exchange(stageEffectObj, nullptr)) effect->setActive(false);
    effectType = TrailMark::None;
}

static constexpr float tileDip = 0.07f;

void WestRushStageController::steppedOn() {
    killTweens(*dip);
    dip->setPosition({0, -tileDip, 0});
}

void WestRushStageController::steppedOff() { moveYTo(*dip, 0, 0.25); }

// The last tile of a run stays down until steppedOff(). One that is only passed sinks, swings as
// far above its level and settles, in 0.45 seconds.
void WestRushStageController::steppedAnim(bool finalStep) {
    if (finalStep) return steppedOn();
    Sequence(*dip)
        .append(moveYTo(*dip, -tileDip, 0.05))
        .append(moveYTo(*dip, tileDip, 0.25))
        .append(moveYTo(*dip, 0, 0.15));
}

// A section

void WestRushRoadController::build(WestRushSceneManager& roadScene, const Template& tile,
                                   const Template& bridge) {
    scene = roadScene;
    for (int i = 0; i < RoadLayout::tilesInASection; ++i) {
        // Measured from the z of tile 0, because init() puts the whole section at the z of its
        // first tile. The same layout fits each index, as fifty tiles are five full windings.
        const Vec3 place = RoadLayout::placeOf(i) - Vec3(0, 0, RoadLayout::placeOf(0).z);
        if (i % RoadLayout::tilesInAWinding == 0)
            bridgeList.emplace_back(bridge.instantiate(&object()))->setPosition(place);
        Object& stage = tile.instantiate(&object());
        stage.setPosition(place);
        stageList.push_back(stage.getOrAdd<WestRushStageController>());
    }
}

// Section 2 holds the tiles 100 to 149.
int WestRushRoadController::getRoadMin() const { return roadIndex * RoadLayout::tilesInASection; }
int WestRushRoadController::getRoadMax() const { return getRoadMin() + RoadLayout::tilesInASection - 1; }

WestRushStageController* WestRushRoadController::getStageByStep(int step) const {
    return step >= getRoadMin() && step <= getRoadMax() ? stageList[step - getRoadMin()].get() : nullptr;
}

void WestRushRoadController::init(int index, const WestRushActivity* race, int midwayDash) {
    roadIndex = index;
    object().setName("Section_" + std::to_string(index));
    object().setPosition({0, 0, RoadLayout::placeOf(getRoadMin()).z});

    for (int step = getRoadMin(); const auto& tile : stageList) {
        // Tiles beyond the last milestone are hidden but still get their step, which hands back
        // the effects they had borrowed.
        tile->object().setActive(step <= scene->getEndStep());
        tile->setStep(*scene, step++);
    }
    for (int step = getRoadMin(); const auto& bridge : bridgeList) {
        bridge->setActive(step <= scene->getEndStep());
        step += RoadLayout::tilesInAWinding;
    }
    if (!race) return;

    // A section with either end on the map gets no made-up marks.
    if (!race->isMapped(getRoadMin()) && !race->isMapped(getRoadMax()))
        showFakeRandomReward(race->getStageConfig());
    resetByServer(*race, true);
    // Comes last, or the server's marks would cover it; 0 means that no dash is under way.
    if (auto* tile = midwayDash >= 1 ? getStageByStep(midwayDash) : nullptr)
        tile->setStageItem(TrailMark::Dash, true);
}

// Beyond the server's map the road only looks as if it had marks.
void WestRushRoadController::showFakeRandomReward(const Json& stageConfig) {
    using Numbers = List<std::int32_t>;
    // These numbers serve as indices into stageList. Each tile is popped once tried, so the next
    // mark goes on with the rest.
    std::vector<std::int32_t> tiles =
        Util::pickData(RoadLayout::tilesInASection, RoadLayout::tilesInASection);
    for (const auto& [mark, name] : {std::pair<TrailMark, std::string>{TrailMark::Coin, "coin"},
                                     {TrailMark::Spin, "spin"},
                                     {TrailMark::Dash, "dash"}}) {
        const auto counts = as<Numbers>(member(stageConfig, name + "Counts"));
        const auto weights = as<Numbers>(member(stageConfig, name + "CountWeights"));
        // A mark without counts, or with weights that do not pair up with them, is left out.
        if (counts.empty() || counts.size() != weights.size()) continue;
        // Tile 0 and hidden tiles use up one of the count without getting a mark, so fewer may
        // appear than were drawn.
        for (int left = Util::getRandomValueWithWeight(counts, weights); left > 0 && !tiles.empty();
             --left, tiles.pop_back())
            if (const auto& tile = stageList[tiles.back()]; tiles.back() != 0 && tile->object().isActive())
                tile->setStageItem(mark, true);
    }
}

void WestRushRoadController::resetByServer(const WestRushActivity& race, bool init) {
    for (const auto& tile : stageList)
        if (tile->object().isActive() && race.isMapped(tile->getStep()))
            tile->setStageItem(race.getItemByStep(tile->getStep()), init);
    // Repeated after each pass over the map, which may have repainted the landing and box tiles.
    markMilestones(race);
}

// The runner lands on a milestone, and its box stands on the tile after it.
void WestRushRoadController::markMilestones(const WestRushActivity& race) {
    for (const Shared<CollectItem>& milestone : race.getCollectItems()) {
        const int step = std::min(milestone->collectCount, scene->getEndStep());
        if (auto* landing = getStageByStep(step)) landing->setStageItem(TrailMark::BoxPre, true);

        // Looked up apart from the landing, since it may lie in the next section: a milestone at
        // 149 has its box on 150.
        auto* boxTile = getStageByStep(step + 1);
        if (!boxTile) continue;
        // A gift box appears only while the runner is short of its milestone. The final box
        // belongs to a tile past the end, which is hidden but still tells which section has to
        // place it, and it stands at x 0 instead of on the winding.
        if (step < scene->getEndStep())
            boxTile->setGiftBox(WestRushActivity::paysSpins(*milestone) ? 2 : 1, scene->getStep() < step);
        else if (Object* box = scene->getStageBox(ItemType::Box, 0))
            box->setPosition({0, 0, RoadLayout::placeOf(step + 1).z});
    }
}
