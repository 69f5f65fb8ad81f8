#pragma once

#include "engine/motion/flow.h"

// Runs a flow for a manager. Whoever asked may await its result, or be gone by then.
template <class T>
Later<T> onBehalfOf(const Owner& manager, Flow<T> work) {
    const Later<T> result;
    run(manager,
        [](Flow<T> work, Later<T> result) -> Flow<> { result.set(co_await work); }(std::move(work), result));
    return result;
}
