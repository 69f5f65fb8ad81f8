#pragma once

#include <map>
#include <optional>
#include <vector>

#include "game/data/records/equip_info.h"

// The rules of the merge board: where the pieces lie, which of them merge, and where they find room.
// Tiles are numbered row by row from the upper left; what finds none waits in a bubble.
class MergeBoard {
public:
    static constexpr int MAP_WIDTH = 7;
    static constexpr int64_t GUID_MIN = 100'000;  // pieces that a merge has made have guids above it
    static constexpr int maxGunId = 13, maxShovelId = 113;

    using Tiles = std::vector<int>;
    using EquipDic = std::map<int64_t, EquipInfo>;  // by guid, with their counts

    static bool isWaiting(const EquipInfo& piece) { return piece.guid > GUID_MIN && piece.upgradeTime >= 0; }
    static bool isSuperlative(int64_t id) { return id == maxGunId || id == maxShovelId; }
    static int rowsFor(float screenHeight, float topOffset, bool isPad);

    explicit MergeBoard(int rows) : mapData(rows * MAP_WIDTH) {}

    int tileCount() const { return static_cast<int>(mapData.size()); }
    int rows() const { return tileCount() / MAP_WIDTH; }
    std::optional<EquipInfo> pieceOn(int tile) const;
    std::optional<int> tileOf(int64_t guid) const;
    const EquipDic& getBubbleDic() const { return bubbleDic; }
    EquipDic getClientEquipDic() const;  // of tiles and bubbles together

    // What a drop gathers: the two tiles, then the equal pieces that touch `to`. Three or more are a merge.
    Tiles getAccessNeighbor(int from, int to) const;
    std::optional<int> getEmptyTile(int from, int to) const;  // nearest to `to`; `from` counts as empty

    // A piece in the way steps aside. Says to which tile, `from` when none had to, and nothing when it can't.
    std::optional<int> move(int from, int to);

    struct Merged {
        Tiles tiles;  // of the new pieces, then of those left over
        int consumed = 0;
        List<Shared<EquipInfo>> made;
    };
    Merged merge(const Tiles& group, const EquipInfo& firstNew);  // the further ones get the next guids

    void add(const List<Shared<EquipInfo>>& stacks);
    Tiles useBubble(int64_t guid);
    std::optional<int> replace(int64_t guid, const EquipInfo& piece);

    Json toJson() const;
    static std::optional<MergeBoard> parse(const Json& json,
                                           int rows);  // none when it is damaged or too large

private:
    void put(int tile, EquipInfo piece);
    Tiles layOut(EquipInfo& stack);  // as far as there is room

    std::vector<std::optional<EquipInfo>> mapData;
    EquipDic bubbleDic;
};

// A tile by its row and column.
struct WeaponTile {
    int row = 0, col = 0;

    static WeaponTile of(int index) { return {index / MergeBoard::MAP_WIDTH, index % MergeBoard::MAP_WIDTH}; }
    int index() const { return row * MergeBoard::MAP_WIDTH + col; }
    bool liesOn(const MergeBoard& board) const {
        return row >= 0 && row < board.rows() && col >= 0 && col < MergeBoard::MAP_WIDTH;
    }
};

Json writeEquipDic(const MergeBoard::EquipDic& pieces);
std::optional<MergeBoard::EquipDic> readEquipDic(const Json& json);
