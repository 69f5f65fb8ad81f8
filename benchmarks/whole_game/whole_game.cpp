// The game as a player has it: all features, events open, no graphics chip, and one core for all its threads.

#include <SDL.h>
#include <benchmark/benchmark.h>
#include <fmt/ranges.h>
#include <sched.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "benchmarks/running.h"
#include "engine/base/random.h"
#include "engine/drawing/stage.h"
#include "game/app/scenes/scene_manager.h"
#include "game/data/profile_manager.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_layer.h"
#include "game/ui/ui_manager.h"
#include "tests/obliging_player.h"
#include "tests/same_day.h"
#include "tools/soaker/soak.h"

namespace {

constexpr const char* fiveEvents = "symbol_collection,tournament,battle_pass,island_rush,token_wheel";

// Also for the threads and programs that are started meanwhile.
class OneCore {
public:
    OneCore() {
        sched_getaffinity(0, sizeof before_, &before_);
        cpu_set_t one{};
        CPU_SET(sched_getcpu(), &one);
        sched_setaffinity(0, sizeof one, &one);
    }
    ~OneCore() { sched_setaffinity(0, sizeof before_, &before_); }

private:
    cpu_set_t before_;
};

// A display that nobody looks at, drawn by an imitated graphics chip, and a sound device that nobody hears.
class PretendedDevices {
public:
    PretendedDevices() {
        int number[2];
        if (pipe(number) != 0) return;
        server_ = fork();
        if (server_ == 0) {
            const std::string writeTo = std::to_string(number[1]);
            execlp("Xvfb", "Xvfb", "-displayfd", writeTo.c_str(), "-screen", "0", "1280x1400x24", "-nolisten",
                   "tcp", nullptr);
            _exit(1);
        }
        close(number[1]);
        std::string display(":");
        for (char digit; read(number[0], &digit, 1) == 1 && digit != '\n';) display += digit;
        close(number[0]);
        setenv("DISPLAY", display.c_str(), 1);
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", "/dev/null", 1);
    }
    ~PretendedDevices() {
        SDL_Quit();  // before the screen is gone
        kill(server_, SIGTERM);
        waitpid(server_, nullptr, 0);
    }

private:
    pid_t server_;
};

struct ShippedGame : OneCore, Running {
    explicit ShippedGame(const std::string& events, bool headless = true) : Running(headless) {
        Options::set("events", events);
        Options::set("seed", 1);
        RunningGame::beAsShipped();
        setLogLevel(LogLevel::None);
        Random::seed(1);
        App::step(0);
        SameDay{};
    }

    // In milliseconds of the processor, which other programs can't lengthen.
    double paintedFrame(double seconds) {
        const std::clock_t began = std::clock();
        App::step(seconds);
        if (App::options().headless) Stage::onScreen().draw(screen, true);
        return 1000.0 * double(std::clock() - began) / CLOCKS_PER_SEC;
    }

    Picture screen{640, 1136, Color()};
};

// The real program, with its own server, from its start until a picture of the slot is written.
void startToSlot(benchmark::State& state) {
    const OneCore core;
    const Running app;
    const Files::Path game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "morwick";
    const auto secondsOfAStart = [&] {
        const std::string command = fmt::format(
            "printf 'until btnGuestLogin 60\\ntap btnGuestLogin\\nuntil spinBtn 60\\nscreenshot "
            "{1}/slot.png\\n' | "
            "'{0}' --headless --drive --data '{1}' --island 4 --events {2} | grep -qv '\"ok\"'",
            game.string(), (app.data / "phone").string(), fiveEvents);
        const auto began = std::chrono::steady_clock::now();
        if (std::system(command.c_str()) == 0) state.SkipWithError("The game doesn't start.");
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    };
    secondsOfAStart();  // fetches the content
    for (auto _ : state) state.SetIterationTime(secondsOfAStart());
}
BENCHMARK(startToSlot)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

// With the attacks, raids and popups that come in between.
void spin(benchmark::State& state, ShippedGame& phone, double minutes) {
    RunningGame game(4);
    if (!game.logsIn()) return state.SkipWithError("The game doesn't start.");
    KProfileManager& own = KProfileManager::Instance();
    game.server.with([&](Realm& realm) { realm.find(own.UserId())->spins = 5000; });
    own.RefreshSpins(5000);

    ObligingPlayer player;
    const auto nextCommand = [&]() -> std::string {
        if (const std::string move = player.nextMove(); !move.empty()) return move;
        if (!Onlooker::isAtHome()) return "wait 0.1";
        if (SceneManager::Instance().getShowSceneName() != "slot") return "drag 320 800 320 300 0.15";
        const bool spins = GameManager::Instance().slotManager->spinController->isAutoSpin();
        return spins ? "wait 0.1" : "drag 320 1004 320 1004 1.5";
    };
    std::vector<double> frames;
    phone.paintedFrame(0);  // the first picture belongs to the start
    for (auto _ : state) {
        while (double(frames.size()) < minutes * 3600)
            for (const std::string& line : {nextCommand(), std::string("wait 0.4")})
                Soak::perform(line, [&] {
                    frames.push_back(phone.paintedFrame(1.0 / 60));
                    waitForOtherThreads();
                });
    }
    std::ranges::sort(frames);
    state.counters["spins"] = double(game.server.requests("spin").size());
    state.counters["median ms"] = frames[frames.size() / 2];
    state.counters["99% ms"] = frames[frames.size() * 99 / 100];
    state.counters["longest ms"] = frames.back();
}

void autoSpin(benchmark::State& state) {
    ShippedGame phone(fiveEvents);
    spin(state, phone, 10);
}
BENCHMARK(autoSpin)->Unit(benchmark::kSecond)->Iterations(1);

// What the chip and the mixer get counts here as well. In a program of its own: sound is opened once.
void windowAndSound(benchmark::State& state) {
    const PretendedDevices devices;
    ShippedGame phone(fiveEvents, false);
    spin(state, phone, 0.25);  // drawn without a real chip, which takes its time
}
BENCHMARK(windowAndSound)->Unit(benchmark::kSecond)->Iterations(1);

// Knows for each screen the longest of the frames in which it has opened.
class OpeningWatch {
public:
    void step(ShippedGame& phone, double seconds);
    std::vector<std::pair<double, std::string>> slowestFirst() const;

private:
    std::map<std::string, int> framesOpen_;
    std::map<std::string, double> longest_;
};

// What the game's own thread has computed: the servers in this program have theirs.
double ownMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1e3 * double(time.tv_sec) + double(time.tv_nsec) / 1e6;
}

