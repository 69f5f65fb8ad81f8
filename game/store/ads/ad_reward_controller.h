#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "game/rewards/popups/claim_popup.h"
#include "game/store/ad_manager.h"

// Shows what the video just watched pays, and claims it from the server.
class AdRewardController : public ClaimPopup {
public:
    static void createAndPopup(AdManager::RewardAdType type, std::function<void()> closeCallback = {});
    void Open(AdManager::RewardAdType type);

private:
    Ask claim() override;
    Flow<> present(Items) override;

    Field<Object> contentNode{this, "contentNode"};
    Action collectTap{this, "onClickCollect", [this] { collect(); }};
    AdManager::RewardAdType adType{};
};

// Offers a video and says what it will pay. After a watched one the callback runs twice: when this has gone, and
// when the claim has.
class VideoOffer : public UIPopupBase {
public:
    void Open(AdManager::RewardAdType type, std::function<void()> callback);

protected:
    virtual std::string source() const = 0;
    virtual void showBonus(const Item& item, Text& label) = 0;

private:
    void onClick();

    Field<Text> contentLabel{this, "contentLabel"};
    Action watch{this, "onClick", [this] { onClick(); }};
    AdManager::RewardAdType _adType{};
    std::function<void()> closeCallback;
};

class MoreCoinController : public VideoOffer {
public:
    static Ref<MoreCoinController> createAndPopup(AdManager::RewardAdType type,
                                                  std::function<void()> callback = {});

private:
    std::string source() const override { return "popCoin"; }
    void showBonus(const Item& item, Text& label) override;
};

class MoreSpinController : public VideoOffer {
public:
    static Ref<MoreSpinController> createAndPopup(AdManager::RewardAdType type,
                                                  std::function<void()> callback = {});

private:
    std::string source() const override { return "popSpin"; }
    void showBonus(const Item& item, Text& label) override;
};
