/*
 * Turns the server's record of a pack event into the pack on sale, with its count and limit, and
 * opens the popup that sells it. The base class joins the configured positions to the store's
 * catalogue by product id; each subclass supplies the catalogue and the field of the record that
 * holds the index. onInit has to read the positions before the other methods have anything to
 * answer with. Availability then follows from index, count and limit, and the popups read their
 * terms through the same methods.
 */
#include "game/store/packs/pack_activities.h"

#include <algorithm>

#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/check_manager.h"
#include "game/net/messages/debug.h"
#include "game/net/request.h"
#include "game/store/packs/pack_entrances.h"
#include "game/store/packs/pack_popups.h"
#include "game/store/packs/tier_layouts.h"

namespace {

const ActivityClass<SpecialOfferActivity> specialOfferClass{ActivityType::SPECIAL_OFFER};
const ActivityClass<MultiTiersPackActivity> multiTiersClass{ActivityType::MULTI_TIERS_PACK};

// What a purchase has earned for the pass shows once the player is out of a popup that they opened themselves.
bool showPassProgressAfter(const Ref<UIBase>& popup) {
    CheckManager& checks = CheckManager::Instance();
    // Without a popup there is no closing to wait for, so nothing is registered and the caller
    // gets false.
    if (popup) popup->onClosed.listen(checks, [&checks] { checks.battlePassShowValueChanged(); });
    return static_cast<bool>(popup);
}

}  // namespace

std::string offerViewPath(std::string_view offerName, std::string_view view) {
    if (!ResManager::Instance().IsSpecialOfferResExists(offerName)) return "";
    return ResUtil::ContentPath(ResManager::SpecialOfferPath, offerName, "/" + std::string(view));
}

bool PackActivity::isOpen() const { return ActivityBase::isOpen() && !getProductList().empty(); }

void PackActivity::onJoinActivity() { DownloadManager::Instance().checkActivitySubResExist(*this); }

// One missing product empties the whole list. Callers use a position's index for the product too,
// so leaving a gap out would shift every later pack onto its neighbour's index.
StoreManager::Products PackActivity::getProductList() const {
    StoreManager::Products products;
    for (const auto& position : positions) {
        const auto found = catalogue().find(position->productId);
        if (found == catalogue().end()) return nullptr;
        products.push_back(found->second);
    }
    return products;
}

int PackActivity::getCurrentIndex() const {
    // Without a record the index counts as past the end. A finished pack in the middle stays
    // current until the server moves on, but a finished last one has no successor: with three
    // packs, index 2 and its limit of 1 bought, the result is 3.
    const int count = static_cast<int>(positions.size()),
              index = activityData ? indexOf(*activityData) : count;
    return index < 0 || index >= count || (index == count - 1 && isComplete(index)) ? count : index;
}

Shared<Product> PackActivity::getCurrentProduct() const {
    const auto products = getProductList();
    // The index may equal the number of positions and the list may be empty; both end up here as
    // no product.
    return getCurrentIndex() < std::ssize(products) ? products[getCurrentIndex()] : nullptr;
}

// Past the end both the count and the limit are 0, so isComplete holds there. isAvaliable relies
// on this when getCurrentIndex returns the number of positions.
int PackActivity::getBuyCount(int index) const {
    return activityData && index < std::ssize(activityData->buyCounts)
               ? std::max(activityData->buyCounts[index], 0)
               : 0;
}

int PackActivity::getBuyLimit(int index) const {
    return index < std::ssize(positions) ? std::max(positions[index]->countLimit, 0) : 0;
}

// The call names its class because SpecialOfferActivity::isOpen is built on this method, and a
// virtual call would recurse without end.
bool PackActivity::isAvaliable() const { return PackActivity::isOpen() && !isComplete(getCurrentIndex()); }

// Goes by the configured positions alone, so it answers even while the catalogue lacks one of the
// products.
bool PackActivity::sells(std::string_view productId) const {
    return std::ranges::any_of(positions,
                               [=](const auto& position) { return position->productId == productId; });
}

Items PackActivity::getAllRewards() const {
    Items all;
    for (const auto& product : getProductList())
        all.insert(all.end(), product->items.begin(), product->items.end());
    return all;
}

// The special offer

bool SpecialOfferActivity::offer(std::string_view name) {
    // The first open offer of that name decides. The result is false when there is none, and also
    // when its popup could not be opened.
    for (const auto* offer : ActivityManager::getAll<SpecialOfferActivity>())
        if (offer->activityName == name && offer->isOpen()) return showPassProgressAfter(offer->showPack());
    return false;
}

void SpecialOfferActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    Keys{Source(config)}("superSaleProducts", positions);
}

// A special offer ends with its last purchase. The tiers keep the base class's rule instead and
// stay open when all are bought, so that a finished pack can still be looked at.
bool SpecialOfferActivity::isOpen() const { return isAvaliable(); }

std::string SpecialOfferActivity::getResPath() const {
    return ResUtil::ContentPath(ResManager::SpecialOfferPath, activityName);
}

Ref<ActivityEntranceBase> SpecialOfferActivity::createEntrance(bool) {
    const auto icon = openActivityScreen<PackEntranceController>(offerViewPath(activityName, "PackEntrance"));
    if (icon) icon->setActivity(activityId);
    return icon;
}

void SpecialOfferActivity::onEntranceClicked() { showPassProgressAfter(showPack()); }

Ref<UIBase> SpecialOfferActivity::showPack() const { return PackMainController::createAndPopup(*this); }

const StoreManager::ProductMap& SpecialOfferActivity::catalogue() const {
    return StoreManager::Instance().getSpecialOfferList();
}

int SpecialOfferActivity::indexOf(const ActivityData& record) const { return record.productIndex; }

// The tiers

void MultiTiersPackActivity::debugSetTierIndex(int index) {
    C2SDebugCommon set;
    set.command = fmt::format("setTierIndex {}", index);
    request<S2CDebug>(StoreManager::Instance(), set, {});
}

void MultiTiersPackActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    Keys{Source(config)}("multiTiers", positions)("subType", subType);
    // With a limit of 0, nothing bought would already count as complete, and buyProduct would
    // close the popup instead of selling.
    if (subType == PICK_ONE)  // it ends with the first choice, and needs no limits
        for (const auto& position : positions) position->countLimit = std::max(position->countLimit, 1);
}

void MultiTiersPackActivity::onEntranceClicked() {
    if (checkAppVersion()) showPassProgressAfter(showIntroducePopup());
}

Ref<UIBase> MultiTiersPackActivity::showIntroducePopup() const {
    // The layouts measure their first cell, so no popup is opened without products to fill it.
    if (getProductList().empty()) return nullptr;
    const std::string path = getIntroducePath();
    switch (subType) {
        case MULTI_TIER_NO_FLIP:
        case MULTI_TIER_FLIP: return openActivityScreen<MultiTiersPackIntroduceController>(path, *this);
        case MULTI_BLOCK_NO_FLIP:
        case MULTI_BLOCK_FLIP: return openActivityScreen<MultiBlocksPackIntroduceController>(path, *this);
        case ONE_PLUS_ONE: return openActivityScreen<OnePlusOnePackIntroduceController>(path, *this);
        case PICK_ONE: return openActivityScreen<PickOnePackIntroduceController>(path, *this);
    }
    return nullptr;
}

const StoreManager::ProductMap& MultiTiersPackActivity::catalogue() const {
    return StoreManager::Instance().getMultiTiersProducts();
}

int MultiTiersPackActivity::indexOf(const ActivityData& record) const { return record.tierIndex; }
