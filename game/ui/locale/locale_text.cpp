/*
 * Puts the words for a key into the widget on the same object, once, as the component is created
 * or started. Nothing here follows a later change of language.
 */
#include "game/ui/locale/locale_text.h"

#include "engine/widgets/widgets.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(LocaleText);
REGISTER_COMPONENT(LocalePlaceholder);
REGISTER_COMPONENT(ActivityLocaleText);

void LocaleText::Locale() {
    if (key->empty()) return;
    if (Text* label = object().get<Text>()) label->setText(LocaleManager::L(key.get()));
}

void LocalePlaceholder::created() {
    TextInput* field = object().get<TextInput>();
    if (!field) return;
    field->placeholder = LocaleManager::L(key.get());
    field->setText(field->text());
}

void ActivityLocaleText::Locale() {
    // The empty fallback keeps "is not found" off the screen.
    if (Text* label = object().get<Text>()) label->setText(LocaleManager::L(key.get(), ""));
}
