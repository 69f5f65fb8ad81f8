#include "game/core/not_built.h"
#include "game/data/records/record.h"
#include "server/route.h"

// What the client asks by itself, answered with as little as keeps it content until the subject gets its own
// file.
namespace {

// Whose routes they are: when one of these is built, the compiler points here.
[[maybe_unused]] constexpr Feature waitedFor[] = {Feature::DailyRewards};

Json nothing(Request&) { return Json::object(); }
Json unavailable(Request&) { return failure(1); }

Json claimedToday(Request&) { return {{"todayClaimed", 1}}; }

const Route waitingRoutes[] = {
    {"logic.logicHandler.getDailyWheelConfig", "S2CGetDailyWheelConfig", unavailable},
    {"logic.logicHandler.getDailyBonus", "S2CGetDailyBonus", claimedToday},
    {"logic.logicHandler.uploadNotification", "S2CUploadNotification", nothing},
};

}  // namespace
