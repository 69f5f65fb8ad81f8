/*
 * Switches a building level between its whole and damaged pictures, reads downloaded pictures when
 * they are first needed, and puts smoke over damage. Load needs two things, a call of
 * UseDownloadedTexture and a shown object, and is tried from both sides because either may come
 * last.
 */
#include "game/island/view/building_level.h"

#include <algorithm>

#include "game/content/res_util.h"

REGISTER_COMPONENT(BuildingLevelProperty);
REGISTER_COMPONENT(BuildingLevelController);
REGISTER_COMPONENT(BuildingDamagedEffectController);

void IslandObjBase::Release() {
    object().setActive(false);
    object().destroy();
}

void BuildingLevelProperty::UseDownloadedTexture() {
    wanted = DownloadTexture;
    if (object().isShown()) Load();
}

void BuildingLevelProperty::Load() {
    auto* view = object().get<SpriteView>();
    // A decoded texture is kept and never read twice. After a missing or broken file it stays
    // empty, so the next showing tries again.
    if (!wanted || texture || !view) return;
    const Files::Path file = ResUtil::CacheFile("Island" + ImageUrlSuffix.get());
    if (Files::exists(file)) texture = Texture::decode(Files::read(file).value_or(""));
    if (!texture) return;
    sprite = Sprite::of(*texture);
    // The floor keeps the scale above zero: a density of 0 counts as 0.1.
    sprite->pixelsPerUnit = std::max(density.get(), 0.1f);
    view->setSprite(*sprite);
}

void BuildingLevelController::Show(bool damaged) {
    normalObj->setActive(!damaged);
    damagedObj->setActive(damaged);
}

void BuildingLevelController::Hide() {
    normalObj->setActive(false);
    damagedObj->setActive(false);
}

void BuildingLevelController::Smoke(const Ref<Template>& effect) {
    // Smoke that is already there stays as it is when an effect is given again, and is destroyed
    // when none is given.
    if (auto* burning = object().inChildren<BuildingDamagedEffectController>()) {
        if (!effect) burning->object().destroy();
        return;
    }
    if (!effect) return;
    const auto* view = damagedObj->inChildren<SpriteView>();
    Object& smoke = effect->instantiate(&*damagedObj, Template::Place::Reset);
    smoke.getOrAdd<BuildingDamagedEffectController>();
    const Sprite* picture = view ? view->sprite.get().get() : nullptr;
    if (!picture) return;
    smoke.setPosition({0, picture->size().y / 4, 0});
    // A picture part 120 high gives a scale of about 0.67; one of 60 is held at 0.5 and one of 300
    // at 1.
    smoke.setScale(std::clamp(picture->part.size().y / 180, 0.5f, 1.0f));
}
