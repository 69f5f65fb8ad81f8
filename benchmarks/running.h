#pragma once

#include "engine/app.h"
#include "engine/settings.h"

// The app without a window and with its packed content, for as long as this lives.
struct Running {
    Running() {
        const char* flags[] = {"benchmarks"};
        Options::load(1, flags);
        App::start({.headless = true, .assets = Options::text("assets")});
    }
    ~Running() { App::stop(); }
};
