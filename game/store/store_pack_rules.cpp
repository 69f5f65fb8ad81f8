// When the first-purchase pack, the trigger pack and the achievement pack are on offer.
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/store/store_manager.h"

// The windows in which the achievement pack has been offered on its island, as the phone remembers them.
struct AchievementPackData : Record<AchievementPackData> {
    int32_t islandId = 0;
    int64_t expireTime = 0;
    // The counts of 100 belong to a record nobody has filled yet. openWindowIfDue sets them to 0
    // when it takes on a pack's island, so they start from 0 there.
    int32_t totalPop = 100;
    int32_t todayPop = 100;
    int64_t lastShowTime = 0;
    int32_t purchaseCount = 100;

    void keys(Keys& key) {
        key("islandId", islandId)("expireTime", expireTime)("totalPop", totalPop)("todayPop", todayPop);
        key("lastShowTime", lastShowTime)("purchaseCount", purchaseCount);
    }
};

static constexpr std::string_view ACHIEVEMENT_PACK_DATA_KEY = "achievePackData";
static constexpr std::string_view TRIGGER_PACK_EXPIRE_KEY = "triggerPackExpire";

// Needs a loaded profile without purchases. A range that is absent or has fewer than two entries
// allows every island; a negative upper end counts as 9999, so {5, -1} covers islands 5 to 9999.
bool StoreManager::isFirstChargeAvailable() const {
    const KProfileManager& player = KProfileManager::Instance();
    if (!player.Profile() || player.Profile()->iapTotal >= 1) return false;
    const auto known = storeIslandRangeDic.find("specialStore");
    if (known == storeIslandRangeDic.end() || known->second.size() < 2) return true;
    const List<int32_t>& range = known->second;
    return range[0] <= player.IslandId() && player.IslandId() <= (range[1] < 0 ? 9999 : range[1]);
}

std::int32_t StoreManager::loadTriggerPackExpire() {
    if (triggerPackExpire == -1) triggerPackExpire = LocalStorage::GetInt(TRIGGER_PACK_EXPIRE_KEY);
    return triggerPackExpire;
}

void StoreManager::updateTriggerStore(const List<Shared<TriggerProduct>>& products) {
    if (products.empty()) return;
    // A pack whose window is open and that is not bought up keeps its place. On the first list
    // after a start there is no product yet, so this is null and the saved expiry is left alone: a
    // window still open then goes on with the new product.
    const Shared<TriggerProduct> running = getTriggerProduct(false);
    if (running && !isBoughtUp(*running)) return;
    triggerProduct = products.front();
    if (!running) return;
    // The bought-up pack's window must not pass to its successor. With 0 the new pack counts as
    // closed until getTriggerProduct(true) opens a window of its own.
    LocalStorage::SetInt(TRIGGER_PACK_EXPIRE_KEY, triggerPackExpire = 0);
    EventManager::Instance().TriggerEvent(EventKeys::RemoveTriggerPack);
}

Shared<TriggerProduct> StoreManager::getTriggerProduct(bool needGenerate) {
    if (!triggerProduct) return nullptr;
    const std::int64_t now = ServerClock::now() / 1000;
    if (loadTriggerPackExpire() > now) return triggerProduct;
    if (!needGenerate) return nullptr;
    // Clock and duration are in milliseconds, the expiry in seconds: at second 1000 a duration of
    // 3600000 gives 4600.
    triggerPackExpire = static_cast<std::int32_t>(now + triggerProduct->duration / 1000);
    LocalStorage::SetInt(TRIGGER_PACK_EXPIRE_KEY, triggerPackExpire);
    return triggerProduct;
}

int StoreManager::getTriggerPackBuyCount(const std::string& productId) const {
    const auto found = triggerPackBuyDic.find(productId);
    return found == triggerPackBuyDic.end() ? 0 : found->second;
}

bool StoreManager::isBoughtUp(const TriggerProduct& pack) const {
    // A countLimit below 1 means no limit.
    return pack.countLimit >= 1 && getTriggerPackBuyCount(pack.id) >= pack.countLimit;
}

// Reads the record on first use and falls back to a fresh one when none can be parsed.
// saveAchievementPackData dereferences the pointer, so this has to run before it.
AchievementPackData& StoreManager::CheckAchievementPackData() {
    if (!achievementPackData)
        achievementPackData =
            AchievementPackData::Parse(parseJson(LocalStorage::GetString(ACHIEVEMENT_PACK_DATA_KEY)));
    if (!achievementPackData) achievementPackData = std::make_shared<AchievementPackData>();
    return *achievementPackData;
}

void StoreManager::saveAchievementPackData() const {
    LocalStorage::SetString(ACHIEVEMENT_PACK_DATA_KEY, writeJson(achievementPackData->ToJson()));
}

bool StoreManager::IsAchievementPackAvailable() {
    if (!AchievementPack) return false;
    const AchievementPackData& data = CheckAchievementPackData();
    return data.islandId == AchievementPack->islandId && data.purchaseCount < AchievementPack->countLimit &&
           ServerClock::now() < data.expireTime;
}

// The first of an island, or one more of a day. A window that is open stays as it is, also over midnight.
void StoreManager::openWindowIfDue() {
    if (!AchievementPack || AchievementPack->islandId != KProfileManager::Instance().IslandId()) return;
    const AchievementProduct& pack = *AchievementPack;
    AchievementPackData& data = CheckAchievementPackData();
    const std::int64_t now = ServerClock::now();
    // A record of another island is started afresh, and its first window gets firstDuration; later
    // ones get laterDuration.
    const bool isFirst = data.islandId != pack.islandId;
    if (isFirst) {
        data = {};
        data.islandId = pack.islandId;
        data.totalPop = data.todayPop = data.purchaseCount = 0;
    }
    if (!TimeUtil::IsSameDay(now, data.lastShowTime)) data.todayPop = 0;
    // An open window is not prolonged, and no new one opens once purchases, today's windows or all
    // windows reach their limit. With dayPopup 2, a third call on the same day changes nothing
    // even if both windows are over.
    if (data.purchaseCount >= pack.countLimit || now < data.expireTime || data.todayPop >= pack.dayPopup ||
        data.totalPop >= pack.maxPopup)
        return;
    data.expireTime = now + (isFirst ? pack.firstDuration : pack.laterDuration);
    data.lastShowTime = now;
    ++data.todayPop;
    ++data.totalPop;
    saveAchievementPackData();
}

bool StoreManager::IsLastPopupAchievementPack() {
    // totalPop is raised when a window opens, so this already holds during the last one.
    return AchievementPack && (CheckAchievementPackData().totalPop == AchievementPack->maxPopup ||
                               AchievementPack->islandId < KProfileManager::Instance().IslandId());
}

std::int64_t StoreManager::GetAchievementPackExpireTime() {
    const std::int64_t now = ServerClock::now();
    // Taking the later of the two times gives 0 after the end, not a negative number. Part seconds
    // are dropped: 1999 ms left gives 1.
    return (std::max(CheckAchievementPackData().expireTime, now) - now) / 1000;
}

void StoreManager::OnPurchaseAchievementPack(std::string_view productId) {
    // deliver calls this for whatever was bought, so other ids are passed over. Once the count
    // reaches countLimit the pack is unavailable, even while its window runs.
    if (!AchievementPack || std::string_view(AchievementPack->id) != productId) return;
    ++CheckAchievementPackData().purchaseCount;
    saveAchievementPackData();
}
