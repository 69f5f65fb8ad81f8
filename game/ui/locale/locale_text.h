#pragma once

#include <string>

#include "engine/world/fields.h"

// Gives the text widget beside it the player's words for a key: <Text class="LocaleText" key="common_ok"/>.
// Without a key the text stays as it stands in the template.
class LocaleText : public Component {
public:
    void created() override { Locale(); }
    void Locale();

protected:
    Setting<std::string> key{this, "key"};
};

// The same for what an empty text field beside it says.
class LocalePlaceholder : public Component {
public:
    void created() override;

private:
    Setting<std::string> key{this, "key"};
};

// The same for views that came with an event: on its first frame, and a missing text shows nothing.
class ActivityLocaleText : public Component {
public:
    void started() override { Locale(); }
    void Locale();

private:
    Setting<std::string> key{this, "key"};
};
