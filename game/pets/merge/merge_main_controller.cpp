/*
 * Shows the merge board as a popup and turns touches into calls to `MergeManager`. The manager's
 * board holds the truth, and `weaponDic` mirrors it with one view for each occupied tile, so code
 * that changes the board must also change the map, or call `refreshUI` to rebuild it. Finishing a
 * wait goes out through `equipUpgrade` and comes back as an event; until then `upgradeDic` keeps
 * the guid from being asked for twice. An offer of a better weapon arrives as an event too and is
 * presented by a flow that waits its turn among the popups.
 */
#include "game/pets/merge/merge_main_controller.h"

#include <fmt/format.h>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/platform/input.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/time_util.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
#include "game/hud/counters/star_controller.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/widgets/counting_label.h"
#include "game/net/net_error_code.h"
#include "game/pets/merge/merge_manager.h"
#include "game/pets/merge/views/bubble_item_controller.h"
#include "game/pets/merge/views/merge_explanations.h"
#include "game/pets/merge/views/merge_speed_up_controller.h"
#include "game/pets/merge/views/merge_use_equip_controller.h"
#include "game/pets/merge/views/weapon_item_controller.h"
#include "game/rewards/cells/place_view.h"
#include "game/store/store_controller.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(MergeMainController);

void MergeMainController::createAndPopup(std::function<void()> closeCallback) {
    whenClosed(UIManager::Instance().Open<MergeMainController>(), std::move(closeCallback));
}

void MergeMainController::Open() {
    UIPopupBase::Open();
    EventManager& events = EventManager::Instance();
    // The listeners come before `offerWeaponsOfBoard`, whose search answers through
    // `MergeGetNewEquip`. An offer raised with nobody listening would be lost, and the manager
    // wouldn't repeat it until its list of offered weapons is cleared.
    events.AddListener(EventKeys::ItemChanged, {this, &MergeMainController::onItemChanged});
    events.AddListener(EventKeys::MergeError, {this, &MergeMainController::onMergeError});
    events.AddListener(EventKeys::MergeSpeedEnd, {this, &MergeMainController::onSpeedEnd});
    events.AddListener(EventKeys::MergeUpgradeEnd, {this, &MergeMainController::onUpgradeEnd});
    events.AddListener(EventKeys::MergeGetNewEquip, {this, &MergeMainController::onGetNewEquip});

    Screen::fit(*this, [this] { adaptUI(); });
    createGrid();
    refreshUI();
    every(*this, 1, [this] { updateUpgradeTime(); });
    run(*this, offerWeaponsOfBoard());
    CheckGuideMerge();
    MergeManager::Instance().clearNewTip();

    const KProfileManager& profile = KProfileManager::Instance();
    LogManager::Instance().logEquipMergeShow(TimeUtil::getTimeStamp(),
                                             SceneManager::Instance().getShowSceneName(), profile.IslandId(),
                                             profile.AttackWeapon(), profile.RaidWeapon());
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::merge);
}

void MergeMainController::Close() {
    // Several callbacks can ask for closing. A second pass would pop one more logic scene than
    // `Open` has pushed.
    if (IsClosing()) return;
    StoreManager::Instance().popLogicScene();
    UIPopupBase::Close();
}

// The board has as many rows as the phone has room for; on a tablet all of it is shown smaller.
void MergeMainController::adaptUI() {
    const float height = MergeManager::Instance().board().rows() * tileWidth;
    // Reads the old height of the content, so it must run before the next line sets the new one.
    // With 9 rows the height is 810; if the content was 720 high, the node around it grows by 90.
    // A repeated run finds a difference of 0 and adds nothing.
    CentralNode->setSize(CentralNode->size() + Vec2(0, height - contentNode->size().y));
    contentNode->setSize({contentNode->size().x, height});
    CentralNode->setScale(
        std::min(1.0f, DeviceHelper::Instance().getUIScreenSize().y / CentralNode->size().y));
}

