#pragma once

#include "game/ui/view_holder.h"

// The number of a stage of the gem voyage, as two pictures of digits.
struct VotItemHelper : ViewHolder {
    void setStage(int stage);  // once for a view

    Setting<Ref<Atlas>> atlas{this, "atlas"};
    Field<Image> num1{this, "num1"};  // the tens
    Field<Image> num2{this, "num2"};
};
