#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

struct PetInfo;

// A pet's level and how far it is from the next.
class ExperienceBar : public Component {
public:
    void show(const PetInfo& pet);

    // Five stars fly into the bar along a bend; it ends when the first has landed.
    Flow<> catchStars(Object& layer, Vec3 from, Vec3 nearStart, Vec3 nearEnd);
    Tween fillUpTo(std::int64_t exp);  // of the level that it shows
    Tween fillUp() { return fillUpTo(needed); }

    Vec3 place() const { return expLabel->object().worldPosition(); }

private:
    void write(std::int64_t exp);
    float shareOf(std::int64_t exp) const;

    Field<Text> levelLabel{this, "levelLabel"};
    Field<Text> expLabel{this, "expLabel"};
    Field<Image> expProgress{this, "expProgress"};
    Setting<Ref<Template>> petFlyStarPrefab{this, "petFlyStarPrefab"};

    std::int64_t shownExp = 0, needed = 0;
};

// What the pet's skill does at that level, as its level-up tells it.
std::string petLevelUpText(int petId, int level);
