#pragma once

#include <functional>

#include "game/activities/activity_base.h"

// The event in which tokens, won in other events, uncover the pieces of a picture.
class JigsawActivity : public ActivityBase {
public:
    static JigsawActivity* getJigsawActivityByToken(int tokenId);  // open or not
    static std::vector<JigsawActivity*> getAvaliableJigsaw();  // open, or with a full picture to claim

    void onInit(const Json& config) override;
    void updateActivityConfig(const Json& config) override;  // each picture brings its own
    void updateActivityData(Shared<ActivityData> data) override;
    void takeOver(const ActivityBase& old) override;

    bool showRedDot() const override { return true; }
    void onEntranceClicked() override;
    static constexpr int ShowPicture = 1, RevealNewPieces = 2;
    Flow<> onOver() override;  // offers a full picture
    void showMainUI(std::function<void()> callback, int openType);  // calls back when its popup is done
    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const override;

    List<int32_t> getPieces() const;
    const std::vector<int>& getNewPieces() const { return newPieces; }  // of the latest record
    void clearNewPieces() { newPieces.clear(); }
    bool isComplete() const;

    int getJigsawIndex() const;
    int getJigsawCount() const { return jigsawCount; }
    const Items& getRewardItems() const { return rewardItems; }
    const List<int32_t>& getOutputActivityId() const { return outputActivityIds; }  // which pay its tokens

private:
    Items getAllRewards() const override { return rewardItems; }

    int pieceCount = 0, collectTokenId = 0, jigsawCount = 0;
    Items rewardItems;
    List<int32_t> outputActivityIds;
    std::vector<int> newPieces;
};
