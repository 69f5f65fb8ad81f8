#include <benchmark/benchmark.h>

#include <chrono>
#include <cmath>
#include <cstring>
#include <random>
#include <thread>

#include "benchmarks/running.h"
#include "engine/base/clock.h"
#include "game/core/release_order.h"
#include "game/login/login_manager.h"
#include "game/net/messages/social.h"
#include "game/net/pomelo/package.h"
#include "game/net/request.h"
#include "server/link/game_server.h"

namespace {

// 100,000 packages of 100 bytes to 100 KB, as many small as large ones: the same 5,000 again and again.
constexpr int distinctPackages = 5'000, rounds = 20;
constexpr std::size_t readSize = 1024;  // as they come off the socket

const std::string& mixedStream() {
    static const std::string stream = [] {
        std::mt19937 dice;
        std::string bytes;
        for (int i = 0; i < distinctPackages; ++i) {
            const auto size =
                static_cast<std::size_t>(std::pow(10, std::uniform_real_distribution(2., 5.)(dice)));
            bytes += pomelo::PackageProtocol::encode(pomelo::PKG_DATA, std::string(size, 'x'));
        }
        return bytes;
    }();
    return stream;
}

template <class Take>
void readMixedStream(benchmark::State& state, Take take) {
    const std::string_view stream = mixedStream();
    for (auto _ : state)
        for (int round = 0; round < rounds; ++round)
            for (std::size_t at = 0; at < stream.size(); at += readSize) take(stream.substr(at, readSize));
    state.SetBytesProcessed(state.iterations() * rounds * std::ssize(stream));
}

void copyMixedStream(benchmark::State& state) {
    std::vector<char> copy(100 * readSize);
    std::size_t piece = 0;
    readMixedStream(state, [&](std::string_view bytes) {
        benchmark::DoNotOptimize(std::memcpy(&copy[piece++ % 100 * readSize], bytes.data(), bytes.size()));
    });
}
BENCHMARK(copyMixedStream)->Unit(benchmark::kMillisecond);

// May take twice as long as the copy.
void frameMixedStream(benchmark::State& state) {
    pomelo::PackageProtocol framing;
    readMixedStream(state, [&](std::string_view bytes) {
        framing.decode(bytes, [](pomelo::Package package) { benchmark::DoNotOptimize(package.body.data()); });
    });
}
BENCHMARK(frameMixedStream)->Unit(benchmark::kMillisecond);

// From the call to the callback, with so many microseconds between two frames of one fixed step each. At the
// pace of the game it must be one frame; without a pause it shows what the link itself takes.
void requestOnLoopback(benchmark::State& state) {
    Running app;
    GameServer server;
    Options::set("server.port", server.port());

    auto frame = [](std::chrono::microseconds pause) {
        std::this_thread::sleep_for(pause);
        App::step(Clock::fixedStep);
    };
    LoginManager::Instance().Login({});
    for (int i = 0; i < 50; ++i) frame(std::chrono::milliseconds(20));  // and what follows a login
    if (!LoginManager::Instance().IsLogin()) state.SkipWithError("no login");

    const std::int64_t firstFrame = Clock::frame();
    for (auto _ : state) {
        bool ended = false;
        request<S2CGetGifts>(nobody, C2SGetGifts(), [&](auto&) { ended = true; }, {.timeout = 1e6});
        while (!ended) frame(std::chrono::microseconds(state.range(0)));
    }
    state.counters["frames"] = {double(Clock::frame() - firstFrame), benchmark::Counter::kAvgIterations};

    ReleasedAtRestart::releaseAll();
}
BENCHMARK(requestOnLoopback)
    ->Arg(20'000)
    ->Arg(0)
    ->Iterations(200)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
