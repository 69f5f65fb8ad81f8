/*
 * Runs a raid in which the server's reply settles the rewards and the player's digging only
 * reveals them. Init() sends the request, and Book() puts the whole reply into the profile before
 * the first hole can be dug. Each Dig() then shows one reward through Reveal(), and EndRaid() adds
 * the rewards without a hole, the pet's find and the final sum. raidedCnt counts the holes dug and
 * finishedCnt those whose reward has been shown; the raid ends when the second reaches
 * playerHoles().
 */
#include "game/island/raid/raid_island_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/world/timer.h"
#include "game/activities/boat_race/boat_race_activity.h"
#include "game/activities/egg_raids/raid_egg_get_controller.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/cards/card_manager.h"
#include "game/data/on_the_way.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/island/raid/raid_anim_manager.h"
#include "game/island/raid/raid_panel_controller.h"
#include "game/island/result/mode_records.h"
#include "game/island/view/island_controller.h"
#include "game/net/messages/attack.h"
#include "game/net/net_error_code.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/pets/pet_manager.h"
#include "game/pets/pet_skill_over_controller.h"
#include "game/social/facebook_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"
#include "game/ui/until_answered.h"

namespace {

constexpr int parrotId = 1;

// A missing item counts as coins, namely none, so an empty hole takes the coin path and callers
// may read itemType after a no.
bool isCoins(const Shared<Item>& item) { return !item || item->itemType == ItemType::Coin; }

bool isCardChest(ItemType type) {
    return type == ItemType::WoodenChest || type == ItemType::GoldenChest || type == ItemType::MagicalChest;
}

}  // namespace

bool RaidIslandManager::Init(IslandLoaderBase& islandLoader) {
    if (!TargetIslandManagerBase::Init(islandLoader)) return false;
    raidAnimManager = object().getOrAdd<RaidAnimManager>();
    // The request goes out before the scene shows, so the reply can arrive during the change of
    // scenes; `entered` then holds back its use.
    run(*this, RequestRaidRewards());
    return true;
}

void RaidIslandManager::InitIsland() {
    PrepareIsland(IslandMode::Raid);
    for (const Ref<RaidController>& hole : _ctrl->raidCtrls) {
        hole->object().setActive(true);
        hole->RegisterClickEvent(*this, [this](int number) { OnRaid(number); });
    }
}

void RaidIslandManager::OnShow() {
    TargetIslandManagerBase::OnShow();
    ShowDusk();
    modePanel = raidPanel = UIManager::Instance().Open<RaidPanelController>(targetInfo);
    // Decided before the step is marked finished, and kept for the whole raid: the pointer and the
    // newcomer's log entries go by this flag.
    guiding = !GuideUtil::IsGuideFinished(GuideStep::Raid) && firstHoleLeft();
    if (guiding) GuideUtil::SetGuideFinished(GuideStep::Raid);
    PointAtHole();
    after(*this, 0, [this] { entered.set(true); });  // when the scene counts as entered, and can be left
}

void RaidIslandManager::PointAtHole() {
    if (RaidController* hole = guiding ? firstHoleLeft() : nullptr)
        UIGuider::Instance().WeakGuide(hole->object());
}

Flow<> RaidIslandManager::RequestRaidRewards() {
    C2SRaid raid;
    raid.raidTarget = targetInfo;
    raid.bet = KProfileManager::Instance().Bet();
    // Taken once, before the loop, so a retry sends the same number again; Book() moves the
    // sequence on only after a success.
    raid.seq = ProtocolSequencer::RaidSeq();

    while (!rewards) {
        const auto answer = co_await request<S2CRaid>(raid);
        if (answer.succeeded()) rewards = answer.reply;
        {
            const OnTheWay loot(Item(ItemType::Coin, CoinsOfAll()));  // or the bar, which still shows, tells it all
            co_await entered;
        }
        // Must stay behind the block above: OnTheWay has ended there, so the coins aren't counted
        // both as on their way and as paid.
        if (rewards) Book(*rewards);
        bool goesOn = true;
        // No answer at all and a refusal by the server get different texts, but both let the
        // player choose between another try and leaving.
        if (!answer) {
            goesOn = co_await noticeRead(
                NetErrorCode::getDescription(NetErrorCode::ClientErrorCode::CANNOT_CONNECT_SERVER));
        } else if (!answer.succeeded()) {
            logError("[RaidIslandManager] ResponseRaidRewards(): error code={}", answer->errorCode);
            goesOn = co_await NoticeController::Ask(answer.errorText());
        }
        if (!goesOn) co_return OnExit();
    }
    // With no hole to dig, no tap would ever end the raid, so it ends here.
    if (playerHoles() == 0) co_await EndRaid();
}

