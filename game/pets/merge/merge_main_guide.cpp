// The tutorial on the board. Each step counts as finished when it begins, so that none shows twice.
#include "game/analytics/log_manager.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/pets/merge/merge_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"

// Says yes only once for each step, because asking uses the step up. Don't call it just to look.
static bool beginsNow(GuideStep step) {
    if (GuideUtil::IsGuideFinished(step)) return false;
    GuideUtil::SetGuideFinished(step);
    return true;
}

void MergeMainController::CheckGuideMerge() {
    // Only where the drag that the hand shows is a merge of exactly three.
    const MergeManager& merge = MergeManager::Instance();
    // Both drops are tested because `dragEnd` accepts either: the hand points to tile 1, but tile
    // 2 lies within the allowed range as well.
    if (!beginsNow(GuideStep::EquipMerge) || merge.getAccessNeighbor(0, 2).size() != 3 ||
        merge.getAccessNeighbor(0, 1).size() != 3)
        return;
    UIGuider::Instance().GuideRectDrag(*guideMergeObj, *this, false, "dragItem");
    showGuidedDrag({.from = 0, .to = 1, .first = 0, .last = 2, .done = "merge3"});
    UIGuider::Instance().GuideDialog(GuideDialogId::EquipMerge, true);
}

void MergeMainController::CheckGuideMerge5() {
    if (!beginsNow(GuideStep::EquipMerge5)) return;
    // Tile 7 begins the second row, and 3 to 6 end the first. With 4, 5 and 6 in the group, the
    // drag from 7 to 3 joins at least five pieces.
    const Tiles group = MergeManager::Instance().getAccessNeighbor(7, 3);
    for (const int tile : {4, 5, 6})
        if (!std::ranges::count(group, tile)) return;
    UIGuider::Instance().GuideRectDrag({}, *this, true, "dragItem");
    showGuidedDrag({.from = 7, .to = 3, .first = 3, .last = 7, .done = "merge5"});
    UIGuider::Instance().GuideDialog(GuideDialogId::EquipMerge5, true);
}

void MergeMainController::showGuidedDrag(const GuidedMerge& merge) {
    // From here on `dragBegin` lifts only the piece on `from`, and `dragEnd` accepts only tiles
    // from `first` to `last`, until the merge is made or an error clears this.
    guidedMerge = merge;
    const auto spotOf = [&](int tile) { return GuideSpot(*dragLayer, Vec2(0), tileToLocalPos(tile)); };
    UIGuider::Instance().GetOrCreateArrowGuide().ShowDrag(spotOf(merge.from), spotOf(merge.to), 0.5f, false);
}

void MergeMainController::CheckEndGuideMerge() {
    // Runs at every merge. Emptying the field lifts the limits on dragging and keeps the step from
    // being logged again.
    const auto merge = std::exchange(guidedMerge, std::nullopt);
    if (!merge) return;
    UIGuider::Instance().Hide();
    LogManager::Instance().LogNewbie(merge->done);
}

void MergeMainController::CheckGuideNewEquip() {
    UIGuider& guider = UIGuider::Instance();
    if (guider.inGuide) return;
    // The callbacks run when the player has gone on, and the screen may be closed by then.
    const Ref<MergeMainController> screen = this;
    if (beginsNow(GuideStep::EquipNew)) {
        guider.GuideRect(currentLabel->object(), {.touchToHide = false});
        guider.GuideDialog(GuideDialogId::EquipNew, true, [screen] {
            UIGuider::Instance().Hide();
            if (screen) screen->CheckGuideMerge5();
        });
    } else if (beginsNow(GuideStep::EquipGoBack)) {
        // Reached only on a later call than the step above, so one new weapon never starts both.
        guider.GuideRect(*closeBtnRect, {.pointer = GuidePointer::Hand, .scale = 0.7f}, [screen] {
            UIGuider::Instance().Hide();
            if (screen) screen->Close();
            LogManager::Instance().LogNewbie("exit");
        });
        guider.GuideDialog(GuideDialogId::EquipGoBack, true);
    }
}
