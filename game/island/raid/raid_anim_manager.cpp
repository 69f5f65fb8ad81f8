/*
 * Plays the digging of a raid as effects at a place in the world, with a sound that ends with the
 * digging. Dig() and DigByPet() are flows that end when the shovel or the pet is removed, so a
 * caller can wait for them. Both keep their sound in raidAudioId, through which destroyed()
 * silences it if the object goes first.
 */
#include "game/island/raid/raid_anim_manager.h"

#include "engine/widgets/animator.h"
#include "engine/world/timer.h"
#include "game/content/audio_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"

REGISTER_COMPONENT(RaidAnimController);

void RaidAnimController::created() {
    constexpr std::int64_t firstShovelId = 101;
    // Icons count from 1: weapon 101 takes raid_anim_icon1 and weapon 103 takes raid_anim_icon3.
    const std::string name =
        "raid_anim_icon" + std::to_string(KProfileManager::Instance().RaidWeapon() - firstShovelId + 1);
    // Without an atlas or a sprite of that name, the shovel keeps the look it has.
    if (const Ref<Sprite> own = atlas.get() ? atlas.get()->sprite(name) : nullptr)
        object().getOrAdd<Image>().setSprite(own);
}

Flow<> RaidAnimManager::Dig(Vec3 position) {
    constexpr double MIN_RAID_DURATION = 1.5;
    Place("wajue_keng", position);
    const Ref<Object> shovel = Place("wajue_chanzi", position);
    raidAudioId = AudioManager::Instance().playEffectSound(AudioNames::RaidDig);
    co_await seconds(MIN_RAID_DURATION);
    AudioManager::Instance().stopAudio(raidAudioId);
    if (shovel) shovel->destroy();
}

Flow<> RaidAnimManager::DigByPet(Vec3 position) {
    // The hole opens 0.6 seconds into the pet's animation, on a timer that runs beside this flow.
    after(*this, 0.6, [=, this] { Place("pet_wajue_keng", position); });
    const Ref<Object> pet = Place("PetRaid", position - Vec3(0.4f, 0, 0));
    Skeleton* skeleton = pet ? pet->inChildren<Skeleton>() : nullptr;
    raidAudioId = AudioManager::Instance().playEffectSound(AudioNames::PetParrotSkill);
    // The animation gives the time to wait; without a skeleton that is 0 and the sound stops at
    // once.
    co_await seconds(skeleton ? skeleton->play("pet_skill") : 0);
    AudioManager::Instance().stopAudio(raidAudioId);
    if (pet) pet->destroy();
}

void RaidAnimManager::SpoutCoins(Vec3 position) {
    Place("penjinbi", position);
    AudioManager::Instance().playSound(AudioNames::GetMediumCoin);
}

Object* RaidAnimManager::Place(std::string_view effect, Vec3 position) {
    Object* placed =
        EffectManager::Instance().getEffectObject("Effect/Prefab/" + std::string(effect), &object());
    // An effect can be missing; callers get null and have to test it before they destroy it.
    if (placed) placed->setWorldPosition(position);
    return placed;
}

void RaidAnimManager::destroyed() {
    // When the game shuts down, the audio manager may be gone before this object.
    if (AudioManager::InstanceExists()) AudioManager::Instance().stopAudio(raidAudioId);
}
