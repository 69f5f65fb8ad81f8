/*
 * Turns XML view templates into trees of objects with components. Parsing keeps the document; the
 * first placing expands every Use, reads the result into a flat list of nodes, and finds out which
 * component takes which setting and field. These findings are stored as numbers, which later
 * placings repeat without searching. Instantiating builds the objects, binds their components,
 * puts the root in place and then has the world create the components, so that they start out
 * bound. Problems gather in the view along the way and are logged once, at the end of the first
 * binding.
 */
#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <utility>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/world/fields.h"
#include "engine/world/object.h"
#include "engine/world/world.h"

std::function<Ref<Template>(std::string_view)> Template::source = [](std::string_view name) {
    // A bare name means a shared template: "button" becomes "common/button", while "shop/row" is
    // taken as it is.
    bool isPath = name.find('/') != name.npos;
    return Resources::load<Template>(isPath ? std::string(name) : "common/" + std::string(name));
};

namespace {

// What it takes to make one node.
struct Node {
    // An index into the list of nodes, less than the node's own; -1 marks the root.
    int parent = -1, depth = 0;
    // The node at i and all below it are i up to end - 1. A root with two leaves has the ends 3, 2
    // and 3.
    int end = 0;  // all nodes below it stand before this one
    std::string name, tag;
    std::vector<std::string> names;  // further ones, for fields
    bool hidden = false;
    Layout layout;
    // Tells a size that was given from the default one, which read replaces on stretched axes.
    bool sized = false;
    float z = 0;
    Vec3 angles{0}, scale{1};
    std::vector<std::string> classNames;
    std::vector<const ComponentHooks*> classes;
    std::vector<std::pair<std::string, std::string>> settings;