// The centre of a tile, measured from the middle of the board with y pointing up. With 8 rows,
// tile 0 lies at ((0 - 3.5 + 0.5) * 90, (4 - 0 - 0.5) * 90) = (-270, 315), and tile 10, which is
// row 1 and column 3, at (0, 225).
Vec2 MergeMainController::tileToLocalPos(int tile) const {
    const auto [row, col] = WeaponTile::of(tile);
    const Vec2 middle(MergeBoard::MAP_WIDTH / 2.0f, MergeManager::Instance().board().rows() / 2.0f);
    return Vec2(col - middle.x + 0.5f, middle.y - row - 0.5f) * tileWidth;
}

int MergeMainController::getTouchIndex(Vec2 screen) const {
    // Measures from the centre of tile 0 in units of tiles, so rounding gives each tile half a
    // width to every side. A touch 100 to the right and 130 below gives 1.11 and 1.44, so column 1
    // and row 1, which is tile 8.
    const Vec2 fromFirst = (Canvas::screenToLocal(*dragLayer, screen) - tileToLocalPos(0)) / tileWidth;
    const WeaponTile tile{static_cast<int>(std::round(-fromFirst.y)),
                          static_cast<int>(std::round(fromFirst.x))};
    // Row and column are checked before they become an index: column 7 of row 0 would otherwise
    // pass for tile 7, the first of the next row.
    return tile.liesOn(MergeManager::Instance().board()) ? tile.index() : -1;
}

// Gives `nullptr` for an empty tile and for -1 alike, so callers can hand on the result of
// `getTouchIndex` unchecked.
WeaponItemController* MergeMainController::viewOn(int tile) const {
    const auto view = weaponDic.find(tile);
    return view == weaponDic.end() ? nullptr : view->second.get();
}

void MergeMainController::createGrid() {
    const auto createGridImage = [&](std::string_view name, std::string_view sprite, int tile) -> Image& {
        const auto [row, col] = WeaponTile::of(tile);
        Object& node = Object::create(fmt::format("{}_{}_{}", name, row, col), &*backGroundLayer);
        node.setSize(Vec2(tileWidth));
        node.setPosition({tileToLocalPos(tile), 0});
        Image& image = node.add<Image>();
        if (mergeAtlas.get()) image.setSprite(mergeAtlas.get()->sprite(sprite));
        return image;
    };
    for (int tile = 0; tile < MergeManager::Instance().board().tileCount(); ++tile) {
        // Odd and even make a chequered pattern only because a row has an odd number of tiles:
        // tile 7 is light and lies below tile 0, which is dark.
        createGridImage("grid", tile % 2 ? "merge_back_light" : "merge_back_dark", tile);
        // Pushed in the order of the tiles, because the dragging code finds a flash by its tile
        // number.
        flashItems.push_back(createGridImage("flash", "merge_flash", tile));
        flashItems.back()->object().setActive(false);
    }
}

void MergeMainController::refreshUI() {
    // Has to come first: it looks up the previewed views in `weaponDic`, which is cleared below.
    stopMergeAnim(true);
    dragFrom = -1;
    dragLayer->destroyChildren();
    weaponDic.clear();
    upgradeDic.clear();
    for (int tile = 0; tile < MergeManager::Instance().board().tileCount(); ++tile) createWeapon(tile);
    // Needs the new views and the emptied `upgradeDic`. Pieces whose finish was asked for without
    // success are asked for again here.
    updateUpgradeTime();
    createBubbles();

    refreshTab();
    starCtrl->Refresh();
    gemLabel->show(KProfileManager::Instance().Gems());
}

WeaponItemController* MergeMainController::createWeapon(int tile) {
    const auto piece = MergeManager::Instance().board().pieceOn(tile);
    // A piece with `itemId` 0 counts as an empty tile. Callers must expect `nullptr`.
    if (!piece || piece->itemId == 0) return nullptr;
    auto& view = placeView<WeaponItemController>(weaponItemPrefab.get(), *dragLayer);
    view.setPosition(tileToLocalPos(tile));
    view.setEquipInfo(*piece, false);
    weaponDic[tile] = view;
    return &view;
}

