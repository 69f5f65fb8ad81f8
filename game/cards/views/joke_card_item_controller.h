#pragma once

#include "engine/widgets/widgets.h"

// The line that tells the chance of a wild card in a box.
class JokeCardItemController : public Component {
public:
    void setInCount(int count);

private:
    Field<Text> percentLabel{this, "percentLabel"};
};
