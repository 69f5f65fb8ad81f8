#pragma once

#include <functional>
#include <string>

#include "game/cards/album/card_pack_item.h"
#include "game/flow/rewards/waiting_reward_popup.h"

// Announces what was completed, and claims its reward on Collect. Its callback comes once, when it is gone.
class CardCompletionPopup : public WaitingRewardPopup {
protected:
    void refreshUI() override;

    Field<Text> rewardText{this, "rewardText"};

private:
    Action collectTap{this, "OnCollect", [this] { collect(); }};
};

// A set is complete.
class CardPackCompletePopupController : public CardCompletionPopup {
public:
    static void createAndPopup(Shared<Reward> reward, std::function<void()> onFinished);
    void Open(Shared<Reward> reward);

    static int64_t unboosted(int64_t count, int percent);

private:
    void showOtherPrize(const Item& prize);
    void showBoostLine(int line, const Item& prize);
    Manner manner() const override { return {.reason = "card_pack_completed", .showsSpinner = true}; }
    void onClaimed() override;

    Field<CardPackItem> cardPackItem{this, "cardPackItem"};
    Field<Object> spinNode{this, "spinNode"};
    Field<Image> otherImage{this, "otherImage"};
    Field<Text> otherRewardLabel{this, "otherRewardLabel"};
    Fields<Object> cardSetNodes{this, "cardSetNode"};  // below the spins, and below the other prize
    Fields<Text> cardSetPercents{this, "cardSetPercent"};
    Fields<Text> cardSetOrigins{this, "cardSetOrigin"};
    int cardPackId = 0;
};

// A season's album is complete.
class SeasonAlbumCompleteController : public CardCompletionPopup {
public:
    static void createAndPopup(Shared<Reward> reward, std::function<void()> onFinished,
                               std::string activityName);
    void Open(Shared<Reward> reward, std::string seasonName);

private:
    Manner manner() const override { return {.reason = "season_album_completed", .showsSpinner = true}; }
    void onClaimed() override;

    Field<Object> albumNode{this, "albumNode"};
    Field<Object> anyAlbum{this, "anyAlbum"};  // shows when the season's own picture is gone
    std::string activityName;
};
