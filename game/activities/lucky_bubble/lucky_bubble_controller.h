#pragma once

#include "engine/widgets/animator.h"
#include "engine/widgets/widgets.h"
#include "game/data/records/item.h"
#include "game/ui/ui_base.h"

struct luckyBubbleParam;

// The layer on which the bubbles of all events rise. It is hidden while the player is away, and they wait.
class LuckyBubbleController : public UIMaskBase {
public:
    static void createAndPopup();  // unless it is there
    void Init() override;

    static void claimBubble(const Shared<Item>& item);

private:
    void onShowLuckyBubble(const luckyBubbleParam& batch);
    void onExitPlayerScene() { bubbleLayer->setActive(false); }
    void onReturnToPlayerScene() { bubbleLayer->setActive(true); }

    Field<Object> bubbleLayer{this, "bubbleLayer"};
    Setting<Ref<Template>> bubblePrefab{this, "bubblePrefab"};
};

// One bubble: it rises through the screen while it is shown, and a tap bursts it.
class LuckyBubbleItem : public Component {
public:
    void setBubbleInfo(Shared<Item> item, const Ref<Sprite>& look, int index);  // the first of a batch is 1
    void update(float seconds) override;

private:
    void onClick();

    Field<Image> bubbleIcon{this, "bubbleIcon"};
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> coinNode{this, "coinNode"};
    Field<Object> spinNode{this, "spinNode"};
    Field<Text> countLabel{this, "countLabel"};
    Field<Animator> bubbleAnimator{this, "bubbleAnimator"};
    Field<Particles> drops{this, "drops"};
    Field<Object> bubbleBtn{this, "bubbleBtn"};
    Action click{this, "onClick", [this] { onClick(); }};

    Shared<Item> _item;
    float wait = 0;   // seconds until it starts
    float speed = 0;  // units a second
    bool clickFlag = false;
};
