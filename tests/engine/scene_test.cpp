/*
 * Loads scenes by name and steps single frames to check when they take effect. A plain load
 * replaces everything else at the next step, a load on top adds to it, and unloading takes a
 * scene's objects away at once. The fixture notes each loaded name through a listener whose owner
 * outlives the changes.
 */
#include <string>

#include "engine/assets/scenes.h"
#include "engine/world/object.h"
#include "tests/app_test.h"

namespace {

class SceneTest : public AppTest {
protected:
    SceneTest() {
        Scenes::onLoaded.listen(kept, [this](std::string name, Scenes::Mode) { loaded += name + " "; });
        // Without this the first load would destroy the owner, and its listener would go silent.
        kept.keepAcrossScenes();
    }
    // The signal is static while its listener holds this fixture, so it must not outlast it.
    ~SceneTest() override { Scenes::onLoaded.clear(); }

    Object& kept = Object::create("kept");
    std::string loaded;
};

TEST_F(SceneTest, OneTakesThePlaceOfAllOthersWithTheNextFrame) {
    Ref<Object> old = Object::create("old");
    Scenes::load("Login");
    EXPECT_TRUE(old);
    App::step(0);
    EXPECT_FALSE(old);
    EXPECT_TRUE(kept.isAlive());
    EXPECT_EQ(Scenes::active(), "Login");
    ASSERT_TRUE(Object::findShown("Login"));

    Scenes::load("Restart", Scenes::Mode::OnTop);
    App::step(0);
    EXPECT_EQ(Scenes::active(), "Login");
    EXPECT_TRUE(Scenes::isLoaded("Login") && Scenes::isLoaded("Restart"));
    Scenes::unload("Login");
    EXPECT_FALSE(Scenes::isLoaded("Login"));
    EXPECT_FALSE(Object::findShown("Login"));
    EXPECT_TRUE(Object::findShown("Restart"));
    EXPECT_EQ(loaded, "Login Restart ");
}

}  // namespace
