/*
 * Keeps the merge board: at most one piece on a tile, and in `bubbleDic` the stacks that found no
 * room, one for each `guid`. Pieces with the same `guid` are alike and can merge. A drag onto a
 * like piece goes through `getAccessNeighbor`, whose group `merge` then uses up, while `move`
 * handles a plain change of place. `put` sets the count of whatever it lays on a tile to 1, so
 * larger counts are found only in stacks.
 */
#include "game/pets/merge/merge_board.h"

#include <algorithm>
#include <cmath>

#include "game/core/saturate.h"

static void addStack(MergeBoard::EquipDic& stacks, const EquipInfo& stack) {
    const auto [known, isNew] = stacks.emplace(stack.guid, stack);
    // `emplace` leaves a known stack as it is, so the new count is added here, up to the limit of
    // the type.
    if (!isNew) known->second.itemCount = saturatedSum(known->second.itemCount, stack.itemCount);
}

int MergeBoard::rowsFor(float screenHeight, float topOffset, bool isPad) {
    constexpr float aboveTheBoard = 400, tileHeight = 90;
    if (isPad) return 7;
    // The cast drops a part of a row: a height of 1280 with an offset of 100 leaves 780, which is
    // 8 rows.
    return std::clamp(static_cast<int>((screenHeight - aboveTheBoard - topOffset) / tileHeight), 1, 10);
}

std::optional<EquipInfo> MergeBoard::pieceOn(int tile) const {
    return tile >= 0 && tile < tileCount() ? mapData[tile] : std::nullopt;
}

std::optional<int> MergeBoard::tileOf(int64_t guid) const {
    // Of several like pieces, the one on the lowest tile is found.
    for (int tile = 0; tile < tileCount(); ++tile)
        if (mapData[tile] && mapData[tile]->guid == guid) return tile;
    return {};
}

MergeBoard::EquipDic MergeBoard::getClientEquipDic() const {
    EquipDic all = bubbleDic;
    for (const auto& piece : mapData)
        if (piece) addStack(all, *piece);
    return all;
}

// Gathers the like pieces that hang together with `to` by their sides, not by their corners. `to`
// comes first, because `merge` takes the first tile as its centre.
MergeBoard::Tiles MergeBoard::getAccessNeighbor(int from, int to) const {
    const auto dragged = pieceOn(from);
    const auto isEqual = [&](int tile) {
        const auto piece = pieceOn(tile);
        return piece && piece->guid == dragged->guid && !isWaiting(*piece);
    };
    // `isEqual` reads `dragged`, so it has to come after the check that there is one.
    if (!dragged || from == to || isWaiting(*dragged) || !isEqual(to)) return {};

    Tiles group{to, from};
    // The group grows while it is walked, and the `count` check keeps a tile from entering twice.
    // A superlative piece doesn't spread, so its group stays at two, too few for `merge`.
    for (std::size_t next = 0; next < group.size() && !isSuperlative(dragged->guid); ++next) {
        if (group[next] == from) continue;  // its piece has left it
        const auto [row, col] = WeaponTile::of(group[next]);
        for (const WeaponTile beside :
             {WeaponTile{row - 1, col}, {row + 1, col}, {row, col - 1}, {row, col + 1}})
            if (beside.liesOn(*this) && isEqual(beside.index()) && !std::ranges::count(group, beside.index()))
                group.push_back(beside.index());
    }
    return group;
}

// Ring by ring, each clockwise from the tile straight above.
std::optional<int> MergeBoard::getEmptyTile(int from, int to) const {
    const auto [row, col] = WeaponTile::of(to);
    for (int ring = 1; ring <= rows(); ++ring) {
        WeaponTile at{row - ring, col};
        // Ring 1 has 8 tiles, ring 2 has 16. Those off the board are walked over but not taken.
        for (int step = 0; step < 8 * ring; ++step) {
            // `from` counts as empty because its piece is about to leave it.
            if (at.liesOn(*this) && (at.index() == from || !mapData[at.index()])) return at.index();
            // The four branches go right, down, left and up, each until its corner.
            if (at.row == row - ring && at.col < col + ring) ++at.col;
            else if (at.col == col + ring && at.row < row + ring) ++at.row;
            else if (at.col > col - ring) --at.col;
            else --at.row;
        }
    }
    return {};
}

std::optional<int> MergeBoard::move(int from, int to) {
    if (!pieceOn(from) || from == to || to < 0 || to >= tileCount()) return {};
    // A piece already on `to` has to go aside. If `to` is empty, `aside` is `from` and the second
    // swap changes nothing.
    const auto aside = mapData[to] ? getEmptyTile(from, to) : from;
    if (!aside) return {};
    std::swap(mapData[from], mapData[to]);
    // The first swap has put the displaced piece on `from`, and this one takes it on to its new
    // tile.
    std::swap(mapData[from], mapData[*aside]);
    return aside;
}

