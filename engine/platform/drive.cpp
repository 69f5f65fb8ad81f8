/*
 * Takes text commands from standard input and plays them on the running game. `serve` fetches one
 * line at a time, awaits `Drive::execute` and prints its answer before it looks for the next line,
 * so these commands run one after the other. `perform` tries the verbs in order and starts the
 * first flow whose arguments parse. Flows wait in ticks, which lets the game go on meanwhile, and
 * touches, keys and text only go into the queues of `Input`.
 */
#include "engine/platform/drive.h"

#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <glm/common.hpp>
#include <sstream>

#include "engine/app.h"
#include "engine/assets/scenes.h"
#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/platform/clipboard.h"
#include "engine/platform/input.h"
#include "engine/world/object.h"

Signal<double> Drive::onClockMoved;
Signal<Json&> Drive::onState;

namespace {

Json done() { return {{"ok", true}}; }
Json error(std::string text) { return {{"error", std::move(text)}}; }

// In the player's time, which goes on while the game's stands still.
Flow<> pass(double seconds) {
    // The microsecond forgives rounding, so that a clock a hair short of the end costs no further
    // tick.
    for (double end = Clock::realTime() + seconds - 1e-6; Clock::realTime() < end;) co_await nextTick();
}

// Commands count y from the top and `Input` from the bottom: on a screen 1000 high, 100 becomes
// 900.
Vec2 upwards(Vec2 pixel) { return {pixel.x, Screen::size().y - pixel.y}; }

Vec2 centreOf(const Object& object) {
    Vec3 centre = object.toWorld({object.rect().centre(), 0});
    Canvas* canvas = object.inParents<Canvas>();
    Camera* camera = Camera::main();
    return (canvas && !canvas->inWorld) || !camera ? Canvas::worldToScreen(centre) : camera->toScreen(centre);
}

bool isIn(const Object* object, const Object& top) {
    while (object && object != &top) object = object->parent();
    return object != nullptr;
}

bool isCalled(const Object& object, const std::string& name) {
    // Only the exact class counts, not a base, and only one outside namespaces: `Button` is
    // spelled `6Button`.
    std::string symbol = std::to_string(name.size()) + name;  // as the compiler spells a class
    return object.name() == name || std::ranges::any_of(object.components(), [&](auto& component) {
               return component->isAlive() && typeid(*component).name() == symbol;
           });
}

// The shown objects that a name stands for, in the order in which they are drawn.
std::vector<Object*> findAll(const std::string& path, const std::vector<Object*>& among = Object::roots()) {
    // For `Menu/Play`, whatever is called `Menu` has everything below it searched for `Play`, and
    // other objects pass the whole path on to their children. A plain name is looked for below a
    // match as well, so nested matches are all found, the outer one first.
    std::size_t slash = path.find('/');
    std::vector<Object*> found;
    for (Object* object : among) {
        if (!object->isShown()) continue;
        bool called = isCalled(*object, path.substr(0, slash));
        if (called && slash == path.npos) found.push_back(object);
        auto below =
            findAll(called && slash != path.npos ? path.substr(slash + 1) : path, object->children());
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

// The game has seen what was injected, and has had a frame to answer.
Flow<Json> seen() {
    co_await nextTick();
    co_await nextTick();
    co_return done();
}

// The finger stays down for at least one tick, since down and up queued together would be over
// within a single `Input::read`.
Flow<Json> tap(Vec2 at) {
    Input::injectPointer(at, true);
    co_await pass(0.05);
    Input::injectPointer(at, false);
    co_return co_await seen();
}

Flow<Json> tap(std::string name) {
    std::string obstacle = "no '" + name + "' is shown";
    std::optional<Vec2> free;
    // There is no break: later matches are drawn above earlier ones, so the last free one wins,
    // and an obstacle counts only if none was free. A hit inside the target will do, and so will
    // one around it, as with a label in a button.
    for (Object* target : findAll(name)) {
        auto hits = Input::hits(centreOf(*target));
        if (hits.empty()) obstacle = "nothing takes a touch at '" + name + "'";
        else if (isIn(hits.front(), *target) || isIn(target, *hits.front())) free = centreOf(*target);
        else obstacle = "'" + name + "' lies below '" + hits.front()->name() + "'";
    }
    if (!free) co_return error(obstacle);
    co_return co_await tap(*free);
}

// Each leg takes the same time, and the finger stops at every corner for a frame.
Flow<Json> drag(std::vector<Vec2> way, double seconds) {
    // Needs two points or more, or this divides by zero; `holdsWay` sees to that. Three points in
    // 2 seconds make two legs of 1 second.
    seconds /= double(way.size() - 1);
    Input::injectPointer(way.front(), true);
    for (std::size_t leg = 1; leg < way.size(); ++leg) {
        double start = Clock::realTime();
        for (double part = 0; part < 1;) {
            co_await nextTick();
            // Capped at 1 so that a leg ends exactly on its corner; with no time to spend it jumps
            // there in one tick.
            part = seconds > 0 ? std::min((Clock::realTime() - start) / seconds, 1.0) : 1;
            Input::injectPointer(glm::mix(way[leg - 1], way[leg], float(part)), true);
        }
    }
    co_await nextTick();
    Input::injectPointer(way.back(), false);
    co_return co_await seen();
}

// True when the text is two points or more, and a time.
bool holdsWay(const std::string& text, std::vector<Vec2>& way, double& seconds) {
    std::istringstream words(text);
    std::vector<double> numbers;
    for (double number; words >> number;) numbers.push_back(number);
    // The count must be odd, pairs and a time: `0 0 10 10 1` has the least, five.
    if (!words.eof() || numbers.size() < 5 || numbers.size() % 2 == 0) return false;
    for (std::size_t i = 1; i < numbers.size(); i += 2)
        way.push_back(upwards(Vec2(numbers[i - 1], numbers[i])));
    seconds = numbers.back();
    return true;
}

Flow<Json> press(std::string key) {
    if (key == "back") Input::injectBack();
    else if (key == "enter") Input::injectText("\n");
    else if (key == "delete") Input::injectText("\b");
    else if (key.size() == 1) Input::injectKey(key[0]);
    else co_return error("there is no key '" + key + "'");
    co_return co_await seen();
}

Flow<Json> type(std::string text) {
    Input::injectText(std::move(text));
    co_return co_await seen();
}

Flow<Json> waitFor(double seconds) {
    co_await pass(seconds);
    co_return done();
}

// Looks before it waits, so what is already there is answered without a tick, even with 0 seconds.
Flow<Json> waitUntil(std::string name, double seconds) {
    double end = Clock::realTime() + seconds;
    while (findAll(name).empty() && !Scenes::isLoaded(name)) {
        if (Clock::realTime() >= end) co_return error("no '" + name + "' came");
        co_await nextTick();
    }
    co_return done();
}

Flow<Json> setPaused(bool paused) {
    App::setPaused(paused);
    co_return co_await seen();
}

Flow<Json> minimiseFor(double seconds) {
    co_await setPaused(true);
    Clock::skip(seconds);
    Drive::onClockMoved(seconds);
    co_return co_await setPaused(false);
}

// The answer is worked out before the call, so the deed is done as soon as `perform` picks it.
Flow<Json> atOnce(Json answer) { co_return answer; }

Json shiftClock(double seconds) {
    Clock::shiftUtc(std::llround(seconds * 1000));
    Drive::onClockMoved(seconds);
    return done();
}

Flow<Json> resize(int width, int height) {
    Screen::resize(width, height);
    co_return co_await seen();
}

Json quit() {
    App::quit();
    return done();
}

Json screenshot(const std::string& file) {
    return Files::write(file, readScreen()->encodePng()) ? done() : error("can't write " + file);
}

Json state() {
    Json answer{{"scene", Scenes::active()},
                {"time", Clock::realTime()},
                {"frame", Clock::frame()},
                {"minimised", App::isPaused()},
                {"clipboard", Clipboard::get()}};
    Drive::onState(answer);
    return answer;
}

// True when the text is just these values.
bool holds(const std::string& text, auto&... values) {
    std::istringstream words(text);
    std::string more;
    // Reads from left to right and then wants nothing more: `2 x` doesn't hold a single number. A
    // failed try may leave some values changed.
    return (words >> ... >> values) && !(words >> more);
}

// No coroutine itself, so its locals are gone once the flow is returned. The flows it starts must
// therefore take their arguments by value, as they do.
Flow<Json> perform(const std::string& verb, const std::string& rest) {
    std::string name;
    Vec2 to;
    double seconds;
    bool needsPlayer = verb == "tap" || verb == "drag" || verb == "key" || verb == "type";
    if (needsPlayer && App::isPaused()) return atOnce(error("the game is minimised"));

    if (verb == "wait" && holds(rest, seconds)) return waitFor(seconds);
    if (verb == "until" && holds(rest, name, seconds)) return waitUntil(name, seconds);
    // Numbers are tried first, so `tap 100 200` is a place; other text is a name, which may hold
    // spaces.
    if (verb == "tap" && holds(rest, to.x, to.y)) return tap(upwards(to));
    if (verb == "tap" && !rest.empty()) return tap(rest);
    if (std::vector<Vec2> way; verb == "drag" && holdsWay(rest, way, seconds)) return drag(way, seconds);
    if (verb == "type" && !rest.empty()) return type(rest);
    if (verb == "key" && holds(rest, name)) return press(name);
    if (verb == "minimise" && rest.empty()) return setPaused(true);
    if (verb == "minimise" && holds(rest, seconds) && seconds >= 0) return minimiseFor(seconds);
    if (verb == "restore" && rest.empty()) return setPaused(false);
    if (verb == "resize" && holds(rest, to.x, to.y)) return resize(int(to.x), int(to.y));
    if (verb == "clock" && holds(rest, seconds)) return atOnce(shiftClock(seconds));
    if (verb == "screenshot" && !rest.empty()) return atOnce(screenshot(rest));
    if (verb == "state" && rest.empty()) return atOnce(state());
    if (verb == "quit" && rest.empty()) return atOnce(quit());
    return atOnce(error("'" + verb + (rest.empty() ? "" : " ") + rest + "' is no command"));
}

// Reads what there is and hands out one line; none when it isn't complete yet.
struct Lines {
    std::string read;
    bool ended = false;

    std::optional<std::string> next() {
        // With a timeout of 0 `poll` doesn't block the game; the loop takes all that is there. A
        // read of nothing, or a failed one, ends the input.
        for (pollfd input{STDIN_FILENO, POLLIN, 0}; !ended && poll(&input, 1, 0) > 0;) {
            char some[4096];
            ssize_t count = ::read(STDIN_FILENO, some, sizeof some);
            if (count > 0) read.append(some, count);
            else ended = true;
        }
        std::size_t end = read.find('\n');
        // At the end of the input a last line without a line break still counts.
        if (end == read.npos && !(ended && !read.empty())) return {};
        std::string line = read.substr(0, end);
        read.erase(0, end == read.npos ? end : end + 1);
        return line;
    }
};

Flow<> serve() {
    Lines lines;
    while (true) {
        auto line = lines.next();
        if (!line && lines.ended) co_return App::quit();
        if (!line) co_await nextTick();
        else if (line->find_first_not_of(" \t\r") != line->npos) {
            Json answer = co_await Drive::execute(*line);
            std::printf("%s\n", writeJson(answer).c_str());
            // Into a pipe the output is buffered, and whoever waits for the answer wouldn't get it
            // yet.
            std::fflush(stdout);
        }
    }
}

}  // namespace

void Drive::start() { run(nobody, serve()); }

Flow<Json> Drive::execute(std::string command) {
    command.erase(command.find_last_not_of(" \t\r") + 1);
    std::istringstream words(command);
    std::string verb, rest;
    // Skips the blanks after the verb but keeps those inside the rest; a verb alone leaves `rest`
    // empty.
    std::getline(words >> verb >> std::ws, rest);
    co_return co_await perform(verb, rest);
}
