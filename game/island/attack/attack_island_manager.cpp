/*
 * Runs one attack, from the choice of a building to the way out. OnAttack starts Attack, which
 * sends the request; once that succeeds, Book credits the reward and Shoot plays out what is
 * already settled. Before that the target can still be swapped, with SwitchTarget loading the new
 * island first. The members responded, attacking and switching guard both entrances: an attack and
 * a switch can't overlap, and after a booked answer neither starts again.
 */
#include "game/island/attack/attack_island_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/boat_race/boat_race_activity.h"
#include "game/analytics/log_manager.h"
#include "game/content/download/download_helper.h"
#include "game/content/screen_calls.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/island/attack/attack_anim_controller.h"
#include "game/island/attack/attack_panel_controller.h"
#include "game/island/island_helper.h"
#include "game/island/result/mode_records.h"
#include "game/island/target_island_loader.h"
#include "game/island/view/island_controller.h"
#include "game/net/messages/attack.h"
#include "game/net/net_error_code.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/pets/pet_skill_over_controller.h"
#include "game/social/facebook_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

namespace {

constexpr int sharkId = 2;

bool canBeAttacked(const TargetInfo& target) {
    // Reads the target's own island record, because a switch is checked before that island is
    // loaded into the scene.
    const IslandData island = target.island->ConvertToIslandData();
    return std::ranges::any_of(buildingTypes,
                               [&](auto type) { return island.GetBuildingData(type).Attackable; });
}

std::string inRuinsText() { return LocaleManager::L(EnumTextKey::attack_nothing_left); }

std::int64_t petCoinsOf(const S2CAttack& reply) {
    return petHelped(reply.petSkillRet) ? Loot::countOf(reply.petAttackReward) : 0;
}

Loot lootOf(const S2CAttack& reply) {
    // These amounts are for one unit of the bet. Book multiplies them, and the panel gets the bet
    // along with them.
    return Loot::of(Loot::countOf(reply.attackReward), Loot::countOf(reply.attackRewardExtra),
                    Loot::countOf(reply.boomReward)) +
           Loot::of(petCoinsOf(reply));
}

}  // namespace

void AttackIslandManager::InitIsland() {
    PrepareIsland(IslandMode::Attack);
    for (const Ref<IslandTargetButton>& button : _ctrl->attackButtons) {
        const auto type = static_cast<BuildingType>(button->Index.get());
        button->object().add<Animator>().load("attack_btn_animator");
        // The index is tested first, so GetBuildingData is not asked about a button that stands
        // for no building.
        button->object().setActive(isBuildingType(button->Index) &&
                                   islandData.GetBuildingData(type).Attackable);
        button->OnClickEvent.listen(*this, [this, type](int) { OnAttack(type); });
    }
}

void AttackIslandManager::OnShow() {
    TargetIslandManagerBase::OnShow();
    ShowDusk();
    modePanel = attackPanel = UIManager::Instance().Open<AttackPanelController>(targetInfo, *this);
    // Without this effect attackAnimCtrl stays empty, and Shoot goes on to the result without the
    // cannon.
    if (Object* cannon = EffectManager::Instance().getEffectObject("Effect/Prefab/attack_anim", &object()))
        attackAnimCtrl = cannon->get<AttackAnimController>();
    LogManager::Instance().LogBeginner("attack", "enter");

    IslandTargetButton* button = ButtonToPointAt();
    if (!button)
        NoticeController::Show("", inRuinsText(), [self = Ref(this)] {
            // The notice may outlast this object, so the callback tests its reference before it
            // leaves.
            if (self) self->Leave();
        });
    else if (!GuideUtil::IsGuideFinished(GuideStep::Attack) ||
             !GuideUtil::IsGuideFinished(GuideStep::Attack2))
        UIGuider::Instance().WeakGuide(button->object());
}

// A damaged building, which a hit takes a level, before a whole one.
IslandTargetButton* AttackIslandManager::ButtonToPointAt() const {
    IslandTargetButton *any = nullptr, *damaged = nullptr;
    for (const Ref<IslandTargetButton>& button : _ctrl->attackButtons) {
        if (!button->object().isActive()) continue;
        any = button.get();
        // The last match wins: with active buttons whole, damaged, whole the second is returned,
        // and with three whole ones the third.
        if (islandData.GetBuildingData(static_cast<BuildingType>(button->Index.get())).Damaged) damaged = any;
    }
    return damaged ? damaged : any;
}

void AttackIslandManager::ShowAttackButtons(bool show) {
    for (const Ref<IslandTargetButton>& button : _ctrl->attackButtons) {
        // Buttons are hidden by their animation and stay active, so the active state still tells
        // which buildings can be hit.
        button->setEnabled(show);
        button->object().get<Animator>()->setTrigger(show ? "show" : "hide");
    }
}

