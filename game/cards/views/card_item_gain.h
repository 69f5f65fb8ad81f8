#pragma once

#include "engine/widgets/widgets.h"

// A card that has just been won, 400 by 500: it shows its back and turns to its face.
class CardItemGain : public Component {
public:
    static CardItemGain& createCardItemGain(Object& parent, int cardId);

    void Init(int cardId);
    bool IsNew() const;  // the player holds just this one
    void setScale(float scale);

    void ShowBack();
    void TurnToFront();
    void FlyStars();
    void hideFlyStarNode() { flyStarNode->setActive(false); }

    void destroyed() override;

private:
    Field<Object> contentNode{this, "contentNode"};
    Field<Object> face{this, "face"};
    Field<Object> back{this, "back"};
    Field<Image> cardImage{this, "cardImage"};
    Field<Image> frame{this, "frame"};
    Field<Text> nameLabel{this, "nameLabel"};
    Fields<Object> stars{this, "star"};
    Field<Object> flyStarNode{this, "flyStarNode"};

    int cardId = 0;
    bool holdsPicture = false;
    float targetScale = 1;
};
