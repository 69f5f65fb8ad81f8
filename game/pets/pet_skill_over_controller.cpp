/*
 * Books the experience that a pet has gained by its skill, then replays it in a popup.
 * createAndPopup turns the result into stages, brings the pet's record to the last of them and
 * waits until the popup has closed. Open fills the labels and starts replay, which fills the bar
 * stage by stage with a level-up show for each new level, lets the nodes vanish and closes the
 * popup. As the record is written before the popup opens, the animation only shows what is booked
 * already.
 */
#include "game/pets/pet_skill_over_controller.h"

#include "engine/base/log.h"
#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/flow/popup_order.h"
#include "game/pets/experience_bar.h"
#include "game/pets/level_up_show.h"
#include "game/pets/pet_manager.h"
#include "game/pets/pet_skeleton_item.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(PetSkillOverController);

// As far as the rows of its levels go.
PetSkillOverController::Stages PetSkillOverController::stagesOf(PetInfo pet, const PetSkillRet& skill) {
    Stages stages{pet};
    // A pet at level 3 with 80 experience gains 150, and the row of level 3 asks for 100. The sum
    // is 230, of which 130 are left at level 4. With levelDest 4 the stages are level 3 with 80,
    // level 4 with 0 and level 4 with 130.
    int32_t exp = saturatedSum(pet.curExp, skill.skillExp);
    while (pet.level < skill.levelDest) {
        const auto row = TableManager::getPetData(pet.id, pet.level);
        // The row of the next level has to exist as well, because showLevelUpAnim reads the stars
        // of each new level without a check.
        if (!row || !TableManager::getPetData(pet.id, pet.level + 1)) {
            logError("progressAnim petData is null : pedId : {} , level : {}", pet.id, pet.level);
            break;
        }
        exp = saturatedSum(exp, -std::max(row->exp, 0));
        ++pet.level;
        pet.curExp = 0;
        stages.push_back(pet);
    }
    // levelDest decides the level, not the experience, so the rest can fall below 0 when the rows
    // ask for more than was gained; it then counts as 0.
    pet.curExp = std::max(exp, 0);
    stages.push_back(pet);
    return stages;
}

Flow<> PetSkillOverController::createAndPopup(PetInfo before, std::int64_t coins,
                                              std::shared_ptr<PetSkillRet> skill, Vec3 endPos) {
    if (!skill) co_return;
    const int petId = before.id;
    LogManager::Instance().logPetSkill(petId, KProfileManager::Instance().Bet(),
                                       std::min<int64_t>(coins, INT32_MAX), skill->levelSrc, 0,
                                       skill->levelDest, 0, skill->skillExp);
    if (!TableManager::getPetData(petId, before.level, true))
        co_return logError("refreshUI petData is null : pedId : {} , level : {}", petId, before.level);

    const Stages stages = stagesOf(before, *skill);
    const auto pet = PetManager::Instance().getPetInfo(petId);
    if (pet->level == before.level && pet->curExp == before.curExp)
        PetManager::Instance().updatePetInfo(std::make_shared<PetInfo>(stages.back()));
    co_await closed(UIManager::Instance().Open<PetSkillOverController>(stages, coins, endPos));
}

void PetSkillOverController::Open(Stages stages, std::int64_t coins, Vec3 endPos) {
    logicCanCloseFlag = false;
    backAlpha = 190;
    UIPopupBase::Open();
    // The turtle gets a sentence where the other pets get an amount of coins, so just one of the
    // two nodes is active.
    const bool defends = stages.front().id == PetId::Turtle;
    moneyNode->setActive(!defends);
    moneyLabel->setText(Util::toThreeParts(coins));
    desLabel->object().setActive(defends);
    desLabel->setText(LocaleManager::L(coins < 1 ? EnumTextKey::pet_turtle_skill_away
                                                 : EnumTextKey::pet_turtle_skill_show));
    levelNode->show(stages.front());
    petSpinItem = PetSkeletonItem::create(stages.front().id, *petNode);
    run(*this, replay(std::move(stages), endPos));
}