void MergeMainController::createBubbles() {
    bubbleNode->destroyChildren();
    bubbleList.clear();
    const auto& stacks = MergeManager::Instance().board().getBubbleDic();
    // Walks the map backwards, so the stack with the highest guid stands first.
    for (auto stack = stacks.rbegin(); stack != stacks.rend(); ++stack) {
        if (stack->second.itemId == 0) continue;
        auto& bubble = placeView<BubbleItemController>(bubbleItemPrefab.get(), *bubbleNode);
        bubble.setBubbleInfo(stack->second);
        bubbleList.push_back(bubble);
    }
    hintNode->setActive(bubbleList.empty());
    // Each bubble gets a slot of 70 and sits in its middle: three bubbles make the row 210 wide
    // and stand at 35, 105 and 175.
    bubbleNode->setSize({bubbleList.size() * bubbleInterval, bubbleNode->size().y});
    for (std::size_t place = 0; place < bubbleList.size(); ++place) {
        bubbleList[place]->object().setPosition({(place + 0.5f) * bubbleInterval, 0, 0});
        bubbleList[place]->driftAnim();
    }
}

// The manager lays the stack out on the board first and says which tiles it filled; the views are
// then made to match, and fly there from the bubble.
void MergeMainController::onClickBubble(BubbleItemController& bubble) {
    MergeManager& merge = MergeManager::Instance();
    const Tiles filled = merge.useBubble(bubble.guid());
    if (filled.empty()) return addMoveTips(LocaleManager::L("merge_no_room"));

    lockTouchesFor(0.5);
    for (const int tile : filled) {
        WeaponItemController* view = createWeapon(tile);
        if (!view) continue;
        // The bubble hangs in another node than the pieces, so the start is set in world
        // coordinates, while the target is local to `dragLayer`.
        view->object().setWorldPosition(bubble.object().worldPosition());
        view->moveToPosition(tileToLocalPos(tile), 0.3);
    }
    const auto& stacks = merge.board().getBubbleDic();
    // The board had room for only a part of the stack. The bubble stays and shows what is left.
    if (const auto left = stacks.find(bubble.guid()); left != stacks.end())
        return bubble.setBubbleInfo(left->second);

    // The bubble leaves the list before it is destroyed, as the loop below moves the ones still
    // listed. If the first of three goes, those at 105 and 175 slide to 35 and 105.
    std::erase(bubbleList, &bubble);
    bubble.object().destroy();
    hintNode->setActive(bubbleList.empty());
    for (std::size_t place = 0; place < bubbleList.size(); ++place)
        moveXTo(bubbleList[place]->object(), (place + 0.5f) * bubbleInterval, 0.5);
}

void MergeMainController::lockTouchesFor(double duration) {
    // The lock is a parameter, so it lives in the coroutine until the wait is over. The lambda
    // must not capture anything: it is a temporary that is gone after this statement, while the
    // coroutine still runs.
    run(*this, [](Hold, double duration) -> Flow<> {
        co_await seconds(duration);
    }(UIManager::Instance().LockTouches(), duration));
}

void MergeMainController::addMoveTips(const std::string& text) {
    Object& tip = tipLabel->object();
    // While a tip is up, further ones are dropped. Otherwise the timer of the first would hide the
    // second too early.
    if (tip.isActive()) return;
    tipLabel->setText(text);
    tip.setActive(true);
    // Back to the start, because the move is relative: without this the tip would begin 100 higher
    // each time.
    tip.setWorldPosition(Vec3(0));
    moveYTo(tip, 100, 1).relative().ease(Ease::OutExpo);
    after(*this, 2, [this] { tipLabel->object().setActive(false); });
}