void OpeningWatch::step(ShippedGame& phone, double seconds) {
    const double began = ownMilliseconds();
    App::step(seconds);
    std::map<std::string, int> open;
    if (UIManager::InstanceExists())
        for (const UIBase* screen : UIManager::Instance().object().allInChildren<UIBase>(false))
            open[ScreenAlbum::nameOf(*screen)] = framesOpen_[ScreenAlbum::nameOf(*screen)] + 1;
    framesOpen_ = open;

    // To paint all frames of two hours would take one. A screen that fades in shows only in its second or third.
    std::erase_if(open, [](const auto& screen) { return screen.second > 3; });
    if (open.empty() && Clock::frame() % 60 != 0) return;
    Stage::onScreen().draw(phone.screen, true);
    const double ms = ownMilliseconds() - began;
    for (const auto& [name, frames] : open) longest_[name] = std::max(longest_[name], ms);
}

std::vector<std::pair<double, std::string>> OpeningWatch::slowestFirst() const {
    std::vector<std::pair<double, std::string>> all;
    for (const auto& [name, ms] : longest_) all.emplace_back(std::round(ms), name);
    std::ranges::sort(all, std::greater());
    return all;
}

double residentMegabytes() {
    double all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * getpagesize() / 1e6;
}

// Five at a time, and all of them in each of two hours.
std::string allEventsInTurn() {
    std::vector<std::string> names, showings;
    for (const Json& row : parseJson(*Files::read("assets/tables/event_calendar.json")))
        if (row.contains("hours")) names.push_back(row["name"]);
    const std::size_t turns = (names.size() + 4) / 5, length = 3600 / turns;
    for (std::size_t hour : {0, 3600})
        for (std::size_t i = 0; i < names.size(); ++i) {
            const std::size_t start = hour + i % turns * length;
            showings.push_back(fmt::format("{}:{}:{}", names[i], start, start + length));
        }
    return fmt::format("{}", fmt::join(showings, ","));
}

// The tireless player. The memory includes both servers, and is the most of each hour.
void twoHoursOfEverything(benchmark::State& state) {
    ShippedGame phone(allEventsInTurn());
    OpeningWatch watch;
    double megabytes[2]{};
    const auto step = [&, halfTime = Clock::time() + 3600](double seconds) {
        watch.step(phone, seconds);
        double& most = megabytes[Clock::time() > halfTime];
        if (Clock::frame() % 30 == 0) most = std::max(most, residentMegabytes());
    };
    RunningGame game(5);
    for (auto _ : state) Soak(game, {.seed = 1, .seconds = 7200, .goOn = true, .step = step}).play();

    const auto openings = watch.slowestFirst();
    state.counters["MB hour 1"] = megabytes[0];
    state.counters["MB hour 2"] = megabytes[1];
    state.counters["screens"] = double(openings.size());
    state.counters["median opening ms"] = openings[openings.size() / 2].first;
    state.SetLabel(fmt::format("slowest to open: {}", fmt::join(openings | std::views::take(40), " ")));
}
BENCHMARK(twoHoursOfEverything)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