void AttackIslandManager::OnSwitchTarget(std::shared_ptr<TargetInfo> target, TargetType type) {
    if (responded || attacking.isRunning() || switching.isRunning()) return;
    // The order matters: the ids and canBeAttacked read target and island, which this first check
    // has found to be there.
    if (!target || !target->target || !target->island)
        NoticeController::Show("", DownloadHelper::failedText());
    else if (target->target->_id == targetInfo->target->_id) return;
    else if (!canBeAttacked(*target)) NoticeController::Show("", inRuinsText());
    else switching = run(*this, SwitchTarget(std::move(target), type));
}

static Flow<std::string> loadBehindSpinner(TargetIslandLoader& loader, Shared<Island> island) {
    // The hold ends with this small flow, so the spinner is gone before SwitchTarget asks about a
    // retry.
    const Hold spinner = UIManager::Instance().ShowWaiting();
    co_return co_await loader.LoadTargetIsland(*island, true);
}

// The old target stays until the new island stands.
Flow<> AttackIslandManager::SwitchTarget(std::shared_ptr<TargetInfo> target, TargetType type) {
    TargetIslandLoader& loader = TargetIslandLoader::Create();
    loader.object().setParent(&object());
    // An empty text means that the island has loaded. After each failure the player is asked, and
    // a no releases the new loader before anything of the old target has been replaced.
    for (std::string error; !(error = co_await loadBehindSpinner(loader, target->island)).empty();)
        if (!co_await askRetry(error, WayOut::Leave)) co_return loader.Release();
    if (_islandLoader) _islandLoader->Release();
    // Has to change together with the target, because Attack takes its revenge flag from it and
    // Book its log entry.
    targetType = type;
    initWithTarget(target, loader);
    if (attackPanel) attackPanel->RefreshTarget(target);
}

void AttackIslandManager::OnAttack(BuildingType buildingType) {
    FinishGuideStep();
    if (responded || attacking.isRunning() || switching.isRunning()) return;
    attacking = run(*this, Attack(buildingType));
    LogManager::Instance().LogBeginner("attack", "click_building");
}

void AttackIslandManager::FinishGuideStep() {
    // Finishes one step for each call: guidingState becomes 1 if the first was still open, 2 if
    // only the second was, and stays as it is when both are done. OnExit chooses its log entry by
    // it.
    const bool isFirst = !GuideUtil::IsGuideFinished(GuideStep::Attack);
    if (!isFirst && GuideUtil::IsGuideFinished(GuideStep::Attack2)) return;
    guidingState = isFirst ? 1 : 2;
    GuideUtil::SetGuideFinished(isFirst ? GuideStep::Attack : GuideStep::Attack2);
    LogManager::Instance().LogNewbie(isFirst ? "attack1" : "attack2");
    UIGuider::Instance().Hide();
}

Flow<> AttackIslandManager::Attack(BuildingType buildingType) {
    // Held until the flow ends. Shoot is awaited inside it, so touches stay locked during the
    // animation as well.
    const Hold lock = UIManager::Instance().LockTouches();
    ShowAttackButtons(false);

    C2SAttack attack;
    attack.targetId = targetInfo->target->_id;
    attack.buildingType = static_cast<int>(buildingType);
    attack.islandId = targetInfo->island->id;
    attack.bet = KProfileManager::Instance().Bet();
    // The sequence moves on only in Book, so a click after a timeout takes its number from an
    // unadvanced sequence. The request is built outside the loop, and a repeat in there sends it
    // unchanged.
    attack.seq = ProtocolSequencer::AttackSeq();
    attack.revenge = targetType == TargetType::Revenge;

    while (true) {
        const auto answer = co_await request<S2CAttack>(attack, {.spinner = Spinner::WhenSlow});
        if (answer.succeeded()) {
            // Booked before the animation, so the reward does not depend on the shot being watched
            // to its end.
            Book(*answer.reply);
            co_return co_await Shoot(buildingType, answer.reply);
        }
        if (!answer) {
            NoticeController::Show("", NetErrorCode::getDescription(NetErrorCode::TimeOut::TIMEOUT));
            break;
        }
        logError("[AttackIslandManager] OnAttackResponse(): error code={}", answer->errorCode);
        // The first refusal just gives the buttons back. The count is kept between clicks, so a
        // refusal of the next click is the second, and from then on the player is asked whether to
        // repeat or leave.
        if (++refusals == 1) break;
        if (!co_await NoticeController::Ask(answer.errorText())) co_return Leave();
    }
    ShowAttackButtons(true);
}

