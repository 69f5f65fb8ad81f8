#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "game/data/records/profile.h"
#include "game/data/tables/island_tables.h"

// What the server keeps of a player: all that it tells them at login, and what is only its own.
struct Player : KProfile {
    bool robot = false;
    int32_t buildingCount = 0;  // builds and repairs made
    List<Str> finishedGuides;
    int32_t attackBet = 0;  // of an attack won on the slot and not fired yet
    int32_t raidBet = 0;
    Str raidTarget;  // whom the next raid will hit, and what is to be had there
    int64_t raidCoins = 0;
    Json more = Json::object();  // a member for each further subject: player.more["gifts"]

    void keys(Keys& key) {
        KProfile::keys(key);
        key("robot", robot)("buildingCount", buildingCount)("finishedGuides", finishedGuides);
        key("attackBet", attackBet)("raidBet", raidBet)("raidTarget", raidTarget)("raidCoins", raidCoins);
        key("more", more);
    }

    // The last answer of each route that counts its requests. One that is sent again, because its answer was
    // lost, gets the same and counts once.
    std::map<std::string, Json, std::less<>> answered;
};

// All that the server knows: its players, the islands, and the dice.
class Realm {
public:
    // Reads the tables of the game. Without a file of its own the players end with the server.
    Realm(std::filesystem::path file, const std::filesystem::path& tables);

    Player* find(std::string_view id);
    Player& login(const Json& request);                       // finds the account, or opens one
    Player& anotherPlayer(const Player& besides);             // by chance, of an island like theirs
    const TableIsland& islandOf(const Player& player) const;  // past the last one, still that
    const Rows<TableIsland>& islands() const { return islands_; }
    const std::vector<std::vector<int>>& reels() const { return reels_; }  // the symbols of the slot

    const Json& config(std::string_view section) const { return member(config_, section); }

    // Credits an item so many times. Shields that find no place become spins.
    void give(Player& player, const Item& item, std::int64_t times = 1);

    // Credits the spins that the hours have brought since the last refill, and says how many.
    int32_t refillSpins(Player& player);
    static constexpr int32_t refillCap = 50;

    int roll(int sides);  // 0 up to one less
    std::int64_t now() const;
    void save();

    // Sends a message to a player who is connected.
    std::function<void(const std::string& playerId, const Json& message)> push = [](auto&, auto&) {};

    int32_t startIsland = 1;        // of new players
    std::filesystem::path content;  // the folder that the content server shows

private:
    void load();
    Player& add(Player player);
    void addRobots();
    void rebuild(Player& robot);

    std::filesystem::path file_;
    Rows<TableIsland> islands_;
    Json config_;
    std::vector<std::vector<int>> reels_;
    std::map<std::string, Player, std::less<>> players_;
    std::mt19937 dice_{std::random_device{}()};
};
