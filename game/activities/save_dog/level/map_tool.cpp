/*
 * Turns the JSON of a level into objects under the level's map node. The keys of its "map" and
 * "dog" objects are cell indices and the values are item types; readCell checks both before
 * anything is built. Cells come first, then dogs, and then the corrections that need both: dogs
 * are lowered onto planks before balloons look for their load, because balloons measure from the
 * dogs' final positions. Pieces that are to be started go into the level's lists, while the
 * filling below the grid is only placed.
 */
#include "game/activities/save_dog/level/map_tool.h"

#include <charconv>
#include <glm/common.hpp>

#include "engine/base/log.h"
#include "game/activities/save_dog/level/level_controller.h"
#include "game/activities/save_dog/pieces/dog_controller.h"
#include "game/activities/save_dog/pieces/props.h"

namespace {

struct MapCell {
    int index;
    MapItemType type;

    int column() const { return index % MapTool::col; }
    // Needs a type from 0 up, which readCell guarantees; Empty and None are negative and would
    // index far outside the table.
    const MapItemKind& kind() const { return mapItemKinds()[static_cast<std::size_t>(type)]; }
    // The offsets x and y are in hundredths like the grid, and the result is in world units. Index
    // 17 is column 2, row 1: -310 + 88 = -222 and -400 + 44 = -356, so (-2.22, -3.56).
    Vec3 position(int x, int y) const {
        return Vec3(MapTool::offsetX + MapTool::gridWidth * column() + x,
                    MapTool::offsetY + MapTool::gridWidth * (index / MapTool::col) + y, 0) /
               100.0f;
    }
    // The ground repeats its pattern every three columns.
    std::string patternName() const {
        // Column 3 takes the plain name, column 4 the one with "_1" and column 5 the one with
        // "_2".
        if (type != MapItemType::GroundSmooth || column() % 3 == 0) return std::string(kind().name);
        return fmt::format("{}_{}", kind().name, column() % 3);
    }
};

std::optional<MapCell> readCell(const std::string& key, const Json& value) {
    int index = -1;
    const char* end = key.data() + key.size();
    // The whole key has to be a number: "12a" stops before the end. An empty key or one too big
    // for an int leaves index at -1, which the range check refuses.
    if (std::from_chars(key.data(), end, index).ptr != end || index < 0 ||
        index >= MapTool::row * MapTool::col)
        return {};
    // Read as unsigned, a negative type becomes a huge number, so one comparison refuses both ends
    // of the range.
    if (!value.is_number_integer() || value.get<std::uint64_t>() >= mapItemKinds().size()) return {};
    return MapCell{index, value.get<MapItemType>()};
}

std::vector<MapCell> cellsOf(const Json& cells) {
    std::vector<MapCell> all;
    if (!cells.is_object()) return all;
    for (const auto& [key, value] : cells.items()) {
        if (const auto cell = readCell(key, value)) all.push_back(*cell);
        else logWarning("The level's cell {} with {} is skipped", key, writeJson(value));
    }
    return all;
}

// Bounds are inclusive, though sums of floats miss them by a hair.
bool standsOver(Vec3 upper, Vec3 lower, float halfWidth, float height) {
    constexpr float hair = 1e-4f;
    const Vec3 way = upper - lower;
    return std::abs(way.x) <= halfWidth + hair && way.y >= -hair && way.y <= height + hair;
}

}  // namespace

LevelController* MapTool::generateOneLevel(const SaveTheDogActivity& activity, const Json& root,
                                           const Template& levelTemplate, Object& parent) {
    auto& level = levelTemplate.instantiate(&parent).getOrAdd<LevelController>();
    level.activity = activity;
    placeCells(activity, root, level);
    placeDogs(activity, root, level);
    // Without a dog the half-built level is removed again. Later code relies on this when it takes
    // the first or the nearest dog.
    if (level.list(PieceList::Dogs).empty()) {
        level.object().destroy();
        return nullptr;
    }
    for (const Ref<MapPiece>& piece : level.list(PieceList::BoxesAndPlanks))
        if (piece->object().name() == "Plank") updateDogPosOnPlank(piece->object().position(), level);
    for (const Ref<MapPiece>& piece : level.list(PieceList::Balloons))
        if (auto* balloon = dynamic_cast<BalloonController*>(piece.get())) setBalloonTarget(*balloon, level);
    fillBelow(activity, root, level);

    if (const Json& tip = member(root, "tip"); tip.is_array())
        for (const Json& point : tip) {
            const Vec2 at(as<float>(element(point, 0)), as<float>(element(point, 1)));
            // Points are kept within 10 units of the centre on both axes, whatever the file says.
            level.tipLine->points.push_back(glm::clamp(at, Vec2(-10), Vec2(10)));
        }
    // The file's points count from a first centre at -354, the grid from -400, so the line moves
    // by -46 hundredths, or -0.46.
    level.tipLine->object().setPosition({0, (offsetY - offsetY2) * 0.01f, 0});
    level.tipLine->object().setActive(false);
    return &level;
}

Object* MapTool::generateMapItemGo(const SaveTheDogActivity& activity, const std::string& mapItemName,
                                   Object& parent) {
    const Ref<Template> view = activity.LoadMapItemPrefab(mapItemName);
    if (!view) {
        logWarning("The level's item {} has no template", mapItemName);
        return nullptr;
    }
    Object& item = view->instantiate(&parent);
    item.setName(mapItemName);
    return &item;
}

