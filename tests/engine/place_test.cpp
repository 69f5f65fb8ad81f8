/*
 * Checks how an object's own position, angles, scale and layout combine with those of its parent.
 * The fixture makes a parent that is moved, turned and scaled unevenly, with one child below it,
 * and the tests change that pair. Points that went through a rotation are compared with near(),
 * which allows a small rounding error, while layout results are compared exactly.
 */
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>

#include "engine/world/object.h"
#include "tests/app_test.h"

namespace {

struct Place : AppTest {
    Object& parent = Object::create("parent");
    Object& child = Object::create("child", &parent);

    Place() {
        parent.setPosition({10, 20, 30});
        parent.setAngles({0, 0, 90});
        parent.setScale({2, 3, 1});
    }
    static void near(Vec3 a, Vec3 b) {
        EXPECT_LT(glm::distance(a, b), 1e-4) << a.x << " " << a.y << " " << a.z;
    }
};

TEST_F(Place, LeadsToTheWorldAndBack) {
    child.setPosition({1, 2, 3});
    // The parent scales (1, 2, 3) to (2, 6, 3), turns it by 90 degrees to (-6, 2, 3) and adds its
    // own position: (4, 22, 33).
    near(child.worldPosition(), {4, 22, 33});
    near(child.toWorld({1, 0, 0}), {4, 24, 33});
    near(child.toLocal({4, 24, 33}), {1, 0, 0});
    near(Vec3(parent.matrix() * glm::vec4(1, 2, 3, 1)), {4, 22, 33});

    child.setWorldPosition({0, 0, 0});
    near(child.worldPosition(), {0, 0, 0});
    parent.setScale(0);  // as a hidden popup: everything is in one place
    near(parent.toLocal({5, 5, 5}), {0, 0, 0});
}

TEST_F(Place, StaysLocalOrInTheWorldUnderAnotherParent) {
    Object& other = Object::create("other");
    other.setPosition({-5, 0, 0});
    other.setAngles({30, 40, 50});
    child.setPosition({1, 2, 3});
    child.setParent(&other);
    EXPECT_EQ(child.position(), Vec3(1, 2, 3));

    // An even scale matters here: a turned child under an uneven one would be sheared, which
    // position, angles and scale can't express.
    parent.setScale(2);
    child.setAngles({10, 20, 30});
    Vec3 corner = child.toWorld({1, 1, 1});
    child.setParent(&parent, Keep::World);
    near(child.toWorld({1, 1, 1}), corner);
    child.setParent(nullptr, Keep::World);
    near(child.toWorld({1, 1, 1}), corner);

    parent.setParent(&parent);  // impossible ones are left alone
    child.setParent(&parent);
    parent.setParent(&child);
    EXPECT_EQ(parent.parent(), nullptr);
}

TEST_F(Place, FollowsTheAnchorsOfItsParent) {
    parent.resetTransform();
    parent.setLayout({.pivot = {0, 0}, .size = {200, 100}});
    child.setLayout(
        {.anchorMin = {1, 1}, .anchorMax = {1, 1}, .pivot = {1, 1}, .offset = {-10, -20}, .size = {50, 40}});
    // The anchor lies at the parent's corner (200, 100), and the offset leads to (190, 80). With
    // its pivot at (1, 1) the child reaches 50 to the left and 40 down from there.
    EXPECT_EQ(child.position(), Vec3(190, 80, 0));
    auto corners = child.worldCorners();
    EXPECT_EQ(corners[0], Vec3(140, 40, 0));
    EXPECT_EQ(corners[1], Vec3(140, 80, 0));
    EXPECT_EQ(corners[2], Vec3(190, 80, 0));
    EXPECT_EQ(corners[3], Vec3(190, 40, 0));

    parent.setSize({400, 100});
    EXPECT_EQ(child.position(), Vec3(390, 80, 0));
    child.setPosition({0, 0, 5});
    EXPECT_EQ(child.layout().offset, Vec2(-400, -100));

    child.setLayout({.anchorMin = {0, 0}, .anchorMax = {1, 0.5f}, .size = {-20, 0}});
    // Between spread anchors the size is added to the span: 400 - 20 = 380 wide and 100 * 0.5 + 0
    // = 50 high.
    EXPECT_EQ(child.size(), Vec2(380, 50));
    child.setSize({100, 100});
    EXPECT_EQ(child.size(), Vec2(100, 100));
    EXPECT_EQ(child.rect().min, Vec2(-50, -50));
}

TEST_F(Place, OrdersSiblings) {
    for (auto name : {"a", "b", "c"}) Object::create(name, &parent);
    auto order = [&] {
        std::string names;
        for (Object* o : parent.children())
            names += o->name().front() == 'c' ? o->name().back() : o->name().front();
        return names;
    };
    EXPECT_EQ(order(), "dabc");
    parent.find("a")->setSiblingIndex(100);
    EXPECT_EQ(order(), "dbca");
    parent.find("c")->moveToBack();
    EXPECT_EQ(order(), "cdba");
    parent.find("a")->setSiblingIndex(1);
    EXPECT_EQ(order(), "cadb");
    EXPECT_EQ(parent.find("b")->siblingIndex(), 3);
}

}  // namespace
