#pragma once

#include <memory>
#include <vector>

#include "engine/widgets/widgets.h"
#include "game/data/records/island_data.h"

// The root of an island's view: its name, and its five plots with what stands on them.
class IslandController : public Component {
public:
    void Init(const IslandData& data);

private:
    void ShowBuilding(Object& plot, const std::string& island, const IslandData::BuildingData& building);

    Field<Text> nameLabel{this, "nameLabel"};
    Fields<Object> plots{this, "plots"};  // in the order of BuildingType, each named as its pictures are

    // The pictures of the buildings are files of their own, and end with the island.
    std::vector<std::unique_ptr<Texture>> textureList;
    std::vector<std::unique_ptr<Sprite>> spriteList;
};
