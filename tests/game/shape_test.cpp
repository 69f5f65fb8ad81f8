/*
 * Changes the window's shape while something is open and checks that it ends up where it belongs.
 * The main helper opens a screen once in its final shape and once in the usual 640 by 1136 with a
 * resize afterwards, then compares the places of its buttons. The other tests cover a tip that
 * closes instead of following, and the top bar on a phone longer than the picture.
 */
#include <glm/geometric.hpp>

#include "engine/drawing/screen.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/hud/top_ui_controller.h"
#include "game/menu/menu_controller.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/pets/scene/pet_skill_info_controller.h"
#include "game/store/store_controller.h"
#include "tests/watching_test.h"

namespace {

class ShapeTest : public WatchingTest {
protected:
    using Shape = std::pair<int, int>;
    // The size belongs to the whole program, not to the fixture, so it is put back for the tests
    // that follow.
    ~ShapeTest() override { Screen::resize(640, 1136); }

    // Where the buttons stand when the screen is opened in one shape and seen in another.
    template <class T>
    static std::vector<Vec3> buttonsOf(const std::function<void()>& open, Shape opened, Shape seen) {
        Screen::resize(opened.first, opened.second);
        open();
        EXPECT_TRUE(comes([] { return UIManager::Instance().ExistsUI<T>(); }));
        play(1);
        Screen::resize(seen.first, seen.second);
        play(0.1);
        std::vector<Vec3> places;
        for (const Button* button :
             UIManager::Instance().FindUI<T>()->object().template allInChildren<Button>(false))
            places.push_back(button->object().worldPosition());
        // The places are copied by now. Closing makes the next call build the screen anew in its
        // own shape instead of finding this one.
        UIManager::Instance().CloseUI<T>();
        play(1);
        return places;
    }

    template <class T>
    static void fitsAnyShapeWhileOpen(const std::function<void()>& open) {
        // One shape is wider than the usual one and the other narrower, so the layout has to adapt
        // both ways.
        for (const Shape shape : {Shape{768, 1024}, Shape{540, 1260}}) {
            const auto before = buttonsOf<T>(open, shape, shape),
                       after = buttonsOf<T>(open, {640, 1136}, shape);
            // Stops here if a button is missing, since the loop below uses one index for both
            // lists.
            ASSERT_EQ(before.size(), after.size());
            for (std::size_t i = 0; i < before.size(); ++i)
                EXPECT_LT(glm::distance(before[i], after[i]), 0.1f)
                    << typeid(T).name() << shape.first << " " << i;
        }
    }
};

TEST_F(ShapeTest, AnOpenScreenFollowsTheWindowAsIfItHadBeenOpenedThere) {
    fitsAnyShapeWhileOpen<MenuController>([] { UIManager::Instance().Open<MenuController>(); });
    fitsAnyShapeWhileOpen<StoreController>([] { StoreController::createAndPopup(); });
    fitsAnyShapeWhileOpen<CardPackPopupController>(CardPackPopupController::createAndPopup);
    fitsAnyShapeWhileOpen<MergeMainController>([] { MergeMainController::createAndPopup({}); });
}

TEST_F(ShapeTest, ATipClosesWhenWhatItPointsAtMoves) {
    // The tip is opened for a fixed point. After a resize that point no longer fits, so the tip
    // goes away rather than stay beside it.
    UIManager::Instance().Open<PetSkillInfoController>(1, Vec3(1, 0, 0));
    play(1);
    EXPECT_TRUE(UIManager::Instance().ExistsUI<PetSkillInfoController>());
    Screen::resize(768, 1024);
    play(1);
    EXPECT_FALSE(UIManager::Instance().ExistsUI<PetSkillInfoController>());
}

TEST_F(ShapeTest, BarAndScreensEndWithThePictureOnAVeryLongPhone) {
    Screen::resize(540, 1260);
    play(0.1);
    // The shape is that of 1080 by 2520, where 91 of 2520 pixels are empty at each end: 0.036. On
    // 1260 pixels the buttons must stand between about 45 and 1215.
    const float band = 0.036f;
    EXPECT_NEAR(Camera::main()->view->min.y, band, 0.001);
    for (const auto* button : TopUIController::Current()->object().allInChildren<Button>(false)) {
        const Vec2 at = Canvas::worldToScreen(button->object().worldPosition());
        EXPECT_TRUE(at.y > 1260 * band && at.y < 1260 * (1 - band)) << button->object().name();
    }
}

}  // namespace
