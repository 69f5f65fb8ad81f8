/*
 * Loads the main font when the component is created and hands it to Glyphs, if it loads.
 */
#include "game/content/font_loader.h"

#include "engine/drawing/glyphs.h"
#include "game/content/res_manager.h"

REGISTER_COMPONENT(FontLoader);

void FontLoader::created() {
    SingletonPersistent::created();
    if (!isAlive()) return;  // a second one
    if (const Ref<Font> font = ResManager::Instance().LoadFont("font", mainFontName)) Glyphs::use(font);
}
