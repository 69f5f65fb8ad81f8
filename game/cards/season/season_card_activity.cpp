/*
 * Answers which sets and cards a season has, and how many of them the player holds. The static
 * lookups go through the known seasons with the running one first, while those with an underscore
 * search the tables of one season. These tables are parsed from the season's bundle on the first
 * call that finds it on the device. Counts come from the profile, unless a collection was set for
 * a past season.
 */
#include "game/cards/season/season_card_activity.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/cards/card_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/hud/widgets/countdown.h"
#include "game/ui/locale/locale_manager.h"

static const ActivityClass<SeasonCardActivity> seasonCardClass{ActivityType::SEASON_CARD};

template <class Row>
static Shared<Row> seasonRow(const Rows<Row>& rows, int32_t id) {
    // The search reads id through each row's pointer, so the rows must not be null. An id that
    // isn't found gives null.
    const auto found = std::ranges::find(rows, id, &Row::id);
    return found == rows.end() ? nullptr : *found;
}

SeasonCardActivity* SeasonCardActivity::getCurSeasonCardActivity() {
    return ActivityManager::getOpen<SeasonCardActivity>(ActivityType::SEASON_CARD);
}

// The running one first: two runs of a season have the same cards.
static std::vector<SeasonCardActivity*> knownSeasons() {
    auto seasons = ActivityManager::getAll<SeasonCardActivity>();
    std::ranges::stable_partition(seasons, &SeasonCardActivity::isOpen);
    return seasons;
}

// The result is never null. An open season gives its own row; a season that is over gives a copy,
// so that marking it expired leaves the table alone. An id that no season knows gives a card with
// just that id, also marked expired.
Shared<TableCard> SeasonCardActivity::getCardById(int32_t cardId) {
    auto card = std::make_shared<TableCard>();
    card->id = cardId;
    for (SeasonCardActivity* season : knownSeasons()) {
        const auto found = season->_getCardById(cardId);
        if (found && season->isOpen()) return found;
        if (!found) continue;
        *card = *found;
        break;
    }
    card->expired = true;
    return card;
}

// Unlike getCardById this can return null, so callers have to check.
Shared<TableCardPack> SeasonCardActivity::getCardPackById(int32_t cardPackId) {
    for (SeasonCardActivity* season : knownSeasons())
        if (auto set = season->_getCardPackById(cardPackId)) return set;
    return nullptr;
}

// A known season must already be owned by a shared pointer, or shared_from_this throws. For an
// unknown name a new object gets only the name: onInit doesn't run, so it has no completed rewards
// or set ids from a config.
Shared<SeasonCardActivity> SeasonCardActivity::called(const std::string& activityName) {
    for (SeasonCardActivity* season : knownSeasons())
        if (season->activityName == activityName) return season->shared_from_this();
    const auto past = std::make_shared<SeasonCardActivity>();
    past->activityName = activityName;
    return past;
}

const Rows<TableCardPack>& SeasonCardActivity::getCardPacks() {
    // The bundle is checked first, so before its download nothing is parsed. Callers get a
    // reference to the member and must keep the season alive while they use it.
    if (cardPacks.missing() && ResManager::Instance().IsDownloadResExist(getResPath()))
        cardPacks = TableSeasonCardPack::Parse(
            ResManager::Instance().LoadActivityConfig(activityName, "card_sets.json"));
    return cardPacks;
}

const Rows<TableCard>& SeasonCardActivity::getCards() {
    if (cards.missing() && ResManager::Instance().IsDownloadResExist(getResPath()))
        cards = TableSeasonCard::Parse(ResManager::Instance().LoadActivityConfig(activityName, "cards.json"));
    return cards;
}

Shared<TableCardPack> SeasonCardActivity::_getCardPackById(int32_t id) {
    return seasonRow(getCardPacks(), id);
}
Shared<TableCard> SeasonCardActivity::_getCardById(int32_t id) { return seasonRow(getCards(), id); }

std::string SeasonCardActivity::getCardColor(int32_t cardId) {
    // The set's id is the card's id without its last two digits, so card 1203 belongs to set 12. A
    // set that isn't found gives orange.
    const auto set = _getCardPackById(cardId / 100);
    return set ? set->color : Str("orange");
}

int32_t SeasonCardActivity::getCardCount(int32_t id) const {
    return seasonCardData ? seasonCardData->GetCardCount(id) : KProfileManager::Instance().GetCardCount(id);
}

int SeasonCardActivity::countHeldCards() {
    // Counts different cards, not copies: three copies of one card add 1.
    return static_cast<int>(
        std::ranges::count_if(getCards(), [this](const auto& card) { return hasCard(card->id); }));
}

void SeasonCardActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    completedRewards = as<Items>(member(config, "completedRewards"));
    // The set ids come with the config and not from the bundle, so getCardPaths can name the files
    // to fetch before the bundle is there.
    cardSetIds = as<List<int32_t>>(member(config, "cardSetIds"));
}

void SeasonCardActivity::onJoinActivity() {
    EventManager::Instance().TriggerEvent(EventKeys::JoinSeasonCard);
}

List<Str> SeasonCardActivity::getCardPaths() const {
    List<Str> paths = std::vector<Str>();
    // Each set adds two paths, its card bundle and its image, so 5 sets give 10.
    for (int32_t id : cardSetIds) {
        paths.push_back(fmt::format("{}card_pack_{}{}", ResManager::CardPath, id, ResManager::ABPattern));
        paths.push_back(CardManager::GetCardPackImageSubPath(id));
    }
    return paths;
}

std::string SeasonCardActivity::expiresIn(int64_t milliseconds) {
    const std::string left = leftDaysText(milliseconds);
    // At 0 or below, the text stands alone, without the expiry phrase around it.
    return milliseconds > 0 ? LocaleManager::LFormat(EnumTextKey::common_expire_in, left) : left;
}
