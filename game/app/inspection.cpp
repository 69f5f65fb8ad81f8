/*
 * Reads the stage as it is drawn and reports where a touch would land and what looks wrong. Both
 * reports walk the stage's entries, which run from the bottom to the top: findTouchSpots goes
 * backwards to meet the topmost first, and findBlemishes goes forwards, so that what lies below an
 * entry is what came before it. Small helpers turn an entry into a rectangle of pixels, cut to its
 * clip where only the visible part counts. The stage is taken anew in each call, and nothing is
 * kept between calls.
 */
#include "game/app/inspection.h"

#include <fmt/format.h>

#include <algorithm>
#include <glm/common.hpp>
#include <ranges>
#include <set>
#include <span>

#include "engine/assets/atlases.h"
#include "engine/drawing/stage.h"
#include "engine/widgets/widgets.h"
#include "game/app/screen_album.h"
#include "game/ui/guide/guide_mask.h"
#include "game/ui/ui_popup_base.h"

namespace {

using StageEntry = Stage::Entry;

Rect pixelsOf(const StageEntry& entry, const Rect& area) {
    // Placing may turn an axis round, so the corners are sorted again: (5, 100) and (15, 80)
    // become min (5, 80) and max (15, 100).
    const Place place = entry.look.place(entry.graphic);
    const Vec2 a = place(area.min), b = place(area.max);
    return {glm::min(a, b), glm::max(a, b)};
}

Rect pixelsOf(const StageEntry& entry) {
    return pixelsOf(entry, entry.graphic ? entry.graphic->area() : entry.object->rect());
}

// None of it shows when `min` is not below `max`.
Rect shownPixelsOf(const StageEntry& entry) {
    const Bounds& clip = entry.look.clip;
    const Rect all = pixelsOf(entry);
    return {glm::max(all.min, Vec2(clip.left, clip.top)), glm::min(all.max, Vec2(clip.right, clip.bottom))};
}

// Less than a pixel counts as nothing, and so does a rectangle clipped away: from 50 to 40 its
// size is -10.
bool hasArea(const Rect& rect) { return rect.size().x >= 1 && rect.size().y >= 1; }

// From the object upwards the first that hears such touches.
Object* takerOf(Object* object, bool ComponentHooks::*kind) {
    // A component that is disabled or no longer alive is passed over, so a parent may take the
    // touch instead.
    for (; object; object = object->parent())
        for (auto& component : object->components())
            if (component->isAlive() && component->isEnabled() && component->hooks().*kind) return object;
    return nullptr;
}

// The middle first, then around it; of the tutorial's mask only the hole matters.
std::vector<Vec2> placesToTry(const StageEntry& entry) {
    if (auto* mask = entry.object->get<GuideMask>(); mask && hasArea(mask->Hole()))
        return {pixelsOf(entry, mask->Hole()).centre()};
    // An area of 200 x 100 at the origin is tried at (100, 50), (30, 50), (170, 50), then (100,
    // 15) and on, nine places in all. One without a visible area gives no place.
    const Rect shown = shownPixelsOf(entry);
    std::vector<Vec2> places;
    if (hasArea(shown))
        for (float y : {0.5f, 0.15f, 0.85f})
            for (float x : {0.5f, 0.15f, 0.85f}) places.push_back(shown.min + shown.size() * Vec2(x, y));
    return places;
}

Ref<Sprite> tileOf(const Graphic& graphic) {
    // Stays empty for graphics that are neither an image nor a sprite view.
    Ref<Sprite> sprite;
    if (auto* image = dynamic_cast<const Image*>(&graphic)) sprite = image->sprite;
    if (auto* view = dynamic_cast<const SpriteView*>(&graphic)) sprite = view->sprite;
    return sprite && AtlasRegistry::isTile(*sprite) ? sprite : nullptr;
}

bool holdsPlaceholder(const std::string& text) {
    // Finds {0} to {9}, as in "Win {0} coins", but not {10} or a name in braces.
    for (char digit = '0'; digit <= '9'; ++digit)
        if (text.find(std::string{'{', digit, '}'}) != text.npos) return true;
    return false;
}

// A text that was given no size has no box, and one line may be higher than its own.
bool leavesItsBox(const Text& text) {
    const Vec2 box = text.object().size();
    if (text.fit || box == Layout().size) return false;
    // Half the font size is tolerated: at size 20 a text 109 wide passes in a box 100 wide, and
    // one 111 wide doesn't.
    const Vec2 beyond = text.preferredSize() - glm::max(box, Vec2(0, text.fontSize * Glyphs::lineHeight));
    return std::max(beyond.x, beyond.y) > text.fontSize / 2;
}

std::string_view faultOf(const Text& text) {
    // Only the first fault is told, and an empty answer means none. A missing text comes first, as
    // its size would say nothing.
    if (text.text->find(" is not found") != std::string::npos) return "is missing";
    if (holdsPlaceholder(text.text)) return "is not filled in";
    return leavesItsBox(text) ? "leaves its box" : "";
}

// Panels wait beyond the edge on purpose, with all their buttons; popups have no such place.
bool isButtonOutside(const StageEntry& entry) {
    const Object& object = *entry.object;
    if (!entry.look.isUi || !entry.look.touchable || !object.get<Button>()) return false;
    // What lies in a scrolled or masked view may well be outside for now.
    if (object.inParents<ScrollView>() || object.inParents<Mask>()) return false;
    const Rect screen{Vec2(0), entry.look.screen}, button = pixelsOf(entry);
    // The second test spares a button so large that it covers the middle of the screen while its
    // own centre is outside.
    if (screen.contains(button.centre()) || button.contains(screen.centre())) return false;
    return hasArea(shownPixelsOf(entry)) || object.inParents<UIPopupBase>();
}

// The hole of the tutorial's mask shows only the dark plane of a popup, below which its target must lie.
bool pointsAtNothing(const StageEntry& guide, std::span<const StageEntry> below) {
    const auto* mask = guide.object->get<GuideMask>();
    if (!mask || !hasArea(mask->Hole())) return false;
    const Vec2 place = pixelsOf(guide, mask->Hole()).centre();
    // Searches from the top down for the first graphic that can be seen at the hole. The two
    // alphas multiply: 0.5 and 0.1 make 0.05, which is too faint to count.
    const auto shown = std::ranges::find_if(below | std::views::reverse, [=](const StageEntry& entry) {
        return entry.graphic && entry.look.alpha * entry.graphic->alpha() >= 0.1f && entry.covers(place);
    });
    return shown != below.rend() && shown->object->inParents<UIPopupMaskController>();
}

}  // namespace

