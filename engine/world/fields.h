#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/signal.h"
#include "engine/world/component.h"
#include "engine/world/object.h"

// What a component expects of its view template. One line declares, binds and checks a field:
//
//   struct NoticeController : UIHighestPopupBase {
//       Field<Text> title{this, "title"};              the node of that name and its Text
//       Fields<Image> stars{this, "stars"};            every node of that name, in tree order
//       Setting<float> rotateTime{this, "rotateTime", 1.0f};   an attribute beside the component
//       Event<> clickEvent{this, "onClick"};           raised by a button: click="onClick"
//       Action onClickYes{this, "onClickYes", [this] { answer(true); }};
//   };
//
// Bound before `created`, when the template is placed. A node also answers to each word of its attribute
// `bind`; of several nodes the one nearest to the component counts. Where a class stands several times in a
// template, each looks only in its own cell.
class Binding {
public:
    enum class Kind { Node, Nodes, Setting, Call };

    Binding(Component* owner, const char* name, Kind kind)
        : name_(name), kind_(kind), next_(owner->bindings_) {
        owner->bindings_ = this;
    }
    Binding(const Binding&) = delete;
    Binding& operator=(const Binding&) = delete;
    virtual ~Binding() = default;

    std::string_view name() const { return name_; }
    Kind kind() const { return kind_; }
    Binding* next() const { return next_; }
    static Binding* first(const Component& component) { return component.bindings_; }
    static Binding* find(const Component& component, std::string_view name, Kind kind);

    virtual bool optional() const { return false; }
    virtual bool bind(Object&) { return false; }          // offers a node; false: it has no such component
    virtual bool set(std::string_view) { return false; }  // a stored value; false: it doesn't read
    virtual void call() {}

    // Takes over what the same binding of a copied component holds; `counterpart` gives the copy of a node,
    // or the node itself when it was not copied.
    using Counterpart = std::function<Object&(Object&)>;
    virtual void copy(const Binding& /*from*/, const Counterpart&) {}

private:
    const char* name_;
    Kind kind_;
    Binding* next_;
};

// Calls the action or event of that name: of the nearest component that has it, from this object upwards.
bool callAction(const Object& from, std::string_view name);

// An object of class T on a node that never shows: what an unbound field answers with, so that a broken template
// costs a log line and never the game.
template <class T>
T& standIn(std::string_view field = {});
Object& standInNode(std::string_view field);

template <class T>
T* partOf(Object& node) {
    if constexpr (std::is_same_v<T, Object>) return &node;
    else return node.get<T>();
}
inline Object& nodeOf(Object& node) { return node; }
inline Object& nodeOf(Component& part) { return part.object(); }

// One node of the template, or the component T on it.
template <class T>
class Field : public Binding {
public:
    Field(Component* owner, const char* name, bool optional = false)
        : Binding(owner, name, Kind::Node), optional_(optional) {}

    T* get() const { return target_.get(); }
    explicit operator bool() const { return static_cast<bool>(target_); }
    T* operator->() const { return &**this; }
    T& operator*() const { return target_ ? *target_ : standIn<T>(name()); }
    void operator=(const Ref<T>& target) { target_ = target; }
    void operator=(const Field& other) { target_ = other.target_; }

    bool optional() const override { return optional_; }
    bool bind(Object& node) override {
        T* part = partOf<T>(node);
        if (part) target_ = part;
        return part != nullptr;
    }
    void copy(const Binding& from, const Counterpart& counterpart) override {
        if (T* target = static_cast<const Field&>(from).get()) bind(counterpart(nodeOf(*target)));
    }

private:
    Ref<T> target_;
    bool optional_;
};

// A field that the template may leave out.
template <class T>
struct OptionalField : Field<T> {
    OptionalField(Component* owner, const char* name) : Field<T>(owner, name, true) {}
    using Field<T>::operator=;
};

// All nodes of one name, or the components T on them.
template <class T>
class Fields : public Binding {
public:
    Fields(Component* owner, const char* name) : Binding(owner, name, Kind::Nodes) {}

    std::size_t size() const { return targets_.size(); }
    bool empty() const { return targets_.empty(); }
    T& operator[](std::size_t i) const {
        return i < size() && targets_[i] ? *targets_[i] : standIn<T>(name());
    }
    auto begin() const { return targets_.begin(); }  // of Ref<T>
    auto end() const { return targets_.end(); }
    void operator=(std::vector<Ref<T>> targets) { targets_ = std::move(targets); }
    void operator=(const Fields& other) { targets_ = other.targets_; }

    bool optional() const override { return true; }
    bool bind(Object& node) override {
        T* part = partOf<T>(node);
        if (part) targets_.push_back(part);
        return part != nullptr;
    }
    void copy(const Binding& from, const Counterpart& counterpart) override {
        for (const Ref<T>& target : static_cast<const Fields&>(from))
            if (target) bind(counterpart(nodeOf(*target)));
    }

private:
    std::vector<Ref<T>> targets_;
};

// Reads a stored value; false when the text is no such value. Other types have theirs beside them: curves in
// tween.h, and in assets.h templates, atlases, sprites and sounds by name.
bool readSetting(std::string_view text, bool& value);  // true or false
bool readSetting(std::string_view text, int& value);
bool readSetting(std::string_view text, std::int64_t& value);
bool readSetting(std::string_view text, float& value);
bool readSetting(std::string_view text, std::string& value);
bool readSetting(std::string_view text, Vec2& value);  // "x y", or one number for both
bool readSetting(std::string_view text, Vec3& value);
bool readSetting(std::string_view text, Rect& value);  // "left bottom width height"
bool readSetting(std::string_view text, Color& value);

// A stored value with its default.
template <class T>
class Setting : public Binding {
public:
    Setting(Component* owner, const char* name, T value = {})
        : Binding(owner, name, Kind::Setting), value_(std::move(value)) {}

    operator const T&() const { return value_; }
    const T& get() const { return value_; }
    const T* operator->() const { return &value_; }
    void operator=(T value) { value_ = std::move(value); }
    void operator=(const Setting& other) { value_ = other.value_; }

    bool optional() const override { return true; }
    bool set(std::string_view text) override { return readSetting(text, value_); }
    void copy(const Binding& from, const Counterpart&) override {
        value_ = static_cast<const Setting&>(from).value_;
    }

private:
    T value_;
};

// Something the view tells: buttons and animations of the template raise it by name, code listens.
template <class... Args>
class Event : public Binding, public Signal<Args...> {
public:
    Event(Component* owner, const char* name) : Binding(owner, name, Kind::Call) {}
    bool optional() const override { return true; }
    void call() override {
        if constexpr (sizeof...(Args) == 0) (*this)();
    }
};

// Something the component does when a button or an animation of the template asks for it by name.
class Action : public Binding {
public:
    Action(Component* owner, const char* name, std::function<void()> run)
        : Binding(owner, name, Kind::Call), run_(std::move(run)) {}
    void call() override { run_(); }

private:
    std::function<void()> run_;
};

template <class T>
T& standIn(std::string_view field) {
    if constexpr (std::is_same_v<T, Object>) return standInNode(field);
    else return standInNode(field).getOrAdd<T>();
}
