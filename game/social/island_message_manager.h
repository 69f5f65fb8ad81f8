#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

struct IslandMessage;
struct PetInfo;
struct PetSkillRet;

// What other players have done to the player's island. What happened before the login is in the profile already;
// what happens in play is shown and taken from it, one message after the other.
class IslandMessageManager : public Singleton<IslandMessageManager> {
public:
    using Message = std::shared_ptr<IslandMessage>;
    IslandMessageManager();

    void RequestIslandMessages();  // after every login
    const std::vector<Message>& GetIslandMessages() const { return islandMessages; }
    bool HasNewMessage = false;  // from before the login

    // What the turtle has fended off, summed up until it is shown; none when it hasn't.
    const std::shared_ptr<PetSkillRet>& getPetSkillRet() const { return petSkillRet; }
    void clearPetSkillRet() { petSkillRet = nullptr; }
    static PetInfo turtleBefore(const PetSkillRet& defense);

    Later<bool> returnRaidCoins(std::int64_t raidCoins);  // for an ad; answers when they have flown in

    void TestPushMessage(Message msg);  // as if the server had pushed it

private:
    void takeFirstList(std::vector<Message> messages);
    void takeLaterList(const std::vector<Message>& messages);
    void ResponseRealTimeIslandMessage(const Message& msg);
    bool gatherPetDefense(const IslandMessage& msg);
    void enqueue(Message msg);
    Flow<> ProcessRealTimeMessages();
    Flow<bool> askForRaidCoins(std::int64_t raidCoins);

    std::vector<Message> islandMessages;  // newest first
    bool islandMessageListInited = false;
    std::deque<Message> realTimeMessageProcessQueue;  // its head is on the screen
    std::shared_ptr<PetSkillRet> petSkillRet;
};
