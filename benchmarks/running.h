#pragma once

#include <unistd.h>

#include "engine/app.h"
#include "engine/base/log.h"
#include "engine/base/memory.h"
#include "engine/base/settings.h"
#include "game/data/local_storage.h"

// The app with its packed content and an empty data folder, for as long as this lives.
struct Running {
    explicit Running(bool headless = true) {
        static const MemoryAhead asInTheGame;
        const char* flags[] = {"benchmarks", "--data", data.c_str(), "--chip", "true"};
        Options::load(std::size(flags), flags);
        setLogLevel(LogLevel::Error);
        App::start({.headless = headless, .assets = Options::text("assets"), .data = data});
        LocalStorage::DeleteAll();  // what the benchmark before has stored
    }
    ~Running() {
        App::stop();
        Files::remove(data);
    }

    const Files::Path data = std::filesystem::temp_directory_path() / fmt::format("morwick-{}", getpid());
};