void AttackIslandManager::Book(const S2CAttack& reply) {
    const int bet = std::max(reply.bet, 0);
    const bool pays = Loot::coinsIn(reply.attackReward) > 0, hit = reply.attackResult == 1;
    // 300 for each unit at a bet of 3 pays 900. When the base reward holds no coins, all amounts
    // come out as 0, the pet's included.
    const auto paid = [&](std::int64_t perUnit) { return pays ? Loot::of(perUnit).times(bet).coins : 0; };
    const Loot loot = lootOf(reply);
    if (pays) KProfileManager::Instance().AddCoins(paid(loot.total()), "slot_attack");
    if (reply.petSkillRet && reply.petSkillRet->starsAdd > 0)  // they show with the pet's new level
        KProfileManager::Instance().AddStars(reply.petSkillRet->starsAdd, false);
    takeNews(reply, sharkId);
    BoatRaceActivity::checkRaceAttackRaidResult(true, hit, reply.bet);

    // Indexed by TargetType, so the names have to keep the order of that enum.
    constexpr const char* typeNames[] = {"random", "friends", "revenge"};
    const Str& targetId = targetInfo->target->_id;
    LogManager& log = LogManager::Instance();
    // Logged before Shoot sets the building's new level.
    log.LogAttackEvent(typeNames[static_cast<int>(targetType)], targetId,
                       BuildingNameDef::GetLowerName(static_cast<BuildingType>(reply.buildingType)),
                       IslandHelper::GetBuildingAttackStatusStr(islandData), hit ? "success" : "shield",
                       paid(loot.total()), FacebookManager::Instance().isFriend(targetId), reply.bet,
                       paid(Loot::countOf(reply.attackReward)), paid(petCoinsOf(reply)), paid(loot.extra));
    if (isFifthTime(LocalStorage::Key::LogAttackCnt)) log.LogGrtAttack5();
    if (targetType == TargetType::Revenge && !LocalStorage::GetBool(LocalStorage::Key::LogRevengeEvent)) {
        LocalStorage::SetBool(LocalStorage::Key::LogRevengeEvent, true);
        log.LogGrtRevenge1();
    }
    ProtocolSequencer::AddSequence(ProtocolSequencer::Attack);
    // From here on OnAttack and OnSwitchTarget return early, even when the attacking flow has
    // ended.
    responded = true;
}

Flow<> AttackIslandManager::Shoot(BuildingType buildingType, std::shared_ptr<S2CAttack> reply) {
    using Shot = AttackAnimController::Shot;
    const bool hit = reply->attackResult == 1;
    if (attackPanel) attackPanel->HideTop();

    // The answer to a request that was sent again may be that of another building.
    const bool isNamed =
        reply->targetId == targetInfo->target->_id && reply->buildingType == static_cast<int>(buildingType);
    BuildingController* building = GetBuildingCtrl(buildingType);
    // Copies the shared reply, so it can run whenever the ball lands. If the answer is for another
    // building, the shot still plays but this island keeps its levels.
    const auto breakBuilding = [=, this] {
        if (!isNamed) return;
        islandData.GetBuildingData(buildingType).SetLevel(reply->buildingLevel);
        RefreshBuilding(building);
    };
    if (building && attackAnimCtrl) {
        // Who holds the shield matters only for a blocked shot: a hit is tested first, then
        // shieldByPet.
        const Shot shot = hit ? Shot::Hit : reply->shieldByPet == 1 ? Shot::PetShield : Shot::Shield;
        // Lifts the aim above the building's own position: y = 1 becomes 1.56.
        constexpr Vec3 footToMiddle(0, 0.56f, 0);
        co_await attackAnimCtrl->Fire(building->object().worldPosition() + footToMiddle, shot, breakBuilding);
    } else if (hit) {
        // With no cannon or no building to aim at, a hit still takes effect, just without the
        // flight.
        breakBuilding();
    }

    // Each step is awaited, so the pet follows the shot and the result follows the pet.
    if (petHelped(reply->petSkillRet)) {
        if (attackAnimCtrl) co_await attackAnimCtrl->ShowPetAttackAnim();
        co_await PetSkillOverController::createAndPopup(sharkId, petCoinsOf(*reply), reply->petSkillRet,
                                                        Vec3(0));
    }
    if (attackAnimCtrl) attackAnimCtrl->object().setActive(false);
    // The result panel calls OnExit when the player confirms. Without a panel nothing would call
    // it, so the island is left at once.
    if (attackPanel) attackPanel->OnAttackOver(hit, lootOf(*reply), reply->bet, [this] { OnExit(); });
    else OnExit();
}

void AttackIslandManager::OnExit() {
    if (guidingState > 0) LogManager::Instance().LogNewbie(guidingState == 1 ? "attack_ok1" : "attack_ok2");
    Leave();
}
