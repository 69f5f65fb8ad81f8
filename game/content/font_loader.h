#pragma once

#include <string_view>

#include "game/core/singleton.h"

// Gives all texts the game's own font, for the rest of the run: a restart leaves it alone.
class FontLoader : public SingletonPersistent<FontLoader> {
public:
    static constexpr std::string_view mainFontName = "Killarney-7";

    void created() override;
};