    bool isCalled(std::string_view wanted) const {
        return name == wanted || std::ranges::find(names, wanted) != names.end();
    }
};

// Separators in a row give no empty words, and the last word may end with the text: "top-left"
// split at "-" gives "top" and "left".
std::vector<std::string> words(std::string_view text, std::string_view between = " \n\t") {
    std::vector<std::string> found;
    for (std::size_t at = 0; (at = text.find_first_not_of(between, at)) != text.npos;) {
        std::size_t end = std::min(text.find_first_of(between, at), text.size());
        found.emplace_back(text.substr(at, end - at));
        at = end;
    }
    return found;
}

bool append(std::vector<std::string>& all, std::string_view text) {
    for (std::string& word : words(text)) all.push_back(std::move(word));
    return true;
}

// Words that each say something of one or both axes, or the four numbers.
bool readAnchor(std::string_view text, Layout& layout) {
    auto all = words(text);
    // Four words are numbers, in the order min x, min y, max x, max y. Otherwise later words build
    // on earlier ones: "top stretch-x" sets y to 1 for both anchors and lets x run from 0 to 1.
    if (all.size() == 4)
        return readSetting(all[0], layout.anchorMin.x) && readSetting(all[1], layout.anchorMin.y) &&
               readSetting(all[2], layout.anchorMax.x) && readSetting(all[3], layout.anchorMax.y);
    for (const std::string& word : all) {
        if (word == "stretch" || word == "stretch-x") layout.anchorMin.x = 0, layout.anchorMax.x = 1;
        if (word == "stretch" || word == "stretch-y") layout.anchorMin.y = 0, layout.anchorMax.y = 1;
        // Has to leave before the split at "-", where "stretch" would be refused as an unknown
        // side.
        if (word == "stretch" || word == "stretch-x" || word == "stretch-y") continue;
        for (const std::string& side : words(word, "-")) {
            if (side == "left") layout.anchorMin.x = layout.anchorMax.x = 0;
            else if (side == "right") layout.anchorMin.x = layout.anchorMax.x = 1;
            else if (side == "bottom") layout.anchorMin.y = layout.anchorMax.y = 0;
            else if (side == "top") layout.anchorMin.y = layout.anchorMax.y = 1;
            else if (side != "center") return false;
        }
    }
    return true;
}

bool readPlace(std::string_view text, Node& node) {
    Vec3 place;
    // The form without z is tried first; only when it doesn't read is the text taken as three
    // numbers.
    if (readSetting(text, node.layout.offset)) return true;
    if (!readSetting(text, place)) return false;
    node.layout.offset = place;
    node.z = place.z;
    return true;
}

// One angle turns around z.
bool readTurn(std::string_view text, Vec3& angles) {
    return readSetting(text, angles.z) || readSetting(text, angles);
}

// The attributes of the node itself; all others are settings of its components.
using ReadAttribute = bool (*)(std::string_view text, Node& node);
// A name listed here is taken by the node, so a component with a setting of the same name doesn't
// get it from the XML, except where the reader passes it on, as for alpha.
const std::map<std::string_view, ReadAttribute> attributes = {
    {"name", [](std::string_view text, Node& n) { return readSetting(text, n.name); }},
    {"tag", [](std::string_view text, Node& n) { return readSetting(text, n.tag); }},
    {"bind", [](std::string_view text, Node& n) { return append(n.names, text); }},
    {"hidden", [](std::string_view text, Node& n) { return readSetting(text, n.hidden); }},
    {"at", readPlace},
    {"anchor", [](std::string_view text, Node& n) { return readAnchor(text, n.layout); }},
    {"size", [](std::string_view text, Node& n) { return n.sized = readSetting(text, n.layout.size); }},
    {"pivot", [](std::string_view text, Node& n) { return readSetting(text, n.layout.pivot); }},
    {"scale", [](std::string_view text, Node& n) { return readSetting(text, n.scale); }},
    {"turn", [](std::string_view text, Node& n) { return readTurn(text, n.angles); }},
    {"class", [](std::string_view text, Node& n) { return append(n.classNames, text); }},
    {"animator",
     [](std::string_view text, Node& n) {
         // Short for a class and its setting: animator="walk" adds the class Animator and gives it
         // clips="walk".
         n.settings.emplace_back("clips", text);
         return append(n.classNames, "Animator");
     }},
    {"alpha",
     [](std::string_view text, Node& n) {
         n.settings.emplace_back("alpha", text);
         return append(n.classNames, "Group");
     }},
};

// Everything that follows a tree calls itself, and the stack has an end.
struct DepthLimit : pugi::xml_tree_walker {
    // Returning false ends the walk and makes traverse fail, so parse refuses a document with a
    // node at depth 64, counted from 0 at its root element.
    bool for_each(pugi::xml_node&) override { return depth() < 64; }
};

// ---- Use

bool isUse(pugi::xml_node node) { return std::string_view(node.name()) == "Use"; }

// The node itself is tried before those below it. An empty handle comes back when none has the
// name.
pugi::xml_node findNamed(pugi::xml_node node, std::string_view name) {
    auto matches = [&](pugi::xml_node n) { return n.attribute("name").value() == name; };
    return matches(node) ? node : node.find_node(matches);
}

// Further classes and names are added, anything else is replaced.
void setAttribute(pugi::xml_node node, std::string_view name, std::string value) {
    // A class "Glow" set on a node with the class "Button" gives "Button Glow", but a new size
    // takes the place of the old one.
    pugi::xml_attribute attribute = node.attribute(std::string(name).c_str());
    if (!attribute) attribute = node.append_attribute(std::string(name).c_str());
    else if (name == "class" || name == "bind") value = std::string(attribute.value()) + " " + value;
    attribute.set_value(value.c_str());
}

}  // namespace

// A view in tree order. What depends on its classes is found out when it is placed for the first time, and
// only repeated after that.
struct Template::View {
    std::string name;
    pugi::xml_document xml;
    std::vector<Node> nodes;
    std::vector<std::string> problems;

    // The components are counted over the whole view, and the bindings of each from its newest one.
    struct Value {
        int component, binding;
        std::string text;
    };
    struct Target {
        int component, binding, node;
    };
    // Set once values and targets are complete; from then on make repeats them instead of
    // searching.
    bool bound = false;
    std::vector<Value> values;
    std::vector<Target> targets;

    template <class... Args>
    void complain(fmt::format_string<Args...> format, Args&&... args) {
        problems.push_back(name + ": " + fmt::format(format, std::forward<Args>(args)...));
    }

    void expand(pugi::xml_node node, const Template& writtenIn, int depth = 0);
    pugi::xml_node place(pugi::xml_node use, const Template& writtenIn, int depth);
    void read(pugi::xml_node xml, int parent = -1);

    struct Part {
        int node;
        Component* component;
    };
    using Objects = std::vector<Object*>;
    using Parts = std::vector<Part>;
    struct Made {
        Object& root;
        Parts parts;
    };
    Made make(const Template& of, Object* parent);
    void bind(const Objects& objects, const Parts& parts);
    void bindValue(const Parts& parts, int node, const std::string& setting, const std::string& text);
    bool bindField(const Objects& objects, const Parts& parts, int component, int index, Binding& field);
    int cellOf(const Parts& parts, int component) const;
    bool hasAction(const Parts& parts, int node, std::string_view name) const;
    void bindAgain(const Objects& objects, const Parts& parts) const;
};

