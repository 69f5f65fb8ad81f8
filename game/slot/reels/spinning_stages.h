#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/motion/tween.h"

// One stretch of a reel's movement: it turns the time of a frame into a distance.
class ISpinningStage {
public:
    virtual ~ISpinningStage() = default;

    virtual void StartOver() = 0;
    virtual float CalculateDeltaDistance(float deltaTime) = 0;
    virtual bool IsCompleted() const = 0;

    virtual void OnSpinResultReceived() {}
    virtual void AdjustRowCount(int /*newRowCount*/) {}
    virtual int RowCount() const = 0;
};

// So many rows in so many seconds.
class SpinningStage : public ISpinningStage {
public:
    SpinningStage(int col, int rowCount, float rowHeight, float duration);

    void StartOver() override;
    bool IsCompleted() const override { return elapsedTime >= duration; }
    int RowCount() const override { return rowCount; }

protected:
    const int col;
    const float rowHeight;
    const int referenceRowCount;
    const float referenceDuration;
    const float deltaTimeLimit;  // a longer frame is cut to this, which keeps a step below one row

    // Of the current spin
    int rowCount;
    float duration, totalDistance;
    float elapsedTime = 0;
};

// Full speed, for as long as the result is missing and then up to the row that it asks for.
class SpinningUniformBlurStage : public SpinningStage {
public:
    using SpinningStage::SpinningStage;

    std::function<void(int col)> OnStageStarted, OnStageCompleted;

    void StartOver() override;
    float CalculateDeltaDistance(float deltaTime) override;
    bool IsCompleted() const override { return _spinResultReceived && SpinningStage::IsCompleted(); }

    void OnSpinResultReceived() override { _spinResultReceived = true; }
    void AdjustRowCount(int newRowCount) override;
    int RowCount() const override;  // once it runs overtime, the rows that it has begun

private:
    float secondsPerRow() const { return referenceDuration / static_cast<float>(referenceRowCount); }

    bool _spinResultReceived = false;
};

// Its rows along a curve that runs from 0 to 1.
class SpinningCurveEaseStage : public SpinningStage {
public:
    SpinningCurveEaseStage(int col, int rowCount, float rowHeight, float duration, Curve curve);

    void StartOver() override;
    float CalculateDeltaDistance(float deltaTime) override;

private:
    Curve _curve;
    float ratio = 0;  // of the step before
};

// A swing on the spot, along a curve that runs from 0 to 0: against the spin while it rises.
class SpinningCurveEaseStayStage : public SpinningCurveEaseStage {
public:
    SpinningCurveEaseStayStage(float amplitude, Curve curve, float duration);

    void StartOver() override;

private:
    float _amplitude;
};

// The stages of one reel, one after the other.
class SpinningEffect {
public:
    explicit SpinningEffect(int col) : col(col) {}
    void AddStage(std::unique_ptr<ISpinningStage> stage) { stageList.push_back(std::move(stage)); }
    void SetStage(int index, std::unique_ptr<ISpinningStage> stage) { stageList[index] = std::move(stage); }

    void StartOver();
    float CalculateDeltaDistance(float deltaTime);
    bool IsCompleted() const { return currentIndex >= stageList.size(); }

    void OnSpinResultReceived();
    // Lengthens the first stage: the first reel's until `indexGap` fits, another's until it stops so many
    // rows after the reel before it. Answers the gap that the reel then closes.
    int AdjustRowCount(int indexGap, int reelLen, float incRowCountPerReel, int rowCountOfLastRow);
    int RowCount() const;

private:
    int col;
    std::vector<std::unique_ptr<ISpinningStage>> stageList;
    std::size_t currentIndex = 0;
};
