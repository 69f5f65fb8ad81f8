/*
 * Fills pictures piece by piece from tokens and gives a reward for each full one. takeToken passes
 * matching tokens to addTokens, which draws missing pieces and keeps the rest as spare tokens in
 * the state. A claim pays the reward of the current picture, and nextPicture then clears the
 * pieces and lays the spare tokens on the following one. After the last picture the event closes.
 */
#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"

namespace {

// A token gives a piece that is missing; those beyond a full picture wait for the next.
struct Jigsaw : ServerEvent {
    int32_t pieceCount() const { return as<int32_t>(config("pieceCount")); }
    int32_t jigsawCount() const { return static_cast<int32_t>(config("pictures").size()); }
    Items reward() const { return prizes(element(config("pictures"), record().jigsawIndex)); }
    // Without the first test, a row with no piece count would be full from the start.
    bool isFull() const { return pieceCount() > 0 && std::ssize(record().pieces) >= pieceCount(); }

    void describe(Json& entry) override {
        entry.erase("pictures");
        entry["jigsawCount"] = jigsawCount();
        entry["reward"] = writeValue(reward());
        Json& sources = entry["outputActivityIds"] = Json::array();
        // Both ends are the start of this event, so it finds the showings that were on at that
        // moment, and keeps those that the row names in "with".
        for (const Showing& beside : Calendar::between(realm(), record().startTime, record().startTime))
            if (std::ranges::count(row().with, beside.row->name) > 0) sources.push_back(beside.id);
    }

    // False means that the token isn't for this event, and nothing has changed.
    bool takeToken(const Item& token) override {
        if (token.itemType != ItemType::JIGSAW_TOKEN || token.itemId != as<int32_t>(config("collectTokenId")))
            return false;
        addTokens(token.itemCount);
        return true;
    }
    void addTokens(int64_t count) {
        std::vector<int32_t> missing;
        for (int32_t piece = 0; piece < pieceCount(); ++piece)
            if (std::ranges::count(record().pieces, piece) == 0) missing.push_back(piece);
        // The old spare tokens join the new ones and the sum is stored again below. With 7 of 9
        // pieces and 1 spare, 4 tokens make 5: two fill the picture and 3 are spare.
        count += as<int64_t>(member(state(), "spareTokens"));
        for (; count > 0 && !missing.empty(); --count) {
            // Drawn only from what is missing, so no token gives a piece twice.
            const auto piece = missing.begin() + realm().roll(static_cast<int>(missing.size()));
            record().pieces.push_back(*piece);
            missing.erase(piece);
        }
        state()["spareTokens"] = count;
        record().pieceCount = static_cast<int32_t>(record().pieces.size());
    }

    void nextPicture() {
        record().pieces = std::vector<int32_t>();
        record().pieceCount = 0;
        // Adding 0 puts the spare tokens to use, which may fill the new picture at once.
        if (++record().jigsawIndex < jigsawCount()) addTokens(0);
        else close();
        // Past its time the event stays open only if the new picture is full already, so onEnd has
        // to decide again.
        if (run().ended) onEnd();
    }

    // The client offers only an open one, so a full picture keeps it open past its time.
    void onEnd() override { record().isOpen = isFull(); }
    bool owes() const override { return isFull(); }
};

const EventClass<Jigsaw> jigsawRules{ActivityType::Jigsaw};

Json claimJigsawActivityReward(Request& request) {
    const auto jigsaw = joinedEvent<Jigsaw>(request);
    if (!jigsaw) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    if (!jigsaw->isFull()) return failure(NetErrorCode::ActivityError::COLLECT_COUNT_NOT_ENOUGH);
    // The reward depends on jigsawIndex, so it must be given before nextPicture moves that on.
    const Items items = request.realm.give(request.player, jigsaw->reward());
    jigsaw->nextPicture();
    return {
        {"items", writeValue(items)}, {"activityInfo", jigsaw->tell()}, {"activityConfig", jigsaw->entry()}};
}

const Route jigsawRoutes[] = {{"logic.activityHandler.claimJigsawActivityReward", "S2CClaimJigsawReward",
                               claimJigsawActivityReward, Same{{"activityId"}, Same::WhenRefused}}};

}  // namespace
