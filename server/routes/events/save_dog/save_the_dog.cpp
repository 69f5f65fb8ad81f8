/*
 * Keeps a bar of repeating sections and a ladder of levels with a prize at every fifth. Points go
 * through gain into the record, and takeSection hands out a full section and starts the next.
 * completeSaveDogLevel spends the player's energy on the next level, pays what prizeOf finds for
 * it and returns the prizes still ahead. costItem stands apart and only takes gems.
 */
#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/counting/counting_event.h"

namespace {

// Attacks and raids fill a bar that pays energy, and each new level costs one. Level and energy are the
// profile's, so they last from one showing to the next.
struct SaveTheDog : CountingEvent {
    static constexpr int32_t lastLevel = 550, smallEvery = 5, bigEvery = 50;

    // The two raw lists are replaced by the levels at which their prizes fall due.
    void describe(Json& entry) override {
        CountingEvent::describe(entry);
        entry.erase("smallPrizes");
        entry.erase("bigPrizes");
        entry["stageRewards"] = stagesAhead();
    }

    void onJoin() override { beginSection(0); }
    void gain(int32_t count) override { record().collectCount = saturatedSum(record().collectCount, count); }

    // After the last section the first comes again. A row without sections gets a threshold of 0,
    // which isSectionFull reads as never full.
    void beginSection(std::size_t index) {
        const auto all = sections();
        if (index >= all.size()) index = 0;
        record().collectRewardIndex = static_cast<int32_t>(index);
        record().collectMax = all.empty() ? 0 : all[index]->collectCount;
    }

    bool isSectionFull() const override {
        return record().collectMax > 0 && record().collectCount >= record().collectMax;
    }
    // Call it only when the section is full. The old threshold is taken off before beginSection
    // sets a new one, and the surplus stays: 12 points with a threshold of 10 leave 2.
    Items takeSection() override {
        const int32_t index = record().collectRewardIndex;
        record().collectCount -= record().collectMax;
        beginSection(index + 1);
        return sections().at(index)->items;
    }

    // The prizes of the row take turns.
    Items prizeOf(int32_t level) const {
        // With four small prizes, level 60 gives 60 / 5 - 1 = 11, and 11 % 4 = 3, the fourth.
        // Level 50 is big and takes the first big prize, but still uses up a turn of the small
        // ones: 45 has turn 8 and 55 has turn 10.
        if (level % smallEvery != 0) return {};
        const bool isBig = level % bigEvery == 0;
        const Json& all = config(isBig ? "bigPrizes" : "smallPrizes");
        return all.empty() ? Items()
                           : prizes(element(all, (level / (isBig ? bigEvery : smallEvery) - 1) % all.size()));
    }

    // Starts after the level already done and leaves out those without a prize. At the last level
    // the list is empty.
    Json stagesAhead() const {
        Json stages = Json::array();
        for (int32_t level = std::max(player().saveDogLevel, 0) + 1; level <= lastLevel; ++level)
            if (const Items prize = prizeOf(level); !prize.empty())
                stages.push_back({{"levelId", level},
                                  {"isBig", level % bigEvery == 0 ? 1 : 0},
                                  {"reward", writeValue(prize)}});
        return stages;
    }
};

Json completeSaveDogLevel(Request& request) {
    using Error = NetErrorCode::SaveTheDogError;
    Player& player = request.player;
    const auto event = joinedEvent<SaveTheDog>(request);
    if (!event) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    const int64_t level = request.number("levelId");
    // Only the next level will do, so none can be skipped or paid twice.
    if (level != player.saveDogLevel + 1 || level > SaveTheDog::lastLevel)
        return failure(Error::INVALID_SAVE_DOG_LEVEL);
    if (player.saveDogEnergy <= 0) return failure(Error::INSUFFICIENT_SAVE_DOG_ENERGY);

    // Nothing changes before all checks have passed. The level is raised inside the call, so
    // prizeOf gets the new one and stagesAhead then starts behind it.
    --player.saveDogEnergy;
    const Items items = request.realm.give(player, event->prizeOf(++player.saveDogLevel));
    return {{"items", writeValue(items)},
            {"saveDogEnergy", player.saveDogEnergy},
            {"stageRewards", event->stagesAhead()}};
}

// Pays for a hint or a skip.
Json costItem(Request& request) {
    const int64_t count = request.number("itemCount");
    // A negative count would add gems. Zero passes and costs nothing.
    if (request.number("itemType") != static_cast<int64_t>(ItemType::Gem) || count < 0)
        return failure(NetErrorCode::Common::ITEM_TYPE_ERROR);
    if (count > request.player.gems) return failure(NetErrorCode::Common::INSUFFICIENT_GEMS);
    // The count is no more than the player's gems by now, so the narrowing loses nothing.
    request.player.gems -= static_cast<int32_t>(count);
    return Json::object();
}

const EventClass<SaveTheDog> saveTheDogRules{ActivityType::SAVE_THE_DOG};

// A join tells the client no energy, so the first is there from the start.
const ForNewPlayer firstDogEnergy{[](Player& player, Realm&) { player.saveDogEnergy = 5; }};

const ItemGiver dogEnergyGiver{ItemType::SaveTheDogEnergy, [](Player& player, Item& item, Realm&) {
                                   // The sum is held between 0 and INT32_MAX before it is
                                   // narrowed.
                                   player.saveDogEnergy = static_cast<int32_t>(std::clamp<int64_t>(
                                       player.saveDogEnergy + item.itemCount, 0, INT32_MAX));
                               }};

const Route dogRoutes[] = {{"logic.activityHandler.completeSaveDogLevel", "S2CCompleteSaveDogLevel",
                            completeSaveDogLevel, Same{{"activityId", "levelId"}, Same::AsLast}},
                           {"logic.logicHandler.costItem", "S2CCostItem", costItem}};

}  // namespace
