/*
 * Puts an island's name and the pictures of its buildings on the view. Init goes through the plots
 * in the order of BuildingType and hands each to ShowBuilding, which reads the picture from the
 * cache on disk and leaves the plot untouched when there is none to show.
 */
#include "game/island/island_controller.h"

#include <fmt/format.h>

#include "game/content/res_util.h"
#include "game/data/table_manager.h"

REGISTER_COMPONENT(IslandController);

void IslandController::Init(const IslandData& data) {
    const auto extra = TableManager::GetIslandExtraById(data.Id);
    nameLabel->setText(extra ? std::string(extra->displayName) : data.Name);
    for (int type = 0; type < TableIsland::DEFAULT_BUILDING_NUM; ++type)
        ShowBuilding(plots[type], data.Name, data.GetBuildingData(static_cast<BuildingType>(type)));
}

// Without its picture a plot looks empty.
void IslandController::ShowBuilding(Object& plot, const std::string& island,
                                    const IslandData::BuildingData& building) {
    auto* view = plot.inChildren<SpriteView>();
    if (!view || building.Level < 1) return;
    const Files::Path file = ResUtil::CacheFile(ResUtil::ContentPath(
        ResUtil::IslandPath(island, "_texture/"),
        fmt::format("{}_{}{}{}", island, plot.name(), building.Level, building.Damaged ? "_damaged" : ""),
        ".png"));
    auto texture = Files::exists(file) ? Texture::decode(Files::read(file).value_or("")) : nullptr;
    if (!texture) return;

    // The sprite is made from the texture, so both are kept in members. Moving the pointer into
    // textureList afterwards leaves the texture itself where it is.
    view->setSprite(*spriteList.emplace_back(Sprite::of(*texture)));
    textureList.push_back(std::move(texture));
    if (Object* site = plot.find("site")) site->setActive(false);
}