Flow<> PetSkillOverController::replay(Stages stages, Vec3 endPos) {
    co_await popIn(petSpinItem->object());
    for (Object* node : {&*resultNode, &levelNode->object()}) {
        co_await seconds(0.2);
        co_await popIn(*node);
    }
    AudioManager::Instance().playEffectSound(AudioNames::ExpIncrease);
    co_await levelNode->catchStars(*animLayer, petNode->worldPosition() + Vec3(0, 0.3f, 0), {2.3f, -0.6f, 0},
                                   {2.4f, 2.4f, 0});

    // The first and last stages are no level-ups, so the loop leaves them out. Three stages give
    // one round, with index 1; two stages, which means no new level, give none.
    for (std::size_t stage = 1; stage + 1 < stages.size(); ++stage) {
        co_await levelNode->fillUp();
        co_await showLevelUpAnim(stages[stage]);
    }
    // After a level-up the bar stands at 0 of the new level, so this adds the rest; without one it
    // goes on from the old value.
    co_await levelNode->fillUpTo(stages.back().curExp);
    co_await hide(stages.back().id == PetId::Parrot, endPos);
    Close();
}

Flow<> PetSkillOverController::showLevelUpAnim(PetInfo pet) {
    // The bar is scaled to nothing while it changes to the new level, so the jump back to 0 is not
    // seen.
    co_await scaleTo(levelNode->object(), 0.0f, 0.2);
    levelNode->show(pet);

    // With a screen height of 1280 this is (640 + 60) * 0.01 = 7, which lets the stars leave over
    // the upper edge.
    const float aboveTheScreen = (DeviceHelper::Instance().getUIScreenSize().y / 2 + 60) * 0.01f;
    // The row is there because stagesOf adds no level without one. The show gets five stars at
    // most, even if the row grants more.
    LevelUp news{.level = pet.level,
                 .stars = std::min(TableManager::getPetData(pet.id, pet.level)->stars, 5),
                 .starTarget = {0, aboveTheScreen, 0},
                 .effect = petLevelUpText(pet.id, pet.level)};
    news.onTitle = [this] {
        AudioManager::Instance().playEffectSound(AudioNames::PetLevelUp);
        petSpinItem->playAnim(PetSkeletonItem::PetAction::pet_upgrade);
        after(*this, 0.25, [this] { playOnPet(petLvUpEffectPrefab.get(), *petNode); });
    };
    news.onStarsCounted = [] {
        KProfileManager::Instance().AddStars(0);
    };  // the counters show what was booked
    // The flow waits for the whole show before the bar returns, so the next filling starts on a
    // bar that can be seen.
    co_await levelUp->play(LevelUpShow::ofSkill, news);
    co_await popIn(levelNode->object());
}

Flow<> PetSkillOverController::hide(bool coinsFly, Vec3 endPos) {
    co_await seconds(0.2);
    co_await scaleTo(levelNode->object(), 0.0f, 0.3).ease(Ease::InQuad);
    co_await scaleTo(*petNode, petNode->scale() * 1.2f, 0.1);
    co_await scaleTo(*petNode, 0.0f, 0.25).ease(Ease::InQuad);
    // Without flying coins the result shrinks where it stands, and the flow ends with it.
    if (!coinsFly) co_return co_await scaleTo(*resultNode, 0.0f, 0.35).ease(Ease::InQuad);

    // Not awaited, so that it runs beside the move below; both take 0.7 seconds and end together,
    // before the sound.
    scaleTo(*resultNode, 0.2f, 0.7).ease(Ease::InQuad);
    co_await worldMoveYTo(*resultNode, endPos.y, 0.7).ease(Ease::InQuad);
    AudioManager::Instance().playEffectSound(AudioNames::MultiBet);
}
