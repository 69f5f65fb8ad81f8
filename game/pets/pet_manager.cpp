/*
 * Keeps the player's pets and their supplies in the profile and sends the requests that feed,
 * choose and hatch them. Each public request wraps a private coroutine, which asks the server,
 * tells the player of a failure and writes a successful answer into the profile. Feeding and
 * hatching ask again until an answer comes, while the choice for battle is asked once.
 */
#include "game/pets/pet_manager.h"

#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/analytics/log_manager.h"
#include "game/core/release_order.h"
#include "game/core/server_clock.h"
#include "game/data/on_the_way.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/pets.h"
#include "game/net/on_behalf.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/ui/notice_controller.h"

static const ReleasedAtRestart petsAtRestart{ReleaseStep::Pets, PetManager::Release};

namespace {

// Before the login there is no profile, so a blank record takes its place and the getters need no
// test of their own. What is written to it doesn't reach the later profile.
KProfile& owner() {
    static KProfile beforeLogin;
    const auto& profile = KProfileManager::Instance().Profile();
    return profile ? *profile : beforeLogin;
}

// The server's totals go through `OnTheWay` first, so what is stored can differ from the numbers
// in the answer.
void takeSupplies(int32_t food, int32_t exp) {
    owner().petFoodComm = static_cast<int32_t>(OnTheWay::leftOutOf(food, ItemType::PetFoodComm));
    owner().petExp = static_cast<int32_t>(OnTheWay::leftOutOf(exp, ItemType::PetExp));
}

template <class Reply>
Flow<Answer<Reply>> askOrTell(Flow<Answer<Reply>> asked) {
    const Answer<Reply> answer = co_await asked;
    // Waits until the player has closed the notice, so a caller that loops doesn't ask again
    // behind it.
    if (!answer.succeeded()) co_await closed(NoticeController::Show("", answer.errorText()));
    co_return answer;
}

void takeLevelRows(int petId, const List<Json>& rows) {
    // An empty list leaves the table as it is.
    if (!rows.empty()) TableManager::loadServerPetDataByPet(petId, writeValue(rows));
}

constexpr RequestOptions spinnerWhenSlow{.spinner = Spinner::WhenSlow};

}  // namespace

// A pet is still full in the very moment of its expiry: with 1000 as the time, it is full at 1000
// and hungry at 1001.
bool PetManager::isHungry(const PetInfo& pet) { return pet.activeExpireTime < ServerClock::now(); }

// For an owned pet this is the profile's own record, and changes to it last. For any other pet
// each call makes a new record, whose changes are lost; its `isEgg` also keeps `updatePetInfo`
// from storing it.
Shared<PetInfo> PetManager::getPetInfo(int petId) const {
    if (const auto owned = owner().pets.find(petId); owned != owner().pets.end()) return owned->second;
    auto absent = std::make_shared<PetInfo>();
    absent->id = petId;
    absent->status = NotOwned;
    absent->isEgg = true;
    return absent;
}

void PetManager::updatePetInfo(Shared<PetInfo> info) {
    if (info && !info->isEgg) owner().pets[info->id] = info;
}

int PetManager::getPetInBattle() const {
    const int petId = owner().petInBattle;
    // An id outside 1 to `petMax` counts as no pet in battle.
    return petId >= 1 && petId <= petMax ? petId : 0;
}

int32_t PetManager::getPetExp() const { return owner().petExp; }
int32_t PetManager::getPetFoodComm() const { return owner().petFoodComm; }
int64_t PetManager::getFreeFeedCD() const { return owner().freeFeedCD; }

Later<std::optional<int>> PetManager::feedPet(int petId, ItemType foodType) {
    return onBehalfOf(*this, requestFeed(petId, foodType));
}

