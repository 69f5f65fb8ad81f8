#pragma once

#include <array>
#include <functional>

#include "game/data/records/item_type.h"
#include "game/hud/widgets/red_point_controller.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

// The gift box: a tab each for the spins, coins and cards that friends have sent, and those to send them.
class GiftsController : public UIPopupBase {
public:
    static void createAndPopup(std::function<void()> closeCallback = {});
    void Open();
    void DestroySelf() override;

    static int getCouponCount();  // that wait

private:
    static constexpr std::array tabTypes{ItemType::Spins, ItemType::Coin, ItemType::Card};

    Flow<> load();
    void changeTab(std::size_t tab);
    void refreshUI();
    void fillTable();
    void refreshQuickBtn(bool enabled);
    Flow<> quickAction();

    Fields<Image> tabButtons{this, "tabButtons"};
    Fields<SimpleLoopScrollView> tableViews{this, "tableViews"};
    Fields<RedPointController> redPointControllers{this, "redPointControllers"};
    Field<Button> quickButton{this, "quickButton"};
    Field<Text> quickButtonLabel{this, "quickButtonLabel"};
    Field<Text> collectedLabel{this, "collectedLabel"};
    Field<Object> cardsPicture{this, "cardsPicture"};
    Field<Object> cardsLabel{this, "cardsLabel"}, lockNode{this, "lockNode"};
    Setting<Ref<Atlas>> giftUISpriteAtlas{this, "giftUISpriteAtlas"};
    Setting<Ref<Template>> friendRow{this, "friendRow"}, cardRow{this, "cardRow"};
    Action onSwitchSpins{this, "onSwitchSpins", [this] { changeTab(0); }};
    Action onSwitchCoins{this, "onSwitchCoins", [this] { changeTab(1); }};
    Action onSwitchCard{this, "onSwitchCard", [this] { changeTab(2); }};
    Action onQuickDone{this, "onQuickDone", [this] { run(*this, quickAction()); }};

    int coupons = 0;  // rows in front of the friends
    std::size_t _tab = 0;
    std::array<bool, 3> isCreated{};  // the tab's list has been filled
    bool _isOpen = false;             // the gifts have come
    bool netFlag = false;             // the quick action is under way
};
