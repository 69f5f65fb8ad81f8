/*
 * Draws the picture, reveals newly won pieces, and claims the reward of a full picture. The
 * picture popup runs one flow: reveal, celebrate, wait for the reward popup to close, then read
 * the jigsaw index to learn whether a next picture came. The claim writes the server's answer into
 * the event, and through it the picture popup learns the outcome. A separate tip shows the icons
 * of the events that pay tokens.
 */
#include "game/activities/jigsaw/jigsaw_screens.h"

#include <fmt/format.h>

#include "game/activities/activity_manager.h"
#include "game/activities/activity_request.h"
#include "game/activities/activity_screens.h"
#include "game/activities/jigsaw/jigsaw_activity.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/flow/popup_order.h"
#include "game/hud/effects/burst.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/collection.h"
#include "game/rewards/cells/reward_item_controller.h"

REGISTER_COMPONENT(PieceIntroduceHelper);
REGISTER_COMPONENT(PieceRewardPopHelper);
REGISTER_COMPONENT(PieceRewardPopController);
REGISTER_COMPONENT(PieceDesHelper);

// The picture

void PieceIntroduceController::Open(const JigsawActivity& jigsaw, int openType) {
    UIPopupBase::Open();
    activity = jigsaw;
    view = object().getOrAdd<PieceIntroduceHelper>();
    view->closeEvent.listen(*this, [this] { Close(); });
    view->infoEvent.listen(*this, [this] {
        if (activity)
            openActivityScreen<PieceDesController>(activity->getViewPath("DesPopup"),
                                                   view->infoNode->worldPosition(), *activity.get());
    });
    if (view->timeLabel) showEndsIn(*view->timeLabel, jigsaw);
    LogManager::Instance().logActivityShow(jigsaw.getActivityName());
    // Every open type other than ShowPicture plays the reveal before the check for a full picture.
    run(*this, present(openType != JigsawActivity::ShowPicture));
}

// Tokens that were left over may fill the next picture at once.
Flow<> PieceIntroduceController::present(bool revealsNewPieces) {
    refreshReward();
    if (revealsNewPieces) co_await revealNewPieces();
    // One pass handles one full picture. Its index is noted before the claim; if it is still the
    // same once the reward popup has closed, no next picture came and the loop ends, instead of
    // celebrating the same one again. The event is tested after each wait because it may have
    // gone.
    while (activity && activity->isComplete() && !IsClosing()) {
        const int picture = activity->getJigsawIndex();
        co_await celebrate();
        if (!activity) co_return;
        co_await closed(openActivityScreen<PieceRewardPopController>(activity->getViewPath("RewardPopup"),
                                                                     *activity.get()));
        if (!activity || activity->getJigsawIndex() == picture) co_return;
        // With a jigsaw count of 3, the indexes 0 to 2 go on and 3 ends the event. When time is up
        // it ends too, unless the next picture is already full and can still be claimed. Nothing
        // is redrawn on this path, so the last picture stays in view.
        if (activity->getJigsawIndex() >= activity->getJigsawCount() ||
            (activity->getLeftTime() <= 0 && !activity->isComplete()))
            co_return showAllDone();
        // The redraw has to come before the reveal: it shows all owned pieces in their final
        // state, and the reveal then sets the new ones back.
        refreshReward();
        co_await revealNewPieces();
    }
}

// An index outside the prefab's list gives null, which the callers skip.
Image* PieceIntroduceController::pieceAt(int index) const {
    return index >= 0 && index < std::ssize(view->pieceList) ? &view->pieceList[index] : nullptr;
}

void PieceIntroduceController::refreshReward() {
    view->rewardNode->destroyChildren();
    for (const Shared<Item>& item : activity->getRewardItems())
        RewardItemController::createRewardItem(*view->rewardNode, item);
    // If the atlas has no picture of this index, the sprite shown so far stays.
    if (const auto picture =
            activity->getSpriteByName(fmt::format("puzzle_picture{}", activity->getJigsawIndex())))
        view->picture->setSprite(picture);

    // Running fades are stopped first, or they would overwrite the alpha set here. All images
    // start as not owned, then the owned ones are switched.
    for (const Ref<Image>& piece : view->pieceList) {
        killTweens(piece->object());
        piece->setAlpha(view->ownedShow ? 0 : 1);
    }
    for (const int owned : activity->getPieces())
        if (Image* piece = pieceAt(owned)) piece->setAlpha(view->ownedShow ? 1 : 0);
}

