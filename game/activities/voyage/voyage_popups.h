#pragma once

#include <functional>
#include <string>

#include "engine/motion/flow.h"
#include "game/data/records/item.h"
#include "game/ui/ui_popup_base.h"

class VoyageTreasureActivity;

// A popup of the voyage: its buttons act once, the back key doesn't close it, and it answers when it is gone.
// One that can't open answers at once.
class VoyagePopup : public UIPopupBase {
public:
    using Callback = std::function<void(bool)>;
    using Voyage = Shared<VoyageTreasureActivity>;

    void DestroySelf() override;

protected:
    void begin(Voyage voyage, Callback callback);
    bool once() { return !std::exchange(onceFlag, true); }

    Voyage activity;
    bool answer = false;
    bool onceFlag = false;

private:
    Callback closeCallback;
};

// The poster. It answers true when the player stays ashore.
class VoyageIntroduceController : public VoyagePopup {
public:
    static void createAndPopup(const std::string& path, Voyage voyage, Callback callback);
    void Open(Voyage voyage, Callback callback);

private:
    void onClick();
};

// The rules. When somebody waits for them to close, a hand points at their button.
class VoyageInfoController : public VoyagePopup {
public:
    static void createAndPopup(const std::string& path, Callback callback = {});
    void Open(Callback callback);
    void DestroySelf() override;

private:
    bool weakGuide = false;
};

// Asks whether the player really gives up, which is the answer true. With a `leftCount` of 0 or more it tells how
// near the next safe stage and its prize are.
class VoyageConfirmController : public VoyagePopup {
public:
    static void createAndPopup(const std::string& path, int leftCount, Callback callback,
                               Shared<Item> item = {});
    void Open(int leftCount, Callback callback, const Shared<Item>& item);
};

// Ends a finished voyage and leads back to the island.
class VoyageFinalController : public VoyagePopup {
public:
    static void createAndPopup(const std::string& path, Voyage voyage);
    void Open(Voyage voyage);

private:
    Flow<> onExit();
};

// Offers the voyage that was broken off, after the login. It answers true when the player gives it up.
class VoyageTreasureArchiveController : public VoyagePopup {
public:
    static void createAndPopup(const std::string& path, Voyage voyage, Callback callback);
    void Open(Voyage voyage, Callback callback);

private:
    void onPlayOn();
    Flow<> onGiveUp();
};
