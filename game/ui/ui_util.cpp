/*
 * Turns an item's type, id and count into the icon, text and colour that screens show, and holds
 * small helpers for scaling, greying and placing widgets. Icons are looked for from the special to
 * the general: a box's own atlas, then the running activities, then the common atlas by the name
 * pattern of the item's kind. The two position helpers build on each other, from world to screen
 * to canvas.
 */
#include "game/ui/ui_util.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/drawing/camera.h"
#include "engine/motion/tween.h"
#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/content/atlas_loader.h"
#include "game/core/device_helper.h"
#include "game/core/util.h"
#include "game/data/table_manager.h"
#include "game/ui/locale/locale_manager.h"

static Ref<Sprite> findSprite(const Ref<Atlas>& atlas, std::string_view name) {
    return atlas ? atlas->sprite(name) : nullptr;
}

Ref<Sprite> UIUtil::getItemSprite(ItemType type, bool isBig, int itemId) {
    // Box 7 is looked up as "box_7_close" when big and as "box_7_small_close" otherwise. Without
    // its atlas or sprite the search goes on below, so a box still gets a general icon if there is
    // one.
    if (type == ItemType::Box && itemId > 0) {
        std::string name = fmt::format("box_{}{}_close", itemId, isBig ? "" : "_small");
        if (auto own = findSprite(AtlasLoader::Instance().getRandomBoxAtlas(itemId), name)) return own;
    }
    ActivityManager& events = ActivityManager::Instance();
    if (auto own = type == ItemType::ItemToActivity
                       ? events.getItemToActivitySprite(itemId, isBig ? "icon_big" : "icon")
                       : events.getRewardIcon(type, isBig, itemId))
        return own;
    // Ids outside 1 to 10 take the nearest end: 0 becomes 1 and 12 becomes 10.
    if (type == ItemType::GiftBox) itemId = std::clamp(itemId, 1, 10);

    std::string_view pattern = itemKind(type).sprite;
    if (pattern.empty()) return nullptr;
    // The pattern is known only at run time, hence `fmt::runtime`. One without a placeholder gives
    // the same name for every id.
    std::string name = fmt::format(fmt::runtime(pattern), itemId);
    Ref<Atlas> atlas = AtlasLoader::Instance().GetAtlas(AtlasLoader::AtlasName::Common);
    // A missing "_big" sprite isn't an error: the one of normal size stands in, and null is left
    // only if that is missing too.
    Ref<Sprite> big = isBig ? findSprite(atlas, name + "_big") : nullptr;
    return big ? big : findSprite(atlas, name);
}

bool UIUtil::needLoading(ItemType type, int itemId) {
    if (type == ItemType::Box) return !AtlasLoader::Instance().getRandomBoxAtlas(itemId);
    return type == ItemType::ItemToActivity &&
           !ActivityManager::Instance().getItemToActivitySprite(itemId, "icon");
}

std::string UIUtil::getItemCountValue(ItemType type, std::int64_t count, int itemId, bool needShow) {
    std::string plain = std::to_string(count);
    std::string onDemand = needShow ? plain : "";
    switch (itemKind(type).countText) {
        case CountText::Short: return Util::formatNumber(count);
        case CountText::Grouped: return Util::toThreeParts(count);
        case CountText::Plain: return plain;
        // A count of 1 gives an empty text, or "1" with `needShow`; 2 gives "2" either way.
        case CountText::FromTwo: return count < 2 ? onDemand : plain;
        case CountText::Times: return "x" + plain;
        case CountText::PetName: {
            auto pet = TableManager::getPetDesCfg(itemId);
            return pet ? LocaleManager::L(pet->petName, pet->petName) : onDemand;
        }
        case CountText::EventName: return ActivityManager::Instance().getItemToActivityDes(itemId);
        default: return onDemand;
    }
}

std::string UIUtil::getActivityItemCountValue(ItemType type, std::int64_t count, int itemId, bool needShow) {
    switch (type) {
        case ItemType::Spins:
        case ItemType::Gem:
        case ItemType::PetExp:
        case ItemType::PetFoodComm:
            // 9999 still goes to `toThreeParts`, 10000 to `formatNumber`. `needShow` plays no part
            // for these four kinds.
            return count > 9999 ? Util::formatNumber(count) : Util::toThreeParts(count);
        default: return getItemCountValue(type, count, itemId, needShow);
    }
}

Color UIUtil::getItemColor(ItemType type) { return itemKind(type).color; }

void UIUtil::popupAnim(Object& target) {
    // Whatever scale the target had is lost: it ends at 1 after 0.55 seconds.
    target.setScale({0.01f, 0.01f, 1});
    Sequence(target)
        .append(scaleTo(target, 1.1f, 0.35))
        .append(scaleTo(target, 0.95f, 0.1))
        .append(scaleTo(target, 1, 0.1));
}

void UIUtil::SetImageGray(Image& image) { image.gray = true; }
void UIUtil::setImageCardGray(Image& image) { image.gray = true; }
void UIUtil::RecoverGrayImage(Image& image) { image.gray = false; }

Vec3 UIUtil::WorldToUISpace(const Canvas& canvas, Vec3 worldPos) {
    Camera* camera = Camera::main();
    // Without a main camera the position comes back unconverted.
    return camera ? ScreenToUISpace(canvas, camera->toScreen(worldPos)) : worldPos;
}

Vec3 UIUtil::ScreenToUISpace(const Canvas& canvas, Vec2 screenPos) {
    return canvas.object().toWorld(Vec3(Canvas::screenToLocal(canvas.object(), screenPos), 0));
}

Vec3 UIUtil::fixPosByInPad(Vec3 worldPos) {
    constexpr float padScale = 0.77f;
    // Only x and y are stretched, away from the origin: an x of 77 becomes 100, and z stays.
    return DeviceHelper::Instance().IsPad() ? Vec3(Vec2(worldPos) / padScale, worldPos.z) : worldPos;
}