void MapTool::placeCells(const SaveTheDogActivity& activity, const Json& root, LevelController& level) {
    const std::vector<MapCell> cells = cellsOf(member(root, "map"));
    for (const MapCell& cell : cells) {
        const MapItemKind& kind = cell.kind();
        // Water and smooth ground with no valid cell directly above, one row being col indices,
        // use the template whose name ends in "2". In the top row that index lies outside the
        // grid, so those cells count as surface too.
        const bool isSurface = (cell.type == MapItemType::Water || cell.type == MapItemType::GroundSmooth) &&
                               std::ranges::find(cells, cell.index + col, &MapCell::index) == cells.end();
        Object* item = generateMapItemGo(
            activity, isSurface ? std::string(kind.name) + "2" : cell.patternName(), *level.mapNode);
        if (!item) continue;
        item->setPosition(cell.position(kind.x, kind.y));
        if (auto* platform = item->get<MobilePlatformController>()) {
            const Json& travel = member(member(root, "MobilePlatform"), std::to_string(cell.index));
            // A platform without its travel array is placed but joins no list, so the level
            // neither initialises nor starts it.
            if (!travel.is_array()) continue;
            platform->leftordown = as<int>(element(travel, 0));
            platform->rightorup = as<int>(element(travel, 1));
            platform->direction = as<int>(element(travel, 2));
        }
        if (auto* piece = item->get<MapPiece>(); piece && kind.list != PieceList::None)
            level.list(kind.list).push_back(piece);
    }
}

void MapTool::placeDogs(const SaveTheDogActivity& activity, const Json& root, LevelController& level) {
    for (const MapCell& cell : cellsOf(member(root, "dog"))) {
        Object* item = generateMapItemGo(activity, std::string(cell.kind().name), *level.mapNode);
        if (!item) continue;
        auto* dog = item->get<DogController>();
        // A dog's cell is the lower left of its four, so half a cell is added both ways: index 0
        // gives (-2.88, -3.78) instead of (-3.10, -4.00). Items without a DogController stay on
        // the cell's centre and join no list.
        const int toMiddle = dog ? gridWidth / 2 : 0;  // of its two by two cells
        item->setPosition(cell.position(toMiddle, toMiddle));
        if (dog) level.list(PieceList::Dogs).push_back(dog);
    }
}

void MapTool::fillBelow(const SaveTheDogActivity& activity, const Json& root, LevelController& level) {
    constexpr int rowsBelow = 7;
    for (int column = 0; column < col; ++column) {
        const std::string key = std::to_string(column);
        // In the bottom row the index equals the column, so the column serves as the key. An empty
        // or unusable cell gives nothing to repeat.
        const auto cell = readCell(key, member(member(root, "map"), key));
        // Repeats the bottom cell seven times downwards, from y -4.44 to -7.08. The column stays
        // the same, so the ground's pattern runs on.
        for (int below = 1; cell && below <= rowsBelow; ++below)
            if (Object* item = generateMapItemGo(activity, cell->patternName(), *level.mapNode))
                item->setPosition(cell->position(0, -gridWidth * below));
    }
}

void MapTool::updateDogPosOnPlank(Vec3 plank, LevelController& level) {
    // A dog counts as on the plank when it is at most 1.3 to either side and 0 to 0.88 above it;
    // it then sinks by 0.15.
    for (const Ref<MapPiece>& dog : level.list(PieceList::Dogs))
        if (standsOver(dog->object().position(), plank, plankWidth / 2, 0.88f))
            dog->object().setPosition(dog->object().position() - Vec3(0, 0.15f, 0));
}

void MapTool::setBalloonTarget(BalloonController& balloon, LevelController& level) {
    struct Tie {
        PieceList list;
        float halfWidth, reach, height;
    };
    // The order is a priority: the first piece in reach takes the balloon, so a dog wins over a
    // box, even a nearer one. halfWidth and reach say where the balloon may be above the piece,
    // height where it ends up.
    constexpr Tie ties[] = {{PieceList::Dogs, 0.44f, 0.88f, 1.06f},
                            {PieceList::BoxesAndPlanks, 0.22f, 0.88f, 0.96f},
                            {PieceList::Bombs, 0.44f, 1, 1.1f},
                            {PieceList::Bones, 0.44f, 1, 1.1f}};
    const Vec3 at = balloon.object().position();
    for (const Tie& tie : ties)
        for (const Ref<MapPiece>& piece : level.list(tie.list)) {
            const Vec3 load = piece->object().position();
            const bool isPlank = piece->object().name() == "Plank";
            if (!standsOver(at, load, isPlank ? plankWidth / 2 : tie.halfWidth, tie.reach)) continue;
            // On a plank the balloon keeps its own x; on other loads it is centred. With a dog at
            // (1, 2), a balloon at (1.3, 2.8) is within 0.44 and 0.88 and moves to (1, 3.06).
            balloon.object().setPosition(isPlank ? Vec3(at.x, load.y + 0.8f, 0)
                                                 : load + Vec3(0, tie.height, 0));
            balloon.targetNode = piece->object();
            return;
        }
}