// Checks only the form and the depth. Uses and classes are looked up with the first placing, so
// they need not be known yet.
std::unique_ptr<Template> Template::parse(std::string name, std::string_view xml) {
    auto view = std::make_unique<View>();
    auto result = view->xml.load_buffer(xml.data(), xml.size());
    if (!result || !view->xml.document_element()) {
        logError("{} is no view template: {} at byte {}", name, result.description(), result.offset);
        return nullptr;
    }
    if (DepthLimit limit; !view->xml.traverse(limit)) {
        logError("{} is no view template: it nests too deep", name);
        return nullptr;
    }
    view->name = name;
    std::unique_ptr<Template> made(new Template(std::move(view)));
    made->name = std::move(name);
    return made;
}

Template::Template(std::unique_ptr<View> view) : view_(std::move(view)) {}
// Stands after View, because destroying the view needs its complete type.
Template::~Template() = default;

// Replaces every `Use` below the node by what it places.
void Template::View::expand(pugi::xml_node node, const Template& writtenIn, int depth) {
    for (pugi::xml_node child = node.first_child(), next; child; child = next) {
        // Taken beforehand, because place removes the Use from the tree.
        next = child.next_sibling();
        // What is written inside a Use is expanded first, while it is still clear which template
        // it was written in; place then moves it into another one.
        expand(child, writtenIn, depth);
        if (isUse(child)) place(child, writtenIn, depth);
    }
}

pugi::xml_node Template::View::place(pugi::xml_node use, const Template& writtenIn, int depth) {
    std::string_view wanted = use.attribute("template").value();
    // The bundle of the template in which the Use is written goes first, then the common source.
    Ref<Template> from = writtenIn.home ? writtenIn.home->load<Template>(wanted) : nullptr;
    // A template that uses its own name means the one from the source. So a bundle can wrap a
    // common template under the same name without using itself.
    if (!from || from->view_->name == writtenIn.view_->name) from = source(wanted);
    if (!from || depth >= 8) {  // so deep it uses itself
        complain("there is no template '{}' to use", wanted);
        // The Use stays as a plain node with its content, so the rest of the view can still be
        // built. Left in place, this attribute would be reported again as an unknown setting.
        use.remove_attribute("template");
        use.set_name("Node");
        return use;
    }
    // A copy, so the changes below don't reach the template it comes from. If that one was placed
    // before, its own Uses are already expanded.
    pugi::xml_node made = use.parent().insert_copy_before(from->view_->xml.document_element(), use);
    expand(made, *from, depth + 1);
    // Expanding covers what is below a node but not the node itself, so a template whose root is a
    // Use needs this step. The old handle is gone after it, hence the new one.
    if (isUse(made)) made = place(made, *from, depth + 1);

    // Comes after the expansion, so that names can also reach nodes from nested templates.
    // title.text="Shop" sets text on the node named title; without a dot an attribute goes to the
    // top node.
    for (pugi::xml_attribute attribute : use.attributes()) {
        std::string_view name = attribute.name();
        std::size_t dot = name.find('.');
        pugi::xml_node target = dot == name.npos ? made : findNamed(made, name.substr(0, dot));
        if (!target) complain("'{}' has no node for {}", wanted, name);
        else if (name != "template") setAttribute(target, name.substr(dot + 1), attribute.value());
    }
    // What was written inside the Use moves, in order, below the node named content, or below the
    // top node if there is none.
    pugi::xml_node content = findNamed(made, "content");
    while (use.first_child()) (content ? content : made).append_move(use.first_child());
    use.parent().remove_child(use);
    return made;
}

