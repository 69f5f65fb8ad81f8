/*
 * Plays the game turn by turn with a seeded player until time is up or the referee objects. A turn
 * first judges the state, then picks one command and steps frames until it has finished. Each
 * frame lets the mischief act before the referee looks, so that trouble excuses what follows from
 * it. Commands and news collect in a short log, which report prints with the state and a
 * screenshot.
 */
#include "tools/soaker/soak.h"

#include <fmt/ranges.h>
#include <sys/time.h>

#include "engine/base/clock.h"
#include "engine/drawing/camera.h"
#include "game/core/device_helper.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"
#include "tests/onlooker.h"
#include "tests/other_threads.h"

namespace {

constexpr double frameSeconds = 1.0 / 30;
constexpr double patience = 45;  // seconds away from home before the player heads back
constexpr std::size_t commandsKept = 30;
constexpr std::int64_t msPerDay = 86'400'000;

// A turn that takes so much of the processor ends in SIGPROF.
void windUpWatchdog(int seconds) {
    // The interval stays zero, so the timer fires once and takeTurn must wind it anew; 0 seconds
    // turns it off. It counts processor time, so a turn that merely sleeps isn't cut off.
    const itimerval limit{.it_value = {.tv_sec = seconds}};
    setitimer(ITIMER_PROF, &limit, nullptr);
}

bool showsNotice() {
    return UIManager::InstanceExists() && UIManager::Instance().ExistsUI<NoticeController>();
}

}  // namespace

// plan_ is declared first and so is filled first. The others must read plan_, since plan has been
// moved from.
Soak::Soak(RunningGame& game, Plan plan)
    : plan_(std::move(plan)),
      game_(game),
      mischief_(game_.server, game_.files, plan_.mischief, plan_.seed),
      referee_(game_.server, mischief_),
      player_(plan_.seed) {
    mischief_.spoilFiles(RunningGame::packedContent());
}

bool Soak::play() {
    referee_.beginAnew();
    AppLoader::Load();
    std::string finding;
    // Integer division cuts off the time of day: 90,000,000 ms becomes 1 day, or 86,400,000 ms.
    const std::int64_t firstMidnight = Clock::utcMs() / msPerDay * msPerDay;
    const double began = Clock::time();
    for (int day = 0; day < plan_.days && finding.empty(); ++day) {
        if (day > 0) perform(player_.stayAwayUntil(firstMidnight + day * msPerDay, plan_.seconds));
        // Counted from the start of the whole run: with 1200 seconds the first day ends at 1200,
        // the second at 2400.
        finding = playUntil(began + (day + 1) * plan_.seconds);
    }
    windUpWatchdog(0);
    if (!finding.empty()) report(finding);
    fmt::print("Seen: {}\n", fmt::join(game_.album.seen(), " "));
    if (plan_.mischief.wild) fmt::print("Made wild: {}\n", fmt::join(mischief_.madeWild(), " "));
    // With goOn the loop ends without a finding, so told_ has to be asked too.
    const bool sound = finding.empty() && told_.empty();
    fmt::print("Seed {}: {} turns and {} answers of the server in {:.0f} s of game time, {}.\n", plan_.seed,
               turns_, mischief_.answers(), Clock::time() - began, sound ? "nothing found" : "with findings");
    return sound;
}

bool Soak::takeOver() {
    referee_.beginAnew();
    // After the plan's time the turns go on until the player is home. No clock stops them here,
    // only a finding, such as the referee's dead end.
    std::string finding = playUntil(Clock::time() + plan_.seconds);
    while (finding.empty() && !Onlooker::isAtHome()) finding = takeTurn();
    if (!finding.empty()) report(finding);
    return finding.empty();
}

std::string Soak::playUntil(double time) {
    while (Clock::time() < time) {
        const std::string finding = takeTurn();
        if (finding.empty()) continue;
        if (!plan_.goOn) return finding;
        tellAndRestart(finding);
    }
    return "";
}

std::string Soak::takeTurn() {
    windUpWatchdog(60);
    ++turns_;
    if (Options::flag("verbose")) tellDifferences();
    const std::vector<TouchSpot> spots = findTouchSpots();
    if (std::string finding = judge(!spots.empty()); !finding.empty()) return finding;

    // Has to come before maybeBreakTheLink, which reads it: new trouble would spoil a comparison
    // of counts.
    mischief_.keepCalm(referee_.wantsCalm());
    if (Onlooker::isAtHome()) mischief_.maybeBreakTheLink();
    const int answers = mischief_.answers();
    // The first that fits wins. Up to 45 s away from home the player explores, then it heads back;
    // a wild run stuck at a notice for over 135 s restarts on every 20th turn.
    if (App::isPaused()) perform("restore");
    else if (referee_.wantsRest() && Clock::scale() > 0) perform("wait 1");
    else if (referee_.timeAway() < patience) perform(player_.explore(spots, Onlooker::isAtHome()));
    // To ask again and again is right when the server has named what isn't there.
    else if (plan_.mischief.wild && showsNotice() && referee_.timeAway() > 3 * patience && turns_ % 20 == 0)
        perform("restart");
    else perform(player_.headHome(spots));
    // Only a single answer can be put down to the command; none or several teach the player
    // nothing.
    if (mischief_.answers() == answers + 1) player_.noteAnswer();
    perform(player_.pause());
    return "";
}

