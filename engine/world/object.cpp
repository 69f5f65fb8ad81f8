/*
 * Keeps the tree of objects, what is shown in it, and where things lie. An object stores its place
 * relative to its parent, as an offset from an anchor with a turn and a scale. World values are
 * worked out on demand by walking up the parents, so moving a parent needs no update below it.
 * Whether an object is shown is stored instead, so a change of parent or activity must be passed
 * on through World::refreshBelow.
 */
#include "engine/world/object.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/mat3x3.hpp>
#include <glm/mat4x4.hpp>

#include "engine/world/timer.h"
#include "engine/world/world.h"

namespace {

// Turns around z first, then x, then y.
glm::mat3 turnOf(Vec3 angles) {
    Vec3 s = glm::sin(glm::radians(angles)), c = glm::cos(glm::radians(angles));
    glm::mat3 z{c.z, s.z, 0, -s.z, c.z, 0, 0, 0, 1};
    // Spares two matrix products for the flat case.
    if (angles.x == 0 && angles.y == 0) return z;
    glm::mat3 x{1, 0, 0, 0, c.x, s.x, 0, -s.x, c.x};
    glm::mat3 y{c.y, 0, -s.y, 0, 1, 0, s.y, 0, c.y};
    return y * x * z;
}

Vec3 anglesOf(const glm::mat3& turn) {
    // Undoes turnOf: the third column of y * x * z is (sin y cos x, -sin x, cos y cos x). Rounding
    // can push the sine just past 1, where asin would give NaN, hence the clamp. The x angle comes
    // back between -90 and 90, so the angles may differ from those put in though the turn is the
    // same.
    float x = std::asin(std::clamp(-turn[2][1], -1.0f, 1.0f));
    return glm::degrees(Vec3(x, std::atan2(turn[2][0], turn[2][2]), std::atan2(turn[0][1], turn[1][1])));
}

// What has no extent is all in one place.
Vec3 divide(Vec3 a, Vec3 by) {
    return {by.x == 0 ? 0 : a.x / by.x, by.y == 0 ? 0 : a.y / by.y, by.z == 0 ? 0 : a.z / by.z};
}

const std::string_view separator = "/";

}  // namespace

Object& Object::create(std::string name, Object* parent) {
    Object& object = *new Object;
    object.name_ = std::move(name);
    object.link(parent);
    // Set directly, as a new object has no components to be told.
    object.shown_ = !parent || parent->shown_;
    return object;
}

Object::~Object() {
    // A parent owns its children. Their destructors don't unlink them, so this list stays as it is
    // during the loop.
    for (Object* child : children_) delete child;
}

void Object::destroy() { World::get().end(*this); }

void Object::destroyAfter(double seconds) {
    after(*this, seconds, [this] { destroy(); });
}

void Object::destroyNow() {
    if (ended_) return;
    destroy();
    // Out of the tree at once: it then stands neither among its parent's children nor among the
    // roots.
    unlink();
}

void Object::destroyChildren() {
    // Walks a copy, so the loop holds whatever ending a child does to the list.
    for (Object* child : std::vector(children_)) child->destroy();
}

void Object::keepAcrossScenes() {
    kept_ = true;
    // A parent deletes its children, so a kept object becomes a root, at the same place in the
    // world.
    if (parent_) setParent(nullptr, Keep::World);
}

void Object::setName(std::string name) { name_ = std::move(name); }

void Object::setActive(bool active) {
    if (active == active_ || !mayShow_) return;
    active_ = active;
    World::get().refreshBelow(*this);
}

void Object::hideForGood() {
    // Must come first, since setActive does nothing once mayShow_ is false.
    setActive(false);
    mayShow_ = false;
}

// Collects the components whose object changed, parents before children, instead of calling them
// in the middle of the walk. Where the result stays the same the walk stops, because the objects
// below depend on it alone: switching off a child of a hidden parent changes nothing.
void Object::refreshShown(std::vector<Component*>& changed) {
    bool shown = active_ && !ended_ && (!parent_ || parent_->shown_);
    if (shown == shown_) return;
    shown_ = shown;
    for (auto& component : components_) changed.push_back(component.get());
    for (Object* child : children_) child->refreshShown(changed);
}