Flow<std::optional<int>> PetManager::requestFeed(int petId, ItemType foodType) {
    C2SFeedPet feed;
    feed.petId = petId;
    feed.foodType = foodType;
    // Taken once, ahead of the loop, so each repetition carries the same number. The sequence
    // moves on only after a success.
    feed.seq = ProtocolSequencer::PetFoodSeq();
    // No answer at all leads to another try. An answer with an error ends the loop, and the caller
    // gets no value.
    Answer<S2CFeedPet> answer;
    while (!answer) answer = co_await askOrTell(request<S2CFeedPet>(feed, spinnerWhenSlow));
    if (!answer.succeeded()) co_return std::nullopt;

    KProfileManager& profile = KProfileManager::Instance();
    // Has to come before `SetStars`, or the difference would always be 0. From 12 stars to 15 the
    // result is 3, which the log also takes as a level up.
    const int diffStar = std::max(answer->stars, 0) - std::max(profile.Stars(), 0);
    // Logged before the answer is stored, so the log has the food, the experience and the level
    // from before the feeding.
    logFeed(petId, foodType, true, diffStar > 0);
    takeLevelRows(petId, answer->petLevelConfigList);
    updatePetInfo(answer->petInfo);
    takeSupplies(answer->petFoodComm, answer->petExp);
    owner().freeFeedCD = answer->freeFeedCD;
    // Feeding with experience doesn't count for the task of the battle pass.
    if (auto* pass = BattlePassActivity::getBattlePassActivity(); pass && foodType != ItemType::PetExp)
        pass->updateFeedPetTask(1);
    if (!answer->activityList.empty()) ActivityManager::Instance().updateActivitys(answer->activityList);
    profile.SetStars(answer->stars);
    ProtocolSequencer::AddSequence(ProtocolSequencer::PetFood);
    co_return diffStar;
}

void PetManager::logFeed(int petId, ItemType foodType, bool eaten, bool levelUp) const {
    LogManager::Instance().logPetFeed(petId, itemKind(foodType).name, eaten, levelUp, getPetFoodComm(),
                                      getPetInfo(petId)->level, getPetExp());
}

Later<bool> PetManager::setPetInBattle(int petId) { return onBehalfOf(*this, requestBattle(petId)); }

Flow<bool> PetManager::requestBattle(int petId) {
    C2SSetPetInBattle choice;
    choice.petId = petId;
    const auto answer = co_await askOrTell(request<S2CSetPetInBattle>(choice, spinnerWhenSlow));
    if (answer.succeeded()) {
        // The server's choice is stored, not the id that was asked for.
        owner().petInBattle = answer->petId;
        LogManager::Instance().logPetSelect(petId, getPetInfo(petId)->level);
    }
    co_return answer.succeeded();
}

Later<bool> PetManager::hatchEgg(int petId) { return onBehalfOf(*this, requestHatch(petId)); }

Flow<bool> PetManager::requestHatch(int petId) {
    C2SHatchPet hatch;
    hatch.petId = petId;
    Answer<S2CHatchPet> answer;
    while (!answer) answer = co_await askOrTell(request<S2CHatchPet>(hatch, spinnerWhenSlow));
    if (answer.succeeded()) {
        takeLevelRows(petId, answer->petLevelConfigList);
        owner().petInBattle = answer->petInBattle;
        takeSupplies(answer->petFoodComm, answer->petExp);
        // Works through the shared record that `getPetInfo` returns for an owned pet, so nothing
        // has to be stored back.
        getPetInfo(petId)->status = Hatched;
    }
    co_return answer.succeeded();
}

void PetManager::addPetFromItem(const Item& item) {
    // Without a profile the pet would end up in the blank record and be lost, so nothing is done.
    if (!KProfileManager::Instance().Profile() || item.itemType != ItemType::Pet) return;
    auto pet = std::make_shared<PetInfo>();
    pet->id = item.itemId;
    pet->level = 1;
    // A record already stored under this id is replaced, its level included.
    updatePetInfo(std::move(pet));
}

void PetManager::addPetExp(int32_t expAdd, std::string_view reason) {
    KProfileManager::Instance().gain(ItemType::PetExp, expAdd, reason);
}

void PetManager::addPetFoodComm(int32_t foodCommAdd, std::string_view reason) {
    KProfileManager::Instance().gain(ItemType::PetFoodComm, foodCommAdd, reason);
}