MergeBoard::Merged MergeBoard::merge(const Tiles& group, const EquipInfo& firstNew) {
    // Five pieces make two new ones and three make one. Of 9, one five and one three are used for
    // 3 new pieces, and 1 old piece is left over.
    const int count = static_cast<int>(group.size()), fives = count / 5, threes = count % 5 / 3;
    if (count < 3) return {};
    const int centre = group.front();
    const EquipInfo old = *mapData[centre];
    // All tiles are emptied before anything is placed, so that the results can lie where the group
    // was. `old` has to be copied before that.
    for (const int tile : group) mapData[tile].reset();

    Merged merged{.consumed = 5 * fives + 3 * threes};
    const auto place = [&](const EquipInfo& piece) {
        const auto nearest = mapData[centre] ? getEmptyTile(-1, centre) : centre;
        // On a very flat board the rings may not reach all of the group.
        const int tile =
            nearest ? *nearest : *std::ranges::find_if(group, [&](int t) { return !mapData[t]; });
        put(tile, piece);
        merged.tiles.push_back(tile);
    };
    for (int i = 0; i < 2 * fives + threes; ++i) {
        merged.made.push_back(std::make_shared<EquipInfo>(firstNew));
        // Each new piece gets a `guid` of its own, counting up from the first, by which `tileOf`
        // and `replace` can tell them apart.
        merged.made.back()->guid += i;
        place(*merged.made.back());
    }
    for (int i = merged.consumed; i < count; ++i) place(old);
    return merged;
}

void MergeBoard::put(int tile, EquipInfo piece) {
    piece.itemCount = 1;
    mapData[tile] = piece;
}

// Fills the free tiles from the lowest number up and takes each piece off the caller's stack. What
// is left in it found no room.
MergeBoard::Tiles MergeBoard::layOut(EquipInfo& stack) {
    Tiles filled;
    for (int tile = 0; tile < tileCount() && stack.itemCount > 0; ++tile) {
        if (mapData[tile]) continue;
        put(tile, stack);
        --stack.itemCount;
        filled.push_back(tile);
    }
    return filled;
}

void MergeBoard::add(const List<Shared<EquipInfo>>& stacks) {
    for (const auto& stack : stacks) {
        if (!stack) continue;
        // A copy, because `layOut` would otherwise count down the caller's own stack.
        EquipInfo left = *stack;
        layOut(left);
        if (left.itemCount > 0) addStack(bubbleDic, left);
    }
}

MergeBoard::Tiles MergeBoard::useBubble(int64_t guid) {
    const auto bubble = bubbleDic.find(guid);
    if (bubble == bubbleDic.end()) return {};
    const Tiles filled = layOut(bubble->second);
    // `layOut` has worked on the stored stack itself, so a bubble that didn't fit whole stays with
    // the rest.
    if (bubble->second.itemCount < 1) bubbleDic.erase(bubble);
    return filled;
}

std::optional<int> MergeBoard::replace(int64_t guid, const EquipInfo& piece) {
    const auto tile = tileOf(guid);
    if (tile) put(*tile, piece);
    return tile;
}

Json writeEquipDic(const MergeBoard::EquipDic& pieces) {
    Json json = Json::object();
    for (const auto& [guid, piece] : pieces) json[std::to_string(guid)] = piece.ToJson();
    return json;
}

std::optional<MergeBoard::EquipDic> readEquipDic(const Json& json) {
    if (!json.is_object()) return {};
    MergeBoard::EquipDic pieces;
    // The keys are not read: the `guid` in each piece decides, and two entries with the same one
    // are added up. One unreadable piece discards them all.
    for (const Json& stored : json) {
        const auto piece = EquipInfo::Parse(stored);
        if (!piece) return {};
        addStack(pieces, *piece);
    }
    return pieces;
}

Json MergeBoard::toJson() const {
    Json map = Json::object();
    for (int tile = 0; tile < tileCount(); ++tile)
        if (mapData[tile]) map[std::to_string(tile)] = mapData[tile]->ToJson();
    return {{"map", std::move(map)}, {"bubble", writeEquipDic(bubbleDic)}};
}

std::optional<MergeBoard> MergeBoard::parse(const Json& json, int rows) {
    const Json& map = member(json, "map");
    const auto bubbles = readEquipDic(member(json, "bubble"));
    if (!map.is_object() || !bubbles) return {};

    MergeBoard board(rows);
    board.bubbleDic = *bubbles;
    for (const auto& [key, stored] : map.items()) {
        int32_t tile = -1;
        const auto piece = EquipInfo::Parse(stored);
        // One bad entry discards the whole board. That includes a tile beyond the given `rows`, as
        // when the board was saved with more of them.
        if (!piece || !readNumber(key, tile) || tile < 0 || tile >= board.tileCount()) return {};
        board.put(tile, *piece);
    }
    return board;
}