void RaidIslandManager::Book(const S2CRaid& reply) {
    takeNews(reply, parrotId);
    BoatRaceActivity::checkRaceAttackRaidResult(false, std::ranges::all_of(reply.raidRewards, isCoins),
                                                reply.bet);
    GameManager::Instance().RaidTarget = reply.nextRaidTarget;

    KProfileManager& player = KProfileManager::Instance();
    // Rewards are given per unit of the bet: 500 coins at a bet of 3 pay 1500. A negative bet
    // counts as 0, and nothing is booked for a sum of 0.
    const auto pay = [&](Loot perUnit, std::string_view reason) {
        const Loot paid = perUnit.times(std::max(reply.bet, 0));
        if (paid.coins > 0) player.AddCoins(paid.coins, reason);
        return paid;
    };
    Loot dug;
    // Goes through all rewards, including those for which the island has no hole.
    for (std::size_t turn = 0; turn < reply.raidRewards.size(); ++turn)
        dug = dug + pay(lootOfHole(turn), "slot_raid");
    const Loot byPet = pay({Loot::coinsIn(reply.petRaidReward)}, "slot_raid_pet");
    const Loot boom = pay({Loot::coinsIn(reply.boomReward)}, "slot_raid_coin_boom");
    player.SetStars(reply.stars);
    for (const auto& item : reply.raidRewards)
        if (item && isCardChest(item->itemType)) chests.add(*item);
    ProtocolSequencer::AddSequence(ProtocolSequencer::Raid);

    LogManager& log = LogManager::Instance();
    const Str& targetId = targetInfo->target->_id;
    if (isFifthTime(LocalStorage::Key::LogRaidCnt)) log.LogGrtRaid5();
    // The extra is contained in the dug coins and logged apart: 900 coins with 300 extra give 600
    // and 300.
    log.LogRaidEvent((dug + byPet + boom).coins, FacebookManager::Instance().isFriend(targetId), targetId,
                     reply.bet, dug.coins - dug.extra, byPet.coins, dug.extra);
}

// Has to match what Book() pays, or the top bar would tell a wrong sum. Turns of 100 and 200 coins
// and a pet's 50 at a bet of 2 make 700.
std::int64_t RaidIslandManager::CoinsOfAll() const {
    if (!rewards) return 0;
    Loot all{Loot::coinsIn(rewards->petRaidReward) + Loot::coinsIn(rewards->boomReward)};
    for (std::size_t turn = 0; turn < rewards->raidRewards.size(); ++turn) all = all + lootOfHole(turn);
    return all.times(std::max(rewards->bet, 0)).coins;
}

// The rewards come in the order of the digging, whichever holes the player takes.
Loot RaidIslandManager::lootOfHole(std::size_t turn) const {
    // `turn` must be an index of raidRewards. The list of extras may be shorter, and an extra
    // counts only where the turn itself has coins.
    const std::int64_t coins = Loot::coinsIn(rewards->raidRewards[turn]);
    const bool hasExtra = coins > 0 && turn < rewards->raidRewardsExtra.size();
    return Loot::of(coins, hasExtra ? Loot::coinsIn(rewards->raidRewardsExtra[turn]) : 0);
}

std::size_t RaidIslandManager::playerHoles() const {
    // It is 0 until the rewards arrive, so taps before that do nothing. With 4 rewards and 3 holes
    // the player digs 3, and EndRaid() shows the fourth.
    return rewards ? std::min(rewards->raidRewards.size(), _ctrl->raidCtrls.size()) : 0;
}

RaidController* RaidIslandManager::firstHoleLeft() const {
    const auto hole = std::ranges::find_if(_ctrl->raidCtrls, [](const auto& one) { return !one->Raided; });
    return hole == _ctrl->raidCtrls.end() ? nullptr : hole->get();
}

void RaidIslandManager::OnRaid(int holeNumber) {
    UIGuider::Instance().Hide();
    // One digging at a time, and no more than there are rewards. A hole already dug finds no match
    // below and is ignored.
    if (isRaiding || raidedCnt >= playerHoles()) return;
    for (const Ref<RaidController>& hole : _ctrl->raidCtrls)
        if (hole->Index() == holeNumber && !hole->Raided) return void(run(*this, Dig(*hole)));
}

