#pragma once

#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// What testers ask of the server. It goes out only with the option "testers".
struct TesterRequest : C2S {
    bool allowed() const override;
};

struct C2SDebugBeAttack : TesterRequest {
    int32_t buildingType = 0;

    Str Route() const override { return "gm.gmHandler.debugBeAttack"; }
    void keys(Keys& key) override;
};

// A command line.
struct C2SDebugCommon : TesterRequest {
    Str command;
    Str params1, params2, params3;

    Str Route() const override { return "gm.gmHandler.debugCommon"; }
    void keys(Keys& key) override;
};

struct C2SDebugItemNum : TesterRequest {
    ItemType itemType{};
    int64_t num = 0;

    Str Route() const override { return "gm.gmHandler.debugItemNum"; }
    void keys(Keys& key) override;
};

struct C2SDebugSpinResult : TesterRequest {
    Str itemType;  // that the next spin is to give

    Str Route() const override { return "gm.gmHandler.debugSpinResult"; }
    void keys(Keys& key) override;
};

// Any other.
struct C2SDebugComond : TesterRequest {
    Str debugRoute;
    Json obj;

    Str Route() const override { return debugRoute; }
    Json ToJson() const override { return obj; }
};

// The answer to all of them.
struct S2CDebug : Reply<S2CDebug> {
    Str route;

    void keys(Keys& key) override;
};

struct S2CDebugCommond : Reply<S2CDebugCommond> {
    List<Shared<Gift>> gifts;
    Map<std::string, List<int32_t>> sendInfos;
    int64_t sendCD = 0;
    Map<int32_t, int32_t> dailyClaimedCounts;

    void keys(Keys& key) override;
};
