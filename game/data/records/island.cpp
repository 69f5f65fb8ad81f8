/*
 * Turns the server's building numbers into the levels and damage that views use, and names the
 * buildings. A number holds the level in its last digit, plus 10 for damage, and valueOf guards
 * each read of the list.
 */
#include "game/data/records/island.h"

#include <algorithm>
#include <cctype>

#include "engine/base/log.h"

std::string_view BuildingNameDef::GetName(BuildingType type) {
    constexpr std::string_view names[] = {"House", "Statue", "Nature", "Pet", "Vehicle"};
    return isBuildingType(static_cast<int>(type)) ? names[static_cast<int>(type)] : "";
}

std::string BuildingNameDef::GetLowerName(BuildingType type) {
    std::string name(GetName(type));
    if (!name.empty()) name[0] = static_cast<char>(std::tolower(name[0]));
    return name;
}

IslandData::BuildingData IslandData::BuildingData::ConvertFrom(BuildingType type, int value) {
    BuildingData building{.Type = type};
    building.SetLevel(value);
    return building;
}

void IslandData::BuildingData::SetLevel(int value) {
    Level = value % 10;
    Damaged = value > 10;
    // 13 gives level 3, damaged and attackable; 11 gives level 1 but nothing left to break; 1 is
    // attackable.
    Attackable = Level >= 2 || (Level == 1 && !Damaged);
}

void IslandData::BuildingData::Reset() {
    Level = 0;
    Damaged = false;
}

IslandData::IslandData() {
    // Slots are found by the type's number, so each learns its own type here.
    for (BuildingType type : buildingTypes) GetBuildingData(type).Type = type;
}

void IslandData::Reset() {
    Id = 1;
    for (BuildingData& building : buildings_) building.Reset();
}

int32_t Island::valueOf(BuildingType type) const {
    const int index = static_cast<int>(type);
    // A list of any other length counts as all zeros, so callers needn't check it.
    return buildings.size() == buildingTypes.size() && isBuildingType(index) ? buildings[index] : 0;
}

int32_t Island::getIslandBuildCount() const {
    int32_t count = 0;
    // A 13 adds 3 - 1 = 2, a sound 3 adds 3.
    for (BuildingType type : buildingTypes) count += valueOf(type) % 10 - valueOf(type) / 10;
    return count;
}

IslandData Island::ConvertToIslandData() const {
    IslandData data;
    data.Id = id;
    data.Name = name;
    for (BuildingType type : buildingTypes)
        data.GetBuildingData(type) = IslandData::BuildingData::ConvertFrom(type, valueOf(type));
    return data;
}

void Island::AddBuildCount() {
    if (buildingCount < INT32_MAX) ++buildingCount;
    logInfo("BuildingCount: {}", buildingCount);
}

void Island::Reset() {
    id = 1;
    // Zeroes the entries but keeps the length, which valueOf depends on.
    std::ranges::fill(buildings, 0);
}
