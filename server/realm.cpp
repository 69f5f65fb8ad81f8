#include "server/realm.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/log.h"

Realm::Realm(std::filesystem::path file, const std::filesystem::path& tables) : file_(std::move(file)) {
    auto table = [&](const char* name) { return parseJson(Files::read(tables / name).value_or("")); };
    islands_ = as<Rows<TableIsland>>(table("islands.json"));
    config_ = table("game_config.json");
    for (auto& reel : as<List<List<int32_t>>>(member(table("slot_reels.json"), "reels")))
        reels_.push_back(reel);
    if (islands_.empty() || reels_.size() != 3) throw std::runtime_error("no tables in " + tables.string());
    if (!file_.empty() && Files::exists(file_)) load();
    if (std::ranges::none_of(players_, [](auto& one) { return one.second.robot; })) addRobots();
}

// A file that doesn't read is put aside: the next save would be the end of all that could still be rescued.
void Realm::load() {
    const Json saved = parseJson(Files::read(file_).value_or(""));
    if (!saved.is_array()) {
        const std::string aside = file_.string() + ".broken";
        logError("[GameServer] {} holds no players; it is kept as {}", file_.string(), aside);
        Files::move(file_, aside);
    }
    for (const Shared<Player>& player : as<List<Shared<Player>>>(saved))
        if (player && player->island) add(std::move(*player));
}

Player* Realm::find(std::string_view id) {
    auto found = players_.find(id);
    return found == players_.end() ? nullptr : &found->second;
}

// The sign-in services that run here give tokens that nobody could check, so the ids are taken as they come.
Player& Realm::login(const Json& request) {
    const Str device = as<Str>(member(request, "udid"));
    const Str facebook = as<Str>(member(request, "fbId"));
    const Str apple = as<Str>(member(request, "appleId"));
    auto account = [&](auto matches) -> Player* {
        for (auto& [id, player] : players_)
            if (!player.robot && matches(player)) return &player;
        return nullptr;
    };

    Player* found = !facebook.empty() ? account([&](const Player& p) { return p.fbId == facebook; })
                    : !apple.empty()  ? account([&](const Player& p) { return p.appleId == apple; })
                                      : nullptr;
    if (!found)  // the guest of this device, who may just be signing in for the first time
        found = account([&](const Player& p) {
            return p.udid == device && (facebook.empty() || p.fbId.empty()) &&
                   (apple.empty() || p.appleId.empty());
        });
    if (!found) {
        Player guest;
        for (int number = 1; guest._id.empty() || find(guest._id); ++number)
            guest._id = fmt::format("p{}", number);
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
        guest.island->buildings = {0, 0, 0, 0, 0};
        guest.likeUs = 1;  // there is no page to like
        if (startIsland >= 4) guest.finishedGuides = {"guide_PetUnlockPop", "guide_CardForChestUnlock"};
        found = &add(std::move(guest));
    }
    if (!facebook.empty()) found->fbId = facebook;
    if (!apple.empty()) found->appleId = apple;
    found->lastLoginTime = now();
    return *found;
}

Player& Realm::anotherPlayer(const Player& besides) {
    std::vector<Player*> near;
    for (int distance = 1; near.empty(); ++distance)
        for (auto& [id, player] : players_)
            if (player.robot && id != besides._id &&
                std::abs(player.island->id - besides.island->id) <= distance)
                near.push_back(&player);
    Player& chosen = *near[roll(static_cast<int>(near.size()))];
    rebuild(chosen);
    return chosen;
}

const TableIsland& Realm::islandOf(const Player& player) const {
    return *islands_[std::clamp<std::int64_t>(player.island->id, 1, std::ssize(islands_)) - 1];
}

void Realm::give(Player& player, const Item& item, std::int64_t times) {
    std::int64_t amount = item.itemCount * times;
    if (item.itemType == ItemType::Coin) player.coins += amount;
    if (item.itemType == ItemType::Star) player.stars += static_cast<int32_t>(amount);
    if (item.itemType == ItemType::Gem) player.gems += static_cast<int32_t>(amount);
    if (item.itemType == ItemType::Shield) {
        std::int64_t cap = 3;
        for (const Json& row : member(config("game_threshold"), "shield"))
            if (member(row, "islandStart") <= player.island->id)
                cap = member(row, "shieldCountMax").get<int>();
        std::int64_t kept = std::clamp<std::int64_t>(cap - player.shields, 0, amount);
        player.shields += static_cast<int32_t>(kept);
        player.spins += static_cast<int32_t>(amount - kept);
    }
    if (item.itemType == ItemType::Spins) player.spins += static_cast<int32_t>(amount);
}

int32_t Realm::refillSpins(Player& player) {
    constexpr std::int64_t hour = 3'600'000, spinsAnHour = 5;
    const std::int64_t hours = std::max<std::int64_t>(0, (now() - player.spinsRecoverTime) / hour);
    const auto gained = static_cast<int32_t>(
        std::clamp<std::int64_t>(std::int64_t{refillCap} - player.spins, 0, hours * spinsAnHour));
    player.spins += gained;
    player.spinsRecoverTime += hours * hour;
    return gained;
}

int Realm::roll(int sides) { return std::uniform_int_distribution(0, sides - 1)(dice_); }

std::int64_t Realm::now() const { return Clock::utcMs(); }

void Realm::save() {
    if (file_.empty()) return;
    Json all = Json::array();
    for (auto& [id, player] : players_) all.push_back(writeRecord(player));
    Files::write(file_, writeJson(all), true);
}

Player& Realm::add(Player player) {
    std::string id = player._id;
    player.island->name = islandOf(player).name;
    player.island->buildings.resize(TableIsland::DEFAULT_BUILDING_NUM);
    return players_.insert_or_assign(id, std::move(player)).first->second;
}

void Realm::addRobots() {
    constexpr std::string_view names[] = {"Ava",   "Bruno", "Chloe", "Diego", "Emma", "Finn",  "Grace",
                                          "Hugo",  "Iris",  "Jonas", "Kira",  "Leo",  "Maya",  "Noah",
                                          "Olive", "Pablo", "Rosa",  "Sam",   "Tara", "Victor"};
    for (std::size_t i = 0; i < std::size(names); ++i) {
        Player robot;
        robot.robot = true;
        robot._id = fmt::format("bot{}", i + 1);
        robot.name = names[i];
        robot.avatarId = static_cast<int32_t>(i) % 12 + 1;
        robot.attackWeapon = 1;
        robot.raidWeapon = 101;
        robot.island = std::make_shared<Island>();
        robot.island->id = static_cast<int32_t>(i % islands_.size()) + 1;
        rebuild(add(std::move(robot)));
    }
}

// Robots put their island in order before they are visited again.
void Realm::rebuild(Player& robot) {
    auto intact =
        std::ranges::count_if(robot.island->buildings, [](int level) { return level > 0 && level < 10; });
    if (intact >= 3) return;
    std::vector<int32_t> levels;
    for (int i = 0; i < TableIsland::DEFAULT_BUILDING_NUM; ++i) levels.push_back(1 + roll(4));
    robot.island->buildings = levels;
    robot.shields = roll(3);
    robot.coins = (50 + roll(100)) * 1000 * robot.island->id;
    robot.stars = 15 * robot.island->id;
}
