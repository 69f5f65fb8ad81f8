#pragma once

#include "game/data/records/equip_info.h"
#include "game/net/messages/message.h"

// The merge board. It plays ahead of the server and keeps its requests until they are answered, also from one
// start of the game to the next. When the server disagrees, it answers with the whole bag.

struct C2SEquipMerge : StoredRequest<C2SEquipMerge> {
    int32_t itemId = 0;  // of the pieces merged
    int32_t count = 0;
    int32_t seq = 0;
    List<Shared<EquipInfo>> equipList;  // the new pieces

    Str Route() const override { return "logic.logicHandler.equipMerge"; }
    void keys(Keys& key) override;
};

struct S2CEquipMerge : Reply<S2CEquipMerge> {
    int32_t itemId = 0;
    int32_t count = 0;
    int32_t sequenceId = 0;
    List<Shared<EquipInfo>> newEquipList;
    List<Shared<EquipInfo>> bagData;

    void keys(Keys& key) override;
};

// Cuts the wait for an upgrade.
struct C2SEquipMergeCD : StoredRequest<C2SEquipMergeCD> {
    int64_t guid = 0;
    int32_t opType = 0;  // 1 for gems, 2 for an ad
    int32_t seq = 0;
    int32_t cdTime = 0;  // that the ad is worth

    Str Route() const override { return "logic.logicHandler.equipMergeCD"; }
    void keys(Keys& key) override;
};

struct S2CEquipMergeCD : Reply<S2CEquipMergeCD> {
    int64_t guid = 0;
    int32_t gems = 0;  // the player's
    int32_t seq = 0;
    Shared<EquipInfo> equipInfo;
    List<Shared<EquipInfo>> bagData;

    void keys(Keys& key) override;
    bool usable() const override { return !Succeed() || equipInfo; }
};

// Takes up the upgrades whose time has passed.
struct C2SEquipMergeConfirm : StoredRequest<C2SEquipMergeConfirm> {
    List<int64_t> guidList;
    int32_t seq = 0;

    Str Route() const override { return "logic.logicHandler.equipMergeConfirm"; }
    void keys(Keys& key) override;
};

struct S2CEquipMergeConfirm : Reply<S2CEquipMergeConfirm> {
    List<int64_t> guidList;
    List<Shared<EquipInfo>> newEquipList;
    int32_t seq = 0;
    List<Shared<EquipInfo>> bagData;
    int64_t serverTime = 0;  // comes with a failure, and sets the clock

    void keys(Keys& key) override;
    void Parse(Source body) override;
    bool usable() const override;
};

// Takes a new weapon in hand.
struct C2SUseEquip : C2S {
    int32_t itemId = 0;
    Str equipType;  // "attack" or "raid"
    int32_t index = 0;

    Str Route() const override { return "logic.logicHandler.useEquip"; }
    void keys(Keys& key) override;
};

struct S2CUseEquip : Reply<S2CUseEquip> {
    int32_t itemId = 0;
    Str equipType;
    int32_t index = 0;
    int32_t stars = 0;

    void keys(Keys& key) override;
};
