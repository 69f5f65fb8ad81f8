#pragma once

#include "game/activities/activity_manager.h"
#include "game/store/buy_button.h"
#include "game/store/packs/pack_activities.h"
#include "game/ui/ui_popup_base.h"

struct S2CVerifyPurchase;
struct s2cProtoParam;

// One tier: its goods and its button. It is done, current or locked; in a flip pack a done one is a piece of a picture.
class TierCell : public Component {
public:
    void show(const MultiTiersPackActivity& pack, int index, const Shared<Product>& product);
    void refreshBuyLabel(const MultiTiersPackActivity& pack);
    void setLocked(bool locked);

    Flow<> showFinishAnim();
    Flow<> showUnlockAnim(Ref<Template> burst);

    Event<> clickEvent{this, "onClickBuy"};
    Field<Object> buttonNode{this, "buttonNode"};
    OptionalField<Object> arrowImage{this, "arrowImage"};
    OptionalField<Object> tipLabel{this, "tipLabel"};

private:
    void showDone();

    Field<Object> front{this, "front"};
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Field<Text> buyCountLabel{this, "buyCountLabel"};
    Field<Image> cellBackground{this, "cellBackground"};
    Field<Image> unlockBackground{this, "unlockBackground"};  // lies over it
    Field<Object> lockImage{this, "lockImage"};
    Field<Object> doneImage{this, "doneImage"};
    Field<Image> finishImage{this, "finishImage"};

    int _index = 0;
    bool _flip = false;
};

// What the four popups of tiers share: buying, stepping aside for the goods, and moving on to the next tier. They
// differ in where their cells stand.
class TierPopup : public UIPopupBase {
public:
    void Open(const MultiTiersPackActivity& activity);

protected:
    virtual void placeCells() = 0;                       // at the opening
    virtual Flow<> scrollToCurrent() { co_return; }      // after a tier is unlocked
    virtual Vec2 piecePos(int /*index*/) { return {}; }  // in the whole picture
    virtual void onClickBuy(int index);
    virtual Flow<> comeBack(Items items, int boughtIndex);
    virtual bool entersVoyage() const { return true; }

    void buyProduct(int index);
    int currentIndex() const;
    int cellCount() const { return static_cast<int>(cells.size()); }

    Field<Object> content{this, "cells"};  // places count from its upper left corner
    ActivityRef<MultiTiersPackActivity> pack;
    std::vector<Ref<TierCell>> cells;

private:
    void createProductView(const MultiTiersPackActivity& activity);
    void refreshTime();
    bool takes(std::string_view productId) const;
    void onS2CProtoEvent(const s2cProtoParam& param);
    Flow<> onVerifyPurchase(Shared<S2CVerifyPurchase> reply);
    Flow<> showNextTier(int boughtIndex);
    Flow<> showFinishAnim();
    void showFinishImage();
    bool isBusy() const { return delivering.isRunning(); }

    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> textLabel{this, "textLabel"};
    Field<Image> fullImage{this, "fullImage"};
    Field<Image> maskImage{this, "maskImage"};
    Routine delivering;  // what was bought, until the next tier shows
    int shownIndex = 0;  // of the tier that the cells show as the current one
    Action onClose{this, "onClose", [this] {
                       if (!isBusy()) Close();
                   }};
};
