#pragma once

#include "engine/motion/flow.h"
#include "game/login/skerrin_progress_bar.h"
#include "game/ui/ui_popup_base.h"

// Fireworks over a finished island, behind which the next one is fetched and loaded.
class IslandFinishController : public UIPopupBase {
public:
    // Ends when that island is loaded and the player has gone on. It loads it also when the popup can't open.
    static Flow<> createAndPopup(int islandId);

    void Open(int islandId);
    void ShowOver() override;
    void Close() override;

private:
    static Flow<> islandLevelUpDownload(Ref<IslandFinishController> popup);
    static Flow<> LoadIsland(Ref<IslandFinishController> popup);
    void OnFinishLoading(bool succeeded);
    void OnRetryLoading();
    Flow<> onShare();
    void onNext();

    Field<Object> buttonNode{this, "buttonNode"};
    Field<SkerrinProgressBar> progressBar{this, "progressBar"};
    Field<Object> fireworksObj{this, "fireworksObj"};
    Action shareTap{this, "onShare", [this] {
                        if (!sharing.isRunning()) sharing = run(*this, onShare());
                    }};
    Action nextTap{this, "onNext", [this] { onNext(); }};

    int islandId = 0;  // of the one that was reached
    int _fireworksSoundId = -1;
    Later<bool> shownOver, closing;
    Routine sharing;
};