void Template::View::read(pugi::xml_node xml, int parent) {
    Node node;
    node.parent = parent;
    node.depth = parent < 0 ? 0 : nodes[parent].depth + 1;
    node.name = xml.name();
    // The element is a class too: Button makes a node that has the class Button and is called so
    // until a name attribute says otherwise.
    if (node.name != "Node") node.classNames.push_back(node.name);
    for (pugi::xml_attribute attribute : xml.attributes()) {
        auto known = attributes.find(attribute.name());
        // Whether any component knows the setting is found out in bindValue, once there are
        // components.
        if (known == attributes.end()) node.settings.emplace_back(attribute.name(), attribute.value());
        else if (!known->second(attribute.value(), node))
            complain("{}: {}='{}' doesn't read", node.name, attribute.name(), attribute.value());
    }
    // Has to wait until all attributes are read, as size and anchor may come in either order. With
    // stretch-x and no size, the width becomes 0 and the height keeps its default.
    for (int axis : {0, 1})  // what stretches is by itself as large as its parent
        if (!node.sized && node.layout.anchorMin[axis] != node.layout.anchorMax[axis])
            node.layout.size[axis] = 0;
    for (const std::string& name : node.classNames) {
        if (auto* known = ComponentClass::find(name)) node.classes.push_back(&known->hooks);
        else complain("{}: there is no widget or class '{}'", node.name, name);
    }

    // The index is kept instead of a reference, since reading the children makes the vector grow
    // and may move its nodes. Parents come before their children, which make and the range tests
    // rely on.
    int index = static_cast<int>(nodes.size());
    nodes.push_back(std::move(node));
    for (pugi::xml_node child : xml.children())
        if (child.type() == pugi::node_element) read(child, index);
    nodes[index].end = static_cast<int>(nodes.size());
}

// ---- Placing

// The nodes with their components, bound but not yet created.
Template::View::Made Template::View::make(const Template& of, Object* parent) {
    // Done once for a view, as expanding changes its document for good.
    if (nodes.empty()) {
        expand(xml, of);
        read(xml.document_element());
    }

    World& world = World::get();
    Objects objects;
    Parts parts;
    objects.reserve(nodes.size());
    for (const Node& node : nodes) {
        // The parent has a lower index, so its object is already there.
        Object& object = Object::create(node.name, node.parent >= 0 ? objects[node.parent] : parent);
        object.tag = node.tag;
        object.setLayout(node.layout);
        object.setAngles(node.angles);
        object.setScale(node.scale);
        // The layout has no z, so it is added to the position afterwards.
        if (node.z != 0) object.setPosition(object.position() + Vec3(0, 0, node.z));
        if (node.hidden) object.setActive(false);
        // Components are attached in the same order for every instance. The stored numbers depend
        // on that to mean the same component each time.
        for (const ComponentHooks* known : node.classes)
            parts.push_back({static_cast<int>(objects.size()), &world.attach(object, *known)});
        objects.push_back(&object);
    }
    // While settings are read, asset names are looked up in the template's own bundle first. The
    // former one is put back below, so that a make inside another leaves the outer one's search
    // unchanged.
    Bundle* outer = std::exchange(Bundle::asking, of.home.get());
    if (bound) bindAgain(objects, parts);
    else bind(objects, parts);
    Bundle::asking = outer;
    return {*objects[0], std::move(parts)};
}

Object& Template::instantiate(Object* parent, Place place) const {
    // To keep its place in the world, the tree is made without a parent and then attached with
    // Keep::World.
    auto [root, parts] = view_->make(*this, place == Place::KeepWorld ? nullptr : parent);
    if (place == Place::KeepWorld) root.setParent(parent, Keep::World);
    if (place == Place::Reset) root.resetTransform();

    std::vector<Component*> components;
    for (const View::Part& part : parts) components.push_back(part.component);
    World::get().create(components);
    return root;
}

std::vector<std::string> Template::problems() const {
    // Problems with classes and fields show only in placing, so a view never placed is built once
    // for this and destroyed before its components are created.
    if (!view_->bound) view_->make(*this, nullptr).root.destroyNow();
    return view_->problems;
}

// ---- Binding

void Template::View::bind(const Objects& objects, const Parts& parts) {
    // Settings come first, for the whole view, and fields only after them.
    for (int node = 0; node < static_cast<int>(nodes.size()); ++node)
        for (auto& [setting, text] : nodes[node].settings) bindValue(parts, node, setting, text);

    for (int component = 0; component < static_cast<int>(parts.size()); ++component) {
        int index = 0;
        for (Binding* b = Binding::first(*parts[component].component); b; b = b->next(), ++index) {
            bool isField = b->kind() == Binding::Kind::Node || b->kind() == Binding::Kind::Nodes;
            // A field that finds no node is a problem unless it is optional.
            if (isField && !bindField(objects, parts, component, index, *b) && !b->optional())
                complain("{}: its field '{}' finds no node", nodes[parts[component].node].name, b->name());
        }
    }
    // Later instances go through bindAgain, so each problem is logged once and not with every copy
    // of the view.
    bound = true;
    for (const std::string& problem : problems) logError("{}", problem);
}

