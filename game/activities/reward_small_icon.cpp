/*
 * Fills a small reward icon with the item's picture, count and colour. Some items get a view of
 * their own, laid into the icon's object while the icon itself turns transparent. When the
 * resources must still be downloaded, a loading ring stands in, and the picture and view are set
 * again afterwards. The activity remembers the last season pack shown, so that repeated calls
 * don't rebuild its view.
 */
#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/content/download/download_manager.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/rewards/cells/reward_loading_controller.h"
#include "game/ui/ui_util.h"

namespace {

constexpr std::string_view seasonView = "season", animatedView = "spinAnim";

void removeViewsOf(Image& icon) {
    // Destroyed at once, because the next view may take the same name and is later looked up by
    // it.
    for (std::string_view name : {seasonView, animatedView})
        if (Object* view = icon.object().find(name)) view->destroyNow();
    icon.setAlpha(1);
}

// A season's pack and some items that grant an event show a view of their own in place of the icon.
void showViewOf(const Item& item, Image& icon) {
    removeViewsOf(icon);
    const bool isPack = item.itemType == ItemType::SeasonalCardPack;
    const auto create = RewardExtra::of(item.itemType).picture;
    Object* view = create && (isPack || item.itemType == ItemType::ItemToActivity)
                       ? create(item, icon.object(), 0)
                       : nullptr;
    if (!view) return;
    view->setName(std::string(isPack ? seasonView : animatedView));
    view->moveToBack();
    icon.setAlpha(0);
}

// Once: a download that brings no picture leaves the plain icon.
void downloadIcon(const Shared<Item>& item, Image& icon) {
    icon.setAlpha(0);
    const Ref<RewardLoadingController> ring = RewardLoadingController::createRewardLoading(icon.object());
    ring->startLoading();
    // The item is held until the download ends, but the ring and the icon may have gone by then,
    // so both are tested first.
    DownloadManager::Instance().downloadItemResInGame(*item, [item, ring, icon = Ref<Image>(icon)] {
        if (!ring || !icon) return;
        ring->stopLoading();
        icon->setSprite(UIUtil::getItemSprite(item->itemType, false, item->itemId));
        // This also makes the icon visible again, since removing the old views sets its alpha back
        // to 1.
        showViewOf(*item, *icon);
    });
}

}  // namespace

void ActivityBase::showRewardSmallIcon(const Shared<Item>& item, Image* rewardIcon, Text& rewardLabel,
                                       int itemRect, bool forceShowSeasonCard) {
    rewardLabel.setText("");
    if (!item || !rewardIcon) return;
    Object& node = rewardIcon->object();
    if (auto* ring = node.inChildren<RewardLoadingController>()) ring->stopLoading();  // of the item before
    rewardIcon->setSprite(UIUtil::getItemSprite(item->itemType, false, item->itemId));
    rewardLabel.setText(UIUtil::getActivityItemCountValue(item->itemType, item->itemCount, item->itemId));
    rewardLabel.color = UIUtil::getItemColor(item->itemType);

    const bool isPack = item->itemType == ItemType::SeasonalCardPack;
    // The same pack with its view still in place needs no more work, so the download check and the
    // sizing below are skipped too.
    if (isPack && !forceShowSeasonCard && seasonPackItemId == item->itemId && node.find(seasonView)) return;
    // A forced pack leaves the remembered id as it was. Other items set it to 0, so the next pack
    // builds its view anew.
    if (!isPack || !forceShowSeasonCard) seasonPackItemId = isPack ? item->itemId : 0;
    showViewOf(*item, *rewardIcon);

    const bool hasBundle = item->itemType == ItemType::Box ||
                           !ActivityManager::Instance().getItemToActivityConfig(item->itemId).is_null();
    if (hasBundle && UIUtil::needLoading(item->itemType, item->itemId)) downloadIcon(item, *rewardIcon);

    if (itemRect <= 0) return;
    const Ref<Sprite>& sprite = rewardIcon->sprite;
    // A box keeps its sprite's proportions, scaled by its own factor. Anything else, or a box
    // without a sprite, becomes a square: an itemRect of 80 gives 80 by 80.
    node.setSize(item->itemType == ItemType::Box && sprite
                     ? sprite->size() * BoxManager::getBoxItemScale(item->itemId)
                     : Vec2(static_cast<float>(itemRect)));
}
