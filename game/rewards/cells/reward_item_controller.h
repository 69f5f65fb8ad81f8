#pragma once

#include <cstdint>
#include <string>

#include "engine/widgets/widgets.h"
#include "engine/world/timer.h"
#include "game/data/records/item.h"

class RewardLoadingController;

// One reward item on a screen: its icon, its amount and, for the kinds that need explaining, a tip on a tap.
// The three cells below are made by their factories and go with their parent; a null item shows nothing.
class RewardItemView : public Component {
public:
    void setItem(Shared<Item> item);
    ItemType getItemType() const { return _item ? _item->itemType : ItemType::None; }
    void setShowLoading();  // a ring in place of an icon that is still being downloaded

    void disableClick();
    void onClickInfo();

    void setOpacity(int alpha);  // 0 to 255
    void setTranslucent(bool translucent);
    void showIdleAnim(ItemType itemType);  // a box squashes, all else floats
    void stopIdleAnim();

    Field<Image> rewardImage{this, "rewardImage"};
    Field<Text> rewardLabel{this, "rewardLabel"};
    Field<Object> buttonNode{this, "buttonNode"};
    Field<Object> infoNode{this, "infoNode"};  // the badge

    void created() override;

protected:
    void setBoxItem(ItemType itemType, std::string itemValue);
    void showPicture();

    bool isBig = false;
    bool _adaptSize = false;
    int _fixedDynamicCardId = 0;
    Ref<Object> picture;  // what a feature shows in place of the icon

private:
    void clear();
    bool isLoading() const;
    void onDownloadOver();

    OptionalField<Text> rewardBoxLabel{this, "rewardBoxLabel"};
    Action clickInfo{this, "onClickInfo", [this] { onClickInfo(); }};

    Shared<Item> _item;
    Ref<RewardLoadingController> loadingNode;
    Vec2 iconSize{0};  // as the template has them
    float originPosY = 0;
    float labelOutline = 0;
    Tween animSequence;
};

// The small cell, 90 by 110, for rows and lists.
class RewardItemController : public RewardItemView {
public:
    // `adaptSize` enlarges a wild card.
    static RewardItemController& createRewardItem(Object& parent, Shared<Item> item, bool adaptSize = false);
    static RewardItemController& createRewardBoxItem(Object& parent, ItemType itemType,
                                                     std::string itemValue);
    static RewardItemController& createRewardsBoomItem(Object& parent, Shared<Item> item,
                                                       std::int64_t endTime);

    using RewardItemView::setBoxItem;
    void setAdaptSize(bool adaptSize) { _adaptSize = adaptSize; }  // for the next `setItem`
    void setDynamicCardFixed(int cardId);
    void setSeasonCardPackExpand();
    void setEndTime(std::int64_t endTime);  // UTC ms; only the cell of a rewards boom counts down

private:
    void refreshTime();

    OptionalField<Text> timeLabel{this, "timeLabel"};
    std::int64_t rewardsBoomEndTime = 0;
    Timer countdown;
};

// One thing that a random box may hold, 110 by 120, with its amount in words.
class RewardBoxItemController : public RewardItemView {
public:
    static RewardBoxItemController& createRewardBoxItem(Object& parent, ItemType itemType,
                                                        std::string itemValue);

    using RewardItemView::setBoxItem;
};

// The large cell, 170 by 190, for the moment of winning.
class RewardItemBigController : public RewardItemView {
public:
    static RewardItemBigController& createRewardItem(Object& parent, Shared<Item> item,
                                                     Ref<Template> view = {});
    RewardItemBigController() { isBig = true; }

    void setSeasonCardScale(float factor);
    void showEffectLightAnim();

    OptionalField<Object> effectLight{this, "effectLight"};

private:
    Tween _effectTweener;
};
