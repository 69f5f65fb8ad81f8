/*
 * Checks on bare shapes that a drawn line acts as one hollow collider, and that an object leaves
 * the physics world as soon as it is hidden. shapeAt() places the object before it adds the
 * collider, and play() lets time pass so that contacts and falls can be measured.
 */
#include "engine/physics/physics.h"

#include "tests/app_test.h"

namespace {

struct Toucher : ContactListener {
    std::vector<Vec2> normals;
    void onContact(Collider&, Vec2 normal) override { normals.push_back(normal); }
};

class PhysicsTest : public AppTest {
protected:
    template <class Shape>
    static Shape& shapeAt(Vec2 at) {
        Object& object = Object::create("thing");
        object.setPosition({at, 0});
        return object.add<Shape>();
    }
};

TEST_F(PhysicsTest, ALineOfManyPiecesIsOneColliderAndItsLoopIsHollow) {
    auto& floor = shapeAt<BoxCollider>({0, -1});
    floor.box = Vec2(10, 1);
    const auto& heard = floor.object().add<Toucher>().normals;
    auto& line = shapeAt<StrokeCollider>({0, 0});
    // A closed square of side 2 with two points only 0.001 apart. Its outline of 8 units at 0.1
    // gives the weight of 0.8 expected below.
    line.setPath({{-1, 0}, {0, 0}, {0.001f, 0}, {1, 0}, {1, 2}, {-1, 2}, {-1, 0}}, 0.1f);
    line.object().add<Body>().autoMass = true;

    EXPECT_TRUE(Physics::overlapCircle({0, 1}, 0.8f).empty());
    // The box spans y from -0.25 to 2.25, clear of the floor's top at -0.5, so the line alone is
    // found, and once despite its many pieces.
    EXPECT_EQ(Physics::overlapBox({0, 1}, {3, 2.5f}).size(), 1u);
    EXPECT_EQ(Physics::cast({0, 5}, {0, -5})->collider, &line);
    EXPECT_NEAR(line.body()->weight(), 0.8f, 0.01f);
    play(2);
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_NEAR(heard[0].y, -1, 0.01f);
}

TEST_F(PhysicsTest, WhatIsHiddenLeavesAtOnceAndDropsItsLoad) {
    Object& peg = shapeAt<CircleCollider>({0, 1}).object();
    peg.add<Body>().kinematic = true;
    Object& load = shapeAt<CircleCollider>({0, -1}).object();
    peg.add<Hinge>().connected = load.add<Body>();
    play(1);
    EXPECT_NEAR(load.position().y, -1, 0.02f);

    peg.setActive(false);
    EXPECT_TRUE(Physics::overlapCircle({0, 1}, 0.1f).empty());
    play(1);
    // Without the hinge the load falls freely for a second: -1 - 4.905 = -5.905, with some room
    // for the size of the steps.
    EXPECT_NEAR(load.position().y, -1 - 9.81f / 2, 0.2f);
}

}  // namespace
