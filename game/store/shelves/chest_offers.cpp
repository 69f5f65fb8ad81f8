/*
 * Fills the shelf cells and information popups of card chests and equipment chests, and hands
 * purchases to StoreManager. Cells find their row of chestKinds by product key, popups find theirs
 * by item type, so a new chest needs both to be right in that table. A card chest's cell and popup
 * each hold a CardChestOffer, which runs the coin and video buttons and tells through onChosen
 * that the player has decided. A cell keeps its product, and a card chest's cell its adView too,
 * to open the popup with the same offer.
 */
#include "game/store/shelves/chest_offers.h"

#include "game/activities/boosts/cards_boom_activity.h"
#include "game/content/atlas_loader.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/data/tables/equip_tables.h"
#include "game/hud/widgets/countdown.h"
#include "game/store/ad_manager.h"
#include "game/store/shelves/shop_look.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(CardChestOffer);
REGISTER_COMPONENT(StoreChestCellController);
REGISTER_COMPONENT(StoreEquipChestCellController);
REGISTER_COMPONENT(StoreChestInfoController);
REGISTER_COMPONENT(StoreEquipChestInfoController);

namespace {

// A chest's look and contents. The popup shows cards on ordinary days and boomCards while the
// cards boom is on, so "chest1" reads x2 or x3. stars1 and stars2 say how many star objects to
// light in each of its two groups. Equipment chests leave the numbers at zero, as their popup
// takes its count from the equipment table.
constexpr struct ChestKind {
    std::string_view productKey;
    ItemType type;
    EnumTextKey title;
    std::string_view picture;
    int cards = 0, boomCards = 0;
    std::size_t stars1 = 0, stars2 = 0;
} chestKinds[] = {
    {"chest1", ItemType::WoodenChest, EnumTextKey::card_small_pack, "card_wooden_chest_big", 2, 3, 2, 3},
    {"chest2", ItemType::GoldenChest, EnumTextKey::card_medium_pack, "card_golden_chest_big", 4, 6, 3, 4},
    {"chest3", ItemType::MagicalChest, EnumTextKey::card_large_pack, "card_magical_chest_big", 8, 12, 4, 5},
    {"equipchest1", ItemType::EquipWoodenChest, EnumTextKey::equip_wooden_chest, "equip_small_chest_open"},
    {"equipchest2", ItemType::EquipGoldenChest, EnumTextKey::equip_golden_chest, "equip_medium_chest_open"},
    {"equipchest3", ItemType::EquipMagicalChest, EnumTextKey::equip_magical_chest, "equip_large_chest_open"},
};

// A chest without an item becomes None, which no row of chestKinds has, so the lookup by type
// fails cleanly for it.
ItemType chestType(const ChestProduct& chest) { return chest.item ? chest.item->itemType : ItemType::None; }

// Null for a chest of an unknown kind, which leaves both as they are.
const ChestKind* showChest(const ChestProduct& chest, Text& title, Image& picture) {
    const ChestKind* kind = std::ranges::find(chestKinds, chestType(chest), &ChestKind::type);
    if (kind == std::end(chestKinds)) return nullptr;
    title.setText(LocaleManager::L(kind->title));
    setStoreSprite(picture, kind->picture);
    return kind;
}

}  // namespace

// The chest must not be null, as its price is read at once. The listener and the timer are set up
// just for the video button, since the coin button has no waiting time to show.
void CardChestOffer::offer(Shared<ChestProduct> chest, bool adView) {
    _product = std::move(chest);
    priceLabel->setText(Util::toThreeParts(_product->price));
    payButton->setActive(!adView);
    adButton->object().setActive(adView);
    if (!adView) return;
    EventManager::Instance().AddListener(EventKeys::OnWatchCardPackAd,
                                         {this, &CardChestOffer::OnWatchCardPackAd});
    everySecond(*this, [this] { refreshAd(); });
}

// Runs every second and also when the watch event arrives, so the button greys out without waiting
// for the next tick. Zero seconds left means that the video is available; otherwise the clock
// replaces the free sign.
void CardChestOffer::refreshAd() {
    const std::int64_t left = StoreManager::secondsUntilFree(*_product);
    adButton->interactable = left == 0;
    adButton->object().getOrAdd<Image>().setSprite(left == 0 ? "common_button_yellow_small"
                                                             : "common_button_grey_small");
    freeNode->setActive(left == 0);
    timeLabel->object().setActive(left > 0);
    // clockText is given milliseconds: 90 seconds left go in as 90000.
    timeLabel->setText(clockText(left * 1000));
}

void CardChestOffer::onClickBuy() {
    // Listeners hear of the choice before the purchase starts; in the popup this is what closes
    // it. The false below marks a chest paid for with coins, where a watched one passes true.
    onChosen();
    StoreManager::Instance().buyCardChest(*_product, false);
}

void CardChestOffer::onClickWatch() {
    if (StoreManager::Instance().isBuyingCardChest()) return;  // its reward could not be asked for
    // The video can outlast this component, so the callback holds the product itself and checks
    // self before signalling. The reward is still claimed when the cell or popup has gone; a video
    // without a reward changes nothing.
    const auto take = [self = Ref(*this), chest = _product](bool rewarded) {
        if (!rewarded) return;
        if (self) self->onChosen();
        StoreManager::Instance().buyCardChest(*chest, true);
    };
    AdManager::Instance().showRewardVideoOrTip(AdManager::FREE_CARD_CHEST, take, adButton->object());
}

