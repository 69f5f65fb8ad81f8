/*
 * Works out which files a part of the game needs, from the catalogue and from how far the player
 * has come, and gives each the MD5 that the server lists. Nothing is fetched here: the lists go to
 * a download task. Common files and cards are gathered by a Lister, which leaves out groups that
 * the catalogue lacks. Files named by a feature or belonging to an island are listed without that
 * filter.
 */
#include "game/content/download/download_list.h"

#include <fmt/format.h>

#include "game/activities/activity_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/item.h"
#include "game/data/records/profile.h"
#include "game/data/records/reward.h"
#include "game/data/table_manager.h"
#include "game/ui/locale/locale_manager.h"

namespace {

DownloadItem listed(const VersionRecord& catalogue, std::string_view group, std::string_view filePath) {
    const std::string md5 = catalogue.md5(group, filePath);
    // A listed "ab12_30" becomes "ab12". Without a "_" find gives npos, and substr then keeps the
    // whole text.
    return {std::string(group), std::string(filePath), md5.substr(0, md5.find('_'))};
}

std::string boxBundle(int boxId) {
    return ResUtil::ContentPath(ResManager::BoxPath, fmt::format("box_{}", boxId));
}

// A list in the making: a file counts only where the catalogue has its group.
class Lister {
public:
    explicit Lister(const VersionRecord& catalogue) : catalogue_(catalogue) {}

    void add(DownloadItem item) {
        // An empty path marks an item without a bundle, as bundleOf returns it, and is dropped
        // here.
        if (!item.filePath.empty() && catalogue_.hasGroup(item.group)) files.push_back(std::move(item));
    }
    void add(std::string_view group, std::string_view filePath) { add(listed(catalogue_, group, filePath)); }
    void add(std::string_view group, const List<Str>& filePaths) {
        for (const Str& filePath : filePaths) add(group, filePath);
    }
    void addTable(std::string_view name) { add("Config", ResUtil::ConfigPath(name)); }

    void addActivity(const ActivityBase& activity) {
        if (!activity.reachIsland() || !activity.isMeetVersion()) return;
        // Without its own group in the catalogue an event adds nothing, not even its boxes, extras
        // and cards, whose groups might be there.
        if (!catalogue_.hasGroup(activity.getDownloadGroup())) return;
        add(activity.getDownloadGroup(), activity.getResPath());
        add("Box", activity.getBoxItemPaths());
        add("Extra", activity.getItemToActivityPaths());
        add("Card", activity.getCardPaths());
    }

    DownloadList files;

private:
    // Held by reference, so a Lister must not outlive the catalogue it was given.
    const VersionRecord& catalogue_;
};

bool cardsAreOpen() {
    return KProfileManager::Instance().IslandId() >= ConfigManager::Instance().cardOpenIsland;
}

std::string inLanguage(std::string_view table) {
    return fmt::format("{}_{}", table, LocaleManager::Instance().CurrentLanguageName());
}

// "Card/card_pack_3.png". The pictures of packs 70 to 4400 belong to seasons and come with their events.
bool isPictureOfRegularPack(std::string_view filePath) {
    constexpr std::string_view start = "Card/card_pack_", end = ".png";
    if (!filePath.starts_with(start) || !filePath.ends_with(end)) return false;
    int pack = 0;
    // "Card/card_pack_3.png" has 20 characters: less 15 for the start and 4 for the end, one is
    // left, the "3". The two can't overlap, as one ends in "_" and the other begins with ".", so
    // the length doesn't fall below zero. Packs 69 and 4401 still count as regular, 70 and 4400
    // don't.
    filePath = filePath.substr(start.size(), filePath.size() - start.size() - end.size());
    return readNumber(filePath, pack) && (pack < 70 || pack > 4400);
}

// A card bundle is listed as its MD5, "_" and the island that unlocks it.
bool isUnlockedBundle(std::string_view filePath, std::string_view listedMd5) {
    // This needs the MD5 as the catalogue has it, before listed() cuts it. With "ab12_30" the
    // bundle is open from island 30 on; an entry without "_" and a number is left out.
    const auto mark = listedMd5.find('_');
    int island = 0;
    return filePath.ends_with(".ab") && mark != listedMd5.npos &&
           readNumber(listedMd5.substr(mark + 1), island) && KProfileManager::Instance().IslandId() >= island;
}

}  // namespace

bool isNeededToPlay(const DownloadItem& item) {
    // The files inside an island are listed under noGroup, so they count as needed along with the
    // island's version file.
    return item.group == "Config" || item.group == "Island" || item.group == VersionRecord::noGroup;
}

