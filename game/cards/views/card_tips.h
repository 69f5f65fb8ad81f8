#pragma once

#include <string>

#include "game/cards/views/card_item_base.h"
#include "game/rewards/tips/icon_tip.h"

// The pointing tip in which the card screens say their refusals and hints. One shows at a time.
class CardMoveTipsController : public IconTip {
public:
    enum Direction { Above, Below };  // of the point

    static void createAndPopup(std::string content, Vec3 worldPos, Direction direction);
    void Open(std::string content, Vec3 worldPos, Direction direction);

private:
    Field<Text> contentLabel{this, "contentLabel"};
};

// Shows the golden card that a tournament pays: as its final prize, or for so many of an icon.
class CardRewardTipController : public IconTip {
public:
    static void createAndPopup(int cardId, Vec3 worldPos, float heightOffset, Ref<Sprite> iconSprite,
                               int reachNum, float closeTime);
    void Open(int cardId, Vec3 worldPos, float heightOffset, Ref<Sprite> iconSprite, int reachNum,
              float closeTime);

private:
    Field<CardItemShow> cardItem{this, "cardItem"};
    Field<Object> finalNode{this, "finalNode"};
    Field<Object> normalNode{this, "normalNode"};
    Field<Text> reachLabel{this, "reachLabel"};
    Field<Image> iconImage{this, "reachIcon"};
};
