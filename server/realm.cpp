/*
 * Holds the players in memory, lends them out and supplies the tables, the clock and the dice. The
 * constructor reads the islands, loads the stored players, adds the missing robots and saves once.
 * After that login() finds or opens an account and anotherPlayer() picks a robot; whoever they
 * return has gone through toChange(), so that the next save() stores them. References to players
 * and tables stay good while others are added, because both lie in a std::map.
 */
#include "server/realm.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "server/player_store.h"

static constexpr std::string_view countries[] = {"AU", "BR", "JP"};  // people play in the first

Realm::Realm(const std::filesystem::path& database, std::filesystem::path tables)
    : tablesFolder_(std::move(tables)) {
    // The islands come first: add() looks one up for each robot and addRobots() divides by their
    // number, so an empty table has to stop the start here.
    islands_ = as<Rows<TableIsland>>(table("islands"));
    if (islands_.empty()) throw std::runtime_error("no tables in " + tablesFolder_.string());
    load(database);
    addRobots();
    if (!save()) throw std::runtime_error("no players can be stored in " + database.string());
}

// Defined where PlayerStore is a complete type, which the unique_ptr needs to delete it.
Realm::~Realm() = default;

Player* Realm::find(std::string_view id) {
    auto found = players_.find(id);
    return found == players_.end() ? nullptr : &toChange(found->second);
}

// The sign-in services that run here give tokens that nobody could check, so the ids are taken as they come.
Player& Realm::login(const Json& request) {
    const Str device = as<Str>(member(request, "udid"));
    const Str facebook = as<Str>(member(request, "fbId"));
    const Str apple = as<Str>(member(request, "appleId"));
    auto account = [&](auto matches) -> Player* {
        // Robots are passed over because some have a fbId of their own, and nobody may sign in as
        // one.
        for (auto& [id, player] : players_)
            if (!player.robot && matches(player)) return &player;
        return nullptr;
    };

    Player* found = !facebook.empty() ? account([&](const Player& p) { return p.fbId == facebook; })
                    : !apple.empty()  ? account([&](const Player& p) { return p.appleId == apple; })
                                      : nullptr;
    // An account of this device that is bound to another Facebook or Apple id isn't taken. With
    // fbId "A" on record, a login as an unknown "B" passes it over, but a login without any id can
    // get it.
    if (!found)  // the guest of this device, who may just be signing in for the first time
        found = account([&](const Player& p) {
            return p.udid == device && (facebook.empty() || p.fbId.empty()) &&
                   (apple.empty() || p.appleId.empty());
        });
    Player& player = found ? toChange(*found) : openAccount(device);
    // Must come before the ids are set below, since joinedFacebook asks whether fbId was empty
    // before this login. With a Facebook id it is true for a new account as well.
    player.thisLogin = {.previousTime = std::exchange(player.lastLoginTime, now()),
                        .openedAccount = !found,
                        .joinedFacebook = !facebook.empty() && player.fbId.empty()};
    if (!facebook.empty()) player.fbId = facebook;
    if (!apple.empty()) player.appleId = apple;
    if (player.country.empty()) player.country = countries[0];
    return player;
}

Player& Realm::openAccount(const Str& device) {
    Player guest;
    // The counter goes up with each try: at 7 the next id is p8, or p9 if p8 is taken.
    do guest._id = fmt::format("p{}", ++accountsOpened_);
    while (players_.contains(guest._id));
    guest.udid = device;
    guest.name = "Player";
    guest.avatarId = 1;
    guest.coins = 50'000;
    guest.spins = 50;
    guest.creationTime = guest.spinsRecoverTime = now();
    guest.attackWeapon = 1;
    guest.raidWeapon = 101;
    guest.island = std::make_shared<Island>();
    guest.island->id = startIsland;
    if (startIsland > 1) guest.spinCount = 60;  // as if they had played their way here
    Player& player = add(std::move(guest));
    // Runs once the player is in the map, so that the subjects find the island and the _id in
    // place.
    ForNewPlayer::run(player, *this);
    return player;
}

Player& Realm::anotherPlayer(const Player& besides, const List<Str>& excluded) {
    const auto isFree = [&](const auto& entry) {
        const auto& [id, player] = entry;
        return player.robot && id != besides._id && std::ranges::count(excluded, player._id) == 0;
    };
    // Starts again without the list, and at most once, since the second call has nothing excluded.
    if (!excluded.empty() && std::ranges::none_of(players_, isFree)) return anotherPlayer(besides);

    std::vector<Player*> near;
    // From island 5 the first round takes robots of islands 4 to 6, the next those of 3 to 7, and
    // so on. It needs at least one robot besides the player, or it wouldn't end.
    for (int distance = 1; near.empty(); ++distance)
        for (auto& entry : players_)
            if (isFree(entry) && std::abs(entry.second.island->id - besides.island->id) <= distance)
                near.push_back(&entry.second);
    Player& chosen = toChange(*near[roll(static_cast<int>(near.size()))]);
    rebuild(chosen);
    return chosen;
}

