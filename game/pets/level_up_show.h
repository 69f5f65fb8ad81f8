#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

// What a new level of a pet or a weapon has brought.
struct LevelUp {
    int level = 0;
    int stars = 0;  // five of them fly at most
    Vec3 starTarget{0};
    std::string effect;  // "Attack reward: +10%"

    std::function<void()> onTitle, onStarsCounted;
};

// Celebrates a level: the title stamps down, level and stars follow, the stars fly off, and last stands what the
// level does.
class LevelUpShow : public Component {
public:
    // Where the three shows differ, in seconds.
    struct Pace {
        double titleIn, titleSettle, levelIn;
        double starSoundAt, starsCountedAt;  // from the start of their flight
        bool levelSounds;
    };
    static constexpr Pace ofWeapon{0.35, 0.15, 0.35, 1.2, 1.2, true};
    static constexpr Pace ofFeeding{0.35, 0.15, 0.35, 0, 0.8, false};
    static constexpr Pace ofSkill{0.25, 0.1, 0.25, 0, 1.8, false};

    Flow<> play(Pace pace, LevelUp news);

private:
    void flyStars(int count, Vec3 target);

    Field<Group> headline{this, "headline"};  // title, level and stars
    Field<Group> lvupTitleSprite{this, "lvupTitleSprite"};
    Field<Text> lvupLabel{this, "lvupLabel"};
    Field<Text> lvupStarLabel{this, "lvupStarLabel"};
    Field<Image> lvupStarImg{this, "lvupStarImg"};
    Field<Text> lvupCurrentLabel{this, "lvupCurrentLabel"};
    Fields<Image> lvupStars{this, "lvupStars"};
};

// Shows a node from nothing, a little too large, then as it is.
Tween popIn(Object& node, double seconds = 0.25, float overshoot = 1.2f, double settle = 0.1);