// With wild numbers texts leave their boxes.
std::string Soak::judge(bool anythingToTouch) {
    // As behind a dialog of the phone, which some turn answers.
    if (Clock::time() != std::exchange(lastTurnAt_, Clock::time())) turnsWithoutTime_ = 0;
    else if (++turnsWithoutTime_ % 300 == 0) return "a dead end: time stands still";
    if (std::string deadEnd = referee_.deadEnd(anythingToTouch); !deadEnd.empty())
        return "a dead end: " + deadEnd;
    if (const std::string intrusion = referee_.takeIntrusion(); !intrusion.empty())
        return "unasked: " + intrusion;
    // This leaves out the counts below as well as the blemishes.
    if (plan_.mischief.wild) return "";
    for (const std::string& blemish : referee_.lastingBlemishes()) {
        if (!plan_.goOn) return "a blemish: " + blemish;
        // The part before the colon is the key, so one kind of blemish is told once. Without a
        // colon the whole text is.
        if (told_.insert(blemish.substr(0, blemish.find(':'))).second)
            fmt::print("{:7.1f}  a blemish: {}\n", Clock::time(), blemish);
    }
    return referee_.wrongCounts();
}

void Soak::tellAndRestart(const std::string& finding) {
    const Json state = RunningGame::state();
    // Mode and popups belong to the key, so the same sentence in another place is reported again.
    if (told_.insert(finding + writeJson(member(state, "mode")) + writeJson(member(state, "popups"))).second)
        report(finding);
    perform("restart");
    // Otherwise the referee's old times would bring the same dead end at once.
    referee_.beginAnew();
}

void Soak::perform(const std::string& line) {
    // Waits stay out of the log, where they would push out commands that matter.
    if (!line.starts_with("wait")) note(line);
    perform(line, [this] { frame(); });
}

void Soak::perform(const std::string& line, const std::function<void()>& frame) {
    if (line == "restart") return DeviceHelper::Instance().RestartApplication();
    // The command goes in as a parameter, which the coroutine keeps a copy of; a capture would die
    // with the lambda at the end of this statement. What follows a # is cut off first.
    const Routine command = run(nobody, [](std::string command) -> Flow<> {
        co_await Drive::execute(command);
    }(line.substr(0, line.find('#'))));
    while (command.isRunning()) frame();
}

void Soak::frame() {
    waitForOtherThreads();  // until the game has heard what has happened between the frames
    plan_.step(frameSeconds);
    waitForOtherThreads();
    // takeNews and the mischief's afterFrame both move lastTrouble_, on which the referee's
    // patience rests, so they come before it.
    if (const std::string news = mischief_.takeNews(); !news.empty()) note("# the server: " + news);
    mischief_.afterFrame();
    referee_.afterFrame();
    // Five times per second of game time, at 30 frames.
    if (Clock::frame() % 6 == 0) game_.album.look();
}

void Soak::note(const std::string& line) {
    lastCommands_.push_back(fmt::format("{:7.1f}  {}", Clock::time(), line));
    if (Options::flag("verbose")) fmt::print(stderr, "{}\n", lastCommands_.back());
    if (lastCommands_.size() > commandsKept) lastCommands_.pop_front();
}

// From when on the game has other counts than the server.
void Soak::tellDifferences() {
    const std::string now = Onlooker::differences(game_.server);
    // Noted only when the text changes, not on every turn.
    if (std::exchange(differences_, now) != now) note("# " + (now.empty() ? "the counts agree" : now));
}

// Also called after a crash, so what needs least of the game is printed first.
void Soak::report(std::string_view finding) const {
    fmt::print("The last commands:\n{}\n", fmt::join(lastCommands_, "\n"));
    fmt::print("FOUND with seed {} after {:.1f} s, {}\n", plan_.seed, Clock::time(), finding);
    std::fflush(stdout);  // after a crash the rest may fail
    Json state = RunningGame::state();
    fmt::print("State: {}\n", writeJson(state));
    if (Files::write(plan_.screenshot, readScreen()->encodePng()))
        fmt::print("Screenshot: {}\n", plan_.screenshot);
    std::fflush(stdout);
}
