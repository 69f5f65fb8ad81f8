/*
 * Records the functions that reach an unbuilt feature and logs each name once, so two calls within
 * one function count as one place.
 */
#include "game/core/not_built.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/tips.h"

static std::vector<std::string> reachedPlaces;

void notBuilt(Feature, std::source_location place) {
    const std::string function = place.function_name();
    if (std::ranges::find(reachedPlaces, function) != reachedPlaces.end()) return;
    reachedPlaces.push_back(function);
    logInfo("[notBuilt] {}", function);
}

void comingSoon(Feature feature, std::source_location place) {
    // Passing place on records the caller of comingSoon, not comingSoon itself. The tip below
    // appears on every call, logged before or not.
    notBuilt(feature, place);
    TipsController::createAndPopup(LocaleManager::L(EnumTextKey::map_coming_soon));
}

const std::vector<std::string>& placesNotBuilt() { return reachedPlaces; }