int MergeMainController::weaponOfTab() const {
    const KProfileManager& profile = KProfileManager::Instance();
    return MergeManager::Instance().weaponTab == MergeManager::Tab::Raid ? profile.RaidWeapon()
                                                                         : profile.AttackWeapon();
}

void MergeMainController::showTab(bool ofShovels) {
    // The choice is kept in the manager, so it outlasts this screen.
    MergeManager::Instance().weaponTab = ofShovels ? MergeManager::Tab::Raid : MergeManager::Tab::Attack;
    refreshTab();
}

void MergeMainController::refreshTab() {
    const int shown = static_cast<int>(MergeManager::Instance().weaponTab), weapon = weaponOfTab();
    // With tab 1 shown, objects 1 and 2 are on, 0 and 3 off.
    for (const int tab : {0, 1}) {
        tabBtns[tab].setActive(tab == shown);
        tabBtns[tab + 2].setActive(tab != shown);
    }
    // `presentWeapon` hides the icon while its offer is open; this brings it back.
    weaponIcon->object().setActive(true);
    weaponIcon->setSprite(MergeManager::getWeaponBigIconName(weapon));
    levelLabel->setText(
        LocaleManager::LFormat(EnumTextKey::equip_level, MergeManager::getEquipConfigById(weapon).lv));
    currentLabel->setText(MergeManager::bonusText(weapon));

    const auto next = MergeManager::getNextEquipConfigById(weapon);
    // An id of 0 means that there is no higher level, so the star and the text of the next one
    // disappear.
    starIcon->setActive(next.id != 0);
    nextLabel->setText(next.id == 0 ? ""
                                    : fmt::format("{} <color=#23FF52>+{}%  +{}</color>",
                                                  LocaleManager::L(EnumTextKey::equip_next_level),
                                                  next.property, next.starsAdd));
}

void MergeMainController::onClickTip() {
    if (!UIManager::Instance().ExistsUI<MergeTipController>())
        UIManager::Instance().Open<MergeTipController>(weaponOfTab(), btnInfoTransform->worldPosition());
}

void MergeMainController::onClickInfo() { UIManager::Instance().Open<MergeInfoController>(); }

void MergeMainController::onClickStore() {
    // Holds a `Ref` instead of `this`, as the screen may be gone by the time the store calls back.
    StoreController::createAndPopup(StoreController::OpenType::EquipChests, [screen = Ref(*this)] {
        if (screen) screen->Close();
    });
}

// Pieces that are nearly done are confirmed without the player.
void MergeMainController::updateUpgradeTime() {
    std::vector<int64_t> due;
    // `insert` succeeds only for a guid that isn't listed yet, so this timer asks once for each
    // piece and not every second. `onUpgradeEnd` or `refreshUI` takes the guid off the list again.
    for (const auto& [tile, view] : weaponDic)
        if (view && view->cdStatus() == MergeManager::WaitBand::Automatic &&
            upgradeDic.insert(view->equipInfo().guid).second)
            due.push_back(view->equipInfo().guid);
    if (!due.empty()) MergeManager::Instance().equipUpgrade(due);
}

void MergeMainController::pointerClick(const Pointer& pointer) {
    const int tile = getTouchIndex(pointer.screen);
    WeaponItemController* piece = viewOn(tile);
    // Counts as a click only if the finger went down and up on the same tile and no drag is under
    // way.
    if (!piece || dragFrom >= 0 || tile != getTouchIndex(pointer.start)) return;
    switch (piece->cdStatus()) {
        // The timer in `updateUpgradeTime` asks for the finish of these, so a click only plays the
        // animation.
        case MergeManager::WaitBand::Automatic: return piece->showHourGlassAnim();
        case MergeManager::WaitBand::Free: return OnClickItemFree(*piece);
        case MergeManager::WaitBand::SpeedUp: return MergeSpeedUpController::createAndPopup(tile);
        case MergeManager::WaitBand::Ready: return;
    }
}