const TableIsland& Realm::islandOf(const Player& player) const {
    // Ids count from 1: with 30 islands, 0 gives the first and 31 the thirtieth.
    return *islands_[std::clamp<std::int64_t>(player.island->id, 1, std::ssize(islands_)) - 1];
}

std::int64_t Realm::unitPrice(const Player& player) const { return islandOf(player).buildings[0]->prices[0]; }

const Json& Realm::table(std::string_view name) const {
    if (const auto known = tables_.find(name); known != tables_.end()) return known->second;
    const Json read = parseJson(Files::read(tablesFolder_ / fmt::format("{}.json", name)).value_or(""));
    // A table that can't be read is remembered as null, so the disk isn't asked again.
    return tables_.emplace(name, read.is_discarded() ? Json() : read).first->second;
}

// Also gives startTime_ its value while the realm is being made, so skipped_ has to stay declared
// before that.
std::int64_t Realm::now() const { return Clock::utcMs() + skipped_; }

// Needs at least one side, as the distribution is undefined for an empty range.
int Realm::roll(int sides) { return std::uniform_int_distribution(0, sides - 1)(dice_); }

void Realm::seed(std::uint64_t seed) { dice_.seed(static_cast<std::mt19937::result_type>(seed)); }

std::string Realm::setting(std::string_view path) const {
    const Json* value = &settings;
    for (auto name : std::views::split(path, '.'))
        value = &member(*value, std::string_view(name.begin(), name.end()));
    return value->is_string() ? value->get<std::string>() : value->is_null() ? "" : writeJson(*value);
}

Player& Realm::add(Player player) {
    // Copied first, because the player is moved away in the same call that needs the id as its
    // key.
    std::string id = player._id;
    player.island->name = islandOf(player).name;
    player.island->buildings.resize(TableIsland::DEFAULT_BUILDING_NUM);
    return toChange(players_.insert_or_assign(id, std::move(player)).first->second);
}

// Those that are missing. The last twenty are on Facebook, with the pictures of assets/facebook.lua.
void Realm::addRobots() {
    constexpr std::string_view names[] = {
        "Ava",   "Bruno", "Chloe", "Diego", "Emma",  "Finn",  "Grace", "Hugo",  "Iris",  "Jonas",
        "Kira",  "Leo",   "Maya",  "Noah",  "Olive", "Pablo", "Rosa",  "Sam",   "Tara",  "Victor",
        "Aiko",  "Ben",   "Carla", "Dario", "Elsa",  "Felix", "Gina",  "Haru",  "Ines",  "Jack",
        "Keiko", "Lucas", "Mila",  "Nico",  "Opal",  "Pedro", "Quinn", "Ren",   "Sofia", "Tom",
        "Amber", "Boris", "Cleo",  "Dylan", "Erin",  "Fabio", "Ulla",  "Vince", "Wendy", "Xavier",
        "Yara",  "Zeke",  "Greta", "Henry", "Ivy",   "Joel",  "Luna",  "Marco", "Nora",  "Oscar"};
    constexpr int firstOnFacebook = 41;
    const int islands = static_cast<int>(islands_.size());
    const std::mt19937 dice = std::exchange(dice_, std::mt19937());  // every realm begins with the same ones
    for (int i = 0; i < std::ssize(names); ++i) {
        Player robot;
        robot._id = fmt::format("bot{}", i + 1);
        robot.country = countries[i % std::size(countries)];
        if (const auto known = players_.find(robot._id); known != players_.end()) {
            if (known->second.country.empty()) toChange(known->second).country = robot.country;
            continue;
        }
        robot.robot = true;
        robot.name = names[i];
        if (i + 1 >= firstOnFacebook) robot.fbId = std::to_string(1001 + i);
        robot.avatarId = i % 23 + 1;
        robot.attackWeapon = 1;
        robot.raidWeapon = 101;
        robot.island = std::make_shared<Island>();
        robot.island->id = i % islands + 1;
        // With 25 islands, i = 30 gives island 6 and 25 * 5 + 4 * 1 + 3 = 132 stars.
        robot.stars = 25 * (i % islands) + 4 * (i / islands) + 3;
        rebuild(add(std::move(robot)));
    }
    // The random dice come back, or the later rolls would be alike in each realm.
    dice_ = dice;
}

// Robots put their island in order before they are visited again.
void Realm::rebuild(Player& robot) {
    // Levels 1 to 9 count as intact: {2, 0, 13, 4, 1} has three of them and is left alone. A new
    // robot has nothing but zeros and is built up here.
    auto intact =
        std::ranges::count_if(robot.island->buildings, [](int level) { return level > 0 && level < 10; });
    if (intact >= 3) return;
    std::vector<int32_t> levels;
    for (int i = 0; i < TableIsland::DEFAULT_BUILDING_NUM; ++i) levels.push_back(1 + roll(4));
    robot.island->buildings = levels;
    robot.shields = roll(3);
    // On island 3 that is 150,000 to 447,000 coins.
    robot.coins = (50 + roll(100)) * 1000 * robot.island->id;
}
