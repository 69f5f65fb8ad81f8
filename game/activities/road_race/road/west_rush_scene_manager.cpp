/*
 * Sets up the road scene and keeps the road under the runner: a belt of sections, the tile he
 * stands on, and the objects lent to the tiles. OnShow() collects the milestones before it builds
 * the road, since the tiles ask for the last one, and opens the screen at the end. During a run
 * touchStage() moves sections ahead and feeds the progress bar, while a skip lays the whole belt
 * anew.
 */
#include "game/activities/road_race/road/west_rush_scene_manager.h"

#include "game/activities/road_race/road/player_controller.h"
#include "game/activities/road_race/road/west_rush_road_controller.h"
#include "game/activities/road_race/road/west_rush_scene_helper.h"
#include "game/activities/road_race/screen/west_rush_ui_controller.h"
#include "game/data/records/collect_item.h"

REGISTER_COMPONENT(WestRushSceneManager);
REGISTER_COMPONENT(WestRushSceneHelper);

static constexpr int roadCount = 4;
static constexpr std::size_t stageEffectCount = 35;

bool WestRushSceneManager::OnShow(ActivityBase* activity) {
    const auto* event = dynamic_cast<const WestRushActivity*>(activity);
    view = object().inChildren<WestRushSceneHelper>();
    // These checks come before anything is created, so a refusal here leaves nothing behind.
    if (!event || !event->isPlayable() || !view) return false;
    if (!view->avatar.get() || !view->section.get() || !view->tile.get() || !view->bridge.get()) return false;

    race = *event;
    step = event->getTrailCount();
    // getEndStep() takes the last entry, so the list must not be empty and must end with the
    // furthest milestone.
    for (const auto& milestone : event->getCollectItems()) milestones.push_back(milestone->collectCount);
    player = view->avatar.get()->instantiate(&*view->ground).getOrAdd<PlayerController>();
    player->init(*this, *view->camera);
    initRoad();
    uiController = WestRushUIController::createAndPop(*this, *event);
    return static_cast<bool>(uiController);
}

void WestRushSceneManager::Release() {
    if (uiController) uiController->Close();
    EventSceneController::Release();
}

// The road

void WestRushSceneManager::initRoad() {
    if (RoadLayout::firstSectionAt(step) == 0) {  // the desert behind the start
        Object& before = view->section.get()->instantiate(&*view->ground);
        before.setName("Section_Pre");
        // One section's length before tile 0: with tile 0 at z 0 and tile 50 at z 500 it would
        // stand at -500. It gets no road controller, and so no tiles.
        before.setPosition(
            {0, 0, 2 * RoadLayout::placeOf(0).z - RoadLayout::placeOf(RoadLayout::tilesInASection).z});
    }
    while (roadList.size() < roadCount) {
        auto& road = view->section.get()->instantiate(&*view->ground).add<WestRushRoadController>();
        road.build(*this, *view->tile.get(), *view->bridge.get());
        roadList.push_back(road);
    }
    resetRoadByStep(step);
    // Needs the road in place, because it looks up the tile under the runner.
    placeRunner();
}

void WestRushSceneManager::resetRoadByStep(int tile) {
    // Hidden first, because init() switches on again those that belong on the new stretch.
    for (const Ref<Object>& box : {giftBox1, giftBox2, finalBox})
        if (box) box->setActive(false);
    for (int index = RoadLayout::firstSectionAt(tile); const auto& road : roadList)
        road->init(index++, race.get(), 0);
}

void WestRushSceneManager::checkRoadChange() {
    if (!race) return;
    // Without init, coins and spins are not put back on tiles the runner has reached.
    for (const auto& road : roadList) road->resetByServer(*race.get(), false);
}

WestRushStageController* WestRushSceneManager::getStageByStep(int tile) const {
    for (const auto& road : roadList)
        if (auto* stage = road->getStageByStep(tile)) return stage;
    return nullptr;
}

// The tile under the runner

void WestRushSceneManager::placeRunner() {
    player->setPlayerPos(RoadLayout::placeOf(step));
    checkCurStage(step);
    // Laying the road may have put a coin or spins on his own tile, which he has already reached.
    if (curStage) curStage->clearEffect();
}

void WestRushSceneManager::checkCurStage(int tile) {
    curStage = getStageByStep(tile);
    if (curStage) curStage->steppedOn();
}

void WestRushSceneManager::stepOff() {
    // Emptying curStage makes a second call harmless.
    if (const auto stage = std::exchange(curStage, nullptr)) stage->steppedOff();
}

void WestRushSceneManager::touchStage(int tile, bool finalStep) {
    if (auto* stage = getStageByStep(tile)) stage->steppedAnim(finalStep);
    for (const auto& road : roadList)
        if (road->getRoadMax() + RoadLayout::tilesInASection < tile)
            road->init(road->getRoadIndex() + roadCount, race.get(), midwayDashStep);
    uiController->refreshProgress(tile);
}

// What stands on it

Object* WestRushSceneManager::getStageEffect(ItemType itemType) {
    std::vector<Ref<Object>>& pool = stageEffectMap[itemType];
    for (const Ref<Object>& effect : pool)
        if (!effect->isActive()) {
            effect->setActive(true);
            return effect.get();
        }
    const Ref<Template>& look = itemType == ItemType::Coin ? view->coinEffect : view->spinEffect;
    // Each item type has a pool of its own with this limit. A null makes the tile do with its
    // picture.
    if (!look || pool.size() >= stageEffectCount) return nullptr;
    return pool.emplace_back(look->instantiate(&*view->ground)).get();
}

Object* WestRushSceneManager::getStageBox(ItemType itemType, int itemId) {
    const bool isFinal = itemType == ItemType::Box;
    // There is one object for each of the three boxes, made at first use, so a new request takes
    // it away from where it stood.
    Ref<Object>& box = isFinal ? finalBox : itemId == 1 ? giftBox1 : giftBox2;
    const Ref<Template>& look = isFinal ? view->finalBox : itemId == 1 ? view->giftBox1 : view->giftBox2;
    if (!box && look) box = look->instantiate(&*view->ground);
    if (!box) return nullptr;
    // A box just opened may still be shrinking, which would go on at its new place; the scale is
    // restored for the same reason.
    killTweens(*box);
    box->setScale(1);
    box->setActive(true);
    return box.get();
}
