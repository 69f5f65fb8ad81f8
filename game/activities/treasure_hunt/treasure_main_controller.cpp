/*
 * Runs the screen: entering and leaving through the doors, filling the room from the activity, the
 * strip of levels and the first-visit guide. Open fills the room before enter runs, since the jars
 * must exist to drop in. refreshUI copies the level and the level count into the controller, and
 * the strip is drawn from those copies, so it keeps showing the old level while the activity has
 * already moved on.
 */
#include "game/activities/treasure_hunt/treasure_main_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/treasure_hunt/treasure_jar_item.h"
#include "game/activities/treasure_hunt/treasure_popups.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/effect_manager.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"

Tween treasurePopIn(Object& node) {
    node.setScale(0.0f);
    return Sequence(node)
        .append(scaleTo(node, 1.1f, 0.35))
        .append(scaleTo(node, 0.95f, 0.1))
        .append(scaleTo(node, 1, 0.1));
}

// In and out

Ref<UIBase> TreasureMainController::createAndPopup(const TreasureHuntActivity& activity) {
    return openActivityScreen<TreasureMainController>(activity.getViewPath("MainUI"), activity);
}

void TreasureMainController::Open(const TreasureHuntActivity& activity) {
    backAlpha = 0;
    UIPopupBase::Open();
    _activity = activity;
    view = object().getOrAdd<TreasureMainHelper>();
    view->closeEvent.listen(*this, [this] { Close(); });
    // Nothing opens below the hand and the tip that ask for a jar.
    view->boxEvent.listen(*this, [this] {
        if (!_guideFlag) onClickBox();
    });
    view->infoEvent.listen(*this, [this] {
        if (_activity && !_guideFlag) TreasureIntroduceController::createAndPopup(*_activity.get());
    });
    EventManager::Instance().AddListener(EventKeys::ItemChanged,
                                         {this, &TreasureMainController::onItemChanged});
    EffectManager::Instance().tokenCustomNode = *view->hammerNode;

    if (const Ref<SoundClip> music = ActivityAudio::find(view->audioList, "treasure_bgm"))
        AudioManager::Instance().playMusic(music, true, false);
    refreshUI();
    run(*this, enter());
    LogManager::Instance().logTreasureHuntEnter(activity.getActivityId());
}

// The root is transparent until the doors have met, so the room is first seen when they open. The
// jars start to drop only afterwards.
Flow<> TreasureMainController::enter() {
    view->rootNode->setAlpha(0);
    co_await changeSceneAnim([this] { view->rootNode->setAlpha(1); });
    jarShowAnim();
    if (GuideUtil::IsGuideFinished(GuideStep::TreasureHuntStart)) co_return;
    // Keeps the player from tapping a jar in the half second before the guide; let go before the
    // guide opens, as that waits for taps.
    Hold lock = UIManager::Instance().LockTouches();
    co_await seconds(0.5);
    lock.release();
    openInTurn(*this, [this] { checkGuide(); });
}

void TreasureMainController::Close() {
    // A running hunt refuses the close, and the test stops there, so leaving stays false and a
    // later try still works. After that, leaving lets only the first call through.
    if (_netFlag || std::exchange(leaving, true)) return;
    if (std::exchange(_guideFlag, false)) UIGuider::Instance().Hide();
    run(*this, leave());
    EventManager::Instance().TriggerEvent(EventKeys::OnExitTreasureHunt);
}

Flow<> TreasureMainController::leave() {
    co_await changeSceneAnim([this] {
        view->rootNode->object().setActive(false);
        AudioManager::Instance().playMusic("bgm_island");
    });
    if (_activity && _activity->hasPendingReward()) {
        FakeHide(true);  // a voyage in the bag is sailed before this closes, and must get the touches
        const Later<bool> claimed;
        _activity->claimPendingRewards([claimed] { claimed.set(true); });
        co_await claimed;
        CheckManager::Instance().battlePassShowValueChanged();
    }
    // The base is called by name: Close() would return at once here, since leaving is already set.
    UIPopupBase::Close();
}

void TreasureMainController::playSound(std::string_view name) const {
    if (const Ref<SoundClip> sound = ActivityAudio::find(view->audioList, name))
        AudioManager::Instance().playEffectSound(sound);
}

Vec3 TreasureMainController::landingOf(ItemType type) const {
    return (type == ItemType::Treasure_Token ? view->hammerNode : view->bagNode)->worldPosition();
}

// The room

void TreasureMainController::refreshUI() {
    // Everything is torn down first, as this runs again for the next level.
    view->rewardNode->destroyChildren();
    for (const Ref<Object>& slot : view->jarList) slot->destroyChildren();
    _jarItems.clear();
    if (!_activity) return;

    for (const Shared<Item>& item : _activity->getCurRewards())
        RewardItemController::createRewardItem(*view->rewardNode, item);
    const Ref<Template> prefab = view->jarPrefab;
    for (const auto& [index, look] : _activity->getCurJarInfo()) {
        if (!prefab || index >= std::ssize(view->jarList)) break;
        // The sign only tells broken from whole: -3 gives treasure_hunt_jar3 as well, with
        // isBroken true.
        const Ref<Sprite> picture =
            _activity->getSpriteByName(fmt::format("treasure_hunt_jar{}", std::abs(look)));
        _jarItems[index] =
            TreasureJarItem::createJar(*prefab, view->jarList[index], index, picture, look < 0, *this);
    }

    // The more jars, the further back the player stands.
    constexpr float scales[] = {1.3f, 1.2f, 1.1f, 1.05f, 1};
    // One step for each five jars: 1 to 5 give 1.3, 12 give 11 / 5 = 2 and so 1.1, and 21 or more
    // stay at 1. The background is divided by 1.3, so its scale is 1 in the smallest rooms.
    const float scale = scales[std::clamp((_activity->getRewardCount() - 1) / 5, 0, 4)];
    view->contentNode->setScale(scale);
    view->bgNode->setScale(scale / scales[0]);
    _levelIndex = _activity->getTreasureLevel();
    _levelCount = _activity->getLevelCount();
    refreshLabel();
    refreshLevel();
}

