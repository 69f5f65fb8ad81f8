#pragma once

#include <vector>

#include "game/data/records/reward.h"
#include "game/data/tables/card_tables.h"
#include "server/realm.h"

// The cards and sets that can be collected together: the normal ones, or those of a season.
struct Album : Record<Album> {
    Str season;  // the name of its event; none for the normal album
    Rows<TableCard> cards;
    Rows<TableCardPack> sets;

    std::string run;  // under which its collection is kept

    void keys(Keys& key) { key("season", season)("cards", cards)("sets", sets); }
};

// What the server keeps of a player's cards besides their normal collection.
struct PlayerCards {
    static constexpr auto name = "cards";

    Map<std::string, Shared<SeasonCardData>> seasons;  // by their runs: "season_voyage:4711"
    DailyCount sent;

    Rewards untold;  // of the sets that this request has completed; not stored

    void keys(Keys& key) { key("seasons", seasons)("sent", sent); }
};

std::vector<Album> openAlbums(Player& player, Realm& realm);  // the normal one, then a running season's
Shared<TableCard> findCard(Player& player, Realm& realm, int32_t cardId);  // in those

int32_t copiesHeld(Player& player, Realm& realm, int32_t cardId);
void takeSpareCopies(Player& player, Realm& realm, int32_t cardId, int32_t copies);

// For a season pack that promises a certain card: names it, the same one for each `lot`. Any other stays as it is.
void nameKnownCard(Item& pack, int32_t lot, int32_t island, Player& player, Realm& realm);

// So many different cards of the unlocked sets, half as many more in a cards boom, not credited yet.
Items drawCards(Player& player, Realm& realm, int32_t count);
