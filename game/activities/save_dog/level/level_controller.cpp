/*
 * Loads one attempt at a level and passes the steps of the game on to its pieces. MapTool fills
 * the piece lists; then init, prepareForGame and startGame follow in that order, since init
 * supplies the PlayController that the later steps use and gameOver counts only after startGame. A
 * loss travels the other way, from gameOver to PlayController. The text tip and the guiding hand
 * belong to the play screen, which is reached through PlayController.
 */
#include "game/activities/save_dog/level/level_controller.h"

#include "game/activities/save_dog/level/map_tool.h"
#include "game/activities/save_dog/level/play_controller.h"
#include "game/activities/save_dog/level/play_ui_controller.h"
#include "game/activities/save_dog/pieces/dog_controller.h"
#include "game/hud/effects/effect_manager.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(LevelController);

LevelController* LevelController::loadLevelByLevelIndex(SaveTheDogActivity& activity, int levelIndex,
                                                        Object& parent) {
    const Ref<Template> frame = activity.getLevelTemplatePrefab();
    const int levelId = activity.getLevelName(levelIndex);
    const Json root = activity.LoadMapConfig(levelId);
    LevelController* level = frame ? MapTool::generateOneLevel(activity, root, *frame, parent) : nullptr;
    if (!level) return nullptr;
    level->object().setName(fmt::format("level{}", levelId));
    level->guideFlag = as<int>(member(root, "guide")) == 1;
    level->guideTips = as<Str>(member(root, "tipText"));
    return level;
}

void LevelController::init(PlayController& playController) {
    // Set before anything else, because showGuide and the text tip reach the screen through it.
    _playController = playController;
    for (const auto& pieces : lists)
        for (const Ref<MapPiece>& piece : pieces) piece->init(*this);
    if (guideFlag) showGuide();

    // A tip from the level file beats the bone tip. It is tried as a text key first, and if that
    // yields nothing the string itself is shown. With neither tip the text is empty, which hides
    // the tip's node.
    std::string text = list(PieceList::Bones).empty() ? "" : LocaleManager::L(EnumTextKey::level_bonetip);
    if (!guideTips.empty()) text = LocaleManager::L(guideTips, "");
    playController.getPlayUIController().showTextTip(text.empty() ? guideTips : text);
}

void LevelController::prepareForGame() {
    for (const auto& pieces : lists)
        for (const Ref<MapPiece>& piece : pieces) piece->prepareForGame();
}

void LevelController::startGame() {
    for (const auto& pieces : lists)
        for (const Ref<MapPiece>& piece : pieces) piece->start();
    _playController->getPlayUIController().showTextTip("");
    hideTouchForbid();
    _isGameing = true;
}

void LevelController::hideTouchForbid() {
    for (Object* item : mapNode->children())
        if (item->name() == "TouchForbid") item->setActive(false);
}

bool LevelController::isEatBoneDone() {
    if (_isEatBone || list(PieceList::Bones).empty()) return true;
    static_cast<DogController&>(*list(PieceList::Dogs).front()).noEatBoneAnim();
    gameOver();
    return false;
}

void LevelController::showTip(bool show) {
    tipLine->object().setActive(show);
    if (!show) hideGuide();
}

void LevelController::showGuide() {
    // Stops a hand that is still moving. It also hides tipLine, so the line has to be switched on
    // after this call.
    hideGuide();
    if (tipLine->points.empty()) return;
    tipLine->object().setActive(true);
    std::vector<Vec3> way;
    for (const Vec2 point : tipLine->points) way.push_back(EffectManager::placeOf(tipLine->object(), point));
    _guideHand = *_playController->getPlayUIController().guideHand;
    _guideHand->setActive(true);
    _guideHand->setWorldPosition(way.front());
    lineTo(*_guideHand, way, 2.5).ease(Ease::Linear).loop();
}

void LevelController::hideGuide() {
    tipLine->object().setActive(false);
    // The hand is the screen's and outlives this level, so its looping tween has to be killed here
    // before the level is destroyed. Taking the reference out makes a second call harmless.
    if (const Ref<Object> hand = std::exchange(_guideHand, nullptr)) {
        hand->setActive(false);
        killTweens(*hand);
    }
}

Object& LevelController::getNearDog(Vec2 from) {
    const auto distance = [from](const Ref<MapPiece>& dog) {
        return glm::distance(from, Vec2(dog->object().worldPosition()));
    };
    // generateOneLevel gives up a level without a dog, so there is a minimum to dereference.
    return (*std::ranges::min_element(list(PieceList::Dogs), {}, distance))->object();
}

bool LevelController::isLevelOver() const { return _playController && _playController->isLevelOver(); }

void LevelController::gameOver() {
    // Lets one report of a loss through and none before startGame. A win leaves this flag set;
    // levelFailed then turns the report away by its own.
    if (std::exchange(_isGameing, false) && _playController) _playController->levelFailed();
}

Object* LevelController::showParticleEffect(std::string_view name, const Object& inPlaceOf) const {
    return activity ? activity->showParticleEffect(name, inPlaceOf.parent(), inPlaceOf.worldPosition())
                    : nullptr;
}

Ref<Sprite> LevelController::getSprite(std::string_view name) const {
    return activity ? activity->getSpriteByName(name) : nullptr;
}
