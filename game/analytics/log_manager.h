#pragma once

#include <string_view>

#include "game/analytics/error_log_type.h"
#include "game/analytics/item_change_reason.h"
#include "game/core/singleton.h"
#include "game/data/records/item.h"

// The event log: the one door through which the game reports what the player does, errors and purchases.
class LogManager : public Singleton<LogManager> {
public:
    // Something went wrong. The type names the report; the key, when there is one, shows beside it.
    void logError(std::string_view errorType, std::string_view errorMessage, std::string_view customKey = {});
    void logDownloadError(std::string_view errorMessage, std::string_view url);

    // Currencies; the reasons are those of ItemChangeReason and the features' own
    void logPropGet(ItemType itemType, std::int64_t prop_number, const Str& get_scene, const Str& param1 = "");
    void logPropConsume(ItemType itemType, std::int64_t prop_number, const Str& consume_scene);
    void logGoldenCardGet(int cardId, int isNew, const Str& from);
};
