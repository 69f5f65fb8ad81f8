/*
 * Reads an extra percentage from the config and gives it out in two ways: the introduction prints
 * it in its texts, and a static method returns it to callers that hold no event. The
 * introduction's button leads on to the card packs.
 */
#include "game/activities/boosts/card_set_boost_activity.h"

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/data/records/activity_type.h"
#include "game/ui/locale/locale_manager.h"

static const ActivityClass<CardSetBoostActivity> cardSetBoostClass{ActivityType::CARD_SET_BOOST};

class CardSetBoostIntroduceController
    : public Introduction<CardSetBoostActivity, CardSetBoostIntroduceHelper> {
    void refreshUI(View& view, const CardSetBoostActivity& boost) override;
    void onClick() override;
};

void CardSetBoostIntroduceController::refreshUI(View& view, const CardSetBoostActivity& boost) {
    view.valueLabel->setText(LocaleManager::LFormat(EnumTextKey::set_boost_icon, boost.getExtraPercent()));
    view.tipLabel->setText(LocaleManager::LFormat(EnumTextKey::set_boost_desc, boost.getExtraPercent()));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::set_boost_button));
}

void CardSetBoostIntroduceController::onClick() {
    CardPackPopupController::createAndPopup();
    Close();
}

// With no open event the result is 0, so a caller can add it to its own percentage without asking
// first whether a boost runs.
int CardSetBoostActivity::getCardSetBoostPercent() {
    const auto* boost = ActivityManager::getOpen<CardSetBoostActivity>(ActivityType::CARD_SET_BOOST);
    return boost ? boost->extraPercent : 0;
}

void CardSetBoostActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    // Kept as whole percent, just as the config gives it; until this has run, the event reports 0.
    extraPercent = as<int>(member(config, "extraPercent"));
}

void CardSetBoostActivity::onEntranceClicked() { introduce<CardSetBoostIntroduceController>(*this); }
