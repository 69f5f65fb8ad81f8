/*
 * Builds the picture of a season pack or card among rewards, and the tips that open from it.
 * createCardItem finds the pack's row, places its template and passes row and item to the init of
 * the view on it. Callers set the expand and click flags on the view they get back, so init runs
 * before them. A pack decides a step later whether to spell out its promise; while it doesn't, a
 * tap opens the star tip.
 */
#include "game/cards/season/season_card_packs.h"

#include <fmt/format.h>

#include "engine/world/timer.h"
#include "game/content/res_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/rewards/cells/place_view.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(SeasonCardPack);
REGISTER_COMPONENT(SeasonCardSingleCard);
REGISTER_COMPONENT(SeasonCardDynamicCard);
REGISTER_COMPONENT(SeasonCardStarTip);
REGISTER_COMPONENT(SeasonCardDynamicTip);

static const RewardExtra::For seasonPackExtra{
    ItemType::SeasonalCardPack,
    {.picture = [](const Item& item, Object& icon,
                   int) { return &SeasonCardBase::createCardItem(item, icon).object(); },
     .expand = [](Object& picture) { picture.getOrAdd<SeasonCardBase>().setSeasonCardPackExpand(); }}};

// The marks from `first` up to that of so many stars show.
static void showStarMarks(const Fields<Object>& marks, int first, int stars) {
    // With stars = 3, a first of 0 shows marks 0 to 2 and a first of 2 shows mark 2 alone. With
    // stars = 0 none show.
    for (int i = 0; i < std::ssize(marks); ++i) marks[i].setActive(i >= first && i < stars);
}

SeasonCardBase& SeasonCardBase::createCardItem(const Item& item, Object& parent) {
    const auto pack = TableManager::getSeasonCardPackItem(item.itemId);
    Ref<Template> prefab =
        pack ? ResManager::Instance().LoadScenePrefab("SeasonCard", "Season" + pack->resName) : nullptr;
    // Serves both an item without a row and a row whose template didn't load.
    if (!prefab) prefab = ResManager::Instance().LoadScenePrefab("SeasonCard", "SeasonDefault");
    auto& view = placeView<SeasonCardBase>(prefab, parent);
    if (pack) view.init(*pack, item);
    return view;
}

void SeasonCardPack::init(const TableSeasonCardPackItem& pack, const Item&) {
    countLabel->setText(std::to_string(pack.cardCount));
    countLabel->object().parent()->setActive(true);
    // Returning here leaves minStars at 0, which makes onClick ignore taps on a pack without a
    // promise.
    if (pack.minCount < 1 || pack.minStars < 1) return;
    minCount = pack.minCount;
    minStars = pack.minStars;
    showStarMarks(infoStar, 0, minStars);
    showStarMarks(limitStar, minStars - 1, minStars);
    infoLabel->setText(LocaleManager::LFormat(EnumTextKey::seasonal_cards_min, minCount));
    refreshExpand();
    after(*this, 0, [this] {  // when its row is full
        // Has to wait until now: inside init, forceExpand isn't set yet and the row may still lack
        // children.
        expand = forceExpand || hasRoom();
        refreshExpand();
    });
}

bool SeasonCardPack::hasRoom() const {
    constexpr float cellWidth = 105;
    const Object* row = &object();
    for (int up = 0; up < 3 && row; ++up) row = row->parent();
    // The row must be one cell wider than its children need: with two of them, 105 * 3 = 315.
    // Three or more leave no room, whatever the width.
    return row && row->children().size() <= 2 && row->size().x >= cellWidth * (row->children().size() + 1);
}

void SeasonCardPack::refreshExpand() {
    infoNode->setActive(expand);
    desNode->setActive(!expand);
    cardNode->setPosition({expand ? -45 : 0, 0, 0});
}

void SeasonCardPack::onClick() {
    if (!disableClick && !expand && minStars > 0)
        SeasonCardStarTip::createAndPopup(minStars, minCount, object().worldPosition(), 45);
}

void SeasonCardSingleCard::init(const TableSeasonCardPackItem& pack, const Item&) {
    showStarMarks(limitStar, pack.minStars - 1, pack.minStars);
}

void SeasonCardDynamicCard::init(const TableSeasonCardPackItem&, const Item& item) {
    // The first inner item names the card; if there is none, or it is null, guid serves as the id.
    cardId = !item.items.empty() && item.items[0] ? item.items[0]->itemId : static_cast<int32_t>(item.guid);
    if (cardId <= 0) return;
    if (const auto sprite = picture.load(cardId)) cardImage->setSprite(sprite);
    iconNew->setActive(!KProfileManager::Instance().HasCard(cardId));
}

void SeasonCardDynamicCard::onClick() {
    if (!disableClick && cardId > 0) SeasonCardDynamicTip::createAndPopup(cardId);
}

void SeasonCardStarTip::createAndPopup(int star, int number, Vec3 worldPos, float heightOffset) {
    UIManager::Instance().Open<SeasonCardStarTip>(star, number, worldPos, heightOffset);
}

void SeasonCardStarTip::Open(int star, int number, Vec3 worldPos, float heightOffset) {
    OpenBeside(worldPos, heightOffset / 100, {240, 120});
    showStarMarks(starList, 0, star);
    minLabel->setText(LocaleManager::LFormat(EnumTextKey::seasonal_cards_min, number));
}

void SeasonCardDynamicTip::createAndPopup(int cardId) {
    UIManager::Instance().Open<SeasonCardDynamicTip>(cardId);
}

void SeasonCardDynamicTip::Open(int cardId) {
    OpenFor(1);
    cartItemShow->Init(cardId);
    cardPackItem->Init(TableManager::GetCardPackById(cardId / 100));
    cardPackItem->SetCanClick(false);
    cardPackItem->HideProgress();

    int held = 0;
    // A set's cards share the id's hundreds: for 1203 the set is 12, and ids 1201 to 1209 are
    // counted.
    for (int place = 1; place <= 9; ++place)
        held += KProfileManager::Instance().HasCard(cardId / 100 * 100 + place);
    cardLabel->setText(LocaleManager::LFormat(EnumTextKey::seasonal_cards_in_set,
                                              fmt::format("<color=#f75523>{}/9</color>", held)));
}
