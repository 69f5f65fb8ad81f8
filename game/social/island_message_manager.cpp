/*
 * Keeps the list of what others did to the island and plays new messages one at a time. The first
 * good list fills islandMessages directly and costs nothing; pushes and later lists go through
 * enqueue() to ProcessRealTimeMessages(), which takes the loss and shows a panel. A second kept in
 * LocalStorage tells new messages from those already taken into account. Beside this, the turtle's
 * defences from the first list and from pushes are summed in petSkillRet until somebody clears it.
 */
#include "game/social/island_message_manager.h"

#include <algorithm>
#include <ranges>

#include "engine/base/log.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/pet_id.h"
#include "game/data/table_manager.h"
#include "game/flow/check_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/login/login_manager.h"
#include "game/net/messages/attack.h"
#include "game/net/messages/island.h"
#include "game/net/messages/pushes.h"
#include "game/net/on_behalf.h"
#include "game/net/request.h"
#include "game/pets/pet_manager.h"
#include "game/pets/pet_skill_over_controller.h"
#include "game/social/news/island_message_real_time_controller.h"
#include "game/store/ad_manager.h"
#include "game/ui/until_answered.h"
#include "game/ui/ui_manager.h"

static const AtLogin islandMessagesAtLogin{LoginStep::IslandMessages, [](const S2CLogin&) {
                                               IslandMessageManager::Instance().RequestIslandMessages();
                                           }};
static const ReleasedAtRestart islandMessagesAtRestart{ReleaseStep::IslandMessages,
                                                       IslandMessageManager::Release};

namespace {

using MessageType = IslandMessage::MessageType;

// The code below reads messages and their players without null checks, so lists, pushes and test
// messages all have to pass here first.
bool canBeShown(const Shared<IslandMessage>& msg) {
    return msg && msg->player && msg->type >= MessageType::Attack && msg->type <= MessageType::FriendJoined;
}

// Whole seconds from a time in thousandths: 5999 gives 5. The clamp turns negative times into 0
// and keeps huge ones within 32 bits.
int32_t secondOf(const IslandMessage& msg) {
    return static_cast<int32_t>(std::clamp<int64_t>(msg.time / 1000, 0, INT32_MAX));
}

// The second of the newest message that has been taken into account.
int32_t latestSecond() { return LocalStorage::GetInt(LocalStorage::Key::LatestIslandMessageTime); }
void setLatestSecond(int32_t second) {
    LocalStorage::SetInt(LocalStorage::Key::LatestIslandMessageTime, second);
}

void takeLoss(const Shared<IslandMessage>& msg) {
    EventManager& events = EventManager::Instance();
    KProfileManager& player = KProfileManager::Instance();
    ReceivedRealTimeIslandMessageParam received;
    received.Msg = msg;
    events.TriggerEvent(EventKeys::OnReceivedRealTimeIslandMessage, received);

    if (msg->type == MessageType::Raid) player.CostCoins(msg->raidCoins, "be_raided");
    if (msg->type != MessageType::Attack) return;
    // An attack with result 1 is a hit and raises IslandBeAttacked. With another result it costs
    // one shield, if the player has any left.
    if (msg->attackResult == 1) {
        IslandBeAttackedParam hit;
        hit.AddedStars = msg->addedStars;
        hit.BuildingType = msg->buildingType;
        hit.BuildingLevel = msg->buildingLevel;
        events.TriggerEvent(EventKeys::IslandBeAttacked, hit);
    } else if (player.Shields() > 0) {
        player.CostShields(1, "defend");
    }
}

}  // namespace

IslandMessageManager::IslandMessageManager() {
    onPush<S2CPushIslandMessage>(*this, [this](const S2CPushIslandMessage& push) {
        if (!push.Succeed()) logError("[IslandMessageManager] a push has the error code {}", push.errorCode);
        else if (canBeShown(push.islandMessage)) ResponseRealTimeIslandMessage(push.islandMessage);
    });
}

void IslandMessageManager::RequestIslandMessages() {
    request<S2CGetIslandMessages>(
        *this, C2SGetIslandMessages(), [this](const Answer<S2CGetIslandMessages>& answer) {
            if (!answer) return;
            if (!answer.succeeded())
                return logError("[IslandMessageManager] the list has the error code {}", answer->errorCode);
            std::vector<Message> messages = answer->islandMessages;
            std::erase_if(messages, std::not_fn(canBeShown));
            // The exchange yields the old value, so just the first good list sees false. Failed
            // answers return before it, and the next good one still counts as the first.
            if (std::exchange(islandMessageListInited, true)) takeLaterList(messages);
            else takeFirstList(std::move(messages));
        });
}

void IslandMessageManager::takeFirstList(std::vector<Message> messages) {
    // Read once, because the loop raises the stored value. With 100 stored and messages at 130 and
    // 120, both are new; compared with the live value, 120 would be dropped after 130.
    const int32_t stored = latestSecond();
    bool turtleActed = false;
    for (const Message& msg : messages) {
        if (secondOf(*msg) <= stored) continue;
        HasNewMessage = true;
        setLatestSecond(std::max(latestSecond(), secondOf(*msg)));
        if (!gatherPetDefense(*msg)) continue;
        turtleActed = true;
        // Each older defence overwrites the start, so after the loop these two describe the turtle
        // before the oldest new defence, while skillExp holds the sum of them.
        petSkillRet->levelSrc = msg->petSkillRet->levelSrc;  // the oldest comes last
        petSkillRet->srcExp = msg->petSkillRet->srcExp;
    }
    const auto& pets = KProfileManager::Instance().Profile()->pets;
    // When turtleActed is true, gatherPetDefense() has made petSkillRet, so it can be written here
    // without a check.
    if (const auto turtle = pets.find(PetId::Turtle); turtleActed && turtle != pets.end() && turtle->second)
        petSkillRet->levelDest = turtle->second->level;  // the profile holds its gain already
    islandMessages = std::move(messages);
}

