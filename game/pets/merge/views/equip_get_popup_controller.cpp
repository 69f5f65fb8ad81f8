/*
 * Plays the opening of an equipment chest as one coroutine. Open stores the chest and starts play,
 * which brings the chest in, waits for a tap, lets the pieces fly out into a grid, waits for a
 * second tap and sends them to an entrance before closing. FlyItems fills _items and
 * FlyItemsToEntrance empties the screen of them, so their order is fixed. The first time, play
 * also logs each step and ends with a guide to the entrance.
 */
#include "game/pets/merge/views/equip_get_popup_controller.h"

#include "engine/drawing/camera.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/counters/equip_entrance_controller.h"
#include "game/hud/top_ui_controller.h"
#include "game/pets/merge/equip_chest_controller.h"
#include "game/pets/merge/equip_get_item.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(EquipGetPopupController);

namespace {

constexpr int piecesInRow = 4;

// The most pieces shown for each chest: three, two or one full rows of piecesInRow.
int placesOf(ItemType chest) {
    return chest == ItemType::EquipMagicalChest ? 12 : chest == ItemType::EquipGoldenChest ? 8 : 4;
}

// Null when there is no bar or its entrance is hidden. The guide asks again at each step, since
// either can change while a dialog is open.
EquipEntranceController* shownEntrance() {
    const TopUIController* bar = TopUIController::Current();
    return bar && bar->equipEntrance->object().isShown() ? bar->equipEntrance.get() : nullptr;
}

void guideToEntrance() {
    UIGuider::Instance().GuideDialog(GuideDialogId::EquipGetChest, false, [] {
        UIGuider& guider = UIGuider::Instance();
        guider.Hide();
        if (!shownEntrance()) return;
        guider.GuideDialog(GuideDialogId::EquipEntry, true);
        guider.GuideCircle(shownEntrance()->object(), {.pointer = GuidePointer::Hand}, [] {
            UIGuider::Instance().Hide();
            if (shownEntrance()) shownEntrance()->onClick();
            LogManager::Instance().LogNewbie("equip_entry");
        });
    });
}

}  // namespace

void EquipGetPopupController::Open(Shared<Item> chest, Vec3 chestFromWorldPos) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    _chestData = std::move(chest);
    run(*this, play(chestFromWorldPos));
}

Flow<> EquipGetPopupController::play(Vec3 chestFromWorldPos) {
    // Read once at the start, because the step is marked as finished midway and the later steps
    // still need the old answer.
    const bool isFirst = !GuideUtil::IsGuideFinished(GuideStep::EquipEntry);
    const auto logStep = [&](std::string_view step) {
        if (isFirst) LogManager::Instance().LogNewbie(step);
    };
    _chestCtrl = UIManager::Instance().Open<EquipChestController>(*_chestData);
    if (!_chestCtrl) co_return delayClose();
    Object& chest = _chestCtrl->object();
    chest.setParent(&*chestHolder);
    if (const Canvas* canvas = object().inParents<Canvas>())
        chest.setWorldPosition(UIUtil::WorldToUISpace(*canvas, chestFromWorldPos));
    AudioManager::Instance().playEffectSound(AudioNames::CardChestAppear);
    logStep("golden_chest");
    co_await moveTo(chest, Vec3(0), 0.3);

    co_await tapped(*tapToOpenText);
    logStep("open");
    fadeTo(*bg, 1, 0.3);
    // The callback holds a copy that shares its state with this one, so setting it there wakes the
    // wait below.
    const Later<bool> opened;
    _chestCtrl->DropAndOpen(dropTo->worldPosition(), [opened] { opened.set(true); });
    co_await opened;
    co_await FlyItems();

    co_await tapped(*tapToCollectText);
    // Keeps taps out while the pieces fly; it is released before the guide, which needs them.
    Hold lock = UIManager::Instance().LockTouches();
    _chestCtrl->Close();
    logStep("collect");
    if (isFirst) GuideUtil::SetGuideFinished(GuideStep::EquipEntry);
    // The bar is refreshed before the flight, as FlyItemsToEntrance asks whether its entrance is
    // shown.
    if (isFirst && TopUIController::Current()) TopUIController::Current()->Refresh();
    co_await FlyItemsToEntrance();

    lock.release();
    if (const auto bar = TopUIController::Current(); bar && isFirst) openInTurn(*bar, guideToEntrance);
    Close();
}

