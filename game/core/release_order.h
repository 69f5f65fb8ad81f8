#pragma once

// The order in which a restart releases the whole game. Whoever is listed registers its own release, in its
// source file:
//   static const ReleasedAtRestart storeAtRestart{ReleaseStep::Store, StoreManager::Release};
enum class ReleaseStep {
    LoadedSceneListener = 1,
    PlayerIsland,
    IslandMessages,
    Profile,
    Atlases,
    Resources,
    Scenes,
    Ui,
    Routines,
    Checks,
    Facebook,
    Gifts,
    Store,
    Audio,
    Config,
    Log,
    Sequencer,
    Effects,
    Activities,
    Leaderboard,
    Ads,
    Merge,
    Tables,
    Downloads,
    IslandPreDownload,
    DailyWheel,
    SocialRewards,
    Firebase,
    Boxes,
    Avatars,
    Pets,
    HotFix,
    Cards,
    Timers,
    Login,
    Net,
    Events,
    GameState,
    UnusedAssets,
    Game,
    Count
};

struct ReleasedAtRestart {
    ReleasedAtRestart(ReleaseStep step, void (*release)());

    static void releaseAll();
    // The player is gone by then: what is still released must not store anything for them.
    static bool isReleasing();
};
