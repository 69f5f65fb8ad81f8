/*
 * Goes through SDL's clipboard while its video subsystem runs, and otherwise falls back on the
 * last text set here.
 */
#include "engine/platform/clipboard.h"

#include <SDL.h>

#include <memory>

static std::string kept;

void Clipboard::set(const std::string& text) {
    kept = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string Clipboard::get() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return kept;
    return std::unique_ptr<char, decltype(&SDL_free)>(SDL_GetClipboardText(), SDL_free).get();
}
