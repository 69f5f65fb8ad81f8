// What a spin brings: showers of coins, and the signs that announce an attack and a raid.
#include <algorithm>

#include "engine/widgets/animator.h"
#include "engine/widgets/widgets.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"

namespace {

// Read with level - 1, like audioNames and slotWinCoinArr: the three must keep the same order and
// length.
constexpr std::string_view animNames[] = {"xiaojinbi", "zhongjinbi", "dajinbi"};
constexpr std::string_view audioNames[] = {AudioNames::GetSmallCoin, AudioNames::GetMediumCoin,
                                           AudioNames::GetBigCoin};
constexpr double signDelay = 0.15;  // after the reels have stopped

// With all particles below them, which end no later.
void playAndHide(Particles& particles) {
    // A kept effect comes through here each time it plays; without this its listeners would pile
    // up.
    particles.onStop.unlisten(particles);
    particles.onStop.listen(particles, [&particles] { particles.object().setActive(false); });
    // The object was switched off when it last stopped, so it has to be active again before its
    // particles play.
    particles.object().setActive(true);
    for (Particles* part : particles.object().allInChildren<Particles>()) part->play();
}

// Null at any step gives null: no view, no child of that name, or a child without particles.
Particles* showerOf(const Ref<Object>& view, std::string_view name) {
    const Object* child = view ? view->find(name) : nullptr;
    return child ? child->get<Particles>() : nullptr;
}

// The actor gets 11 against the mask's 10, so it is drawn above it. A null actor leaves just the
// mask raised.
void drawOverMask(Object& sign, Object* actor) {
    const Object* mask = sign.find("mask");
    if (auto* picture = mask ? mask->get<Graphic>() : nullptr) picture->order = 10;
    if (actor) actor->getOrAdd<SortingGroup>().sortingOrder = 11;
}

Ref<Template> weaponAnimation(int weaponId) {
    const std::string name = "slot_result_attack_" + std::to_string(weaponId);
    return ResManager::Instance().loadShareAnimPrefab(name, name);
}

Flow<> announceAttack(EffectManager& effects) {
    co_await seconds(signDelay);
    const Ref<Object> sign = effects.getEffectObject("Effect/Prefab/slot_result_attack");
    if (sign) {
        const int equipped = KProfileManager::Instance().AttackWeapon();
        // Weapon 4 loads slot_result_attack_4 and falls back to slot_result_attack_1 if that is
        // missing. An id of 1 or less goes straight to the first.
        Ref<Template> weapon = equipped > 1 ? weaponAnimation(equipped) : nullptr;
        if (!weapon) weapon = weaponAnimation(1);
        drawOverMask(*sign, weapon ? &weapon->instantiate(sign.get(), Template::Place::Reset) : nullptr);
    }
    // These waits run even without a sign, so the sound comes and whoever waits for the Finish is
    // held for the same 2.15 seconds in all.
    co_await seconds(1.3);
    AudioManager::Instance().playSound(AudioNames::LoadCannon);
    co_await seconds(0.7);
    // Asked again because the sign may have been destroyed during the waits.
    if (sign) sign->destroy();
}

Flow<> announceRaid(EffectManager& effects) {
    co_await seconds(signDelay);
    const Ref<Object> sign = effects.getEffectObject("Effect/Prefab/slot_result_raid");
    AudioManager::Instance().playSound(AudioNames::GoRaid);
    if (!sign) co_return;
    if (auto* shovel = sign->inChildren<Skeleton>()) {
        drawOverMask(*sign, &shovel->object());
        // play returns the length of the animation, so the sign stays exactly that long. A sign
        // without a skeleton is removed at once.
        co_await seconds(shovel->play("Raid"));
    }
    if (sign) sign->destroy();
}

}  // namespace

void EffectManager::showSlotWinCoin(int level) {
    if (level < 1 || level > 3) return;
    const std::string_view name = animNames[level - 1];
    std::vector<Ref<Object>>& pool = slotWinCoinArr[level - 1];
    // A shower that still plays is left alone, so quick wins overlap and the pool grows to the
    // largest number seen at once. Views without their particles don't count as idle.
    const auto idle = std::ranges::find_if(pool, [&](const Ref<Object>& view) {
        const Particles* shower = showerOf(view, name);
        return shower && !shower->isPlaying();
    });

    Ref<Object> view = idle != pool.end() ? *idle : nullptr;
    if (!view) {
        const Ref<Template> prefab = ResManager::Instance().loadShareAnimPrefab("coin_effect", name);
        if (!prefab) return;
        view = prefab->instantiate(&object());
        // A view without the named particles never enters the pool, and the sound is left out too.
        if (!showerOf(view, name)) return view->destroy();
        pool.push_back(view);
    }
    view->setWorldPosition(Vec3(0));
    playAndHide(*showerOf(view, name));
    AudioManager::Instance().playEffectSound(audioNames[level - 1]);
}

void EffectManager::showCoinBoomEffect(const std::string& particleName, Vec3 pos) {
    // Each name is loaded once. A failed load is kept as null as well, so later calls return
    // without trying again. There is one instance per name: a second call during play moves the
    // same effect to the new place.
    const auto [kept, isFirst] = dontDestroyParticleDic.try_emplace(particleName);
    if (isFirst) kept->second = getEffectObject("Effect/Prefab/" + particleName);
    Particles* particles = kept->second ? kept->second->inChildren<Particles>() : nullptr;
    if (!particles) return;
    kept->second->setWorldPosition(pos);
    playAndHide(*particles);
}

Finish EffectManager::showAttackAnim() { return play(announceAttack(*this)); }

Finish EffectManager::showRaidAnim() { return play(announceRaid(*this)); }
