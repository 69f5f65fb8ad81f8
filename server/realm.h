#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <random>
#include <set>
#include <string>
#include <typeinfo>
#include <vector>

#include "game/data/tables/island_tables.h"
#include "server/occasion.h"
#include "server/player.h"

class PlayerStore;

// All that the server knows: its players, the tables, the time and the dice.
class Realm {
public:
    // Without a database file the players end with the server. Throws when the file or the tables can't be read.
    Realm(const std::filesystem::path& database, std::filesystem::path tables);
    ~Realm();

    // Players. Whoever is handed out to be changed is stored by the next `save`.
    Player* find(std::string_view id);
    Player& login(const Json& request);  // finds the account, or opens one
    // By chance, of an island like theirs; one of the excluded only when nobody else is left.
    Player& anotherPlayer(const Player& besides, const List<Str>& excluded = {});
    void rebuild(Player& robot);  // so that there is something to hit again
    const std::map<std::string, Player, std::less<>>& players() const { return players_; }  // to look at
    void remove(const Player& player);  // at the next `save`; their id is never given out again

    // Credits an item so many times, and returns what the player got: counted, with its guid and what it holds, or
    // something of like worth for what they can't use. Shields that find no place become spins. Throws for a kind
    // that has no `ItemGiver`.
    Shared<Item> give(Player& player, const Item& item, std::int64_t times = 1);
    Items give(Player& player, const Items& items, std::int64_t times = 1);

    // Credits the spins that the hours have brought since the last refill, and says how many.
    int32_t refillSpins(Player& player);
    static constexpr int32_t refillCap = 50;

    // Sends a message to a player who is connected, once what led to it is stored.
    void push(std::string playerId, Json message);
    std::function<void(const std::string& playerId, const Json& message)> onPush;

    // Stores all that has changed, or nothing: then it is undone here too.
    bool save();
    void undo();

    // Tables: the files of assets/tables without their ending, read once. Null for one that isn't there.
    const Json& table(std::string_view name) const;
    const Json& config(std::string_view section) const { return member(table("game_config"), section); }
    template <class T>
    const T& tableAs(std::string_view name) const {  // tableAs<Rows<Product>>("products")
        auto& read = typedTables_[std::string(name) + typeid(T).name()];
        if (!read) read = std::make_shared<T>(as<T>(table(name)));
        return *static_cast<const T*>(read.get());
    }
    const Rows<TableIsland>& islands() const { return islands_; }
    const TableIsland& islandOf(const Player& player) const;  // past the last one, still that
    std::int64_t unitPrice(
        const Player& player) const;  // of their island's first building: coin prizes grow with it

    // Time, in UTC milliseconds and UTC days since 1970.
    static constexpr std::int64_t minuteMs = 60'000, hourMs = 60 * minuteMs, dayMs = 24 * hourMs;
    std::int64_t now() const;
    std::int64_t today() const { return now() / dayMs; }
    std::int64_t untilTomorrow() const { return dayMs - now() % dayMs; }
    std::int64_t startTime() const { return startTime_; }  // of the server
    void skip(std::int64_t ms) { skipped_ += ms; }         // on this server's clock alone

    int roll(int sides);  // 0 up to one less
    void seed(std::uint64_t seed);

    // The options that the server was started with. As a text: empty when it isn't set, "true" for a flag.
    std::string setting(std::string_view path) const;
    Json settings = Json::object();
    int32_t startIsland = 1;        // of new players
    std::filesystem::path content;  // the folder that the content server shows

private:
    void load(const std::filesystem::path& database);
    void takeOver(const std::filesystem::path& oldFile);
    Player& openAccount(const Str& device);
    Player& add(Player player);
    Player& toChange(Player& player);
    void addRobots();

    std::filesystem::path tablesFolder_;
    mutable std::map<std::string, Json, std::less<>> tables_;
    mutable std::map<std::string, std::shared_ptr<const void>> typedTables_;
    Rows<TableIsland> islands_;

    std::unique_ptr<PlayerStore> store_;
    std::map<std::string, Player, std::less<>> players_;
    std::map<std::string, std::string> stored_;  // each player as the store has them
    std::set<std::string> handedOut_, removed_;
    std::vector<std::pair<std::string, Json>> pushes_;
    std::int64_t accountsOpened_ = 0;

    std::int64_t skipped_ = 0, startTime_ = now();
    std::mt19937 dice_{std::random_device{}()};
};

// What a subject gives a new account: const ForNewPlayer firstFriends{[](Player& player, Realm& realm) { ... }};
using ForNewPlayer = Occasion<struct AccountOpened, Player&, Realm&>;

// How `Realm::give` credits one kind of item. The item is the player's own copy, for the giver to fill in; what it
// says afterwards is what the player got. For an item that is of no use to them that is another one:
//
//   const ItemGiver petGiver{ItemType::Pet, [](Player& player, Item& item, Realm& realm) {
//       if (player.pets.contains(item.itemId)) item = *realm.give(player, Item(ItemType::PetFoodComm, 1));
//       else ...
//   }};
//
// A second giver of one kind stops the server's start.
struct ItemGiver {
    using Give = void (*)(Player&, Item&, Realm&);
    ItemGiver(ItemType kind, Give give);
};
