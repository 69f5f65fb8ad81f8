#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

// Gives the digging shovel the look of the player's own.
class RaidAnimController : public Component {
public:
    void created() override;

private:
    Setting<Ref<Atlas>> atlas{this, "atlas"};
};

// The digging of a raid, at places of the world. A dug hole stays.
class RaidAnimManager : public Component {
public:
    Flow<> Dig(Vec3 position);
    Flow<> DigByPet(Vec3 position);
    void SpoutCoins(Vec3 position);

    void destroyed() override;

private:
    Object* Place(std::string_view effect, Vec3 position);

    int raidAudioId = 0;
};
