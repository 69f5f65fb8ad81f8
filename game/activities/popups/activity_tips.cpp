/*
 * Fills and places two tips: one for an item that stands for an event, the other for extra rewards
 * that run out at a given time. Each opens only if no tip of its own kind is up. The event tip
 * takes its texts and plates from the event's config, by activity type. The reward tip stands
 * beside its icon at a width that follows the number of items, unless one of them is a box with a
 * record, which switches it to the larger form built by `showBox`.
 */
#include "game/activities/popups/activity_tips.h"

#include <algorithm>

#include "game/activities/activity_manager.h"
#include "game/cards/views/joke_card_item_controller.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/reward_box.h"
#include "game/hud/widgets/countdown.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(ItemToActivityTipController);
REGISTER_COMPONENT(RewardsBoomTipController);

namespace {

// An item of this type carries the activity's id in `itemId`. If there is no template for that id,
// null is returned and there is no picture.
Object* animatedEventItem(const Item& item, Object& icon, int) {
    const Ref<Template> view = ActivityManager::Instance().getItemToActivityAnimPrefab(item.itemId);
    return view ? &view->instantiate(&icon, Template::Place::Reset) : nullptr;
}

void explainEventItem(const Item& item, Vec3 worldPos, float heightOffset, int) {
    ItemToActivityTipController::createAndPopup(item.itemId, worldPos, heightOffset);
}

// Ties the two functions above to the item type `ItemToActivity`. Nothing here calls them by name,
// so this object, built when the program loads, is their only link to the reward cells.
const RewardExtra::For eventItemExtra{ItemType::ItemToActivity,
                                      {.picture = animatedEventItem, .tip = explainEventItem}};

}  // namespace

void ItemToActivityTipController::createAndPopup(int activityId, Vec3 worldPos, float heightOffset) {
    UIManager& manager = UIManager::Instance();
    if (!manager.ExistsUI<ItemToActivityTipController>())
        manager.Open<ItemToActivityTipController>(activityId, worldPos, heightOffset);
}

void ItemToActivityTipController::Open(int activityId, Vec3 worldPos, float heightOffset) {
    const ActivityManager& events = ActivityManager::Instance();
    const Ref<Sprite> banner = events.getItemToActivitySprite(activityId, "introduce");
    constexpr float textHeight = 76;
    // Without a banner only the text is left, so the tip is 76 high instead of the full height of
    // its root; the width stays the same.
    OpenBeside(worldPos, heightOffset, {rootNode->size().x, banner ? rootNode->size().y : textHeight});
    introduceLabel->setText(
        LocaleManager::LFormat(EnumTextKey::common_limited_time, events.getItemToActivityDes(activityId)));
    introduceImage->object().setActive(static_cast<bool>(banner));
    // All that `refreshUI` does, the stage text of `VOT_GEM` included, happens only when there is
    // a banner.
    if (!banner) return;
    introduceImage->setSprite(banner);
    refreshUI(activityId, events.getItemToActivityConfig(activityId));
}

void ItemToActivityTipController::refreshUI(int activityId, const Json& config) {
    // Switches a plate on and never off: a plate that no case asks for keeps the state its
    // template gave it. The sprite has to be set before `setNativeSize`, which takes the size from
    // it.
    const auto show = [&](Image& plate, std::string_view sprite, Text& label, std::string text) {
        plate.object().setActive(true);
        plate.setSprite(ActivityManager::Instance().getItemToActivitySprite(activityId, sprite));
        plate.setNativeSize();
        label.setText(std::move(text));
    };
    Object& picture = introduceImage->object();
    const std::string banner = ActivityManager::getItemToActivityBannerName(config);
    // These two banners need their own height; x is kept as it was.
    if (banner == "treasure_voyage") picture.setPosition({picture.position().x, 20, 0});
    if (banner == "island_mania") picture.setPosition({picture.position().x, 13, 0});

    switch (as<int>(member(config, "activityType"))) {
        case ActivityType::ISLAND_MANIA: {
            const Json& discount = member(config, "discountConfig");
            const std::string percent = LocaleManager::Percent(as<int>(member(discount, "discountPercent")));
            show(*islandManiaDiscountImage, "brand", *islandManiaDiscountLabel,
                 LocaleManager::LFormat(EnumTextKey::island_mania_discount, percent));
            // The second plate needs exactly five building types in the discount. With four, only
            // the percentage is shown.
            if (member(discount, "buildingTypes").size() == 5)
                show(*islandManiaEntireImage, "brand2", *islandManiaEntireLabel,
                     LocaleManager::L(EnumTextKey::island_mania_entire_island));
            break;
        }
        case ActivityType::COIN_BOOM:
            // The config holds the extra part, and the plate shows the whole: a `boomPercent` of
            // 50 is shown as 150 percent. The `LL` makes the sum 64 bits wide, so it can't
            // overflow an int.
            show(
                *coinBoomDiscountImage, "title", *coinBoomDiscountLabel,
                LocaleManager::Percent(as<int>(member(member(config, "boomConfig"), "boomPercent")) + 100LL));
            break;
        case ActivityType::ZezizoQuest:
            // Other quests leave the switch here and keep the banner's size and place.
            if (as<Str>(member(config, "activityName")) != "skerrin_quest") break;
            introduceImage->setNativeSize();
            picture.setPosition({10, 20, 0});
            break;
        case ActivityType::VOT_GEM:
            // With zero stages or fewer, the limited-time text set by `Open` stays.
            if (const int stages = as<int>(member(config, "stageLength")); stages > 0)
                introduceLabel->setText(LocaleManager::LFormat(EnumTextKey::vot_tips_title, stages));
            break;
    }
}

