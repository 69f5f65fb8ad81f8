#pragma once

#include "game/data/records/player.h"
#include "game/net/messages/message.h"

// The player's account and name, and what the server keeps for the app.

struct C2SDeleteAccount : C2S {
    PlatformType platform = PlatformType::Android;
    Str appleToken;  // of the last sign-in with Apple, or ""

    Str Route() const override { return "logic.logicHandler.deleteAccount"; }
    void keys(Keys& key) override;
};

struct S2CDeleteAccount : Reply<S2CDeleteAccount> {
    void keys(Keys&) override;
};

struct C2SSetAvatarName : C2S {
    Str name;
    int32_t avatarId = 0;

    Str Route() const override { return "logic.socialHandler.setAvatarName"; }
    void keys(Keys& key) override;
};

struct S2CSetAvatarName : Reply<S2CSetAvatarName> {
    Str name;
    int32_t avatarId = 0;

    void keys(Keys& key) override;
};

struct C2SGiveFeedback : C2S {
    Str content;
    Str email;
    Str reason;  // of a purchase that failed
    Str productId;

    Str Route() const override { return "logic.logicHandler.giveFeedback"; }
    void keys(Keys& key) override;
};

struct S2CGiveFeedback : Reply<S2CGiveFeedback> {
    void keys(Keys&) override;
};

// Sent without waiting for an answer.
struct C2SSetGuideFinish : C2S {
    List<Str> guideKeys;  // finished steps of the tutorial

    Str Route() const override { return "logic.logicHandler.setGuideFinish"; }
    void keys(Keys& key) override;
};

// Tells where push messages reach the player.
struct C2SUploadNotification : C2S {
    Str token;
    int32_t playerFlag = 1;

    Str Route() const override { return "logic.logicHandler.uploadNotification"; }
    void keys(Keys& key) override;
};

struct S2CUploadNotification : Reply<S2CUploadNotification> {
    void keys(Keys&) override;
};
