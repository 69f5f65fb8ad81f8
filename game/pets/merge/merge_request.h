#pragma once

#include "game/pets/merge/merge_board.h"

class C2S;

// A change of the merge board that the server hasn't confirmed yet.
struct MergeRequest {
    enum requestType { Merge = 1, Confirm, ReduceCD, None = 10 };

    int32_t seq = 0;
    requestType rType = None;
    Shared<C2S> request;
    MergeBoard::EquipDic equipDic;  // all that the player had just before it

    Json toJson() const;
    static std::optional<MergeRequest> parse(const Json& json);  // none when it is damaged
};
