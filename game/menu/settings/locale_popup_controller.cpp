/*
 * Fills the language buttons and switches the game to the chosen language. A button knows its
 * popup and its language number; pressing the current language only closes the popup, while
 * another one is stored and the game restarts.
 */
#include "game/menu/settings/locale_popup_controller.h"

#include "game/core/device_helper.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(LocaleBtnController);
REGISTER_COMPONENT(LocalePopupController);

// By its name: the phone has three numbers for Chinese.
static bool isCurrentLanguage(int language) {
    return LocaleManager::GetLanguageText(language) == LocaleManager::Instance().CurrentLanguageText();
}

void LocaleBtnController::Init(UIPopupBase& parentCtrl, int language) {
    _parentCtrl = &parentCtrl;
    _language = language;
    text->setText(LocaleManager::GetLanguageText(language));
    textSelected->setText(text->text);
    // Exactly one of the two looks is active, so both labels carry the same text.
    btn->setActive(!isCurrentLanguage(language));
    btnSelected->setActive(isCurrentLanguage(language));
}

void LocaleBtnController::OnClick() {
    if (isCurrentLanguage(_language)) return _parentCtrl->Close();
    // Must come before the restart, which is what brings the new language into use.
    LocaleManager::Instance().SetLanguage(_language);
    DeviceHelper::Instance().RestartApplication();
}

void LocalePopupController::Open() {
    UIPopupBase::Open();
    // Ties each button to the number LocaleManager knows its language by. A further language needs
    // a field in the header and a pair here.
    const std::pair<LanguageBtn&, int> languages[] = {{englishBtn, 10}, {germanBtn, 15},  {portugueseBtn, 28},
                                                      {frenchBtn, 14},  {spanishBtn, 34}, {indonesiaBtn, 20},
                                                      {chineseBtn, 41}, {polishBtn, 27},  {italianBtn, 21}};
    for (auto& [button, language] : languages) button->Init(*this, language);
}
