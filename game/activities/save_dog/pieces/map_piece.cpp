/*
 * Gives the pieces of a level their shared behaviour and plays their picture sequences. Physics
 * contacts reach onTouch and onOverlap only after start, and init has to come before anything that
 * uses level(). FrameAnimation keeps its own clock and advances in update.
 */
#include "game/activities/save_dog/pieces/map_piece.h"

#include "game/activities/save_dog/level/level_controller.h"

void MapPiece::init(LevelController& level) { _levelController = level; }

void MapPiece::start() {
    // Set before startGame, so contacts that arise while it runs are already passed on.
    _hasStarted = true;
    startGame();
}

void MapPiece::onContact(Collider& other, Vec2 normal) {
    if (_hasStarted) onTouch(other, normal);
}

void MapPiece::onTrigger(Collider& other) {
    if (_hasStarted) onOverlap(other);
}

Object* MapPiece::vanish(std::string_view effect) {
    object().setActive(false);
    return level().showParticleEffect(effect, object());
}

bool MapPiece::isNamed(const Collider& other, std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, other.object().name()) != names.end();
}

bool MapPiece::nameHas(const Collider& other, std::string_view part) {
    // Finds part of a name, so "Bee" also matches "Bee2_4".
    return other.object().name().find(part) != std::string::npos;
}

// Normalizing a zero vector would divide by zero.
Vec2 MapPiece::unit(Vec2 way) { return glm::length(way) > 1e-5f ? glm::normalize(way) : Vec2(0); }

void FrameAnimation::play(SpriteView& view, std::vector<Frame> frames, bool loop) {
    _view = view;
    _frames = std::move(frames);
    _loop = loop;
    _next = 0;
    _waited = 0;
}

void FrameAnimation::update(float seconds) {
    _waited += seconds;
    // Handles several frames after a long update, but at most one round of the list, so a looping
    // list whose waits are all zero cannot run forever.
    for (std::size_t most = _frames.size(); most > 0 && isPlaying() && _waited >= _frames[_next].wait;
         --most) {
        _waited -= _frames[_next].wait;
        if (_view && _frames[_next].sprite) _view->setSprite(_frames[_next].sprite);
        _next = (_next + 1) % _frames.size();
        // stop empties the list, and isPlaying then ends the loop before _frames is indexed again.
        if (_next == 0 && !_loop) stop();
    }
}
