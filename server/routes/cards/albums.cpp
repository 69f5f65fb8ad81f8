// The player's collections, and what a card sets off that completes a set or a season.
#include "server/routes/cards/albums.h"
#include "server/routes/events/battle_pass/pass_quests.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "game/core/saturate.h"
#include "server/routes/events/player_events.h"
#include "server/routes/rewards/waiting_rewards.h"

namespace {

// With several open events of one type, the order of openEvents decides which is taken. Null when
// none is open.
Shared<ServerEvent> openEventOfType(Player& player, Realm& realm, int32_t type) {
    for (const auto& event : openEvents(player, realm))
        if (event->row().type == type) return event;
    return nullptr;
}

// A season that comes again begins with an empty collection.
std::string runOf(const Str& season, int32_t eventId) { return fmt::format("{}:{}", season, eventId); }

// The normal album is searched first, so it would win for an id that both albums list. The result
// is a copy of the album; changes to what the player holds go through collectionOf.
std::optional<Album> albumWith(Player& player, Realm& realm, int32_t cardId) {
    for (Album& album : openAlbums(player, realm))
        if (std::ranges::count(album.cards, cardId, &TableCard::id)) return album;
    return {};
}

// Creates the collection on first use and returns the kept object itself, so changes to it last. A
// season's album must come from openAlbums, which fills in the run that serves as the key here.
CardData& collectionOf(Player& player, const Album& album) {
    if (album.season.empty())
        return *(player.cardData ? player.cardData : player.cardData = SeasonCardData::defaultData());
    auto& collection = player.state<PlayerCards>().seasons[album.run];
    return *(collection ? collection : collection = SeasonCardData::defaultData());
}

// Raises copies, so the prizes passed in keep their amounts. With 30 percent, 25 spins gain (750 +
// 99) / 100 = 8 and become 33. Pets aren't raised.
Items boosted(Player& player, Realm& realm, const Items& prizes) {
    const auto boost = openEventOfType(player, realm, ActivityType::CARD_SET_BOOST);
    // Without a boost this is 0, and (0 + 99) / 100 adds nothing below.
    const int32_t percent = boost ? as<int32_t>(boost->config("extraPercent")) : 0;
    Items raised = Item::copyItems(prizes);
    for (const auto& prize : raised)  // rounded up, so that the game can tell the amount without the boost
        if (prize && prize->itemType != ItemType::Pet)
            prize->itemCount += (prize->itemCount * percent + 99) / 100;
    return raised;
}

// Called after a card has been added. A set is rewarded once per collection: its id in cardPacks
// marks it as done, and later copies of its cards end at that check. An id that isn't a set of
// this album is ignored.
void rewardCompletion(Player& player, Realm& realm, const Album& album, int32_t setId) {
    using Reason = Reward::RewardReason;
    CardData& collection = collectionOf(player, album);
    const auto isNoted = [&](const auto& set) {
        return std::ranges::count(collection.cardPacks, set->id) > 0;
    };
    const auto set = std::ranges::find(album.sets, setId, &TableCardPack::id);
    if (set == album.sets.end() || isNoted(*set)) return;
    if (!std::ranges::all_of((*set)->cards, [&](int32_t id) { return collection.HasCard(id); })) return;

    // Noted before the season is looked at, since isNoted must find this set too when all sets are
    // checked below. The last set of a season thus brings two rewards, its own and the album's.
    collection.cardPacks.push_back(setId);
    Rewards& untold = player.state<PlayerCards>().untold;
    Json data{{"cardPackId", setId}};
    if (!album.season.empty()) data["activityName"] = album.season;  // for when its season is over
    untold.push_back(fileReward(player, realm, Reason::CardPackCompleted,
                                boosted(player, realm, (*set)->rewardItems), data));
    if (album.season.empty() || !std::ranges::all_of(album.sets, isNoted)) return;
    // openAlbums lists a season's album only along with an open event of this type, so one is
    // expected here.
    const auto season = openEventOfType(player, realm, ActivityType::SEASON_CARD);
    untold.push_back(fileReward(player, realm, Reason::SeasonalAlbumCompleted,
                                season->prizes(season->config("completedRewards")),
                                {{"activityName", album.season}}));
}

// A card of a season that has ended on its way here is lost, as its album is closed.
void giveCard(Player& player, Item& item, Realm& realm) {
    const auto album = albumWith(player, realm, item.itemId);
    if (!album || item.itemCount < 1) return;
    CardData& collection = collectionOf(player, *album);
    // Stars count different cards, not copies. This has to be asked before AddCard, after which
    // the card would count as held.
    if (!collection.HasCard(item.itemId))
        player.stars = saturatedSum(player.stars, findCard(player, realm, item.itemId)->starLevel);
    collection.AddCard(item.itemId, static_cast<int32_t>(item.itemCount));
    countForPass(player, realm, BattlePassQuestType::GET_CARDS, item.itemCount);
    // A set's id is that of its cards without the last two digits: card 1203 belongs to set 12.
    rewardCompletion(player, realm, *album, item.itemId / 100);
}

const ItemGiver cardGiver{ItemType::Card, giveCard};

// Whichever route has given the cards, its answer names the sets that they completed.
const ReplyShare completedSetsInReply{[](Request& request, Json& reply) {
    // Exchanged for an empty list, so that a completed set is named in one answer only.
    const Rewards untold = std::exchange(request.player.state<PlayerCards>().untold, {});
    if (!untold.empty()) reply["cardPackRewards"] = writeValue(untold);
}};

// Seasons

const LoginShare seasonCardsAtLogin{[](Request& request, Json& reply) {
    auto& [player, body, realm] = request;
    auto& seasons = player.state<PlayerCards>().seasons;
    for (const Showing& showing : showingsFor(player, realm, realm.now(), realm.now())) {
        if (showing.row->type != ActivityType::SEASON_CARD) continue;
        const std::string run = runOf(showing.row->name, showing.id);
        // A player's file may be from the time when a season had one collection for all its runs.
        if (const auto old = seasons.find(showing.row->name); old != seasons.end() && !seasons.contains(run)) {
            // Reached only when the current run has no collection of its own, so newer progress is
            // never overwritten by the old one.
            seasons[run] = old->second;
            seasons.erase(old);
        }
        // Asked with contains first, since the index operator would add an empty entry for a
        // player who has no card of this run.
        if (seasons.contains(run)) reply["currentSeasonalCardData"] = writeValue(seasons[run]);
    }
}};

// Those in which the player has had cards. Of several runs of a season it's the latest.
Json getExpiredSeasonalAlbums(Request& request) {
    auto& [player, body, realm] = request;
    const auto running = openEventOfType(player, realm, ActivityType::SEASON_CARD);
    const std::string current = running ? runOf(running->row().name, running->id()) : "";
    Json albums = Json::array(), collections = Json::object();
    for (const auto& [run, held] : player.state<PlayerCards>().seasons) {
        // "season_voyage:4711" gives "season_voyage". A key without a colon stays whole, as substr
        // then takes everything.
        const std::string name = run.substr(0, run.find(':'));
        const CalendarRow* row = Calendar::row(realm, name);
        // The run still open isn't expired, and a season without a calendar row can't be
        // described.
        if (run == current || !row) continue;
        const Showing past = Calendar::outOfTurn(realm, *row, 1, 2);
        if (!collections.contains(name))
            albums.push_back(ServerEvent::of(player, realm, *row, newRun(player, realm, past))->entry());
        // The season's entry is added once, but its collection is replaced by that of each further
        // run the loop meets.
        collections[name] = writeValue(held);
    }
    return {{"seasonalAlbums", std::move(albums)}, {"seasonalCardDataMap", std::move(collections)}};
}

const Route albumRoutes[] = {{"logic.activityHandler.getExpiredSeasonalAlbums", "S2CGetExpiredSeasonalAlbums",
                              getExpiredSeasonalAlbums}};

}  // namespace

