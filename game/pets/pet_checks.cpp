// When the player hears of the attacks that their turtle has blocked.
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/data/records/pet_id.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_turn.h"
#include "game/pets/pet_skill_over_controller.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_layer.h"
#include "game/social/island_message_manager.h"

namespace {

enum class Blocked { WhileAway, JustNow };

Flow<> showPetDefense(Blocked when) {
    IslandMessageManager& messages = IslandMessageManager::Instance();
    const auto defense = messages.getPetSkillRet();
    if (!defense) co_return;
    // Cleared before the popup opens, so that another check which runs meanwhile finds nothing and
    // the same defense isn't shown twice. The popup works from the local copy.
    messages.clearPetSkillRet();
    co_await PetSkillOverController::createAndPopup(messages.turtleBefore(*defense), when == Blocked::JustNow,
                                                    defense, Vec3(0));
}

bool slotShows() { return SceneManager::Instance().getShowSceneName() == "slot"; }

// Without a slot the answer is no. A slot that is ready but spins by itself isn't idle either,
// since its next spin is about to come.
bool slotIsIdle() {
    const auto slot = GameManager::Instance().slotManager;
    return slot && slot->spinController->getSlotState() == KSlotState::ready &&
           !slot->spinController->isAutoSpin();
}

}  // namespace

Flow<Then> checkPetIslandMessage(CheckRun&) {
    co_await showPetDefense(Blocked::WhileAway);
    co_return Then::GoOn;
}

Flow<Then> checkPetDefenseAfterRaid(CheckRun&) {
    co_await showPetDefense(Blocked::JustNow);
    co_return Then::GoOn;
}

// The message is left in place if another scene shows, so a later check can still find it.
Flow<Then> checkPetDefenseOnReturn(CheckRun&) {
    if (slotShows()) co_await showPetDefense(Blocked::JustNow);
    co_return Then::GoOn;
}

// Ties each check to its place in the queue after the login, after a raid or on the return.
static const PopupCheck petChecks[] = {{LoginCheck::PetIslandMessage, checkPetIslandMessage},
                                       {AfterRaidCheck::PetDefense, checkPetDefenseAfterRaid},
                                       {ReturnCheck::PetDefenseInSlot, checkPetDefenseOnReturn}};

void CheckManager::checkPetDefenseInSlot(bool checkSlotIdle, Callback callback) {
    // What has come with the login waits for its place in the login's queue.
    const bool isDue = IslandMessageManager::Instance().getPetSkillRet() && slotShows() &&
                       !isCheckingAfterLogin() && (!checkSlotIdle || slotIsIdle());
    // The values come in as parameters, not as captures: the lambda is a temporary that is gone
    // after this statement, while the coroutine lives on with its own copies of the parameters.
    run(*this, [](Ref<CheckManager> self, bool isDue, Callback callback) -> Flow<> {
        if (isDue) {
            // Waiting for the turn may take a while, so the scene is tested again afterwards. The
            // turn is held until the popup is done and given back before the callback, which runs
            // even if nothing was due.
            const Turn turn = co_await nextTurn(self);
            if (slotShows()) co_await showPetDefense(Blocked::JustNow);
        }
        if (callback) callback();
    }(this, isDue, std::move(callback)));
}
