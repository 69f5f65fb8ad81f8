/*
 * Runs the popup that ends a piece's wait early, for gems or for a rewarded video. The popup keeps
 * a copy of the piece that it was opened for, and the time, the price and the video's label are
 * all worked out from that copy. Both ways to pay meet in `speedUp`, which lets one request run at
 * a time and passes a successful answer on to the board as an event. While the answer is
 * outstanding, `waitForAnswer` shows a spinner and then, after ten seconds, a timeout notice.
 */
#include "game/pets/merge/views/merge_speed_up_controller.h"

#include <fmt/format.h>

#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/time_util.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/net/net_error_code.h"
#include "game/store/ad_manager.h"
#include "game/store/shelves/top_ups.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(MergeSpeedUpController);

void MergeSpeedUpController::createAndPopup(int tile) {
    if (const auto piece = MergeManager::Instance().board().pieceOn(tile))
        UIManager::Instance().Open<MergeSpeedUpController>(*piece);
}

void MergeSpeedUpController::Open(const EquipInfo& piece) {
    UIPopupBase::Open();
    equipInfo = piece;
    weaponIcon->setSprite(MergeManager::getWeaponBigIconName(piece.itemId));
    refreshTime();
    every(*this, 1, [this] { refreshTime(); });
    showVideoOffer();
    LogManager::Instance().logEquipSpeedupShow(TimeUtil::getTimeStamp(), piece.itemId);
}

void MergeSpeedUpController::refreshTime() {
    const MergeManager& merge = MergeManager::Instance();
    timeLabel->setText(TimeUtil::getLetterTime(MergeManager::secondsLeft(equipInfo), false));
    gemLabel->setText(std::to_string(merge.gemsToFinish(equipInfo)));
    // Once the wait has sunk to the `Automatic` band or below it, nothing is left to pay for, so
    // the popup closes by itself, even if a request is still running.
    if (merge.bandOf(equipInfo) <= MergeManager::WaitBand::Automatic) delayClose();
}

void MergeSpeedUpController::showVideoOffer() {
    AdManager& ads = AdManager::Instance();
    const bool isReady = ads.isRVReady(AdManager::MERGE_SCENE);
    videoButton->object().setActive(isReady);
    // Without a video the gem button stands alone in the middle; with one it moves left to make
    // room for the second button. Its height stays as the template has it.
    gemButton->setPosition({isReady ? -125 : 0, gemButton->position().y, 0});
    // The label names minutes only if the video leaves some of the wait over. With a cut of 1800
    // seconds and 4000 left it says 30; with 1500 left the video ends the whole wait, so it says
    // free. This is settled once at the opening, not at each tick.
    const int cut = ads.getEquipCDTime();
    videoLabel->setText(
        cut < MergeManager::secondsLeft(equipInfo)
            ? LocaleManager::FillIn(LocaleManager::L("merge_cut_minutes"), {std::to_string(cut / 60)})
            : LocaleManager::L(EnumTextKey::common_free));
}

void MergeSpeedUpController::onClickGem() {
    // Worked out anew at the tap, so that the number compared with the player's gems fits the
    // present wait. Exactly enough gems will do.
    const int32_t price = MergeManager::Instance().gemsToFinish(equipInfo);
    if (KProfileManager::Instance().Gems() < price) offerGems(price);
    else speedUp(MergeManager::Pay::Gems, price);
}

void MergeSpeedUpController::offerGems(int32_t needed) {
    StoreManager& store = StoreManager::Instance();
    const auto products = store.getProducts(ItemType::Gem);
    if (products.empty()) return;
    // Takes the first product in the store's order whose first item is gems and covers the price,
    // or else the last product. With packs of 50, 100 and 300, a price of 120 offers the 300, and
    // so does a price of 500.
    const auto enough = std::ranges::find_if(products, [&](const auto& product) {
        const Item* first = product && !product->items.empty() ? product->items.front().get() : nullptr;
        return first && first->itemType == ItemType::Gem && first->itemCount >= needed;
    });
    // The context has to stand before the offer opens; the offer's callback clears it, so that it
    // doesn't stick to a later order.
    store.cahceOrderContext("order_scene", "merge");
    store.cahceOrderContext("order_param", std::to_string(equipInfo.itemId));
    ReplenishGemController::createAndPopup(enough == products.end() ? products.back() : *enough,
                                           [] { StoreManager::Instance().clearOrderContext(); });
}

void MergeSpeedUpController::onClickVideo() {
    // The popup may have gone while the video played, so the `Ref` is tested before anything is
    // touched.
    const auto onClosed = [popup = Ref(*this)](bool rewarded) {
        if (!popup || popup->IsClosing()) return;
        popup->enableVideoButton(!rewarded);
        if (rewarded) popup->speedUp(MergeManager::Pay::Ad, 0);
    };
    // Off before the video is asked for, so that a second tap can't ask for another. If the video
    // can't be shown, the button comes back.
    enableVideoButton(false);
    if (!AdManager::Instance().showRewardVideo(AdManager::MERGE_SCENE, onClosed)) enableVideoButton(true);
}

void MergeSpeedUpController::enableVideoButton(bool enabled) {
    videoButton->interactable = enabled;
    videoButton->object().getOrAdd<Image>().setSprite(enabled ? "common_button_yellow_middle"
                                                              : "common_button_grey_middle");
}

void MergeSpeedUpController::speedUp(MergeManager::Pay pay, int32_t gems) {
    // The running routine doubles as the mark of a request under way, so a second tap on either
    // button is dropped here.
    if (waiting.isRunning()) return;
    waiting = run(*this, waitForAnswer());
    const bool byAd = pay == MergeManager::Pay::Ad;
    // The board hears of the answer also when the popup has closed itself meanwhile.
    const auto onAnswer = [=, popup = Ref(*this), itemId = equipInfo.itemId](int code, int tile) {
        using Error = NetErrorCode::EquipError;
        // The routine has to be stopped from here, since it loops without an end of its own.
        if (popup) {
            popup->waiting.stop();
            popup->Close();
        }
        if (code == Error::MERGE_CD_GEM_NOT_ENOUGH || code == Error::MERGE_CD_GEM_WRONG)
            NoticeController::Show("", NetErrorCode::getDescription(code));
        // Any error ends here: the board gets no event and nothing is logged.
        if (code != 0) return;
        mergeSpeedUpParam end;
        end.tileIndex = tile;
        EventManager::Instance().TriggerEvent(EventKeys::MergeSpeedEnd, end);
        LogManager::Instance().logEquipSpeedup(TimeUtil::getTimeStamp(), itemId, byAd ? "ad" : "gem", gems);
    };
    // Only the video sends a number of seconds to cut; with gems it is 0.
    MergeManager::Instance().speedUp(equipInfo.guid, pay, byAd ? AdManager::Instance().getEquipCDTime() : 0,
                                     onAnswer);
}

// Each round shows the spinner for ten seconds, takes it away, waits until the player has closed
// the notice and then has the manager process the current request again. Only the answer's
// callback or the end of the popup breaks the loop.
Flow<> MergeSpeedUpController::waitForAnswer() {
    while (true) {
        Hold spinner = UIManager::Instance().ShowWaiting();
        co_await seconds(10);
        spinner.release();
        co_await closed(
            NoticeController::Show("", NetErrorCode::getDescription(NetErrorCode::TimeOut::TIMEOUT)));
        MergeManager::Instance().processCurrentRequest();
    }
}
