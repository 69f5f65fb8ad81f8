/*
 * Parses small XML templates, instantiates them and looks at the objects that come out. The
 * components declared here hold fields, settings, actions and events, which the template fills
 * from node names, bind lists and attributes before created() runs. The fixture collects the log
 * during each test, because a template reports what doesn't fit there and in its list of problems
 * and then goes on. Further tests cover templates within templates, copies of living objects, and
 * calls that climb from a button to the component above it.
 */
#include <string>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/world/fields.h"
#include "engine/world/object.h"
#include "tests/app_test.h"

namespace {

struct Label : Component {
    Setting<std::string> text{this, "text", "default"};
    // The name in the template may differ from the member's name.
    Setting<int> size{this, "size_", 5};
};
struct Star : Component {};
struct Popup : Component {
    Field<Label> title{this, "title"};
    Field<Object> body{this, "body"};
    OptionalField<Label> extra{this, "extra"};
    Fields<Star> stars{this, "stars"};
    Setting<float> speed{this, "speed", 1.0f};
    Event<> closeEvent{this, "onClose"};
    Action onYes{this, "onYes", [this] { ++yes; }};
    int yes = 0;
    std::string seen;
    // Keeps what was bound at this moment, so a test can tell that fields and settings were ready
    // before the call.
    void created() override { seen = title->text.get() + "/" + std::to_string(stars.size()); }
};
struct Cell : Component {
    Field<Label> title{this, "title"};
};
// Templates name their components as text in class attributes or as tags, so each must be
// registered under its name.
REGISTER_COMPONENT(Label);
REGISTER_COMPONENT(Star);
REGISTER_COMPONENT(Popup);
REGISTER_COMPONENT(Cell);

class Templates : public AppTest {
protected:
    Templates() {
        // The former listener is kept and put back at the end, since this one writes into the
        // fixture.
        before = captureLog([this](LogLevel, std::string_view line) { log += std::string(line) + "\n"; });
    }
    ~Templates() override { captureLog(before); }