// The next hole may be dug while this one still shows what it held.
Flow<> RaidIslandManager::Dig(RaidController& hole) {
    // Kept in a local, because raidedCnt moves on when the next hole is dug while this flow still
    // shows its own reward.
    const std::size_t turn = raidedCnt;
    const Vec3 place = hole.object().worldPosition();
    if (guiding) LogManager::Instance().LogNewbie("dig" + std::to_string(turn + 1));
    // Set before the first wait, so that a second tap can't start on the same turn.
    isRaiding = true;
    hole.BeginProcess();
    co_await raidAnimManager->Dig(place);
    hole.EndProcess(true);
    // The lock opens before the count rises, but there is no wait between the two, so no tap can
    // see the old count.
    isRaiding = false;
    if (++raidedCnt < playerHoles()) PointAtHole();

    if (raidPanel) raidPanel->UseShovel();
    if (lootOfHole(turn).coins > 0) raidAnimManager->SpoutCoins(place);
    co_await Reveal(rewards->raidRewards[turn], lootOfHole(turn), EffectManager::placeOf(hole.object()));
    // Flows can overlap and finish out of order. With 3 holes, whichever shows its reward last
    // ends the raid, even if it wasn't the last one dug.
    if (++finishedCnt == playerHoles()) co_await EndRaid();
}

Flow<> RaidIslandManager::Reveal(Shared<Item> item, Loot loot, Vec3 hole) {
    if (isCoins(item)) {
        // Gives the spouting coins a second before they count; an empty hole goes to the panel at
        // once.
        if (loot.coins > 0) co_await seconds(1);
        if (raidPanel) co_await raidPanel->OnRaid(loot, hole);
    } else if (isCardChest(item->itemType)) {
        // Turns the callback of the card manager into something this flow can wait for; the copy
        // in the lambda shares its state with this one.
        const Later<bool> opened;
        CardManager::Instance().OnGetCardChest(item, rewards->cardPackRewards, "raid", hole,
                                               [opened] { opened.set(true); });
        co_await opened;
    } else if (item->itemType == ItemType::EasterEgg) {
        co_await RaidEggGetController::createAndPopup(item, rewards->bet);
    } else {
        co_await seconds(1);
    }
}

Flow<> RaidIslandManager::EndRaid() {
    UIGuider::Instance().Hide();
    const Items& items = rewards->raidRewards;
    // With 3 holes and 5 rewards these are turns 3 and 4. They have no place on the island, so an
    // item is revealed from Vec3(0).
    for (std::size_t turn = playerHoles(); turn < items.size(); ++turn) {  // for which the island had no hole
        if (!isCoins(items[turn])) co_await Reveal(items[turn], {}, Vec3(0));
        else if (raidPanel) co_await raidPanel->AnimateRaidedCoins(lootOfHole(turn));
    }
    if (rewards->petRaidReward) co_await LetPetDig();
    // Without the panel there is no sum to show and nothing that would call OnExit() later.
    if (!raidPanel) co_return OnExit();

    const Loot byPet{Loot::coinsIn(rewards->petRaidReward)};
    if (petHelped(rewards->petSkillRet))
        co_await PetSkillOverController::createAndPopup(*PetManager::Instance().getPetInfo(parrotId),
                                                        byPet.coins, rewards->petSkillRet,
                                                        raidPanel->sumPosition());
    if (byPet.coins > 0) co_await raidPanel->AnimateRaidedCoins(byPet);

    // all_of is true for an empty list, hence the first test. A single reward without coins makes
    // the raid imperfect.
    const bool perfect = !items.empty() && std::ranges::all_of(items, Loot::coinsIn);
    co_await raidPanel->RaidOver(perfect, Loot::coinsIn(rewards->boomReward), rewards->bet,
                                 [this] { OnExit(); });
}

// Its coins join the sum after its popup.
Flow<> RaidIslandManager::LetPetDig() {
    const Shared<Item> item = rewards->petRaidReward;
    // The pet takes the first hole that the player left. If there is none, the digging is skipped,
    // but an item other than coins is still revealed.
    RaidController* hole = firstHoleLeft();
    if (hole) {
        const Vec3 place = hole->object().worldPosition();
        hole->BeginProcess();
        co_await raidAnimManager->DigByPet(place);
        hole->EndProcess(true);
        if (Loot::coinsIn(item) > 0) {
            raidAnimManager->SpoutCoins(place);
            co_await seconds(1);
        }
    }
    // Coins are left out here, because EndRaid() adds them to the sum.
    if (!isCoins(item)) co_await Reveal(item, {}, hole ? EffectManager::placeOf(hole->object()) : Vec3(0));
}

// Reached when the player gives up after a failed request, when the panel is gone, or from the
// panel at the end of the raid.
void RaidIslandManager::OnExit() {
    UIGuider::Instance().Hide();
    if (guiding) LogManager::Instance().LogNewbie("raid_ok");
    Leave();
}