void ChestCell::show(Shared<ChestProduct> chest, std::string_view section) {
    _product = std::move(chest);
    const Json entry = shopEntry(section, _product->productKey);
    const ChestKind* kind =
        std::ranges::find(chestKinds, std::string_view(_product->productKey), &ChestKind::productKey);
    // The translated title needs both an entry in the shop table and a row in chestKinds. A
    // product key with an entry alone shows that entry's "showName".
    const bool known = !entry.is_null() && kind != std::end(chestKinds);
    titleLabel->setText(known ? LocaleManager::L(kind->title)
                              : std::string(as<Str>(member(entry, "showName"))));
    setStoreSprite(*image, shopImageName(section, _product->productKey));
}

void StoreChestCellController::setProductData(const Shared<ChestProduct>& chest, bool adView) {
    show(chest, "chest");
    _adView = adView;
    buttons->offer(chest, adView);
    cardsBoomNode->setActive(CardsBoomActivity::isCardBoomAvaliable());
}

void StoreChestCellController::OnInfo() {
    UIManager::Instance().Open<StoreChestInfoController>(_product, _adView);
}

void StoreEquipChestCellController::setProductData(const Shared<ChestProduct>& chest) {
    show(chest, "equip_chest");
    priceLabel->setText(Util::toThreeParts(chest->price));
}

void StoreEquipChestCellController::onClickBuy() { StoreManager::Instance().BuyEquipChest(*_product); }
void StoreEquipChestCellController::OnInfo() {
    UIManager::Instance().Open<StoreEquipChestInfoController>(_product, false);
}
void StoreEquipChestCellController::onGuideInfo() {
    UIManager::Instance().Open<StoreEquipChestInfoController>(_product, true);
}

void StoreChestInfoController::Open(const Shared<ChestProduct>& chest, bool adView) {
    UIPopupBase::Open();
    buttons->offer(chest, adView);
    // Closes the popup for either button, when coins are chosen or a video has earned its reward.
    buttons->onChosen.listen(*this, [this] { Close(); });

    // With an unknown kind both counts read x0, and the stars, the title and the picture stay as
    // they were.
    const ChestKind* kind = showChest(*chest, *titleText, *titleChestImage);
    cardCountText->setText(fmt::format("x{}", kind ? kind->cards : 0));
    cardsBoomLabel->setText(fmt::format("x{}", kind ? kind->boomCards : 0));
    const bool boom = CardsBoomActivity::isCardBoomAvaliable();
    cardCountText->object().setActive(!boom);
    cardsBoomNode->setActive(boom);
    // One index walks both groups, so stars2 must have at least as many objects as stars1. For
    // "chest2" the first three of stars1 and the first four of stars2 are lit.
    for (std::size_t i = 0; kind && i < stars1.size(); ++i) {
        stars1[i].setActive(i < kind->stars1);
        stars2[i].setActive(i < kind->stars2);
    }
}

void StoreEquipChestInfoController::Open(const Shared<ChestProduct>& chest, bool showGuide) {
    // Stored before the base class opens the popup, so that ShowOver and OnBuy find them whenever
    // they are called.
    _product = chest;
    _showGuide = showGuide;
    UIPopupBase::Open();
    priceLabel->setText(Util::toThreeParts(chest->price));
    showChest(*chest, *titleLabel, *titleChestImage);

    const auto table = TableManager::getChestEquipCfg();
    const int island = KProfileManager::Instance().IslandId();
    // The contents depend on the player's island as well as on the chest. Without the table the
    // list is empty, the count reads x0 and every icon slot below is hidden.
    const List<std::int32_t> ids = table ? table->getEquipIds(island, chestType(*chest)) : nullptr;
    countLabel->setText(fmt::format("x{}", table ? table->getEquipCount(island, chestType(*chest)) : 0));
    // Four icons make a square of two by two; other numbers go in rows of three.
    gridLayoutGroup->columns = ids.size() == 4 ? 2 : 3;

    const Ref<Atlas> atlas = AtlasLoader::Instance().RequestAtlas("equip_atlas");
    for (std::size_t i = 0; i < equipIconList.size(); ++i) {
        // The icon's parent is switched, so the whole slot goes when there is no equipment for it.
        // Ids beyond the number of slots are not shown.
        equipIconList[i].object().parent()->setActive(i < ids.size());
        if (i >= ids.size() || !atlas) continue;
        // Guns and shovels share one range of ids, with shovels starting above 100: 7 gives
        // "icon_gun_7_big" and 103 gives "icon_shovel_3_big".
        equipIconList[i].setSprite(atlas->sprite(ids[i] <= 100
                                                     ? fmt::format("icon_gun_{}_big", ids[i])
                                                     : fmt::format("icon_shovel_{}_big", ids[i] - 100)));
    }
}

void StoreEquipChestInfoController::ShowOver() {
    UIPopupBase::ShowOver();
    // Reading the flag also clears it, so a second call of ShowOver does not start the guide
    // again.
    if (std::exchange(_showGuide, false)) after(*this, 0.2, [this] { showGuide(); });
}

void StoreEquipChestInfoController::showGuide() {
    // The player may have closed the popup during the delay, and the guide would then point at a
    // grid that is going away.
    if (IsClosing()) return;
    UIGuider::Instance().GuideWithTip(
        {gridLayoutGroup->object(), {320, 220}},
        {.text = LocaleManager::L(EnumTextKey::equipchest_upgrade_guide_desc), .above = 2, .touchAny = true},
        {}, [] { UIGuider::Instance().Hide(); }, GuideHole::Rect);
}

void StoreEquipChestInfoController::OnBuy() {
    // The popup closes straight after the request, without looking at its outcome.
    StoreManager::Instance().BuyEquipChest(*_product);
    Close();
}
