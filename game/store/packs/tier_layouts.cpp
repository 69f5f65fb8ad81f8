/*
 * Arranges the cells of a tier popup in four ways: a list, a winding path of blocks, and two fixed
 * stacks. TierPopup creates the cells and then calls placeCells, and after a finished tier
 * scrollToCurrent. By then the pack's index has already moved on, so each layout compares where
 * the cells stand with where the new index wants them, animates the difference and ends in
 * placeCells for the exact result. For packs that flip, piecePos gives each cell its spot in the
 * finished picture.
 */
#include "game/store/packs/tier_layouts.h"

#include <algorithm>

#include "engine/platform/input.h"

REGISTER_COMPONENT(MultiTiersPackIntroduceController);
REGISTER_COMPONENT(MultiBlocksPackIntroduceController);
REGISTER_COMPONENT(OnePlusOnePackIntroduceController);
REGISTER_COMPONENT(PickOnePackIntroduceController);

namespace {

constexpr int mostFixedCells = 3, blocksInView = 6;
constexpr float plankSpacing = 10;

// Below each other, evenly over the window. Those that find no room aren't shown.
void stackCells(const std::vector<Ref<TierCell>>& cells, Vec2 window) {
    const int count = std::min<int>(cells.size(), mostFixedCells);
    for (int i = 0; i < std::ssize(cells); ++i) {
        cells[i]->object().setActive(i < count);
        // Each cell gets the middle of its share: in a window 600 high, three cells lie at -100,
        // -300 and -500.
        cells[i]->object().setPosition({window.x / 2, -window.y * (i + 0.5f) / count, 0});
    }
}

}  // namespace

// The list

int MultiTiersPackIntroduceController::planksInView() const {
    // The pitch is at least the spacing, so a cell without a height can't cause a division by
    // zero.
    const float pitch = std::max(cells[0]->object().size().y, 0.0f) + plankSpacing;
    // The last plank needs no gap below it, which the added spacing makes up for: a height of 470
    // with planks of 110 gives 480 / 120, so 4.
    return std::max(static_cast<int>((content->size().y + plankSpacing) / pitch), 1);
}

int MultiTiersPackIntroduceController::firstInView() const {
    // The current plank is on top until the end of the list comes into view. Of 10 planks with 4
    // in view, index 8 starts at 6; with fewer planks than fit, the start is 0.
    return std::max(std::min(currentIndex(), cellCount() - planksInView()), 0);
}

Vec3 MultiTiersPackIntroduceController::getTiersPos(int place) const {
    const float height = cells[0]->object().size().y;
    return {content->size().x / 2, -height / 2 - place * (height + plankSpacing), 0};
}

void MultiTiersPackIntroduceController::placeCells() {
    for (int i = 0; i < cellCount(); ++i) {
        const int place = i - firstInView();
        cells[i]->object().setPosition(getTiersPos(place));
        cells[i]->object().setActive(place >= 0 && place < planksInView());
    }
}

Flow<> MultiTiersPackIntroduceController::scrollToCurrent() {
    // The plank due on top already stands there, as happens near the end of the list, so nothing
    // has to move.
    if (cells[firstInView()]->object().position() == getTiersPos(0)) co_return;
    for (int i = 0; i < cellCount(); ++i) {
        // The plank that enters at the bottom was hidden and must show while it slides in. Those
        // that leave at the top are hidden only by placeCells.
        if (i == firstInView() + planksInView() - 1) cells[i]->object().setActive(true);
        moveTo(cells[i]->object(), getTiersPos(i - firstInView()), 0.3);
    }
    // Longer than the 0.3 seconds of the move, so placeCells doesn't cut it short.
    co_await seconds(0.5);
    placeCells();
}

Vec2 MultiTiersPackIntroduceController::piecePos(int index) {
    // The middle of one of equal strips: in a content of 400 by 800 with four cells, index 1 lies
    // at 200, -300.
    return content->size() * Vec2(0.5f, -(index + 0.5f) / cellCount());
}

// The blocks

int MultiBlocksPackIntroduceController::firstInView() const {
    return std::max(std::min(currentIndex(), cellCount() - blocksInView), 0);
}

Vec3 MultiBlocksPackIntroduceController::getBlockPos(int place, Vec2 spacing) const {
    const Vec2 size = cells[0]->object().size();
    // Odd rows run backwards, which makes the path wind: places 0 and 1 go left to right, 2 and 3
    // right to left, and 4 starts on the left again.
    const int row = place / 2, column = row % 2 == 0 ? place % 2 : 1 - place % 2;
    return {size.x / 2 + (size.x + spacing.x) * column, -size.y / 2 - (size.y + spacing.y) * row, 0};
}