    std::function<void(LogLevel, std::string_view)> before;
    std::string log;
};

TEST_F(Templates, BindFieldsAndSettingsBeforeAnythingIsCreated) {
    // The labels of both cells are also called "title" and come earlier in the text, yet the popup
    // must get its own one, "top". The hidden node fills two fields through its bind list, and
    // together with the last node it makes two stars: "top/2".
    auto view = Template::parse("Popup", R"(
        <Node name="Popup" class="Popup" speed="2.5">
          <Node name="rows">
            <Node name="Cell" class="Cell"><Label name="title" text="first"/></Node>
            <Node name="Cell" class="Cell"><Label name="title" text="second"/></Node>
          </Node>
          <Label name="title" text="top"/>
          <Node name="a" bind="body stars" class="Star" hidden="true"/>
          <Star name="stars"/>
        </Node>)");
    for (int time : {1, 2}) {  // the second one repeats what the first has found out
        Popup& popup = *view->instantiate().get<Popup>();
        EXPECT_EQ(popup.seen, "top/2") << time;
        EXPECT_EQ(popup.speed, 2.5f);
        EXPECT_EQ(popup.body->name(), "a");
        EXPECT_FALSE(popup.body->isShown());
        // An optional field without a node stays empty and logs nothing, as the check of the log
        // at the end proves.
        EXPECT_FALSE(popup.extra);
        auto cells = popup.object().allInChildren<Cell>();
        ASSERT_EQ(cells.size(), 2u);
        EXPECT_EQ(cells[0]->title->text.get(), "first");
        EXPECT_EQ(cells[1]->title->text.get(), "second");
    }
    EXPECT_EQ(log, "");
}

TEST_F(Templates, PlaceNodesInTheirParent) {
    auto view = Template::parse("View", R"(
        <Node anchor="stretch" size="-20 -10">
          <Node name="corner" anchor="top-right" at="-5 -6 7" size="10 20" turn="90" scale="2"/>
          <Node name="banner" anchor="top stretch-x"/>
          <Node name="part" anchor="0.25 0 0.5 1"/>
        </Node>)");
    Object& parent = Object::create("parent");
    parent.setSize({640, 1000});
    Object& root = view->instantiate(&parent);
    // A negative size on a stretched node is taken off the parent's: 640 - 20 by 1000 - 10.
    EXPECT_EQ(root.size(), Vec2(620, 990));
    // Positions count from the parent's middle: the corner lies at (310, 495), and the offset (-5,
    // -6) leads to (305, 489).
    EXPECT_EQ(root.find("corner")->position(), Vec3(305, 489, 7));
    EXPECT_EQ(root.find("corner")->angles(), Vec3(0, 0, 90));
    // Only the width is stretched; the height is the 100 of a node that gives no size.
    EXPECT_EQ(root.find("banner")->size(), Vec2(620, 100));
    EXPECT_EQ(root.find("part")->size(), Vec2(155, 990));
    // The part spans a quarter to half of 620, which is 155 wide. Its middle lies at 0.375 of the
    // width, so x is (0.375 - 0.5) * 620 = -77.5.
    EXPECT_EQ(root.find("part")->position().x, -77.5f);

    // With the parent moved, the two ways to place a root differ: one zeroes the position within
    // the parent, the other the position in the world.
    parent.setPosition({10, 0, 0});
    EXPECT_EQ(view->instantiate(&parent, Template::Place::Reset).position(), Vec3(0));
    EXPECT_EQ(view->instantiate(&parent, Template::Place::KeepWorld).worldPosition(), Vec3(0));
}

TEST_F(Templates, UseOtherTemplates) {
    auto panel = Template::parse("Panel", R"(<Node name="Panel" class="Star"><Node name="content"/></Node>)");
    auto button = Template::parse("Button", R"(<Node name="Button"><Label name="label" text="?"/></Node>)");
    auto sheet =
        Template::parse("Sheet", R"(<Use template="Panel" bind="sheet"><Use template="Button"/></Use>)");
    // Used templates are looked up through this static function. It refers to local variables, so
    // the old one must be back before the test ends.
    auto source = std::exchange(Template::source, [&](std::string_view name) -> Ref<Template> {
        for (auto* one : {&panel, &button, &sheet})
            if ((*one)->name == name) return **one;
        return {};
    });
    // The sheet is itself a use of the panel, so this is two levels deep. The class adds a Cell to
    // the panel's Star, "label." attributes reach the label inside the button, and the child lands
    // in the panel's "content" node.
    auto view = Template::parse("View", R"(
        <Node name="View" class="Popup">
          <Use template="Sheet" name="body" class="Cell" label.text="yes" label.bind="title">
            <Label name="inside"/>
          </Use>
        </Node>)");
    Object& root = view->instantiate();
    Template::source = source;
    EXPECT_EQ(log, "");
    EXPECT_EQ(root.get<Popup>()->title->text.get(), "yes");
    Object* body = root.find("body");
    EXPECT_TRUE(body->get<Star>() && body->get<Cell>());
    EXPECT_TRUE(body->find("content/Button/label") && body->find("content/inside"));
}

TEST_F(Templates, NameWhatDoesNotFitAndGoOn) {
    auto view = Template::parse("Broken", R"(
        <Node name="root" class="Popup Missing" speed="fast" other="1" at="here">
          <Unknown name="x"/>
          <Use template="nothing"/>
          <Node name="title"/>
          <Label name="button" click="onNothing"/>
        </Node>)");
    Popup& popup = *view->instantiate().get<Popup>();
    // The node called "title" has no Label, so the field is unbound. Using it must still work, and
    // so must the unbound body.
    popup.title->text = "into the void";
    popup.body->setActive(true);
    // An unreadable value leaves the setting at its default.
    EXPECT_EQ(popup.speed, 1.0f);
    for (auto text : {"'Missing'", "'Unknown'", "speed='fast'", "'other'", "at='here'", "'nothing'",
                      "field 'title'", "field 'body'", "'onNothing'"})
        EXPECT_NE(log.find(text), log.npos) << text << " in\n" << log;

    log.clear();
    // Problems are logged by the first instance alone, but the template still lists them
    // afterwards.
    view->instantiate();  // once is enough
    EXPECT_EQ(log, "");
    EXPECT_EQ(view->problems().size(), 10u);
    // Text that breaks off gives no template at all, and the log names it.
    EXPECT_EQ(Template::parse("Cut", "<Node><Text"), nullptr);
    EXPECT_NE(log.find("Cut"), log.npos);
}

struct Eager : Component {
    Field<Object> needed{this, "needed"};
    // Checking for problems has to examine the component's fields without ever calling this.
    void created() override { ADD_FAILURE() << "a check must not start the game"; }
};
REGISTER_COMPONENT(Eager);

TEST_F(Templates, AreCheckedWithoutComingToLife) {
    auto view =
        Template::parse("View", R"(<Node class="Eager" at="nan 0" anchor="stretched" animator="none"/>)");
    // One each for the position, the anchor, the animator and the field without a node.
    EXPECT_EQ(view->problems().size(), 4u) << log;
    EXPECT_TRUE(Object::roots().empty());
}

TEST_F(Templates, ThatNestWithoutEndAreNone) {
    std::string xml;
    // A hundred thousand levels would exhaust the stack of a reader that recurses without a limit,
    // so such a text has to be refused.
    for (const char* tag : {"<Node>", "</Node>"})
        for (int i = 0; i < 100'000; ++i) xml += tag;
    EXPECT_EQ(Template::parse("Deep", xml), nullptr);
}

TEST_F(Templates, AreCopiedWithWhatTheyHold) {
    auto view = Template::parse("View", R"(
        <Node><Node name="view" class="Popup" at="3 4" bind="body"><Label name="title" text="old"/><Star name="stars"/></Node>
        </Node>)");
    Object& original = *view->instantiate().find("view");
    // Changed after the template was applied, so the copy can have "new" only from the living
    // object.
    original.get<Popup>()->title->text = "new";
    Object& other = Object::create("other");
    Popup& copy = *original.copy(&other).get<Popup>();
    // The copy is looked at after the original is gone, so fields that still pointed into the
    // original would show up here.
    original.destroy();
    EXPECT_EQ(copy.object().parent(), &other);
    EXPECT_EQ(copy.object().position(), Vec3(3, 4, 0));
    // Its created() ran again, after the text and the one star were in place.
    EXPECT_EQ(copy.seen, "new/1");
    EXPECT_EQ(&copy.title->object(), copy.object().find("title"));
}

TEST_F(Templates, CallActionsAndEventsOfTheNearestComponentAbove) {
    auto view = Template::parse("View", R"(
        <Node class="Popup"><Label name="title"/><Node name="body" class="Popup"><Star name="button"/></Node></Node>)");
    Object& root = view->instantiate();
    Object& button = *root.findBelow("button");
    int closed = 0;
    // Only the inner popup is listened to. The button sits below both, and the call must stop at
    // the nearer one.
    root.find("body")->get<Popup>()->closeEvent.listen(root, [&] { ++closed; });
    EXPECT_TRUE(callAction(button, "onYes"));
    // An event can be called by its name just like an action.
    EXPECT_TRUE(callAction(button, "onClose"));
    // A name that no component above knows returns false.
    EXPECT_FALSE(callAction(button, "onNo"));
    EXPECT_EQ(root.get<Popup>()->yes, 0);
    EXPECT_EQ(root.find("body")->get<Popup>()->yes, 1);
    EXPECT_EQ(closed, 1);
}

TEST_F(Templates, ACellNeverBindsItsNeighboursNode) {
    auto view = Template::parse("List", R"(
        <Node>
          <Node><Node name="whole" class="Cell"/><Label name="title" text="beside it"/></Node>
          <Node name="lacking" class="Cell"/>
        </Node>)");
    auto cells = view->instantiate().allInChildren<Cell>();
    // This label stands beside its cell, in a node that holds no other cell.
    EXPECT_EQ(cells[0]->title->text.get(), "beside it");
    // The only label in reach belongs to the neighbour, so the field stays empty and is reported
    // instead of showing somebody else's text.
    EXPECT_FALSE(cells[1]->title);
    EXPECT_EQ(view->problems(), std::vector<std::string>{"List: lacking: its field 'title' finds no node"});
}

TEST_F(Templates, WhatStandsInForAMissingNodeNeverShows) {
    struct Rating : Component {
        Fields<Star> marks{this, "marksOfARating"};
    };
    // The component is added by hand, without a template, so its list has no nodes and each index
    // lies beyond the end.
    auto& rating = Object::create("rating").add<Rating>();
    for (int index : {5, 6}) {
        Object& missing = rating.marks[index].object();
        missing.setParent(&rating.object());
        missing.setActive(true);
        EXPECT_FALSE(missing.isShown());
    }
    // Two indices were missing, but the field is reported once.
    EXPECT_EQ(log, "The field 'marksOfARating' has no such node.\n");
}

}  // namespace
