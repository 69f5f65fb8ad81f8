#pragma once

#include <cstdlib>

#include "engine/base/log.h"

// Of two that register under one name either might win, so the server doesn't start.
template <class Registry, class Key, class Value>
void registerOnce(Registry& registry, const Key& key, Value value, std::string_view what) {
    if (registry.emplace(key, std::move(value)).second) return;
    logError("[GameServer] {} {} is registered twice", what, key);
    std::abort();
}