void MultiBlocksPackIntroduceController::placeCells() {
    // Set before the loop, because setArrowDirection works out its place from it. scrollToCurrent
    // later takes it as the view that is still on screen.
    mainPosIndex = firstInView();
    for (int i = 0; i < cellCount(); ++i) {
        const int place = i - mainPosIndex;
        cells[i]->object().setActive(place >= 0 && place < blocksInView);
        if (place < 0) continue;
        cells[i]->object().setPosition(getBlockPos(place));
        setArrowDirection(i);
    }
}

void MultiBlocksPackIntroduceController::setArrowDirection(int index) {
    if (!cells[index]->arrowImage) return;
    const int place = index - mainPosIndex;
    // An odd place ends its row, so its arrow points down. Of the even ones, 0 and 4 point right
    // and 2 points left.
    const Vec2 way = place % 2 == 1 ? Vec2(0, -1) : Vec2(place % 4 == 0 ? 1 : -1, 0);
    Object& arrow = *cells[index]->arrowImage;
    // The last block in view and the last of the pack have no next one to point to.
    arrow.setActive(place < blocksInView - 1 && index + 1 < cellCount());
    arrow.setAngles({0, 0, way.y < 0 ? -90 : way.x < 0 ? 180 : 0});
    arrow.setPosition(Vec3(way * cells[index]->object().size() / 2.0f, 0));
}

Flow<> MultiBlocksPackIntroduceController::scrollToCurrent() {
    const int first = firstInView();
    if (first == mainPosIndex) co_return;
    // Runs from the old first block to the new last one: those before the new first shrink away,
    // the others move up one after another.
    for (int i = mainPosIndex; i < std::min(first + blocksInView, cellCount()); ++i) {
        Object& block = cells[i]->object();
        // An arrow's direction depends on its block's place, so it stays hidden until placeCells
        // has set it anew.
        if (cells[i]->arrowImage) cells[i]->arrowImage->setActive(false);
        block.setActive(true);
        if (i < first) {
            scaleTo(block, 0, 0.3);
            continue;
        }
        const double wait = (i - first) * 0.1;
        Sequence(block).wait(wait).append(moveTo(block, getBlockPos(i - first), 0.5));
        Sequence(block).wait(wait).append(scaleTo(block, 0.9f, 0.2)).wait(0.1).append(scaleTo(block, 1, 0.2));
    }
    // The sixth block starts after 0.5 seconds and needs 0.5 more for both its move and its
    // bounce, so all is still by then.
    co_await seconds(1.05);
    placeCells();
}

Vec2 MultiBlocksPackIntroduceController::piecePos(int index) {
    // Three rows of two have one gap of 20 across and two of 15 down. Half of that, 10 and 15,
    // puts the closed-up blocks back around the middle they had.
    return getBlockPos(index, {0, 0}) + Vec3(10, -15, 0);  // without their gaps, around the same middle
}

// The fixed cells

void OnePlusOnePackIntroduceController::placeCells() { stackCells(cells, content->size()); }

void PickOnePackIntroduceController::placeCells() {
    stackCells(cells, content->size());
    if (cells.back()->tipLabel) cells.back()->tipLabel->setActive(true);
    // The cells come locked after the current index, as in a ladder. Selecting none unlocks them
    // all, since here any pack may be chosen.
    select(-1);
}

void PickOnePackIntroduceController::select(int index) {
    selectIndex = index;
    for (int i = 0; i < cellCount(); ++i) cells[i]->setLocked(index >= 0 && i != index);
    animNode->setActive(index >= 0);
    if (index >= 0) animNode->setWorldPosition(cells[index]->buttonNode->worldPosition());
}

void PickOnePackIntroduceController::onClickBuy(int index) {
    // Replaces the ladder's rule that only the current tier reacts. A tap on another pack while
    // one is selected does nothing here; lateUpdate lets go of the selection.
    if (selectIndex < 0) {
        _clickButton = true;
        select(index);
    } else if (index == selectIndex) {
        select(-1);
        buyProduct(index);
    }
}

void PickOnePackIntroduceController::lateUpdate(float) {
    // The tap that selects also lifts the pointer, and would undo itself without the flag. The
    // exchange comes first in the condition so that the flag is cleared on every call.
    if (!std::exchange(_clickButton, false) && selectIndex >= 0 && Input::pointerWentUp()) select(-1);
}

// The first purchase settles the choice, so the popup closes instead of returning with a next
// tier.
Flow<> PickOnePackIntroduceController::comeBack(Items, int) { co_return Close(); }
