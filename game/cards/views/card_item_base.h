#pragma once

#include "engine/widgets/widgets.h"
#include "game/data/records/record.h"

class SeasonCardActivity;
struct TableCard;

// The picture of one card. Its set's bundle stays loaded for as long as this holds it.
class CardPicture {
public:
    Ref<Sprite> load(int cardId);  // gives back the one before; none when it is missing
    void release();

private:
    int cardId_ = -1;
    Ref<Sprite> sprite_;
};

// One star of a card.
class CardItemStar : public Component {
public:
    void Init(bool isLight);

    Field<Image> light{this, "light"};
    Field<Image> dark{this, "dark"};
};

// A card, 400 by 500: its face or its back, its stars and its name. Its view is common/CardView.
class CardItemBase : public Component {
public:
    // Both come before `Init`.
    void setShowFlag(bool flag) { showFlag = flag; }  // an unlocked card shows its face, held or not
    void setExpired(bool expired, Shared<SeasonCardActivity> season);  // it is of that past season

    virtual void Init(int cardId);  // an unknown card changes nothing
    void releaseTexture() { picture.release(); }

    int getCardId() const;
    std::string getCardName() const;
    int getOwnCount() const { return ownCount; }
    bool Owned() const { return ownCount > 0; }
    bool isSeasonCard() const;
    void setCardStarLight(bool light);

    Field<Image> iconImage{this, "iconImage"};

    void destroyed() override { releaseTexture(); }

protected:
    virtual bool showsFace() const;
    void turnUp(bool face);  // a card without its picture keeps its back

    Field<Object> starsObj{this, "starsObj"};
    Fields<CardItemStar> stars{this, "star"};
    Field<Object> nameNode{this, "nameNode"};

    Shared<TableCard> data;
    Shared<SeasonCardActivity> pastSeason;
    int ownCount = 0;
    bool showFlag = false;
    bool unlocked = false;

private:
    void InitCardImage();
    void refreshFrames();

    Field<Object> faceNode{this, "faceNode"};
    Field<Image> frame{this, "frame"};
    Field<Object> gleam{this, "gleam"};
    Field<Image> cardBack{this, "cardBack"};
    Field<Image> backGoldenFrame{this, "backGoldenFrame"};
    Field<Image> seasonCardBanner{this, "seasonCardBanner"};
    Field<Text> nameText{this, "nameText"};

    CardPicture picture;
    bool noCardRes = false;
};

// The same with the number of its spare copies and the mark of a new one.
class CardItemBig : public CardItemBase {
public:
    void Init(int cardId) override;
    void RefreshExtraCount();

    Field<Object> newObj{this, "newObj"};

protected:
    Field<Object> extraQuantityObj{this, "extraQuantityObj"};
    Field<Text> extraQuantityText{this, "extraQuantityText"};
};

// The preview of a card that can be won: always its face.
class CardItemShow : public CardItemBase {
public:
    static CardItemShow& createCardItem(int cardId, Object& parent);
    void Init(int cardId) override;

private:
    bool showsFace() const override { return true; }

    Field<Object> newObj{this, "newObj"};
};
