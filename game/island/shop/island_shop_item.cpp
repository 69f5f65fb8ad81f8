/*
 * Draws one building of the shop and passes its taps on to the island. Init ties the row to a type
 * and a shop; Refresh then gathers a Shown from the island and redraws the parts only if it
 * differs from the last one, so the shop can call it every 0.3 seconds. A tap on buy or fix closes
 * the shop once the island has accepted it.
 */
#include "game/island/shop/island_shop_item.h"

#include "game/activities/boosts/island_mania_activity.h"
#include "game/core/util.h"
#include "game/island/island_helper.h"
#include "game/island/shop/island_shop_controller.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(IslandShopItem);
REGISTER_COMPONENT(IslandShopItemStar);

void IslandShopItem::Init(BuildingType type, IslandShopController& shop) {
    const auto row = shop.Table().GetBuilding(type);
    object().setActive(row != nullptr);
    if (!row) return;
    _parentCtrl = shop;
    _buildingType = type;
    // There is one price for each level, so five prices make a building of five levels.
    _maxLevel = static_cast<int>(row->prices.size());
    // Set before Refresh, which greys the button and the price by it.
    heldBack = shop.IsGuiding() && type != BuildingType::House;
    Refresh();
}

void IslandShopItem::Refresh() {
    const PlayerIslandManager* island = PlayerIslandManager::Current();
    if (!_parentCtrl || !island) return;
    const auto& building = island->GetBuildingData(_buildingType);
    const Shown now{building.Level, building.Damaged, island->IsUpgradingBuilding(_buildingType),
                    IslandManiaActivity::getIslandManiaPercent(_buildingType)};
    // At the first call shown is empty and equals nothing, so the row is drawn.
    if (std::exchange(shown, now) == now) return;

    // A damaged building isn't complete even at its highest level, for it still has a repair to
    // offer.
    const bool completed = !now.damaged && now.level >= _maxLevel;
    completedObj->setActive(completed);
    RefreshIcons(now);
    RefreshStars(now);
    RefreshBuyButton(now, completed);
    RefreshPrice(now, completed);
}

void IslandShopItem::RefreshIcons(const Shown& now) {
    // The arrow between two pictures needs a building that stands and can still grow. At level 0
    // only the next picture shows, when damaged only the current one, and at the highest level
    // only the next one, which is then that level itself.
    const bool grows = !now.damaged && now.level >= 1 && now.level < _maxLevel;
    currImage->object().setActive(now.damaged || grows);
    arrowObj->setActive(grows);
    nextImage->object().setActive(!now.damaged);
    currImage->setSprite(_parentCtrl->IconOf(_buildingType, now.level));
    nextImage->setSprite(_parentCtrl->IconOf(_buildingType, now.level + (now.level < _maxLevel ? 1 : 0)));
}

void IslandShopItem::RefreshStars(const Shown& now) {
    // The line spans the gaps between the stars: level 3 of 5 fills (3 - 1) / (5 - 1) = 0.5. The
    // max keeps a building of one level from dividing by zero.
    starLineImage->setFill(static_cast<float>(now.level - 1) /
                           static_cast<float>(std::max(_maxLevel - 1, 1)));
    // Damage puts out one star: level 3 lights two until the repair.
    const int lit = now.level - (now.damaged ? 1 : 0);
    for (int i = 0; i < std::ssize(stars); ++i) {
        // Stars beyond the building's levels are hidden altogether.
        stars[i].object().setActive(i < _maxLevel);
        i < lit ? stars[i].Show() : stars[i].Hide();
    }
}

void IslandShopItem::RefreshBuyButton(const Shown& now, bool completed) {
    btnFix->object().setActive(now.damaged);
    btnBuy->object().setActive(!now.damaged && !completed);
    if (completed) return;
    Button& button = now.damaged ? *btnFix : *btnBuy;
    // A building whose upgrade is under way can't be ordered again, and the tutorial blocks every
    // row but the house.
    button.interactable = !now.queued && !heldBack;
    if (auto* face = button.object().get<Image>()) face->gray = !button.interactable;
    if (now.damaged) _btnState = now.queued ? BtnState::FixQueued : BtnState::Fix;
    else _btnState = now.queued ? BtnState::BuyQueued : BtnState::Buy;
}

void IslandShopItem::RefreshPrice(const Shown& now, bool completed) {
    const auto& building = PlayerIslandManager::Current()->GetBuildingData(_buildingType);
    const std::int64_t price = IslandHelper::GetPrice(&_parentCtrl->Table(), building);
    const bool priced = !completed && price != IslandHelper::NoPrice, reduced = priced && now.discount > 0;
    Object& label = priceText->object();
    label.setActive(priced);
    // A reduced price moves up from 34 to 54, while the original price and the discount show with
    // it.
    label.setPosition({label.position().x, reduced ? 54 : 34, 0});
    priceText->setText(Util::toThreeParts(IslandHelper::Discounted(price, now.discount)));
    if (heldBack) priceText->setColor({0.5f, 0.5f, 0.5f, 1});

    islandManiaNode->setActive(reduced);
    if (!reduced) return;
    discountLabel->setText(
        LocaleManager::LFormat(EnumTextKey::island_mania_discount, LocaleManager::Percent(now.discount)));
    originPriceLabel->setText(Util::toThreeParts(price));
    // Measured after the text is set, so that the line through the old price fits it, with 8 to
    // spare.
    discardLine->setSize({originPriceLabel->preferredSize().x + 8, discardLine->size().y});
}

void IslandShopItem::OnClickBuy() {
    PlayerIslandManager* island = PlayerIslandManager::Current();
    if (!island || !_parentCtrl || _parentCtrl->IsClosing()) return;
    // If the island refuses, the shop stays open.
    if (island->UpgradeBuilding(island->GetBuildingData(_buildingType), "shop_" + _parentCtrl->ShowId()))
        _parentCtrl->Close();
}

Flow<> IslandShopItem::OnClickFix() {
    PlayerIslandManager* island = PlayerIslandManager::Current();
    if (!island || !_parentCtrl || _parentCtrl->IsClosing()) co_return;
    const Later<bool> begun = island->OfferFix(_buildingType, "shop_" + _parentCtrl->ShowId());
    // The answer may come later, and until then the shop stays open; it closes only if the repair
    // has begun.
    if (co_await begun) _parentCtrl->Close();
}