DownloadList commonFiles(const VersionRecord& catalogue) {
    Lister list(catalogue);
    auto& activities = ActivityManager::Instance();
    for (const auto& [id, activity] : activities.getActivityMap()) list.addActivity(*activity);
    if (const auto& reward = activities.getLevelUpDownloadReward())
        for (const auto& item : reward->items)
            if (item) list.add(bundleOf(catalogue, *item));

    for (auto table : {"island_extra", "island_extra2", "locale"}) list.addTable(inLanguage(table));
    list.addTable("game_config");
    if (cardsAreOpen()) {
        // Pushed past the Lister's filter: the boxes of chests and the table of seasonal packs are
        // listed even if the catalogue has no such group.
        for (const auto& chest : TableManager::getCardForChestCfg())
            list.files.push_back(listed(catalogue, "Box", boxBundle(chest->boxId)));
        list.files.push_back(listed(catalogue, "Config", ResUtil::ConfigPath("seasonal_card_packs")));
    }
    // The wheel has a config of its own, and an activity is made from it here just to name its
    // files by the same rules as the others.
    if (const Json& wheel = ConfigManager::Instance().getConfigByName("token_wheel_client"); !wheel.is_null())
        list.addActivity(*ActivityManager::createActivity(wheel));
    return list.files;
}

DownloadList cardFiles(const VersionRecord& catalogue) {
    Lister list(catalogue);
    // Without the "Card" group the two card tables are left out as well.
    if (!cardsAreOpen() || !catalogue.hasGroup("Card")) return {};
    for (const auto& [filePath, md5] : catalogue.files("Card"))
        if (isPictureOfRegularPack(filePath) || isUnlockedBundle(filePath, md5)) list.add("Card", filePath);
    for (auto table : {"cards", "cardpacks"}) list.addTable(inLanguage(table));
    return list.files;
}

DownloadList namedFiles(const VersionRecord& catalogue, const ExternDownloadItem& files) {
    DownloadList list;
    for (const auto& [group, filePaths] : files.getDownloadDic())
        for (const std::string& filePath : filePaths) list.push_back(listed(catalogue, group, filePath));
    return list;
}

DownloadItem islandVersionFile(const VersionRecord& catalogue, std::string_view islandName) {
    return listed(catalogue, "Island", ResUtil::IslandPath(islandName, ".version"));
}

DownloadList islandFiles(const VersionRecord& islandVersion, const IslandFiles& wanted) {
    DownloadList list;
    auto add = [&](const std::string& filePath) {
        // These files are noted in the island's own record instead of the common one.
        // DownloadManager::resetLocalVersion builds the same path and must stay in step.
        list.push_back({std::string(VersionRecord::noGroup), filePath,
                        islandVersion.md5(VersionRecord::noGroup, filePath),
                        ResUtil::IslandPath(wanted.islandName, "_local.version")});
    };
    if (wanted.whole) {
        for (const auto& [filePath, md5] : islandVersion.files(VersionRecord::noGroup)) add(filePath);
        return list;
    }
    // The player's own island stands on the screen: its bundle is left as it is until the island is loaded
    // anew.
    const auto& profile = KProfileManager::Instance().Profile();
    const bool own = profile && profile->island && profile->island->name == wanted.islandName;
    const std::string ownBundle =
        own && !wanted.repair ? ResUtil::IslandPath(wanted.islandName, "_island.ab") : "";
    // The player's own bundle is skipped only if the cache has it; a missing one is fetched all
    // the same. With repair set nothing is skipped, as the bundle may be the broken file.
    for (const std::string& filePath : wanted.subFiles)
        if (filePath != ownBundle || !Files::exists(ResUtil::CacheFile(filePath))) add(filePath);
    return list;
}

DownloadItem bundleOf(const VersionRecord& catalogue, const Item& item) {
    if (item.itemType == ItemType::Box) return listed(catalogue, "Box", boxBundle(item.itemId));
    if (item.itemType != ItemType::ItemToActivity) return {};
    const Json& config = ActivityManager::Instance().getItemToActivityConfig(item.itemId);
    // Without a config there is no banner to name the bundle by, and callers take the empty path
    // to mean that there is nothing to fetch.
    if (config.is_null()) return {};
    const std::string banner = ActivityManager::getItemToActivityBannerName(config);
    return listed(catalogue, "Extra", ResUtil::ContentPath(ResManager::ExtraPath, banner + "_item"));
}