// ---- Tree

const std::vector<Object*>& Object::roots() { return World::get().roots; }

std::vector<Object*>& Object::siblings() const { return parent_ ? parent_->children_ : World::get().roots; }

void Object::link(Object* parent) {
    parent_ = parent;
    siblings().push_back(this);
}

void Object::unlink() {
    std::erase(siblings(), this);
    parent_ = nullptr;
}

void Object::setParent(Object* parent, Keep keep) {
    for (Object* o = parent; o; o = o->parent_)
        if (o == this) return;  // can't stand below itself
    if (ended_ || parent == parent_) return;

    // Read before unlinking, as these still run through the old parent.
    Vec3 position = worldPosition(), scale = worldScale();
    glm::mat3 turn = worldTurn();
    unlink();
    link(parent);
    // Otherwise offset, angles and scale stay as they are and now count from the new parent. To
    // keep the world place they are worked back: world scale 6 below a parent of scale 2 becomes
    // 3. Transposing a turn inverts it.
    if (keep == Keep::World) {
        setWorldPosition(position);
        scale_ = parent ? divide(scale, parent->worldScale()) : scale;
        angles_ = anglesOf(parent ? glm::transpose(parent->worldTurn()) * turn : turn);
    }
    World::get().refreshBelow(*this);
}

// Takes one name of the path per level. If the rest isn't found below a match, the next child of
// the same name is tried, so for "a/b" a first "a" without "b" does no harm.
Object* Object::find(std::string_view path) const {
    std::string_view name = path.substr(0, path.find(separator));
    for (Object* child : children_) {
        if (!child->isAlive() || child->name_ != name) continue;
        if (name.size() == path.size()) return child;
        if (Object* found = child->find(path.substr(name.size() + 1))) return found;
    }
    return nullptr;
}

// Goes deep first: a match below an earlier child wins over a later child itself.
Object* Object::findBelow(std::string_view name) const {
    for (Object* child : children_) {
        if (!child->isAlive()) continue;
        if (child->name_ == name) return child;
        if (Object* found = child->findBelow(name)) return found;
    }
    return nullptr;
}

int Object::siblingIndex() const {
    auto& all = siblings();
    return static_cast<int>(std::find(all.begin(), all.end(), this) - all.begin());
}

void Object::setSiblingIndex(int index) {
    auto& all = siblings();
    std::erase(all, this);
    // The index counts the others, since this object has just been taken out. moveToFront relies
    // on the clamp: of 4 siblings it passes 4, which becomes 3, the end.
    all.insert(all.begin() + std::clamp<int>(index, 0, all.size()), this);
}

void Object::moveToFront() { setSiblingIndex(static_cast<int>(siblings().size())); }
void Object::moveToBack() { setSiblingIndex(0); }

namespace {
template <class Matches>
Object* findShownWhere(const std::vector<Object*>& objects, Matches matches) {
    for (Object* object : objects) {
        // A hidden object has nothing shown below it, so the whole branch can be skipped.
        if (!object->isAlive() || !object->isShown()) continue;
        if (matches(*object)) return object;
        if (Object* found = findShownWhere(object->children(), matches)) return found;
    }
    return nullptr;
}
}  // namespace

Object* Object::findShown(std::string_view name) {
    return findShownWhere(roots(), [=](Object& o) { return o.name() == name; });
}

Object* Object::findTagged(std::string_view tag) {
    return findShownWhere(roots(), [=](Object& o) { return o.tag == tag; });
}

// ---- Components

Component& Object::add(const ComponentHooks& hooks) {
    Component& added = World::get().attach(*this, hooks);
    // Separate from attaching, so that Object::copy can fill in the fields in between. The
    // component returned may have ended already, if its `created` destroyed the object.
    World::get().create({&added});
    return added;
}