Flow<> EquipGetPopupController::tapped(Object& prompt) {
    prompt.setActive(true);
    // A fresh Later forgets taps made before the prompt appeared; otherwise an early tap would
    // skip it.
    nextTap = {};
    co_await nextTap;
    prompt.setActive(false);
}

Flow<> EquipGetPopupController::FlyItems() {
    constexpr float cell = 146;
    const int count = std::min<int>(_chestData->items.size(), placesOf(_chestData->itemType));
    const int rows = (count + piecesInRow - 1) / piecesInRow;
    co_await seconds(0.3);
    for (int i = 0; i < count; ++i) {
        // An empty entry is skipped but keeps its place in the grid.
        if (!_chestData->items[i]) continue;
        Object& piece = EquipGetItem::create(*itemHolders, *_chestData->items[i]).object();
        piece.setWorldPosition(_chestCtrl->equipBornHolder->worldPosition());
        piece.setScale(0.0f);
        scaleTo(piece, 1.0f, 0.3).ease(Ease::OutCubic);
        // Centres the grid on itemHolders. Six pieces make two rows: piece 0 goes to (-219, 73)
        // and piece 5 to (-73, -73), so a short last row fills from the left.
        const Vec2 place(i % piecesInRow - (piecesInRow - 1) / 2.0f, (rows - 1) / 2.0f - i / piecesInRow);
        moveTo(piece, {place * cell, 0}, 0.5).ease(Ease::Linear);
        AudioManager::Instance().playEffectSound(AudioNames::CardFly);
        _items.push_back(piece);
        co_await seconds(0.15);
    }
    co_await seconds(0.5);
}

// On the first island into the bar's own entrance, which the player has yet to get to know.
Flow<> EquipGetPopupController::FlyItemsToEntrance() {
    fadeTo(*bg, 0, 0.3);
    SetTransparent();
    if (_items.empty()) co_return;
    const bool toBar = KProfileManager::Instance().IslandId() == 1 && shownEntrance();
    Object& entrance = toBar ? shownEntrance()->object() : *equipIcon;
    // Taken before equipIcon is moved aside, so the pieces head for where it comes to rest.
    const Vec3 target = entrance.worldPosition();
    const float home = equipIcon->position().x, away = home - 120;
    equipIcon->setActive(!toBar);
    equipIcon->setPosition({away, equipIcon->position().y, 0});
    moveXTo(*equipIcon, home, 0.4);

    const int count = static_cast<int>(_items.size());
    for (int i = 0; i < count; ++i) {
        const Ref<Object> piece = _items[i];
        // Lower rows leave first: of eight pieces the upper four wait 0.1 seconds and the lower
        // four none. The division drops a partial row, so six pieces all leave together.
        const double delay = std::max(count / piecesInRow - i / piecesInRow - 1, 0) * 0.1;
        scaleTo(*piece, 0.6f, 0.5).delay(delay);
        worldMoveTo(*piece, target, 0.5).delay(delay).ease(Ease::InOutSine).onDone([piece] {
            piece->setActive(false);
        });
    }
    co_await seconds(0.5);
    // A Ref, because the entrance may be gone by the time the first scaling ends.
    const Ref<Object> catcher = entrance;
    co_await scaleTo(entrance, 1.15f, 0.25);
    if (catcher) co_await scaleTo(*catcher, 1.0f, 0.15);
    co_await seconds(0.4);
    co_await moveXTo(*equipIcon, away, 0.3);
}
