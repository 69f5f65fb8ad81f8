#pragma once

#include "game/cards/album/card_pack_item.h"
#include "game/cards/opening/single_card_popups.h"
#include "game/rewards/tips/icon_tip.h"

struct TableSeasonCardPackItem;

// What shows for a season pack among rewards, 80 by 80. The pack's row names its template.
class SeasonCardBase : public Component {
public:
    static SeasonCardBase& createCardItem(const Item& item, Object& parent);

    void setDisableClick() { disableClick = true; }
    virtual void setSeasonCardPackExpand() {}

protected:
    virtual void init(const TableSeasonCardPackItem&, const Item&) {}

    bool disableClick = false;
};

// A pack: how many cards it holds, and the least that it promises, which it spells out where there is room.
class SeasonCardPack : public SeasonCardBase {
public:
    void setSeasonCardPackExpand() override { forceExpand = true; }

private:
    void init(const TableSeasonCardPackItem& pack, const Item&) override;
    bool hasRoom() const;
    void refreshExpand();
    void onClick();

    Field<Object> cardNode{this, "cardNode"};
    Field<Object> infoNode{this, "promise"};
    Field<Object> desNode{this, "desNode"};
    Field<Text> countLabel{this, "countLabel"};
    Field<Text> infoLabel{this, "infoLabel"};
    Fields<Object> limitStar{this, "limitStar"};
    Fields<Object> infoStar{this, "infoStar"};
    Action click{this, "onClick", [this] { onClick(); }};

    int minCount = 0, minStars = 0;
    bool expand = false, forceExpand = false;
};

// One card of at least so many stars.
class SeasonCardSingleCard : public SeasonCardBase {
private:
    void init(const TableSeasonCardPackItem& pack, const Item&) override;

    Fields<Object> limitStar{this, "limitStar"};
};

// A card that is known already.
class SeasonCardDynamicCard : public SeasonCardBase {
public:
    void destroyed() override { picture.release(); }

private:
    void init(const TableSeasonCardPackItem&, const Item& item) override;
    void onClick();

    Field<Image> cardImage{this, "cardImage"};
    Field<Object> iconNew{this, "iconNew"};
    Action click{this, "onClick", [this] { onClick(); }};

    CardPicture picture;
    int cardId = 0;
};

// The promise of a pack.
class SeasonCardStarTip : public IconTip {
public:
    static void createAndPopup(int star, int number, Vec3 worldPos, float heightOffset);  // in canvas units
    void Open(int star, int number, Vec3 worldPos, float heightOffset);

private:
    Fields<Object> starList{this, "infoStar"};
    Field<Text> minLabel{this, "minLabel"};
};

// A known card with its set.
class SeasonCardDynamicTip : public SingleCardPopup {
public:
    static void createAndPopup(int cardId);
    void Open(int cardId);

private:
    Field<CardPackItem> cardPackItem{this, "cardPackItem"};
    Field<CardItemShow> cartItemShow{this, "cartItemShow"};
    Field<Text> cardLabel{this, "cardLabel"};
};
