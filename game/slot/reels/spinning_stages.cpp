/*
 * Turns frame times into distances for one reel, stage by stage. `SpinningEffect` asks its current
 * stage and moves on once that is completed; the full speed stage can't complete before
 * `OnSpinResultReceived`. `AdjustRowCount` must follow that call before the next frame, since it
 * sets the duration at which the stage then ends.
 */
#include "game/slot/reels/spinning_stages.h"

#include <algorithm>
#include <cmath>

// 24 rows in 0.75 seconds limit a frame to 0.025 seconds, 0.8 of a row at even speed. Without rows
// the limit is one second, which avoids a division by zero.
SpinningStage::SpinningStage(int col, int rowCount, float rowHeight, float duration)
    : col(col),
      rowHeight(rowHeight),
      referenceRowCount(rowCount),
      referenceDuration(duration),
      deltaTimeLimit(rowCount < 1 ? 1 : duration / static_cast<float>(rowCount) * 0.8f),
      rowCount(rowCount),
      duration(duration),
      totalDistance(static_cast<float>(rowCount) * rowHeight) {}

void SpinningStage::StartOver() {
    elapsedTime = 0;
    rowCount = referenceRowCount;
    duration = referenceDuration;
    totalDistance = static_cast<float>(referenceRowCount) * rowHeight;
}

void SpinningUniformBlurStage::StartOver() {
    SpinningStage::StartOver();
    _spinResultReceived = false;
}

float SpinningUniformBlurStage::CalculateDeltaDistance(float deltaTime) {
    if (deltaTime > 0 && elapsedTime == 0 && OnStageStarted) OnStageStarted(col);
    const float before = elapsedTime;
    // While the result is missing, time runs on past `duration`; afterwards it ends exactly there,
    // so the distance fits the adjusted rows.
    elapsedTime = _spinResultReceived ? std::min(before + std::min(deltaTime, deltaTimeLimit), duration)
                                      : before + deltaTime;
    if (IsCompleted() && OnStageCompleted) OnStageCompleted(col);
    return (elapsedTime - before) * rowHeight / secondsPerRow();
}

void SpinningUniformBlurStage::AdjustRowCount(int newRowCount) {
    rowCount = newRowCount;
    // Grows with the rows, so the speed stays the same.
    duration = secondsPerRow() * static_cast<float>(rowCount);
    totalDistance = static_cast<float>(rowCount) * rowHeight;
}

int SpinningUniformBlurStage::RowCount() const {
    // At 32 rows a second, 0.8 seconds are 25.6 rows and count as 26, so no target is set behind
    // the reel.
    return elapsedTime > duration ? static_cast<int>(std::ceil(elapsedTime / secondsPerRow())) : rowCount;
}

SpinningCurveEaseStage::SpinningCurveEaseStage(int col, int rowCount, float rowHeight, float duration,
                                               Curve curve)
    : SpinningStage(col, rowCount, rowHeight, duration), _curve(std::move(curve)) {}

void SpinningCurveEaseStage::StartOver() {
    SpinningStage::StartOver();
    ratio = 0;
}

float SpinningCurveEaseStage::CalculateDeltaDistance(float deltaTime) {
    elapsedTime += std::min(deltaTime, deltaTimeLimit);
    // Just the change since the last step counts, so a curve that passes 1 and returns moves the
    // reel beyond its row and back.
    const float before = std::exchange(ratio, _curve.at(std::min(elapsedTime / duration, 1.0f)));
    return (ratio - before) * totalDistance;
}

SpinningCurveEaseStayStage::SpinningCurveEaseStayStage(float amplitude, Curve curve, float duration)
    : SpinningCurveEaseStage(0, 0, 0, duration, std::move(curve)), _amplitude(-amplitude) {
    // The base computes zero from its zero rows, here as in `StartOver`, so the swing is put in
    // afterwards. As it is negative, a curve value of -1 moves the reel forward.
    totalDistance = _amplitude;
}

void SpinningCurveEaseStayStage::StartOver() {
    SpinningCurveEaseStage::StartOver();
    totalDistance = _amplitude;
}

void SpinningEffect::StartOver() {
    currentIndex = 0;
    for (const auto& stage : stageList) stage->StartOver();
}

float SpinningEffect::CalculateDeltaDistance(float deltaTime) {
    if (IsCompleted()) return 0;
    ISpinningStage& stage = *stageList[currentIndex];
    const float distance = stage.CalculateDeltaDistance(deltaTime);
    // Time that the finished stage did not use is dropped; the next stage starts with the next
    // frame.
    if (stage.IsCompleted()) ++currentIndex;
    return distance;
}

void SpinningEffect::OnSpinResultReceived() {
    for (const auto& stage : stageList) stage->OnSpinResultReceived();
}

int SpinningEffect::AdjustRowCount(int indexGap, int reelLen, float incRowCountPerReel,
                                   int rowCountOfLastRow) {
    ISpinningStage& first = *stageList.front();
    const int laterRows = RowCount() - first.RowCount();
    // If the first reel runs 25 rows and reels are 16 apart, the second runs 41; a third with a
    // drum stop of 8 rows runs 65, of which 57 at full speed.
    int rows = rowCountOfLastRow + static_cast<int>(std::nearbyint(incRowCountPerReel)) + laterRows;
    if (col == 0) {
        const int least = std::max(first.RowCount(), rowCountOfLastRow) + laterRows;
        // The smallest number from `least` up that lands on the target. With 24 rows, a gap of 5
        // and a strip of 20, (5 - 24) % 20 is -19, which becomes 1: 25 rows. Adding `reelLen` is
        // needed because % keeps the minus sign.
        rows = least + ((indexGap - least) % reelLen + reelLen) % reelLen;
    }
    first.AdjustRowCount(rows - laterRows);
    return rows % reelLen;
}

int SpinningEffect::RowCount() const {
    int rows = 0;
    for (const auto& stage : stageList) rows += stage->RowCount();
    return rows;
}