void RewardsBoomTipController::createAndPopup(const Items& items, std::int64_t endTime, Vec3 worldPos,
                                              float closeTime) {
    UIManager& manager = UIManager::Instance();
    if (!manager.ExistsUI<RewardsBoomTipController>())
        manager.Open<RewardsBoomTipController>(items, endTime, worldPos, closeTime);
}

void RewardsBoomTipController::Open(const Items& items, std::int64_t endTime, Vec3 worldPos,
                                    float closeTime) {
    // The first box for which the manager has a record decides the form of the tip. A box without
    // one leaves `box` null, so that a later box may still be taken.
    Shared<RewardBox> box;
    for (const Shared<Item>& item : items) {
        // Null entries get no cell, and so they don't count towards the width below either.
        if (!item) continue;
        RewardItemController::createRewardItem(*rewardNode, item);
        if (!box && item->itemType == ItemType::Box) box = BoxManager::Instance().getRewardBox(item->itemId);
    }
    boxNode->setActive(box != nullptr);
    if (box) {
        showBox(*box);
    } else {
        const auto count = static_cast<float>(rewardNode->children().size());
        // Each cell takes 120 plus a margin, but the tip is never narrower than 320: one item
        // would need 210 and two 290, so both get 320, while three get 410.
        OpenBeside(worldPos, 0.3f, {std::max(320.0f, count * 120 + (count < 2 ? 90 : 50)), 200});
    }

    // Both forms share the countdown and the timed close. The time left is worked out anew from
    // the fixed end on each tick, so a late tick adds no error.
    everySecond(*this, [this, endTime] { timeLabel->setText(leftTimeText(timeUntil(endTime))); });
    if (closeTime > 0) after(*this, closeTime, [this] { Close(); });
}

// Too large to stand beside an icon: it takes the middle of the screen.
void RewardsBoomTipController::showBox(const RewardBox& box) {
    const auto entries = static_cast<float>(box.boxItems.size());
    // Up to three entries share a width of 400; from four on each takes 125, so four make 500.
    Vec2 size{entries > 3 ? entries * 125 : 400, 136};
    for (const Shared<BoxItem>& entry : box.boxItems) {
        RewardItemController::createRewardBoxItem(*boxRewardNode, entry->itemType, entry->itemValue);
        // Entries without a joke card are passed over, as are all of them if the template has no
        // node for it. There is one such node, so with several cards the last entry's count is the
        // one shown.
        if (entry->jokeCardValue < 1 || !jokeCardItem) continue;
        jokeCardItem->setActive(true);
        jokeCardItem->getOrAdd<JokeCardItemController>().setInCount(entry->jokeCardValue);
        size.y = 260;
    }
    // The row of rewards stays 136 high even when the joke card has raised the box to 260.
    boxRewardNode->setSize({size.x, 136});
    boxNode->setSize(size);
    rootNode->setSize(size + Vec2(50, 200));
    // Shrinks the tip to at most 640 wide but never enlarges it. Four entries give 550 and stay at
    // full scale; six give 800 and are scaled by 0.8.
    rootNode->setScale(std::min(1.0f, 640 / rootNode->size().x));
    arrow->setActive(false);
    activeTapToClose(0.5f);
    UITipsBase::Open();
}
