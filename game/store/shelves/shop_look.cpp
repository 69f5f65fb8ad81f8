/*
 * Reads how goods look from the shop table and puts the named sprite on an image. Lookups go by
 * section and then by product key, and shopImageName builds on shopEntry.
 */
#include "game/store/shelves/shop_look.h"

#include "engine/widgets/widgets.h"
#include "game/content/atlas_loader.h"
#include "game/data/table_manager.h"
#include "game/data/tables/rule_tables.h"
#include "game/ui/locale/locale_manager.h"

Json shopEntry(std::string_view section, std::string_view productKey) {
    const auto shop = TableManager::getShopCfg();
    // Without the table the result is a null Json, which callers can test with is_null.
    return shop ? member(member(shop->configObject, section), productKey) : Json();
}

std::string shopImageName(std::string_view section, std::string_view productKey) {
    return as<Str>(member(shopEntry(section, productKey), "imageName"));
}

void setStoreSprite(Image& image, std::string_view name) {
    const Ref<Atlas> atlas = AtlasLoader::Instance().RequestAtlas("store_ui_atlas");
    // A missing atlas and a missing sprite end alike: the image is not touched.
    if (const Ref<Sprite> sprite = atlas ? atlas->sprite(name) : nullptr) image.setSprite(sprite);
}

std::string percentMoreText(std::int32_t percent) {
    return LocaleManager::LFormat(EnumTextKey::common_count_more2, LocaleManager::Percent(percent));
}