Component* Object::add(std::string_view className) {
    const ComponentClass* known = ComponentClass::find(className);
    return known ? &add(known->hooks) : nullptr;
}

void Object::remove(Component& component) { World::get().end(component); }

// ---- Place

Vec2 Object::anchor() const {
    if (!parent_) return Vec2(0);
    // The anchor point as a share of the parent's size, counted from the parent's pivot. With both
    // anchors at 1 and a parent 200 wide with pivot 0.5, it lies at 0.5 * 200 = 100, the right
    // edge.
    Vec2 place = glm::mix(layout_.anchorMin, layout_.anchorMax, layout_.pivot) - parent_->layout_.pivot;
    return place == Vec2(0) ? place : place * parent_->size();
}

Vec3 Object::position() const { return {layout_.offset + anchor(), z_}; }

void Object::setPosition(Vec3 position) {
    // Stored relative to the anchor, so it follows the parent's size: position 90 at anchor 100
    // keeps -10, and becomes 140 when the parent grows from 200 to 300.
    layout_.offset = Vec2(position) - anchor();
    z_ = position.z;
}

void Object::setAngles(Vec3 angles) { angles_ = angles; }
void Object::setScale(Vec3 scale) { scale_ = scale; }

void Object::resetTransform() {
    setPosition(Vec3(0));
    angles_ = Vec3(0);
    scale_ = Vec3(1);
}

glm::mat4 Object::matrix() const {
    glm::mat3 turn = turnOf(angles_);
    return {glm::vec4(turn[0] * scale_.x, 0), glm::vec4(turn[1] * scale_.y, 0),
            glm::vec4(turn[2] * scale_.z, 0), glm::vec4(position(), 1)};
}

// Scales, turns and then shifts on each level up to the root, the same order as in matrix().
Vec3 Object::toWorld(Vec3 local) const {
    for (const Object* o = this; o; o = o->parent_) {
        local *= o->scale_;
        if (o->angles_ != Vec3(0)) local = turnOf(o->angles_) * local;
        local += o->position();
    }
    return local;
}

Vec3 Object::toLocal(Vec3 world) const {
    // The outermost parent is undone first, then each level in the reverse order of toWorld.
    if (parent_) world = parent_->toLocal(world);
    world -= position();
    if (angles_ != Vec3(0)) world = world * turnOf(angles_);  // the turn back
    return divide(world, scale_);
}

Vec3 Object::worldPosition() const { return parent_ ? parent_->toWorld(position()) : position(); }
void Object::setWorldPosition(Vec3 position) { setPosition(parent_ ? parent_->toLocal(position) : position); }

Vec3 Object::worldScale() const { return parent_ ? parent_->worldScale() * scale_ : scale_; }

glm::mat3 Object::worldTurn() const {
    glm::mat3 turn = turnOf(angles_);
    return parent_ ? parent_->worldTurn() * turn : turn;
}

// ---- Rectangle

void Object::setLayout(const Layout& layout) { layout_ = layout; }

Vec2 Object::size() const {
    Vec2 share = layout_.anchorMax - layout_.anchorMin;
    // Anchors that lie apart add a share of the parent: from 0.25 to 0.75 of 400 with a stored
    // size of 20 gives 20 + 200 = 220.
    return !parent_ || share == Vec2(0) ? layout_.size : layout_.size + share * parent_->size();
}

// Changes the stored part by the difference, so the parent's share stays: from 220 to 200 the
// stored 20 becomes 0.
void Object::setSize(Vec2 size) { layout_.size += size - this->size(); }

Rect Object::rect() const {
    Vec2 size = this->size();
    // The pivot is the origin: 100 wide with pivot 0.5 starts at -50.
    return Rect::at(-layout_.pivot * size, size);
}

std::array<Vec3, 4> Object::worldCorners() const {
    Rect r = rect();
    return {toWorld({r.min, 0}), toWorld({r.min.x, r.max.y, 0}), toWorld({r.max, 0}),
            toWorld({r.max.x, r.min.y, 0})};
}
