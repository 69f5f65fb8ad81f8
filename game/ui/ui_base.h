#pragma once

#include <string>
#include <string_view>

#include "engine/base/signal.h"
#include "engine/world/component.h"
#include "engine/world/fields.h"

class EffectCoinSpinGemController;
class EffectPetItemController;
struct ItemFlyEventParam;

// The roots below the canvas on which screens lie, the lowest first. The touch lock and the waiting spinner
// lie between Guide and HighestPopup, so that a notice can always be answered.
enum class UILayer { Scene, Panel, Mask, Popup, Tips, Guide, HighestPopup, NetHighestPopup, Debug, Canvas };

// The base of every screen: a component on the root of the view template that is named after its class.
//
//   class GiftController : public UIPopupBase {
//   public:
//       void Open(int count) {
//           UIPopupBase::Open();
//           countLabel->setText(std::to_string(count));
//       }
//
//   private:
//       Field<Text> countLabel{this, "countLabel"};
//       Action onClickTake{this, "onClickTake", [this] { Close(); }};
//   };
//
//   UIManager::Instance().Open<GiftController>(3);
class UIBase : public Component {
public:
    // What a kind of screen decides for all of its screens; a class may decide otherwise.
    static constexpr UILayer layer = UILayer::Canvas;
    static constexpr bool hasMask = false;    // darkens what lies below it
    static constexpr bool clickSound = true;  // of its buttons

    bool IsPermanent = false;  // hidden when it closes, and handed back by the next opening
    Signal<> onClosed;         // also when nobody answered it

    virtual void Init() {}  // once for each created screen, before `Open`
    void Open() { Show(); }
    virtual void Show();
    virtual void Hide();
    virtual void Close();
    virtual void DestroySelf();

    virtual bool TakesBackKey() const {
        return false;
    }  // it does while it lies on top: nothing below hears of it
    virtual void OnBackKey() {}

    // A screen that covers the top bar lets rewards fly into counters of its own, which slide in for them: it
    // creates the two panels, sets them as the targets, and removes them when it goes.
    void createCustomCoinSpinGemNode(bool showCoin);
    void createPetItemNode();
    virtual void setCustomEffectNode();
    void removeCustomEffectNode();

protected:
    // Starts that clip of the template's animator. False when it would never end, so that nobody waits for
    // its call: there is no animator or no such clip, or the screen is hidden.
    bool Animate(std::string_view clip);
    void ResetTrigger(std::string_view clip);

private:
    friend class UIManager;
    void onRewardEffectShow(const ItemFlyEventParam& flight);

    std::string bundle_;  // of its view template, released with it
    Ref<EffectCoinSpinGemController> coinPanel_;
    Ref<EffectPetItemController> petPanel_;
};

// Kinds of screens that differ in their place only.
class UISceneBase : public UIBase {  // the full-screen view of a game mode
public:
    static constexpr UILayer layer = UILayer::Scene;
};
class UIPanelBase : public UIBase {  // lies over the game without stopping it
public:
    static constexpr UILayer layer = UILayer::Panel;
};
class UIMaskBase : public UIBase {  // floats over the game, below the popups
public:
    static constexpr UILayer layer = UILayer::Mask;
};
class UIGuideBase : public UIBase {  // of the tutorial
public:
    static constexpr UILayer layer = UILayer::Guide;
};
