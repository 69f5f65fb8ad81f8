#pragma once

#include <cstdint>

#include "engine/motion/tween.h"
#include "engine/widgets/widgets.h"
#include "game/ui/ui_base.h"

// The dark plane between a popup and what lies below it. Alphas run from 0 to 255.
class UIPopupMaskController : public Component {
public:
    void Show(int alpha);  // fades to it
    void ShowNow(int alpha);
    void SetTransparent();              // fades away, but goes on taking touches
    void Hide(bool dontClose = false);  // and destroys it unless `dontClose`

private:
    Field<Image> background{this, "background"};
    Tween fading;
};

// A dialog over the game, above its own mask. The back key closes it while it lies on top.
// Its template may have an animator with the clips "open", "close" and "fake_close", which end in the calls
// `ShowOver`, `HideOver` and `FakeHideOver`; without one it opens and closes at once.
// A button with click="close" closes it.
class UIPopupBase : public UIBase {
public:
    static constexpr UILayer layer = UILayer::Popup;
    static constexpr bool hasMask = true;

    void Open();
    void Close() override;
    void delayClose();                     // with the next frame
    void FakeHide(bool hideMask = false);  // out of sight and of reach, but still open
    void popup();                          // back from `FakeHide`

    void ShowMask();
    void ShowMaskNow();
    void HideMask();
    void SetTransparent();  // its mask fades away, but goes on taking touches
    void SetMask(UIPopupMaskController* mask);

    bool IsOpen() const { return state_ == State::Open || state_ == State::Closing; }  // until it has closed
    bool IsClosing() const { return state_ >= State::Closing; }
    bool TakesBackKey() const override { return IsOpen(); }
    void OnBackKey() override;
    bool canResponseEscape() const;  // the back key reaches this popup now

    void Show() override;
    void Hide() override;
    virtual void ShowOver();  // fully there
    virtual void HideOver();
    virtual void FakeHideOver();

    void setDestroyImmediately(bool value) { destroyImmediately = value; }
    void destroyed() override { RemoveMask(); }

protected:
    bool popupAnimFlag = true;      // false: appears without its animation
    bool popupSoundFlag = true;     // false: and without its sound
    int backAlpha = 145;            // darkness of the mask when it opens
    bool logicCanCloseFlag = true;  // false: the back key doesn't close it
    bool animPlaying = false;       // until `ShowOver`

private:
    enum class State { Created, Open, Closing, Closed };

    void MakeAsNew();
    void RemoveMask();
    void DestroyReporting();

    State state_ = State::Created;
    std::int64_t openedInFrame = -1;
    bool fakeHidden = false;
    bool destroyImmediately = false;
    Ref<UIPopupMaskController> maskController;
    Action closeAction{this, "close", [this] { Close(); }};
    Action showOver{this, "ShowOver", [this] { ShowOver(); }};
    Action hideOver{this, "HideOver", [this] { HideOver(); }};
    Action fakeHideOver{this, "FakeHideOver", [this] { FakeHideOver(); }};
};

// Over all other popups: notices.
class UIHighestPopupBase : public UIPopupBase {
public:
    static constexpr UILayer layer = UILayer::HighestPopup;
};

// Over everything: what the player must answer before the game can go on.
class NetHighestPopupBase : public UIPopupBase {
public:
    static constexpr UILayer layer = UILayer::NetHighestPopup;
};