void PieceIntroduceController::showAllDone() {
    view->rewardNode->setActive(false);
    view->taskLabel->setActive(false);
    view->doneNode->setActive(true);
    if (view->timeLabel) view->timeLabel->object().parent()->setActive(false);  // with its ribbon
}

// Works on a copy of the list, since the event may change or go during the waits.
Flow<> PieceIntroduceController::revealNewPieces() {
    const std::vector<int> pieces = activity->getNewPieces();
    const float owned = view->ownedShow ? 1 : 0;
    // The new pieces were already drawn as owned, so they go back to the opposite look first. With
    // ownedShow they start at 0 and fade to 1; covers start at 1 and fade to 0.
    for (const int index : pieces)
        if (Image* piece = pieceAt(index)) piece->setAlpha(1 - owned);
    co_await seconds(0.5);
    for (const int index : pieces) {
        Image* piece = pieceAt(index);
        if (!piece) continue;
        playBurst("daily_bonus_boom", piece->object(), piece->object().worldPosition(), view->effectScale);
        AudioManager::Instance().playEffectSound("battlepass_levelup");
        fadeTo(*piece, owned, 1);
        // Shorter than the fade of one second, so the pieces overlap: the third starts 0.3 seconds
        // after the first.
        co_await seconds(0.15);
    }
    if (activity) activity->clearNewPieces();
}

// The touch lock is a local of the flow, so it is held through the whole wait and released when
// the flow ends.
Flow<> PieceIntroduceController::celebrate() {
    const Hold lock = UIManager::Instance().LockTouches();
    if (Object* fireworks = EffectManager::Instance().getEffectObject("Effect/Prefab/lihua", &object()))
        fireworks->destroyAfter(3);
    if (const Ref<SoundClip> fanfare = view->completeAudio) AudioManager::Instance().playEffectSound(fanfare);
    co_await seconds(2.5);
}

// Its reward

void PieceRewardPopController::Open(const JigsawActivity& jigsaw) {
    backAlpha = 225;
    activity = jigsaw;
    activityName = jigsaw.getActivityName();
    RewardGridPopup::Open(jigsaw.getRewardItems(), {}, activityName);
    object().getOrAdd<PieceRewardPopHelper>().clickEvent.listen(*this, [this] { onClickCollect(); });
}

// Takes the event and its name by value, so the flow reads nothing from the popup while it waits
// for the server.
Flow<Claim> PieceRewardPopController::cliamReward(ActivityRef<JigsawActivity> jigsaw, std::string name) {
    C2SClaimJigsawReward ask;
    ask.activityId = jigsaw.id();
    const auto answer = co_await requestForActivity<S2CClaimJigsawReward>(ask, name, "claim jigsaw reward");
    if (answer.succeeded() && jigsaw && answer->activityData) {
        // Emptying the record first keeps the old full picture out of the comparison in
        // updateActivityData. Otherwise pieces 0 and 3 of the next picture would be found among
        // the old ones and not be revealed.
        jigsaw->updateActivityData(nullptr);  // all pieces of the next picture are new
        ActivityManager::Instance().updateOneActivity(answer->activityData, true);
        if (!answer->activityConfig.empty()) jigsaw->updateActivityConfig(answer->activityConfig);
    }
    co_return Claim::of(answer);
}

// The tip

void PieceDesController::Open(Vec3 position, const JigsawActivity& jigsaw) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    standAt(position);
    Object& row = *object().getOrAdd<PieceDesHelper>().activityNode;
    if (jigsaw.getOutputActivityId().size() > 1) row.setScale(0.6f);
    for (const int id : jigsaw.getOutputActivityId()) {
        const ActivityBase* event = ActivityManager::Instance().getActivity(id);
        // An event that is not there, or has no entrance sprite, adds no icon to the row.
        const Ref<Sprite> icon = event ? event->getEntranceSprite() : nullptr;
        if (!icon) continue;
        Image& image = Object::create("activityIcon", &row).add<Image>();
        image.setSprite(icon);
        image.setNativeSize();
    }
}
