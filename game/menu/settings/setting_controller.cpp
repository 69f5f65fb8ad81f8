/*
 * Fills the settings popup from the managers that own each value and passes its clicks on to them.
 * It keeps no sound or music state: a click changes the audio manager first, and the switch is
 * then drawn from what the manager reports. Opening runs the base class, logs the view, then fills
 * the widgets.
 */
#include "game/menu/settings/setting_controller.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/platform/clipboard.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/constants.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/menu/settings/account_controller.h"
#include "game/menu/settings/locale_popup_controller.h"
#include "game/social/facebook_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/tips.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

REGISTER_COMPONENT(SettingController);

void SettingController::Open() {
    UIPopupBase::Open();
    LogManager::Instance().logLikeShow("setting");
    refresh();
}

void SettingController::refresh() {
    AudioManager& audio = AudioManager::Instance();
    logInfo("isSoundOn == {}", audio.getSoundSwitch());
    soundSwitch->show(audio.getSoundSwitch());
    musicSwitch->show(audio.getMusicSwitch());
    // No stored value stands behind these two, so each opening puts them back to on, whatever was
    // clicked before.
    generalSwitch->show(true);
    RASwitch->show(true);
    idLabel->setText(KProfileManager::Instance().UserId());
    versionLabel->setText(fmt::format("v{}_{}", Phone::versionName(), Constants::AppVersion));
    languageBtnText->setText(LocaleManager::Instance().CurrentLanguageText());
    // The row shows on iOS only, and only if the config value is exactly 1. OnClickId() also
    // places its tip at this node, so moving the row moves the tip.
    accountNode->setActive(Phone::isIos() && ConfigManager::Instance().accountDeletionOn == 1);
}

void SettingController::onClickSound() {
    AudioManager::Instance().switchSound();
    soundSwitch->show(AudioManager::Instance().getSoundSwitch());
}

void SettingController::onClickMusic() {
    AudioManager::Instance().switchMusic();
    musicSwitch->show(AudioManager::Instance().getMusicSwitch());
}

void SettingController::onClickLikeus() {
    LogManager::Instance().logLikeClick("setting");
    FacebookManager::Instance().openFbHomePage();
}

void SettingController::onClickPrivacy() { Phone::openUrl(Options::text("links.privacyUrl")); }

void SettingController::OnClickLanguage() { UIManager::Instance().Open<LocalePopupController>(); }

void SettingController::onClickAccount() { AccountController::createAndPopup(); }

void SettingController::OnClickId() {
    Clipboard::set(idLabel->text);
    // Takes away a tip that may still be up from an earlier click before the next one is made.
    UIManager::Instance().CloseUI<TextTipsController>();
    TextTipsController::createAndPopup(LocaleManager::L(EnumTextKey::settings_copyid_desc),
                                       accountNode->worldPosition());
}