void TreasureMainController::refreshLabel() {
    if (!_activity) return;
    _hammerCount = _activity->getTokenCount();
    view->hammerLabel->setText(std::to_string(_hammerCount));
    view->countLabel->setText(std::to_string(_activity->getPendingRewards().size()));
}

// A window that starts one level back, plus the last level: of 10 levels, level 3 gives 2, 3, 4,
// 5, 9 and level 0 gives 0, 1, 2, 3, 9. From level 6 on, the five stay at 5 to 9. With fewer than
// five levels the first ones go below 0, as -2, -1, 0, 1, 2 for three; refreshLevel hides those.
std::array<int, 5> TreasureMainController::levelsShown(int level, int levelCount) {
    const int first = level < levelCount - 4 ? std::max(level - 1, 0) : levelCount - 5;
    return {first, first + 1, first + 2, first + 3, levelCount - 1};
}

// Null when the strip doesn't show that level. Which set of markers is used depends on the strip
// that is active, so refreshLevel must have switched them first.
TreasureLevelItem* TreasureMainController::markerOf(int level) const {
    const auto levels = levelsShown(_levelIndex, _levelCount);
    const auto found = std::ranges::find(levels, level);
    const auto& markers = view->levelNode1->isActive() ? view->level1Items : view->level2Items;
    return found == levels.end() ? nullptr : &markers[found - levels.begin()];
}

void TreasureMainController::refreshLevel() {
    // Of 10 levels, 0 to 5 use the first strip and 6 to 9 the second. This comes before the loop,
    // because markerOf asks which one is active.
    view->levelNode1->setActive(_levelIndex < _levelCount - 4);
    view->levelNode2->setActive(!view->levelNode1->isActive());
    for (const int level : levelsShown(_levelIndex, _levelCount)) {
        TreasureLevelItem& marker = *markerOf(level);
        marker.object().setActive(level >= 0);
        marker.levelLabel->setText(std::to_string(level + 1));
        marker.curImage->setActive(level == _levelIndex);
        marker.passNode->setActive(level < _levelIndex);
    }
}

double TreasureMainController::jarShowAnim() {
    for (const auto& [index, jar] : _jarItems) jar->appearAnim();
    // The last jar waits about 0.016 s for each jar before it and then moves for 0.5 s, so 20 jars
    // give 0.92 s with a little to spare.
    return static_cast<double>(_jarItems.size()) * 0.016 + 0.6;
}

void TreasureMainController::onItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType == ItemType::Treasure_Token) refreshLabel();
}

void TreasureMainController::onClickBox() const {
    if (_activity) TreasureTipController::createAndPopup(*_activity.get(), view->boxNode->worldPosition());
}

// The first visit

static void tellInTomb(EnumTextKey text, const GuideSpot& spot, float above, bool transparent,
                       UIGuider::Callback onTap) {
    UIGuider::Instance().GuideWithTip(spot,
                                      {.text = LocaleManager::L(text), .above = above, .touchAny = true},
                                      {.transparentMask = transparent}, std::move(onTap), GuideHole::Rect);
}

// The step counts as finished from the first tap, so leaving later doesn't bring the guide back.
// self is tested because the screen may be gone before that tap.
void TreasureMainController::checkGuide() {
    tellInTomb(EnumTextKey::treasurehunt_guide1, {}, -3, true, [self = Ref<TreasureMainController>(this)] {
        GuideUtil::SetGuideFinished(GuideStep::TreasureHuntStart);
        if (self) self->guideClick();
    });
}

void TreasureMainController::guideClick() {
    // Blocks the box and the info button until refreshJar or Close clears it.
    _guideFlag = true;
    Object& jar = _jarItems.contains(2) ? _jarItems[2]->button() : *view->contentNode;
    UIGuider::Instance().GuideWithTip(
        {jar, Vec2(150)},
        {.text = LocaleManager::L(EnumTextKey::treasurehunt_guide2), .above = -3 - jar.worldPosition().y},
        {.pointer = GuidePointer::Hand, .offset = {0, -10}, .scale = 0.7f}, {}, GuideHole::NoMask);
}

void TreasureMainController::guideBigReward() {
    tellInTomb(EnumTextKey::treasurehunt_guide3, {*view->rewardNode, {600, 240}, {0, 10}}, -2.4f, false,
               [self = Ref<TreasureMainController>(this)] {
                   if (self) self->guideGrandPrize();
               });
}

void TreasureMainController::guideGrandPrize() {
    // Opens the box's tip as a tap on the box would; the player's next tap takes away both tip and
    // guide.
    onClickBox();
    tellInTomb(EnumTextKey::treasurehunt_guide4, *view->boxNode, -3.8f, true, [] {
        UIManager::Instance().CloseUI<TreasureTipController>();
        UIGuider::Instance().Hide();
    });
}
