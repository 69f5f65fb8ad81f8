/*
 * Lets another program play through standard input: one command a line, one line of JSON as the
 * answer. start runs serve, which asks Lines for input once a frame, awaits execute and prints
 * what it returns. The next line is taken only after that, so commands run strictly one after the
 * other. Touches go in through Input's inject calls and last over several frames, which is why
 * most commands are flows.
 */
#include "engine/drive.h"

#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <glm/common.hpp>
#include <sstream>

#include "engine/app.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/input.h"
#include "engine/object.h"
#include "engine/scenes.h"

Signal<Json&> Drive::onState;

namespace {

Json done() { return {{"ok", true}}; }
Json error(std::string text) { return {{"error", std::move(text)}}; }

// In the player's time, which goes on while the game's stands still.
Flow<> pass(double seconds) {
    // The small slack keeps rounding from costing one more frame; 0 seconds don't wait at all.
    for (double end = Clock::realTime() + seconds - 1e-6; Clock::realTime() < end;) co_await nextFrame();
}

// Commands count y from the top, the engine from the bottom: 100 on a screen 1136 high becomes
// 1036.
Vec2 upwards(Vec2 pixel) { return {pixel.x, Screen::size().y - pixel.y}; }

Vec2 centreOf(const Object& object) {
    Vec3 centre = object.toWorld({object.rect().centre(), 0});
    Canvas* canvas = object.inParents<Canvas>();
    Camera* camera = Camera::main();
    // Only a canvas inside the world, or an object without one, is seen through the camera.
    return (canvas && !canvas->inWorld) || !camera ? Canvas::worldToScreen(centre) : camera->toScreen(centre);
}

// An object counts as being in itself; null is in nothing.
bool isIn(const Object* object, const Object& top) {
    while (object && object != &top) object = object->parent();
    return object != nullptr;
}

Flow<Json> tap(Vec2 at) {
    Input::injectPointer(at, true);
    co_await pass(0.05);
    Input::injectPointer(at, false);
    // Injected input takes effect with the next step, so the answer waits until the release has
    // been handled.
    co_await nextFrame();
    co_await nextFrame();
    co_return done();
}

Flow<Json> tap(std::string name) {
    Object* target = Object::findShown(name);
    if (!target) co_return error("no '" + name + "' is shown");
    Vec2 at = centreOf(*target);
    auto hits = Input::hits(at);
    if (hits.empty()) co_return error("nothing takes a touch at '" + name + "'");
    // The hit may be a part of the target, such as a button's label, or a parent that takes
    // touches for it. Anything else on top would get the tap instead.
    if (!isIn(hits.front(), *target) && !isIn(target, *hits.front()))
        co_return error("'" + name + "' lies below '" + hits.front()->name() + "'");
    co_return co_await tap(at);
}

Flow<Json> drag(Vec2 from, Vec2 to, double seconds) {
    double start = Clock::realTime();
    Input::injectPointer(from, true);
    for (double part = 0; part < 1;) {
        co_await nextFrame();
        // The share follows the time, not the number of frames: 0.125 s into 0.5 s is 0.25. With 0
        // seconds the pointer jumps to the end in one move.
        part = seconds > 0 ? std::min((Clock::realTime() - start) / seconds, 1.0) : 1;
        Input::injectPointer(glm::mix(from, to, float(part)), true);
    }
    co_await nextFrame();
    Input::injectPointer(to, false);
    co_await nextFrame();
    co_return done();
}

Flow<Json> waitUntil(std::string name, double seconds) {
    double end = Clock::realTime() + seconds;
    // Looks before it checks the time, so a name that is already there succeeds even with 0
    // seconds.
    while (!Object::findShown(name) && !Scenes::isLoaded(name)) {
        if (Clock::realTime() >= end) co_return error("no '" + name + "' came");
        co_await nextFrame();
    }
    co_return done();
}

Json screenshot(const std::string& file) {
    return Files::write(file, readScreen()->encodePng()) ? done() : error("can't write " + file);
}

Json state() {
    Json answer{{"scene", Scenes::active()}, {"time", Clock::realTime()}};
    Drive::onState(answer);
    return answer;
}

// Reads what there is and hands out one line; none when it isn't complete yet.
struct Lines {
    std::string read;
    bool ended = false;

    std::optional<std::string> next() {
        // A timeout of 0 makes poll return at once, so that waiting for input never holds up a
        // frame. End of input and a read error both count as the end.
        for (pollfd input{STDIN_FILENO, POLLIN, 0}; !ended && poll(&input, 1, 0) > 0;) {
            char some[4096];
            ssize_t count = ::read(STDIN_FILENO, some, sizeof some);
            if (count > 0) read.append(some, count);
            else ended = true;
        }
        std::size_t end = read.find('\n');
        // Once the input has ended, a last line without a line break is handed out as well.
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
        if (!line) co_await nextFrame();
        else if (line->find_first_not_of(" \t\r") != line->npos) {
            Json answer = co_await Drive::execute(*line);
            std::printf("%s\n", writeJson(answer).c_str());
            // Output to a pipe is buffered in blocks; without the flush the other side would wait
            // for an answer that is still in here.
            std::fflush(stdout);
        }
    }
}

}  // namespace

void Drive::start() { run(nobody, serve()); }

Flow<Json> Drive::execute(std::string command) {
    std::istringstream words(command);
    std::string verb, name;
    words >> verb;
    // A failed read leaves the stream failed, so callers read all their numbers first and test the
    // stream once.
    auto number = [&] {
        double value = 0;
        words >> value;
        return value;
    };
    auto place = [&] {
        // Declarators are evaluated in order, so x is read before y; as two arguments of one call
        // their order would be open.
        double x = number(), y = number();
        return upwards({x, y});
    };

    if (verb == "wait") {
        double seconds = number();
        if (words) {
            co_await pass(seconds);
            co_return done();
        }
    } else if (verb == "until") {
        words >> name;
        double seconds = number();
        if (words) co_return co_await waitUntil(name, seconds);
    } else if (verb == "tap") {
        // Remembers where the arguments begin: "tap 100 200" is a place, while "tap Play" fails as
        // numbers, goes back here and is read as a name.
        auto begin = words.tellg();
        Vec2 at = place();
        if (words) co_return co_await tap(at);
        words.clear();
        words.seekg(begin);
        if (words >> name) co_return co_await tap(name);
    } else if (verb == "drag") {
        Vec2 from = place(), to = place();
        double seconds = number();
        if (words) co_return co_await drag(from, to, seconds);
    } else if (verb == "key") {
        if (words >> name && name == "back") {
            Input::injectBack();
            co_await nextFrame();
            co_return done();
        }
    } else if (verb == "screenshot") {
        // Takes the rest of the line, so a file name may contain spaces.
        if (std::getline(words >> std::ws, name)) co_return screenshot(name);
    } else if (verb == "state") {
        co_return state();
    } else if (verb == "quit") {
        App::quit();
        co_return done();
    }
    // Known verbs with missing or unreadable arguments end up here too.
    co_return error("'" + command + "' is no command");
}
