/*
 * Reads sets of clips from XML, keeps them, and shows a clip at a given time. load() gives a
 * shared set, from the bundle at home or else from the resources, and read() builds it in one go.
 * After that a set is constant, so players may keep pointers to its clips as long as they hold the
 * set. Clip::show() writes into the Pose of each node, and Pose::shape() brings that into the
 * drawing without touching the object's own place.
 */
#include "engine/widgets/clips.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <map>
#include <pugixml.hpp>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/drawing/stage.h"
#include "engine/world/object.h"

void Pose::shape(Look& look) const {
    // Move, turn, scale in this order: the picture is scaled first, so its size changes neither
    // the way it moves nor its angle.
    look.world = glm::translate(look.world, Vec3(move, 0));
    if (turn != 0) look.world = glm::rotate(look.world, glm::radians(turn), Vec3(0, 0, 1));
    look.world = glm::scale(look.world, Vec3(scale, 1));
    look.alpha *= std::clamp(alpha, 0.0f, 1.0f);
}

void Clip::show(Object& root, float time) const {
    for (const Part& part : parts) {
        Object* node = part.node.empty() ? &root : root.findBelow(part.node);
        // Before its start a part leaves the pose as it is, so an earlier part may still hold the
        // same property. Where two write it at once, the later in the list wins.
        if (!node || time < part.at) continue;
        // Through all values in turn, each step in the same time and with its ease.
        float steps = float(part.values.size() - 1);
        // Three values make two steps: halfway through, done is 1, which is the start of step 1.
        // At the end it is 2, and the limit below keeps step 1 with its ease at 1, the last value.
        // This needs at least two values, which readValues() sees to.
        float done = part.seconds > 0 ? std::min((time - part.at) / part.seconds, 1.0f) * steps : steps;
        auto step = std::min(std::size_t(done), part.values.size() - 2);
        Vec2 value = glm::mix(part.values[step], part.values[step + 1], ease(part.ease, done - float(step)));

        Pose& pose = node->getOrAdd<Pose>();
        switch (part.what) {
            case Part::What::Scale: pose.scale = value; break;
            case Part::What::Move: pose.move = value; break;
            case Part::What::Turn: pose.turn = value.x; break;
            case Part::What::Alpha: pose.alpha = value.x; break;
        }
    }
}

void Clips::rest(Object& root) {
    // The poses stay on their objects with values that change nothing.
    for (Pose* pose : root.allInChildren<Pose>()) {
        pose->move = Vec2(0), pose->scale = Vec2(1);
        pose->turn = 0, pose->alpha = 1;
    }
}

const Clip* Clips::find(std::string_view name) const {
    auto found = std::ranges::find(all, name, &Clip::name);
    return found == all.end() ? nullptr : &*found;
}

namespace {

// "0.5, 1" or "0 -20, 0 0": at least two.
bool readValues(std::string_view text, std::vector<Vec2>& values) {
    while (true) {
        std::size_t comma = std::min(text.find(','), text.size());
        if (!readSetting(text.substr(0, comma), values.emplace_back())) return false;
        if (comma == text.size()) return values.size() > 1;
        text.remove_prefix(comma + 1);
    }
}

bool readPart(pugi::xml_node xml, Clip& clip) {
    static const std::pair<const char*, Clip::Part::What> kinds[] = {{"scale", Clip::Part::What::Scale},
                                                                     {"move", Clip::Part::What::Move},
                                                                     {"turn", Clip::Part::What::Turn},
                                                                     {"alpha", Clip::Part::What::Alpha}};
    Clip::Part part;
    part.node = xml.attribute("node").value();
    part.at = xml.attribute("at").as_float();
    // Without its own length a part takes that of the clip so far, which the parts before it may
    // have stretched. So the order of parts in the file matters.
    part.seconds = xml.attribute("seconds").as_float(clip.seconds);
    if (auto ease = xml.attribute("ease"); ease && !readSetting(ease.value(), part.ease)) return false;
    for (auto& [name, what] : kinds) {
        auto values = xml.attribute(name);
        if (!values) continue;
        part.what = what;
        part.values.clear();
        if (!readValues(values.value(), part.values)) return false;
        // One element may change several properties; each becomes a part with the same node, times
        // and ease.
        clip.parts.push_back(part);
    }
    // A clip lasts at least until its last part is done: a part at 0.1 that takes 0.4 stretches a
    // clip of 0.3 to 0.5.
    clip.seconds = std::max(clip.seconds, part.at + part.seconds);
    return !part.values.empty();
}

Clips read(const std::string& name, std::string_view text) {
    Clips clips;
    pugi::xml_document xml;
    auto result = xml.load_buffer(text.data(), text.size());
    // No return here: whatever clips the parser did get are still read, and the set may be empty.
    if (!result) logError("animations/{}: {}", name, result.description());
    for (pugi::xml_node node : xml.child("Clips").children("Clip")) {
        Clip& clip = clips.all.emplace_back();
        clip.name = node.attribute("name").value();
        clip.state = node.attribute("state").as_string(clip.name.c_str());
        clip.call = node.attribute("call").value();
        clip.speed = node.attribute("speed").value();
        clip.seconds = node.attribute("seconds").as_float();
        clip.loop = node.attribute("loop").as_bool();
        clip.cut = node.attribute("cut").as_bool();
        clip.start = node.attribute("start").as_bool();
        for (pugi::xml_node part : node.children("Part"))
            if (!readPart(part, clip))
                logError("animations/{}: a part of '{}' doesn't read", name, clip.name);
    }
    return clips;
}

// Two sorts of keys: names for sets from the resources or add(), whole texts for those of bundles.
std::map<std::string, std::shared_ptr<const Clips>> known;

}  // namespace

void Clips::add(const std::string& name, std::string_view xml) {
    // Whoever holds the former set keeps it; the new one comes with the next load() of this name.
    known[name] = std::make_shared<Clips>(read(name, xml));
}

std::shared_ptr<const Clips> Clips::load(const std::string& name, Bundle* home) {
    if (auto own = home ? home->load<TextAsset>("animations/" + name) : nullptr) {
        auto& clips = known[own->text];  // by their text: bundles use equal names
        if (!clips) clips = std::make_shared<Clips>(read(name, own->text));
        return clips;
    }
    // A missing file leaves an empty set under its name, so later calls find that and neither
    // search nor log again.
    auto [found, fresh] = known.try_emplace(name);
    if (!fresh) return found->second;
    auto file = name.empty() ? nullptr : Resources::load<TextAsset>("animations/" + name);
    if (!file && !name.empty()) logError("There is no animation '{}'.", name);
    return found->second = std::make_shared<Clips>(file ? read(name, file->text) : Clips());
}
