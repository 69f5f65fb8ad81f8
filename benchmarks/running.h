#pragma once

#include <unistd.h>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/world/app.h"
#include "game/data/local_storage.h"

// The app without a window, with its packed content and an empty data folder, for as long as this lives.
struct Running {
    Running() {
        const char* flags[] = {"benchmarks", "--data", data.c_str()};
        Options::load(3, flags);
        setLogLevel(LogLevel::Error);
        App::start({.headless = true, .assets = Options::text("assets"), .data = data});
        LocalStorage::DeleteAll();  // what the benchmark before has stored
    }
    ~Running() {
        App::stop();
        Files::remove(data);
    }

    const Files::Path data = std::filesystem::temp_directory_path() / fmt::format("morwick-{}", getpid());
};
