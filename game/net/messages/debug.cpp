/*
 * Ties the testers' messages to their JSON keys and holds the gate that those requests share:
 * allowed reads the option "testers" on each call, where a plain C2S just answers true.
 */
#include "game/net/messages/debug.h"

#include "engine/base/settings.h"

bool TesterRequest::allowed() const { return Options::flag("testers"); }

void C2SDebugBeAttack::keys(Keys& key) { key("buildingType", buildingType); }

void C2SDebugCommon::keys(Keys& key) {
    // The keys are "param1" to "param3", without the s of the fields.
    key("command", command)("param1", params1, When::NotEmpty)("param2", params2, When::NotEmpty);
    key("param3", params3, When::NotEmpty);
}

void C2SDebugItemNum::keys(Keys& key) { key("itemType", itemType)("num", num); }

void C2SDebugSpinResult::keys(Keys& key) { key("itemType", itemType); }

void S2CDebug::keys(Keys& key) { key.always()("route", route); }

void S2CDebugCommond::keys(Keys& key) {
    key.always()("gifts", gifts)("sendInfos", sendInfos)("sendCD", sendCD);
    key("dailyClaimedCounts", dailyClaimedCounts);
}
