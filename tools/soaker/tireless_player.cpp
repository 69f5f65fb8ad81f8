#include "tools/soaker/tireless_player.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "engine/app.h"
#include "engine/base/clock.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/widgets/widgets.h"
#include "tests/onlooker.h"

namespace {

// Where the pieces of a board show, on the screenshot: they have no hooks of their own to be found by.
std::vector<Vec2> piecesToDrag() {
    std::vector<Vec2> places;
    const Object* first = Object::findTagged("dragItem");
    if (!first || !first->isShown()) return places;
    for (const Object* piece : first->parent()->children()) places.push_back(Onlooker::placeOf(*piece));
    return places;
}

}  // namespace

std::string TirelessPlayer::explore(const std::vector<TouchSpot>& spots, bool mayLeaveTheGame) {
    if (std::exchange(mayType_, false))
        return dice_.oneOf(std::array{"type Ann", "type 12", "type Äö 日本 <a very long line> 'indeed'"});
    if (mayLeaveTheGame && dice_.oneIn(120))
        return dice_.oneOf(std::array{"restart", "minimise 30", "minimise 600", "minimise 1000"});
    if (dice_.oneIn(60))
        return dice_.oneOf(std::array{"resize 640 1136", "resize 540 1260", "resize 768 1024"});

    if (const auto pieces = piecesToDrag(); !pieces.empty() && dice_.oneIn(2)) {
        const Vec2 from = dice_.oneOf(pieces);
        return Onlooker::dragCommand(from, dice_.oneOf(pieces), 0.2);
    }

    const auto habit =
        std::ranges::find(spots, habit_, [](auto& spot) { return nameWithScreen(*spot.object); });
    if (habitTurns_ > 0 && habit != spots.end()) {
        --habitTurns_;
        return touch(*habit, spots);
    }

    const int roll = dice_.below(100);
    if (roll < 4) return "key back";
    if (roll < 13) return swipe();
    if (roll < 16 || spots.empty()) return Onlooker::tapCommand(anywhere());
    std::vector<TouchSpot> fruitful = spots;
    std::erase_if(fruitful, [&](auto& spot) { return !fruitful_.contains(nameWithScreen(*spot.object)); });
    if (roll < 45 && !fruitful.empty()) return touch(dice_.oneOf(fruitful), spots);
    return touch(dice_.oneIn(4) ? dice_.oneOf(spots) : leastTried(spots), spots);
}

std::string TirelessPlayer::headHome(const std::vector<TouchSpot>& spots) {
    habitTurns_ = 0;
    std::vector<TouchSpot> waysOut;
    std::ranges::copy_if(spots, std::back_inserter(waysOut), Onlooker::soundsLikeAWayOut);
    if (dice_.oneIn(4)) return "key back";
    if (!waysOut.empty() && !dice_.oneIn(3)) return touch(dice_.oneOf(waysOut), spots);
    return explore(spots, false);
}

// Now and then it stays with what has worked, as a player stays at the slot: only so it gets far in an event.
void TirelessPlayer::noteAnswer() {
    fruitful_.insert(lastTouched_);
    if (lastTouched_ == habit_ || !dice_.oneIn(3)) return;
    habit_ = lastTouched_;
    habitTurns_ = dice_.below(120);
}

// Mostly a player's pace, but also in the middle of an animation, and long enough to see one through.
std::string TirelessPlayer::pause() {
    return fmt::format("wait {}", dice_.oneOf(std::array{0.0, 0.1, 0.3, 0.5, 0.5, 1.0, 1.2, 2.5}));
}

// At any hour, since some events last only a part of their day. In one visit of three midnight comes half-way.
std::string TirelessPlayer::stayAwayUntil(std::int64_t dayBegins, double visit) {
    const std::int64_t midnight = (dayBegins - Clock::utcMs()) / 1000;
    const std::int64_t seconds =
        midnight + (dice_.oneIn(3) ? -static_cast<std::int64_t>(visit / 2) : dice_.below(22 * 3600));
    return fmt::format("minimise {}", std::max<std::int64_t>(seconds, 1));
}

const TouchSpot& TirelessPlayer::leastTried(const std::vector<TouchSpot>& spots) {
    std::vector<std::pair<int, int>> ranks;
    for (const TouchSpot& spot : spots)
        ranks.emplace_back(tries_[nameWithScreen(*spot.object)], dice_.below(1000));
    return spots[std::ranges::min_element(ranks) - ranks.begin()];
}

std::string TirelessPlayer::touch(const TouchSpot& spot, const std::vector<TouchSpot>& all) {
    const std::string name = nameWithScreen(*spot.object);
    ++tries_[lastTouched_ = name];
    mayType_ = spot.object->get<TextInput>();
    std::string command = Onlooker::tapCommand(spot.at);
    if (!spot.takesTaps || (spot.takesDrags && dice_.oneIn(2)))
        command = Onlooker::dragCommand(spot.at, dice_.oneIn(2) ? dice_.oneOf(all).at : anywhere(), 0.3);
    else if (dice_.oneIn(15)) command = Onlooker::dragCommand(spot.at, spot.at, 1.5);  // holds it
    return command + "  # " + name;
}

std::string TirelessPlayer::swipe() {
    const Vec2 from = anywhere() / 2.0f + Screen::size() / 4.0f;
    const Vec2 way = dice_.oneOf(std::array<Vec2, 6>{{{0, 1}, {0, -1}, {0, 1}, {0, -1}, {1, 0}, {-1, 0}}});
    return Onlooker::dragCommand(from, from + way * Screen::size() / 4.0f, 0.15);
}

Vec2 TirelessPlayer::anywhere() {
    return {dice_.below(int(Screen::size().x)), dice_.below(int(Screen::size().y))};
}