// What happened while the connection was gone.
void IslandMessageManager::takeLaterList(const std::vector<Message>& messages) {
    const int32_t stored = latestSecond();
    // Walking backwards queues the messages in the order they happened. The comparison uses the
    // value from before the loop, so two messages of the same new second both get through.
    for (const Message& msg : std::views::reverse(messages)) {  // the oldest comes last
        if (secondOf(*msg) <= stored) continue;
        setLatestSecond(std::max(latestSecond(), secondOf(*msg)));
        enqueue(msg);
    }
}

void IslandMessageManager::ResponseRealTimeIslandMessage(const Message& msg) {
    enqueue(msg);
    setLatestSecond(secondOf(*msg));
    if (!gatherPetDefense(*msg)) return;
    // The sum ends at the level of the latest push, while levelSrc stays that of the defence that
    // opened it.
    petSkillRet->levelDest = msg->petSkillRet->levelDest;
    const PetInfo before = turtleBefore(*msg->petSkillRet);
    // The turtle is set back to its level and experience before this defence, and the last stage
    // worked out from there becomes its current state.
    PetManager::Instance().updatePetInfo(
        std::make_shared<PetInfo>(PetSkillOverController::stagesOf(before, *msg->petSkillRet).back()));
    if (msg->petSkillRet->starsAdd > 0)
        KProfileManager::Instance().AddStars(msg->petSkillRet->starsAdd, false);
    CheckManager::Instance().checkPetDefenseInSlot(true);
}

// False for a message in which the turtle did nothing.
bool IslandMessageManager::gatherPetDefense(const IslandMessage& msg) {
    const Shared<PetSkillRet>& defense = msg.petSkillRet;
    if (msg.type != MessageType::Attack || !defense || defense->skillUsed != 1) return false;
    // The first defence opens the sum with its own starting level and experience. After
    // clearPetSkillRet() the next one opens a new sum.
    if (!petSkillRet) {
        petSkillRet = std::make_shared<PetSkillRet>();
        petSkillRet->skillUsed = 1;
        petSkillRet->levelSrc = defense->levelSrc;
        petSkillRet->srcExp = defense->srcExp;
    }
    // Defences add up: 30 and then 20 give 50. The addition is done in 64 bits, as signed overflow
    // in 32 would be undefined.
    petSkillRet->skillExp = static_cast<int32_t>(int64_t{petSkillRet->skillExp} + defense->skillExp);
    if (!defense->petLevelConfigList.empty())
        TableManager::loadServerPetDataByPet(PetId::Turtle, writeValue(defense->petLevelConfigList));
    return true;
}

PetInfo IslandMessageManager::turtleBefore(const PetSkillRet& defense) {
    // A copy is set back, so PetManager's own record stays as it is. The turtle must be known
    // there, since the result is dereferenced.
    PetInfo turtle = *PetManager::Instance().getPetInfo(PetId::Turtle);
    turtle.level = defense.levelSrc;
    turtle.curExp = defense.srcExp;
    return turtle;
}

void IslandMessageManager::TestPushMessage(Message msg) {
    if (canBeShown(msg)) enqueue(std::move(msg));
}

void IslandMessageManager::enqueue(Message msg) {
    realTimeMessageProcessQueue.push_back(std::move(msg));
    // A size of 1 means the queue was empty and no loop is running, so one is started. Otherwise
    // the running loop will reach the message by itself.
    if (realTimeMessageProcessQueue.size() == 1) run(*this, ProcessRealTimeMessages());
}

Flow<> IslandMessageManager::ProcessRealTimeMessages() {
    // The head is popped after its panel has gone, because enqueue() takes a queue that isn't
    // empty as the sign of a running loop. Popping it earlier would let a second loop start and
    // open a second panel over the first.
    for (; !realTimeMessageProcessQueue.empty(); realTimeMessageProcessQueue.pop_front()) {
        const Message msg = realTimeMessageProcessQueue.front();
        logInfo("[IslandMessageManager] ProcessRealTimeMessage() time={}", msg->time);
        // Inserted at the front to keep the list newest first.
        islandMessages.insert(islandMessages.begin(), msg);
        takeLoss(msg);
        const auto panel = UIManager::Instance().Open<IslandMessageRealTimeController>(*msg);
        while (panel) co_await nextFrame();  // however it ends
    }
}

Later<bool> IslandMessageManager::returnRaidCoins(std::int64_t raidCoins) {
    return onBehalfOf(*this, askForRaidCoins(raidCoins));
}

Flow<bool> IslandMessageManager::askForRaidCoins(std::int64_t raidCoins) {
    C2SAdReturnRaidCoins claim;
    claim.raidCoins = raidCoins;
    const auto answer = co_await requestUntilAnswered<S2CAdReturnRaidCoins>(claim);
    if (!answer.succeeded()) {
        NoticeController::Show("", answer.errorText());
        co_return false;
    }
    // Held until the coroutine ends, so touches stay locked while the coins fly and until the
    // balance is set.
    const Hold lock = UIManager::Instance().LockTouches();
    AdManager::Instance().cacheReturnRaidCoinTime(
        static_cast<int>(LoginManager::Instance().getServerTime() / 1000));
    co_await EffectManager::Instance().DoPlayFlyEffect(std::make_shared<Item>(ItemType::Coin, raidCoins));
    // The server's total replaces the balance instead of raidCoins being added to it, and does so
    // after the effect.
    KProfileManager::Instance().SetCoins(answer->coins);
    co_return true;
}