// The normal album is always at the front, with an empty season and run. The drawing code takes
// front() for normal cards and back() for the season's, so this order matters; without a running
// season back() is the normal album too.
std::vector<Album> openAlbums(Player& player, Realm& realm) {
    std::vector<Album> albums(1);
    albums[0].cards = realm.tableAs<Rows<TableCard>>("cards_en");
    albums[0].sets = realm.tableAs<Rows<TableCardPack>>("cardpacks_en");
    if (const auto season = openEventOfType(player, realm, ActivityType::SEASON_CARD))
        for (const auto& album : realm.tableAs<Rows<Album>>("card_seasons"))
            if (album->season == season->row().name)
                albums.emplace_back(*album).run = runOf(album->season, season->id());
    return albums;
}

// Null for a card of no open album, such as one of a past season. Otherwise albumWith has already
// shown that the card is there, so the search needs no check of its own.
Shared<TableCard> findCard(Player& player, Realm& realm, int32_t cardId) {
    const auto album = albumWith(player, realm, cardId);
    return album ? *std::ranges::find(album->cards, cardId, &TableCard::id) : nullptr;
}

// A card of no open album counts as held 0 times, so callers that ask for a spare copy refuse it
// without another check.
int32_t copiesHeld(Player& player, Realm& realm, int32_t cardId) {
    const auto album = albumWith(player, realm, cardId);
    return album ? collectionOf(player, *album).GetCardCount(cardId) : 0;
}

// Callers check first, and the exception guards that rule: with 3 copies held, 2 can be taken but
// not 3. A card without an open album is held 0 times and throws as well, so the album below
// exists.
void takeSpareCopies(Player& player, Realm& realm, int32_t cardId, int32_t copies) {
    if (copiesHeld(player, realm, cardId) <= copies)
        throw std::logic_error("the last copy of a card is never taken");
    collectionOf(player, *albumWith(player, realm, cardId)).CostCard(cardId, copies);
}
