#pragma once

#include "game/ui/ui_base.h"

// A small word to the player that goes away by itself or by a tap, and then by the back key too. It has no mask.
class UITipsBase : public UIBase {
public:
    static constexpr UILayer layer = UILayer::Tips;

    // Before `Open`: a tap closes the tip, from `closeTime` seconds on. Without `tapAnyWhere` what
    // takes touches on the tip gets them.
    void activeTapToClose(float closeTime = 0, bool tapAnyWhere = true);
    void Open();
    // Beside what it speaks of. It closes when the screen gets another shape, as that stands elsewhere then.
    void standAt(Vec3 worldPos);
    void Close() override;
    void delayClose();  // with the next frame

    virtual void onClickClose();  // the tap that closes it, when its time has come
    bool TakesBackKey() const override { return tapToClose; }
    void OnBackKey() override { onClickClose(); }
    virtual void ShowOver();
    virtual void HideOver();

private:
    void AddCloseButton();

    bool tapToClose = false;
    bool tapAnyWhereToClose = true;
    float canCloseTime = 0;
    bool canClose = true;
    Action clickClose{this, "onClickClose", [this] { onClickClose(); }};
    Action showOver{this, "ShowOver", [this] { ShowOver(); }};
    Action hideOver{this, "HideOver", [this] { HideOver(); }};
};
