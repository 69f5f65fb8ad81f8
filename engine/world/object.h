#pragma once

#include <array>
#include <glm/fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/entity.h"
#include "engine/base/math.h"
#include "engine/world/component.h"

// How an object stands in the rectangle of its parent, in the parent's units.
// `anchorMin` and `anchorMax` are places in the parent's rectangle from (0, 0) to (1, 1), bottom left to top
// right; where they differ the object stretches with its parent and `size` is what it is larger by.
struct Layout {
    Vec2 anchorMin{0.5f};
    Vec2 anchorMax{0.5f};
    Vec2 pivot{0.5f};
    Vec2 offset{0};  // of the pivot from the anchor
    Vec2 size{100};
};

enum class Keep { Local, World };  // what stays when an object gets another parent

// A node of the one tree that holds all there is to see: a name, a place, children and components.
// 100 units of a canvas are 1 world unit; the world's origin is the middle of the screen.
class Object final : public Entity {
public:
    // Created in place: `created` of its components runs before the creating call returns.
    static Object& create(std::string name, Object* parent = nullptr);  // without parent: top of the scene
    Object& copy(Object* parent) const;  // with all below it, its components and their settings and fields

    // Gone for every Ref at once. It stays among its parent's children until the frame ends.
    void destroy();
    void destroyAfter(double seconds);
    void destroyNow();  // gone from the tree too before the call returns
    void destroyChildren();
    void keepAcrossScenes();  // moves to the top of the tree

    const std::string& name() const { return name_; }
    void setName(std::string name);
    std::string tag;

    // A hidden object and what is below it is not drawn, not touched and not updated; its timers go on.
    void setActive(bool active);
    void hideForGood();                        // `setActive` no longer shows it
    bool isActive() const { return active_; }  // its own flag
    bool isShown() const { return shown_; }    // and that of every parent

    // Tree. Later siblings are drawn over earlier ones.
    Object* parent() const { return parent_; }
    void setParent(Object* parent, Keep keep = Keep::Local);
    const std::vector<Object*>& children() const { return children_; }  // with those destroyed in this frame
    Object* find(std::string_view path) const;                          // direct child, or "child/grandchild"
    Object* findBelow(std::string_view name) const;                     // first of that name, hidden or not
    int siblingIndex() const;
    void setSiblingIndex(int index);  // past the end means last
    void moveToFront();               // last child: over its siblings
    void moveToBack();

    static Object* findShown(std::string_view name);  // anywhere in the loaded scenes
    static Object* findTagged(std::string_view tag);

    // Components
    template <class T>
    T& add() {
        return static_cast<T&>(add(ComponentHooks::of<T>()));
    }
    template <class T>
    T* get() const {
        for (auto& c : components_)
            if (auto* found = dynamic_cast<T*>(c.get()); found && found->isAlive()) return found;
        return nullptr;
    }
    template <class T>
    T& getOrAdd() {
        if (T* found = get<T>()) return *found;
        return add<T>();
    }
    template <class T>
    T* inParents() const {  // itself first
        for (const Object* o = this; o; o = o->parent_)
            if (T* found = o->get<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* inChildren(bool hiddenToo = true) const {  // itself first
        std::vector<T*> found = allInChildren<T>(hiddenToo);
        return found.empty() ? nullptr : found.front();
    }
    template <class T>
    std::vector<T*> allInChildren(bool hiddenToo = true) const {  // in tree order
        std::vector<T*> found;
        collect(found, hiddenToo);
        return found;
    }
    template <class T>
    static T* findFirst() {  // first shown component of that class in the loaded scenes
        for (Object* top : roots())
            if (top->isAlive())
                if (T* found = top->inChildren<T>(false)) return found;
        return nullptr;
    }
    Component* add(std::string_view className);  // by its registered name; none when unknown
    void remove(Component& component);
    const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

    // Place, relative to the parent. Angles are degrees around each axis.
    Vec3 position() const;  // of the pivot from the parent's pivot
    void setPosition(Vec3 position);
    Vec3 angles() const { return angles_; }
    void setAngles(Vec3 angles);
    Vec3 scale() const { return scale_; }
    void setScale(Vec3 scale);
    void setScale(float scale) { setScale(Vec3(scale)); }
    void resetTransform();  // position 0, no turn, scale 1

    // Place in the world
    Vec3 worldPosition() const;
    void setWorldPosition(Vec3 position);
    Vec3 worldScale() const;
    Vec3 toWorld(Vec3 local) const;
    Vec3 toLocal(Vec3 world) const;
    glm::mat4 matrix() const;  // from its own units to those of its parent

    // The rectangle it covers, around its pivot, in its own units.
    const Layout& layout() const { return layout_; }
    void setLayout(const Layout& layout);
    Vec2 size() const;
    void setSize(Vec2 size);
    Rect rect() const;
    std::array<Vec3, 4> worldCorners() const;  // bottom left, top left, top right, bottom right

    static const std::vector<Object*>& roots();

private:
    friend class World;
    Object() = default;
    ~Object() override;
    Component& add(const ComponentHooks& hooks);

    template <class T>
    void collect(std::vector<T*>& found, bool hiddenToo) const {
        if (!isAlive() || (!hiddenToo && !active_)) return;
        for (auto& c : components_)
            if (auto* match = dynamic_cast<T*>(c.get()); match && match->isAlive()) found.push_back(match);
        for (Object* child : children_) child->collect(found, hiddenToo);
    }

    void refreshShown(std::vector<Component*>& changed);
    void link(Object* parent);
    void unlink();
    std::vector<Object*>& siblings() const;
    Vec2 anchor() const;  // what the offset counts from, from the parent's pivot
    glm::mat3 worldTurn() const;

    std::string name_;
    Object* parent_ = nullptr;
    std::vector<Object*> children_;
    std::vector<std::unique_ptr<Component>> components_;
    Vec3 angles_{0};
    Vec3 scale_{1};
    float z_ = 0;
    Layout layout_;
    bool active_ = true;
    bool mayShow_ = true;
    bool shown_ = false;
    bool ended_ = false;
    bool kept_ = false;  // when another scene replaces this one
};
