#pragma once

#include "engine/motion/flow.h"
#include "game/cards/views/card_item_base.h"

// A card that has just been won: it shows its back, turns to its face, and if it is new sends its stars up.
class CardItemGain : public CardItemBig {
public:
    static CardItemGain& createCardItemGain(Object& parent, int cardId);

    void Init(int cardId) override;
    bool IsNew() const { return ownCount == 1; }
    void setScale(float scale);

    void ShowBack();
    void TurnToFront();
    void FlyStars();
    void hideFlyStarNode() { flyStarNode->setActive(false); }

    static void announceNewStars();  // to the counters

private:
    bool showsFace() const override { return true; }
    void showFront();
    Flow<> sendStars();

    Field<Object> contentNode{this, "contentNode"};
    Field<Object> flyStarNode{this, "flyStarNode"};
    float targetScale = 1;
};
