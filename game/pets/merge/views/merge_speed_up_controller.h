/*
 * Declares the popup that shortens a wait, with its two buttons wired to the two ways to pay. It
 * is opened by tile through `createAndPopup`, which finds the piece for `Open`.
 */
#pragma once

#include "engine/motion/flow.h"
#include "game/pets/merge/merge_manager.h"
#include "game/ui/ui_popup_base.h"

// Cuts the wait of a piece short, for gems or for a video.
class MergeSpeedUpController : public UIPopupBase {
public:
    static void createAndPopup(int tile);
    void Open(const EquipInfo& piece);

private:
    void refreshTime();
    void showVideoOffer();
    void onClickGem();
    void offerGems(int32_t needed);
    void onClickVideo();
    void enableVideoButton(bool enabled);
    void speedUp(MergeManager::Pay pay, int32_t gems);
    Flow<> waitForAnswer();

    Field<Image> weaponIcon{this, "weaponIcon"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> gemLabel{this, "gemLabel"};
    Field<Text> videoLabel{this, "videoLabel"};
    Field<Object> gemButton{this, "gemButton"};
    Field<Button> videoButton{this, "videoButton"};
    Action gemTap{this, "onClickGem", [this] { onClickGem(); }};
    Action videoTap{this, "onClickVideo", [this] { onClickVideo(); }};

    EquipInfo equipInfo;  // as it was at the opening
    // Runs from the sending of a request until its answer; while it runs, no second request is
    // sent.
    Routine waiting;
};
