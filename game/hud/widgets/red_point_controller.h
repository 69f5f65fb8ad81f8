#pragma once

#include "engine/widgets/widgets.h"

// The red dot on the shoulder of an entrance: it shows a count, or nothing. Its view is common/RedPoint.
class RedPointController : public Component {
public:
    void SetNum(int num);  // below 1 it hides

private:
    Field<Text> numText{this, "numText"};
};
