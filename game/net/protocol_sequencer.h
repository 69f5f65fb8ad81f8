#pragma once

#include <cstdint>

// Counts the successful requests of each family that may be sent again. A request carries the current number,
// and an answer with a lower one comes too late to count.
class ProtocolSequencer {
public:
    enum ProtocolType {
        Attack,
        Raid,
        Spin,
        Quest,
        Wheel,  // of the day
        Token,  // the token wheel and the target shooting
        PetFood,
        SpinWheel,  // for watching ads
        GemShop,
        TrailWheel,
        Treasure,
        Count
    };

    static std::int32_t AttackSeq() { return numbers[Attack]; }
    static std::int32_t RaidSeq() { return numbers[Raid]; }
    static std::int32_t SpinSeq() { return numbers[Spin]; }
    static std::int32_t QuestSeq() { return numbers[Quest]; }
    static std::int32_t WheelSeq() { return numbers[Wheel]; }
    static std::int32_t TokenSeq() { return numbers[Token]; }
    static std::int32_t PetFoodSeq() { return numbers[PetFood]; }
    static std::int32_t SpinWheelSeq() { return numbers[SpinWheel]; }
    static std::int32_t GemShopSeq() { return numbers[GemShop]; }
    static std::int32_t TrailWheelSeq() { return numbers[TrailWheel]; }
    static std::int32_t TreasureSeq() { return numbers[Treasure]; }

    static void AddSequence(ProtocolType protocolType) {
        if (protocolType >= 0 && protocolType < Count) ++numbers[protocolType];
    }
    static void Reset();  // for a new start; the token wheel counts on

private:
    static std::int32_t numbers[Count];
};
