// A piece under the finger: the preview of its merge, and what its drop does.
#include "engine/drawing/camera.h"
#include "engine/platform/input.h"
#include "game/content/audio_manager.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/pets/merge/merge_manager.h"
#include "game/pets/merge/views/weapon_item_controller.h"
#include "game/ui/locale/locale_manager.h"

// One round takes 0.2 + 0.4 + 0.2 + 0.4 = 1.2 seconds and ends at the alpha of 0.5 where it began,
// so the loop has no jump. It runs until `stopMergeAnim` kills it.
static void showFlash(Image& flash, bool highLight) {
    flash.object().setActive(true);
    flash.setAlpha(0.5f);
    Sequence(flash.object())
        .wait(0.2)
        .append(fadeTo(flash, highLight ? 1.0f : 0.8f, 0.4))
        .wait(0.2)
        .append(fadeTo(flash, 0.5f, 0.4))
        .asTween()
        .loop();
}

void MergeMainController::dragBegin(const Pointer& pointer) {
    // Takes the point where the finger went down, because it may have left that tile before the
    // drag is recognized.
    const int tile = getTouchIndex(pointer.start);
    if (!viewOn(tile) || (guidedMerge && tile != guidedMerge->from)) return;
    dragFrom = tile;
    viewOn(tile)->lift();
    AudioManager::Instance().playSound(AudioNames::EquipUp);
}

void MergeMainController::drag(const Pointer& pointer) {
    WeaponItemController* dragged = viewOn(dragFrom);
    if (!dragged) return;
    dragged->object().setPosition({Canvas::screenToLocal(*dragLayer, pointer.screen), 0});
    showMergeAnim(getTouchIndex(pointer.screen));
}

void MergeMainController::showMergeAnim(int target) {
    // `drag` calls this with each movement; the preview is rebuilt only when the finger reaches
    // another tile.
    if (target == mergeAnimIndex) return;
    stopMergeAnim(false);
    // Set after `stopMergeAnim`, which resets it to -1.
    mergeAnimIndex = target;
    const Tiles group = MergeManager::Instance().getAccessNeighbor(dragFrom, target);
    if (group.size() < 3) return;
    for (const int tile : group) {
        // The dragged piece is left out, as it follows the finger.
        if (tile == dragFrom || !viewOn(tile)) continue;
        viewOn(tile)->showCanMergeAnim(tileToLocalPos(target));
        showFlash(*flashItems[tile], tile == target);
        previewed.push_back(tile);
    }
}

void MergeMainController::stopMergeAnim(bool force) {
    mergeAnimIndex = -1;
    for (const int tile : std::exchange(previewed, {})) {
        if (viewOn(tile)) viewOn(tile)->stopCanMergeAnim(force);
        killTweens(flashItems[tile]->object());
        flashItems[tile]->object().setActive(false);
    }
}

void MergeMainController::dragEnd(const Pointer& pointer) {
    stopMergeAnim(true);
    const int from = std::exchange(dragFrom, -1);
    WeaponItemController* dragged = viewOn(from);
    if (!dragged) return;
    dragged->putDown();

    int to = getTouchIndex(pointer.screen);
    // During the tutorial a drop elsewhere is treated like one beside the board.
    if (guidedMerge && (to < guidedMerge->first || to > guidedMerge->last)) to = -1;
    const Tiles group = MergeManager::Instance().getAccessNeighbor(from, to);
    if (group.size() >= 3) {
        CheckEndGuideMerge();
        mergeWeapons(group);
        AudioManager::Instance().playSound(AudioNames::EquipMerge);
        return;
    }
    if (!moveWeapon(from, to)) dragged->setPosition(tileToLocalPos(from));
    else if (group.size() == 2) addMoveTips(LocaleManager::L("merge_needs_three"));
    AudioManager::Instance().playSound(AudioNames::EquipDown);
}

// Brings the views in line with a move that the manager has already made. Both are looked up
// before the map changes, and `from` is erased before the displaced view is entered, since that
// one may land there: for a move from 3 to 4 with 3 as the answer, the dragged view ends under 4
// and the other under 3.
bool MergeMainController::moveWeapon(int from, int to) {
    const auto aside = MergeManager::Instance().swapMapData(from, to);
    if (!aside) return false;
    WeaponItemController *dragged = viewOn(from), *displaced = viewOn(to);
    weaponDic.erase(from);
    weaponDic[to] = dragged;
    dragged->setPosition(tileToLocalPos(to));
    if (displaced) {
        weaponDic[*aside] = displaced;
        displaced->moveToPosition(tileToLocalPos(*aside), 0.3);
    }
    return true;
}

void MergeMainController::mergeWeapons(const Tiles& group) {
    // Read now, because the loop below takes the views out of `weaponDic`.
    const int64_t mergedGuid = viewOn(group[1])->equipInfo().guid;
    for (const int tile : group) {
        if (viewOn(tile)) viewOn(tile)->vanishInto(tileToLocalPos(group.front()));
        weaponDic.erase(tile);
    }
    // All tiles of the group have lost their views by now, so each piece that the manager reports
    // gets a fresh one.
    for (const int tile : MergeManager::Instance().mergeWeapon(group))
        if (WeaponItemController* view = createWeapon(tile))
            view->showAppearAnim(view->equipInfo().guid != mergedGuid);
    // Keeps touches away from the pieces while they merge.
    lockTouchesFor(WeaponItemController::mergeSeconds);
}
