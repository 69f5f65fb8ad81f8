#pragma once

// Begins a run of the game, the first and each one after a restart: with the login scene and what that needs
// to show.
struct AppLoader {
    static void Load();
};