void MergeMainController::OnClickItemFree(WeaponItemController& piece) {
    if (!upgradeDic.insert(piece.equipInfo().guid).second) return;
    MergeManager::Instance().equipUpgrade({piece.equipInfo().guid});
    piece.showHourGlassAnim();
}

void MergeMainController::refreshMapEquipInfo(int tile) {
    const auto piece = MergeManager::Instance().board().pieceOn(tile);
    // The answer may come after the piece has left its tile, so both the board and the view are
    // checked.
    if (!piece || !viewOn(tile)) return;
    viewOn(tile)->setEquipInfo(*piece, true);
    AudioManager::Instance().playSound(AudioNames::EquipFinish);
}

void MergeMainController::onSpeedEnd(const mergeSpeedUpParam& speedUp) {
    refreshMapEquipInfo(speedUp.tileIndex);
}

void MergeMainController::onUpgradeEnd(const mergeUpgradeParam& upgrade) {
    for (const int64_t guid : upgrade.guidList) upgradeDic.erase(guid);
    for (const int tile : upgrade.upgradeTileList) refreshMapEquipInfo(tile);
}

void MergeMainController::onItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType == ItemType::Gem) gemLabel->countTo(KProfileManager::Instance().Gems());
    if (change.ItemType == ItemType::Star) starCtrl->Refresh();
}

void MergeMainController::onMergeError(const mergeErrorParam& error) {
    if (std::exchange(guidedMerge, std::nullopt)) UIGuider::Instance().Hide();
    stopMergeAnim(true);
    // With -1 a drag that is still going on finds no view, so `drag` and `dragEnd` do nothing.
    dragFrom = -1;  // the views no longer show the board
    const auto notice = NoticeController::Show("", NetErrorCode::getDescription(error.errorCode));
    // With a notice the rebuild waits until the player closes it; without one it happens at once.
    if (notice) notice->onClosed.listen(*this, [this] { refreshUI(); });
    else refreshUI();
}

Flow<> MergeMainController::offerWeaponsOfBoard() {
    lockTouchesFor(0.1);
    co_await seconds(0.1);
    Tiles occupied;
    for (const auto& [tile, view] : weaponDic) occupied.push_back(tile);
    // Makes weapons that were offered on an earlier visit eligible again; without it
    // `checkNewEquip` would keep silent about them.
    MergeManager::Instance().clearUseEquipDic();
    MergeManager::Instance().checkNewEquip(occupied);
}

void MergeMainController::onGetNewEquip(const mergeNewEquipParam& offer) {
    if (!IsClosing()) run(*this, presentWeapon(offer.itemId, offer.equipType, offer.index));
}

// The parameters are taken by value, since the flow outlives the event that brought them. `turn`
// is held until the flow ends, so an offer raised by the last line waits for this one to finish.
Flow<> MergeMainController::presentWeapon(int itemId, std::string equipType, int tile) {
    UIManager& ui = UIManager::Instance();
    const Turn turn = co_await nextTurn(*this);
    showTab(MergeManager::isShovel(itemId));
    // Must follow `showTab`, which switches the icon on. It stays hidden until `refreshTab` runs
    // after the popup.
    weaponIcon->object().setActive(false);
    co_await closed(ui.Open<MergeUseEquipController>(itemId, equipType, tile, *this));

    AudioManager::Instance().playSound(AudioNames::EquipChange);
    refreshTab();
    showUpgradeEffect();
    KProfileManager::Instance().AddStars(0);  // every counter shows the new ones
    CheckGuideNewEquip();
    co_await seconds(1);
    MergeManager::Instance().checkNewEquip({});  // the other kind may have improved too
}

void MergeMainController::showUpgradeEffect() {
    if (Object* flash =
            EffectManager::Instance().getEffectObject("Effect/Prefab/upgrade", &weaponIcon->object()))
        flash->destroyAfter(1.2);
}
