// The tutorial of the pets, played with the parrot: egg, food, skill, experience, level, the skill's tip.
#include "game/pets/pet_manager.h"
#include "game/pets/scene/pet_ui_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"

// The tips below are written as plain lists of values, so the order of these fields matters: a new
// one belongs at the end, with a default.
struct PetUIController::Tip {
    enum Kind { ToPress, ToSee, ToRead };  // the last two end with a tap anywhere; the last doesn't darken

    Object& target;
    EnumTextKey text;
    Kind kind;
    Vec2 hole;
    float above;  // stands the text, in units of the world
    // Multiplied by the scale of the stage in showTip, while `above` is passed on as it is.
    Vec2 handOffset{0};
    float handTurn = 0;
};

// Turns the kind into two switches: a tap anywhere counts unless it is ToPress, and the mask is
// transparent just for ToRead.
Later<bool> PetUIController::showTip(const Tip& tip) {
    UIGuider& guider = UIGuider::Instance();
    const float scale = stage->scale().x;
    // The callback below holds a copy of this. Both stand for one result, so setting the copy
    // wakes the flow that awaits the returned one.
    const Later<bool> tapped;
    guider.GuideWithTip(
        {tip.target, tip.hole},
        {.text = LocaleManager::L(tip.text), .above = tip.above, .touchAny = tip.kind != Tip::ToPress},
        {.pointer = GuidePointer::Hand,
         .offset = tip.handOffset * scale,
         .scale = 0.7f,
         .transparentMask = tip.kind == Tip::ToRead},
        [tapped] {
            // The hand belongs to the shared guider, so its turn is undone or the next guide would
            // get a tilted hand. Hiding comes before set, so that a flow which goes straight on to
            // its next tip doesn't have that one hidden.
            UIGuider::Instance().GetOrCreateArrowGuide().hand->setAngles(Vec3(0));
            UIGuider::Instance().Hide();
            tapped.set(true);
        });
    guider.GetOrCreateArrowGuide().hand->setAngles({0, 0, tip.handTurn});
    return tapped;
}

// Just points at the egg: it waits for no tap and doesn't mark the step as finished.
void PetUIController::guideEgg() {
    if (petShowId != PetId::Parrot || GuideUtil::IsGuideFinished(GuideStep::PetClickEgg)) return;
    UIGuider::Instance().setInGuide(true);
    UIGuider::Instance().GetOrCreateArrowGuide().Show({*petNode, Vec2(0), {40, 80}}, true, {0, 70}, 0.7f);
}

// The step is marked after the tap, so a tip that was left unanswered can show again.
Flow<> PetUIController::guideFood() {
    if (petShowId != PetId::Parrot || GuideUtil::IsGuideFinished(GuideStep::PetClickFood)) co_return;
    co_await showTip({*btnFood, EnumTextKey::pet_guide_feed, Tip::ToPress, {190, 140}, 2.2f, Vec2(0), 100});
    onClickFood();
    GuideUtil::SetGuideFinished(GuideStep::PetClickFood);
}

// Experience leads to the level and info steps, other food to the skill and experience steps. The
// flow runs on after this has returned.
bool PetUIController::guideAfterFeeding(ItemType foodType) {
    const bool isExp = foodType == ItemType::PetExp;
    if (petShowId != PetId::Parrot ||
        GuideUtil::IsGuideFinished(isExp ? GuideStep::PetShowLevelUp : GuideStep::PetShowTip))
        return false;
    run(*this, isExp ? guideLevelAndInfo() : guideSkillAndExp());
    return true;
}

Flow<> PetUIController::guideSkillAndExp() {
    co_await showTip(
        {skillIcon->object(), EnumTextKey::pet_guide_active, Tip::ToSee, {120, 120}, 2, {0, -50}});
    co_await showTip({skillInfoLabel->object(),
                      EnumTextKey::pet_guide_ability,
                      Tip::ToRead,
                      {100, 100},
                      1.4f,
                      {250, -40}});
    // Marked before the next tip, so the explanation of the skill isn't repeated if the flow ends
    // while that tip waits.
    GuideUtil::SetGuideFinished(GuideStep::PetShowTip);

    if (GuideUtil::IsGuideFinished(GuideStep::PetClickExp)) co_return;
    co_await showTip({*btnExp, EnumTextKey::pet_guide_xp, Tip::ToPress, {190, 140}, 2.2f, Vec2(0), 100});
    onClickExp();
    GuideUtil::SetGuideFinished(GuideStep::PetClickExp);
}

Flow<> PetUIController::guideLevelAndInfo() {
    co_await showTip({skillInfoLabel->object(),
                      EnumTextKey::pet_guide_increased,
                      Tip::ToRead,
                      {100, 100},
                      1.4f,
                      {250, -50}});
    GuideUtil::SetGuideFinished(GuideStep::PetShowLevelUp);

    if (GuideUtil::IsGuideFinished(GuideStep::PetClickInfo)) co_return;
    co_await showTip(
        {*btnInfoNode, EnumTextKey::pet_guide_moreinfo, Tip::ToPress, {80, 80}, 1.5f, Vec2(0), -60});
    // Marked before the info is opened, because the co_await below may last as long as the player
    // looks at it.
    GuideUtil::SetGuideFinished(GuideStep::PetClickInfo);
    co_await onClickInfo();
}