std::vector<TouchSpot> findTouchSpots() {
    // Holds copies of the entries, because the stage itself lives only as long as the loop below.
    std::vector<StageEntry> stopping;  // topmost first
    for (const Stage stage = Stage::onScreen();
         const StageEntry& entry : stage.entries() | std::views::reverse)
        if (entry.look.touchable && (entry.takesTouch || entry.graphic->touch) &&
            !entry.object->inParents<GuideArrowMask>())
            stopping.push_back(entry);

    std::vector<TouchSpot> spots;
    for (const StageEntry& entry : stopping) {
        Object* tapped = takerOf(entry.object, &ComponentHooks::touch);
        Object* dragged = takerOf(entry.object, &ComponentHooks::drag);
        // A button that is switched off takes no tap, but a drag that starts on it may still move
        // a list around it.
        if (auto* button = tapped ? tapped->get<Button>() : nullptr; button && !button->interactable)
            tapped = nullptr;
        Object* taker = tapped ? tapped : dragged;
        // One spot for each taker is enough, though several of its graphics may stop touches.
        if (!taker || std::ranges::count(spots, taker, &TouchSpot::object) > 0) continue;
        for (Vec2 place : placesToTry(entry)) {
            // Rounded before the test, so that the place tested is the very one reported.
            place = glm::round(place);
            auto top = std::ranges::find_if(stopping, [=](auto& other) { return other.covers(place); });
            // The touch goes to the topmost entry at this place. If that is another object's, the
            // next place is tried, and an object covered at each of them gets no spot.
            if (top == stopping.end() || top->object != entry.object) continue;
            spots.push_back({taker, place, tapped != nullptr, dragged != nullptr});
            break;
        }
    }
    return spots;
}

std::vector<std::string> findBlemishes() {
    // The set sorts the findings and drops repeated ones.
    std::set<std::string> found;
    const Stage stage = Stage::onScreen();
    const std::span<const StageEntry> entries = stage.entries();
    for (const StageEntry& entry : entries) {
        if (entry.look.alpha < 0.1f) continue;
        auto note = [&](std::string_view what) {
            found.insert(fmt::format("{} {}", nameWithScreen(*entry.object), what));
        };
        if (isButtonOutside(entry)) note("lies outside the screen");
        // The distance from the first entry is the index, so just the entries below this one are
        // passed. That needs the loop to go by reference.
        if (pointsAtNothing(entry, entries.first(&entry - entries.data()))) note("points at what is covered");
        // The two checks above also hold for entries without a graphic; those below need one that
        // can be seen.
        if (!entry.graphic || entry.graphic->alpha() < 0.1f || !hasArea(shownPixelsOf(entry))) continue;
        if (auto tile = tileOf(*entry.graphic)) note("lacks its sprite " + tile->name);
        if (auto* text = dynamic_cast<Text*>(entry.graphic))
            if (std::string_view fault = faultOf(*text); !fault.empty())
                note(fmt::format("{}: \"{}\"", fault, text->text.get()));
    }
    return {found.begin(), found.end()};
}

std::string nameWithScreen(const Object& object) {
    const UIBase* screen = object.inParents<UIBase>();
    if (!screen) return object.name();
    const std::string name = ScreenAlbum::nameOf(*screen);
    // A button "Close" on a screen named "Shop" gives "Shop/Close"; the screen itself gives just
    // "Shop".
    return &screen->object() == &object ? name : name + "/" + object.name();
}
