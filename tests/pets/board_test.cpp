/*
 * Checks the merge board on its own, without screen or server: which pieces a drop gathers, what
 * they merge into, where a displaced piece goes and how the board is stored. Tiles are numbered
 * row by row, seven to a row, so tile 7 lies below tile 0.
 */
#include <gmock/gmock.h>

#include "game/pets/merge/merge_board.h"

namespace {

using Tiles = MergeBoard::Tiles;

// A piece for each digit, the rows joined; anything else is an empty tile.
MergeBoard boardOf(std::string_view tiles, int rows = 8) {
    Json map = Json::object();
    for (std::size_t tile = 0; tile < tiles.size(); ++tile)
        if (std::isdigit(tiles[tile])) map[std::to_string(tile)] = EquipInfo(tiles[tile] - '0', 1).ToJson();
    return MergeBoard::parse({{"map", map}, {"bubble", Json::object()}}, rows).value();
}

// Its first number is the guid by which the board finds it; the last one marks it as still
// waiting.
const EquipInfo waitingPiece(500'000, 2, 1, 9'000);

TEST(MergeBoardTest, HasTheRowsThatFitTheScreen) {
    EXPECT_EQ(MergeBoard::rowsFor(1136, 0, false), 8);
    EXPECT_EQ(MergeBoard::rowsFor(1386, 0, false), 10);
    EXPECT_EQ(MergeBoard::rowsFor(853, 0, true), 7);
}

TEST(MergeBoardTest, GathersWhatTouchesTheDropButNotThroughTheTileThatWasLeft) {
    EXPECT_EQ(boardOf("111").getAccessNeighbor(0, 1), (Tiles{1, 0, 2}));
    // Tile 2 touches the drop on 0 only through tile 1, which the piece has just left.
    EXPECT_EQ(boardOf("111").getAccessNeighbor(1, 0), (Tiles{0, 1}));
    EXPECT_EQ(boardOf("1....111").getAccessNeighbor(0, 5), (Tiles{5, 0, 6}));  // rows don't wrap
    EXPECT_EQ(boardOf("121").getAccessNeighbor(0, 1), Tiles{});

    MergeBoard special(8);
    special.add({std::make_shared<EquipInfo>(13, 3), std::make_shared<EquipInfo>(500'000, 2, 3, 9'000)});
    EXPECT_EQ(special.getAccessNeighbor(0, 1), (Tiles{1, 0}));  // the highest level
    EXPECT_EQ(special.getAccessNeighbor(3, 4), Tiles{});        // still waiting
}

TEST(MergeBoardTest, MakesOneOfThreeAndTwoOfFive) {
    // Five pieces make two and three make one, so 8 are 5 + 3 and make three. Of 4, 7 or 9 pieces
    // one or two are left over.
    const struct {
        int gathered, made, consumed;
    } cases[] = {{3, 1, 3}, {4, 1, 3}, {5, 2, 5}, {7, 2, 5}, {8, 3, 8}, {9, 3, 8}, {10, 4, 10}};
    for (const auto [gathered, made, consumed] : cases) {
        MergeBoard board = boardOf(std::string(gathered, '1'));
        // The last piece is dropped on the first, so the tile that it leaves cuts none of the
        // others off.
        const auto merged = board.merge(board.getAccessNeighbor(gathered - 1, 0), waitingPiece);
        EXPECT_EQ(merged.consumed, consumed);
        EXPECT_EQ(merged.made.size(), made);
        EXPECT_EQ(merged.tiles.size(), made + gathered - consumed);
        // What is left over stays in the stack of the same kind.
        EXPECT_EQ(board.getClientEquipDic()[1].itemCount, gathered - consumed);
        EXPECT_EQ(board.tileOf(waitingPiece.guid), 0);
    }
}

TEST(MergeBoardTest, FindsRoomClockwiseFromAbove) {
    // Tile 10 has tile 3 above it, which is free.
    EXPECT_EQ(boardOf("..........1").getEmptyTile(30, 10), 3);
    // Nothing lies above the top row, so the search goes on to the right.
    EXPECT_EQ(boardOf("...1").getEmptyTile(30, 3), 4);
    // Around tile 10 the tiles 3, 4, 11, 18 and 17 are taken, so the lower left one, 16, is the
    // first free. With 16 taken as well, the search below passes 9 and ends at the upper left, 2.
    EXPECT_EQ(boardOf("...11.."
                      "..11111"
                      "...11")
                  .getEmptyTile(30, 10),
              16);
    EXPECT_EQ(boardOf("...11.."
                      "..11111"
                      "..111")
                  .getEmptyTile(30, 10),
              2);

    // On 56 full tiles the only room is the tile that the moved piece has just left.
    MergeBoard full = boardOf("2" + std::string(55, '1'));
    EXPECT_EQ(full.move(0, 20), 0);
    EXPECT_EQ(full.tileOf(2), 20);
}

TEST(MergeBoardTest, KeepsWhatFindsNoTileInBubbles) {
    MergeBoard board(8);
    board.add({std::make_shared<EquipInfo>(1, 60)});
    // 8 rows of 7 hold 56 of the 60 pieces.
    EXPECT_EQ(board.getBubbleDic().at(1).itemCount, 4);
    EXPECT_EQ(board.useBubble(1), Tiles{});

    board.merge({0, 1, 2}, waitingPiece);
    // The merged piece takes one of the three tiles, so two of the four pieces come out of the
    // bubble.
    EXPECT_EQ(board.useBubble(1), (Tiles{1, 2}));
    EXPECT_EQ(MergeBoard::parse(board.toJson(), 10)->toJson(), board.toJson());
    // The last row is occupied, so a board of 7 rows can't hold this copy.
    EXPECT_FALSE(MergeBoard::parse(board.toJson(), 7));
}

TEST(MergeBoardTest, RefusesADamagedCopy) {
    for (const char* stored :
         {"", "[]", R"({"map":{"-1":{}},"bubble":{}})", R"({"map":{"x":{}},"bubble":{}})",
          R"({"map":{"0":5},"bubble":{}})", R"({"map":{},"bubble":{"1":null}})"})
        EXPECT_FALSE(MergeBoard::parse(parseJson(stored), 8)) << stored;
}

}  // namespace