void Template::View::bindValue(const Parts& parts, int node, const std::string& setting,
                               const std::string& text) {
    // Every component on the node that has the setting gets it. One that reads it is noted for
    // later instances; the text counts as unreadable if it fails on any of them.
    bool found = false, reads = true;
    for (int component = 0; component < static_cast<int>(parts.size()); ++component) {
        if (parts[component].node != node) continue;
        int index = 0;
        for (Binding* b = Binding::first(*parts[component].component); b; b = b->next(), ++index) {
            if (b->kind() != Binding::Kind::Setting || b->name() != setting) continue;
            found = true;
            if (b->set(text)) values.push_back({component, index, text});
            else reads = false;
        }
    }
    if (!found) complain("{}: nothing on it has a setting '{}'", nodes[node].name, setting);
    if (!reads) complain("{}: {}='{}' doesn't read", nodes[node].name, setting, text);
    // The text of click names an action, which must belong to a component on this node or on one
    // around it.
    if (setting == "click" && !hasAction(parts, node, text))
        complain("{}: nothing above it has an action '{}'", nodes[node].name, text);
}

bool Template::View::hasAction(const Parts& parts, int node, std::string_view name) const {
    return std::ranges::any_of(parts, [&](const Part& part) {
        // Holds for the node itself and those around it: node 4 lies in node 1 with the end 6, as
        // 1 <= 4 < 6.
        return part.node <= node && node < nodes[part.node].end &&
               Binding::find(*part.component, name, Binding::Kind::Call);
    });
}

// The highest node around a component that holds no neighbour of its class.
int Template::View::cellOf(const Parts& parts, int component) const {
    const int own = parts[component].node;
    const ComponentHooks& kind = parts[component].component->hooks();
    // A subtree is one unbroken range of indexes, so two comparisons tell whether a node lies in
    // it.
    auto isIn = [&](int node, int top) { return top <= node && node < nodes[top].end; };
    auto holdsNeighbour = [&](int top) {
        return std::ranges::any_of(parts, [&](const Part& other) {
            // One of the same class below the component itself is no neighbour and doesn't narrow
            // its cell.
            return &other.component->hooks() == &kind && isIn(other.node, top) && !isIn(other.node, own);
        });
    };
    // Say root 0 has the rows 1 and 4, each with a component of one class, at 2 and 5. From 2 the
    // cell grows to row 1 and stops there, as the root also holds 5. So the component at 2 can't
    // bind nodes of the other row.
    int cell = own;
    while (cell > 0 && !holdsNeighbour(nodes[cell].parent)) cell = nodes[cell].parent;
    return cell;
}

// Looks below the component first, then around it up to its cell; of several nodes the highest one counts.
bool Template::View::bindField(const Objects& objects, const Parts& parts, int component, int index,
                               Binding& field) {
    const int cell = cellOf(parts, component);
    // Each step out searches the wider subtree again. It ends past the cell, or at the root, whose
    // parent is -1.
    for (int scope = parts[component].node; scope >= cell; scope = nodes[scope].parent) {
        std::vector<int> found;
        for (int node = scope; node < nodes[scope].end; ++node)
            if (nodes[node].isCalled(field.name())) found.push_back(node);
        // The stable sort keeps tree order among nodes of the same depth. A field for several
        // nodes skips it and takes them in tree order.
        if (field.kind() == Binding::Kind::Node)
            std::ranges::stable_sort(found, {}, [&](int node) { return nodes[node].depth; });

        bool any = false;
        for (int node : found) {
            // A node with the right name may still be refused by the field, and then the next one
            // gets its chance.
            if (!field.bind(*objects[node])) continue;
            targets.push_back({component, index, node});
            if (field.kind() == Binding::Kind::Node) return true;
            any = true;
        }
        // Several nodes all come from one scope: once one has bound, the search goes no further
        // out.
        if (any) return true;
    }
    return false;
}

// Relies on parts and bindings standing in the same order as in the first instance. What failed
// then was not noted and isn't tried again.
void Template::View::bindAgain(const Objects& objects, const Parts& parts) const {
    auto binding = [&](int component, int index) {
        // Walks as many steps along the component's chain as bind and bindValue counted when they
        // stored the number.
        Binding* b = Binding::first(*parts[component].component);
        while (index-- > 0) b = b->next();
        return b;
    };
    for (const Value& v : values) binding(v.component, v.binding)->set(v.text);
    for (const Target& t : targets) binding(t.component, t.binding)->bind(*objects[t.node]);
}
