/*
 * Presents a weapon, waits for a single tap, asks the server to put it to use and flies its
 * picture to the board. `Open` notes the targets and starts `present`, which allows the tap only
 * at its very end. The tap starts `use`, which stores the server's answer, plays the flight and
 * closes the popup, whether the request succeeded or not.
 */
#include "game/pets/merge/views/merge_use_equip_controller.h"

#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/hud/counters/star_controller.h"
#include "game/net/messages/equipment.h"
#include "game/net/net_error_code.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/pets/merge/merge_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/until_answered.h"

REGISTER_COMPONENT(MergeUseEquipController);

void MergeUseEquipController::Open(int itemId, std::string equipType, int tile, MergeMainController& board) {
    logicCanCloseFlag = false;
    backAlpha = 215;
    UIPopupBase::Open();
    _itemId = itemId;
    _equipType = std::move(equipType);
    _index = tile;
    _controller = board;
    // Read now, while the board is certain to be there; later it is held by a `Ref` that may have
    // become empty.
    starPos = board.starCtrl->starFlyToHolder->worldPosition();
    flyEndPos = board.weaponIcon->object().worldPosition();
    run(*this, present());
}

Flow<> MergeUseEquipController::present() {
    const auto row = MergeManager::getEquipConfigById(_itemId);
    weaponIcon->setSprite(MergeManager::getWeaponBigIconName(_itemId));
    AudioManager::Instance().playEffectSound(AudioNames::ActReward);
    effectLight->setAlpha(0);
    // Not awaited, so the light still brightens while the weapon grows and beyond.
    fadeTo(*effectLight, 1, 1);
    rewardTransform->setScale(0.0f);
    co_await scaleTo(*rewardTransform, 1.5f, 0.5).ease(Ease::InOutSine);

    LevelUp news{.level = row.lv,
                 .stars = row.starsAdd,
                 .starTarget = starPos,
                 .effect = MergeManager::bonusText(_itemId)};
    // The total is fixed here, before the server has been asked, because the profile gets its new
    // stars only in `use`. With 40 stars and a weapon worth 5, the counter on the board shows 45.
    news.onStarsCounted = [this, stars = KProfileManager::Instance().Stars() + row.starsAdd] {
        if (_controller) _controller->starCtrl->setStarNum(stars);
    };
    co_await levelUp->play(LevelUpShow::ofWeapon, news);
    co_await popIn(*tapLabel, 0.2);
    // Taps during the presentation find the flag unset and do nothing.
    clickFlag = true;
}

void MergeUseEquipController::onClickCollect() {
    // Taking the flag away with the test keeps a double tap from sending two requests.
    if (!std::exchange(clickFlag, false)) return;
    run(*this, use());
    // The first use finishes and logs one tutorial step, the second use the other; from the third
    // on both are finished and nothing is logged.
    const bool isFirst = !GuideUtil::IsGuideFinished(GuideStep::EquipCollectNew);
    const GuideStep step = isFirst ? GuideStep::EquipCollectNew : GuideStep::EquipCollectNew2;
    if (GuideUtil::IsGuideFinished(step)) return;
    LogManager::Instance().LogNewbie(isFirst ? "use1" : "use2");
    GuideUtil::SetGuideFinished(step);
}

Flow<> MergeUseEquipController::use() {
    C2SUseEquip use;
    use.itemId = _itemId;
    use.equipType = _equipType;
    use.index = _index;
    const auto answer =
        co_await requestUntilAnswered<S2CUseEquip>(use, {.spinner = Spinner::WhenSlow, .timeout = 20});
    // The stars become the server's total, not a sum made here. Of the errors, a level that is too
    // low closes the popup without a word, while the others wait until the notice has been read.
    if (answer.succeeded()) {
        MergeManager::Instance().updateMaxWeaponId(answer->itemId);
        KProfileManager::Instance().SetStars(answer->stars, false);
        LogManager::Instance().logEquipUse(answer->itemId);
        co_await showRewardAnim();
    } else if (answer->errorCode != NetErrorCode::EquipError::USE_EQUIP_LEVEL_LOW) {
        co_await noticeRead(answer.errorText());
    }
    Close();
}

Flow<> MergeUseEquipController::showRewardAnim() {
    co_await scaleTo(*tapLabel, 1.2f, 0.12);
    co_await scaleTo(*tapLabel, 0.0f, 0.18);
    co_await seconds(0.1);
    AudioManager::Instance().playEffectSound(AudioNames::EquipFly);
    SetTransparent();
    // The fade and the shrinking run beside the flight. Neither lasts longer than its 0.9 seconds,
    // so awaiting the path alone is enough before the popup closes.
    fadeTo(*effectLight, 0, 0.35);
    scaleTo(*rewardTransform, 1.0f, 0.9).ease(Ease::InQuad);
    co_await pathTo(*rewardTransform, {flyEndPos, {3.0f, -3.8f, 0}, {-3.2f, -3.8f, 0}}, 0.9)
        .ease(Ease::InQuad);
}
