/*
 * Checks what ends up on the screen by building small scenes and reading back single points, and
 * also covers the way of pictures into and out of PNG. Most points lie one to a few units beside
 * an edge that follows from the sizes in the test, so a small shift in drawing turns one of them
 * over. Points given to seen() count from the middle of the canvas with y upwards, while argb()
 * takes columns and rows of a picture. Sprites and atlases are kept in local variables for as long
 * as the images need them.
 */
#include "engine/assets/atlases.h"
#include "engine/assets/texture.h"
#include "engine/base/json.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "tests/drawing/drawing_test.h"

namespace {

class Pictures : public DrawingTest {};

TEST_F(Pictures, CoverTheirRectanglesInTreeOrder) {
    rectangle({0, 0}, {100, 60}, red);
    rectangle({20, 0}, {20, 20}, green).object().setName("upper");
    EXPECT_EQ(seen({-50, -30}), red);
    EXPECT_EQ(seen({49, 29}), red);
    // The rectangle reaches from -50 to 50 and from -30 to 30. Its left and lower edges belong to
    // it, the right and upper ones do not, so neighbours that touch don't both cover the line
    // between them.
    EXPECT_EQ(seen({50, 29}), black);
    EXPECT_EQ(seen({49, 30}), black);
    EXPECT_EQ(seen({20, 0}), green);

    canvas.find("upper")->moveToBack();
    EXPECT_EQ(seen({20, 0}), red);
    // An order above that of its neighbours beats the place in the tree: the green one is still
    // behind in the tree, and yet on top.
    canvas.find("upper")->get<Image>()->order = 1;
    EXPECT_EQ(seen({20, 0}), green);
}

TEST_F(Pictures, TurnScaleAndHideWithTheirParents) {
    Object& parent = box({100, 0}, {10, 10});
    rectangle({40, 0}, {20, 10}, red, &parent);
    parent.setAngles({0, 0, 90});
    parent.setScale(2);
    // Turned by 90 degrees and doubled, the child's place (40, 0) becomes (0, 80) from its parent,
    // so it lies around (100, 80). Its 20 by 10 become 40 in height, from 60 to 100, and 20 in
    // width, from 90 to 110.
    EXPECT_EQ(seen({100, 62}), red);
    EXPECT_EQ(seen({100, 97}), red);
    EXPECT_EQ(seen({100, 102}), black);
    EXPECT_EQ(seen({108, 80}), red);
    EXPECT_EQ(seen({112, 80}), black);
    parent.setActive(false);
    EXPECT_EQ(seen({100, 80}), black);
}

TEST_F(Pictures, AreAsClearAsTheirGroupsTogether) {
    Object& outer = box({0, 0}, {100, 100});
    Object& inner = box({0, 0}, {100, 100}, &outer);
    outer.add<Group>().setAlpha(0.5f);
    inner.add<Group>().setAlpha(0.5f);
    rectangle({0, 0}, {100, 100}, white, &inner);
    // The alphas multiply: 0.5 * 0.5 = 0.25 of white over black.
    EXPECT_NEAR(seen({0, 0}).r, 0.25f, 0.01f);
}

TEST_F(Pictures, ShowOnlyWhatIsInsideOfEveryMask) {
    Object& outer = box({0, 0}, {100, 100});
    Object& inner = box({50, 0}, {100, 20}, &outer);
    outer.add<Mask>();
    inner.add<Mask>();
    rectangle({0, 0}, {600, 600}, red, &inner);
    // The outer mask ends at x = 50, and the inner one covers 0 to 100 and -10 to 10. What they
    // share is 0 to 50 by -10 to 10, and the five points test its sides.
    EXPECT_EQ(seen({1, 0}), red);
    EXPECT_EQ(seen({49, 9}), red);
    EXPECT_EQ(seen({50, 0}), black);
    EXPECT_EQ(seen({20, 10}), black);
    EXPECT_EQ(seen({-1, 0}), black);
}

TEST_F(Pictures, FillFromEverySide) {
    struct Case {
        const char* from;
        Vec2 shown, hidden;
    };
    auto picture = paint(2, "rrrr");
    auto sprite = Sprite::of(*picture);
    Image& image = rectangle({0, 0}, {100, 100}, white);
    image.setSprite(*sprite);
    image.setFill(0.25f);
    // A quarter of 100 units is 25, so a fill from the left ends at x = -25, between the two
    // points of its case. The clock starts at the top and turns right, which leaves the upper
    // right quarter.
    for (const Case& c : {Case{"left", {-26, 0}, {-24, 0}}, Case{"right", {26, 0}, {24, 0}},
                          Case{"bottom", {0, -26}, {0, -24}}, Case{"top", {0, 26}, {0, 24}},
                          Case{"clock", {5, 40}, {-5, 40}}, Case{"clock", {40, 5}, {40, -5}}}) {
        image.fillFrom = c.from;
        EXPECT_EQ(seen(c.shown), red) << c.from;
        EXPECT_EQ(seen(c.hidden), black) << c.from;
    }
    image.setFill(-1);
    EXPECT_EQ(image.fill, 0);
    // NaN needs a case of its own, since each comparison with it is false and a plain clamp would
    // let it through.
    image.setFill(std::nanf(""));
    EXPECT_EQ(image.fill, 0);
}

TEST_F(Pictures, WithABorderKeepTheirCorners) {
    auto picture = paint(6,
                         "rrggrr"
                         "rrggrr"
                         "ggbbgg"
                         "ggbbgg"
                         "rrggrr"
                         "rrggrr");
    auto sprite = Sprite::of(*picture);
    sprite->border = 2;
    rectangle({0, 0}, {100, 100}, white).setSprite(*sprite);
    // With a border of 2 the corners keep 2 units, the edges stretch along one direction and the
    // middle along both. The point (-47, 49) is 3 units from the left side, so already on the
    // upper edge. Stretched as a whole, the picture would have corners of 33 units, and (-46, -46)
    // would be red.
    EXPECT_EQ(seen({-50, 49}), red);
    EXPECT_EQ(seen({-49, -49}), red);
    EXPECT_EQ(seen({-47, 49}), green);
    EXPECT_EQ(seen({0, 49}), green);
    EXPECT_EQ(seen({-46, -46}), blue);
    EXPECT_EQ(seen({45, 45}), blue);
}

TEST_F(Pictures, LeaveAHoleForTheTutorial) {
    Image& mask = rectangle({0, 0}, {640, 640}, red);
    mask.touch = true;
    // The hole is given by its centre and half its size, so it spans 50 to 150 and -30 to 30. The
    // last value makes it round.
    mask.setHole({{100, 0}, {50, 30}, false});
    EXPECT_EQ(seen({140, 25}), black);
    EXPECT_EQ(seen({152, 0}), red);
    EXPECT_FALSE(mask.covers({140, 25}));

    mask.setHole({{100, 0}, {50, 50}, true});
    EXPECT_EQ(seen({100, 0}), black);
    // The point is 45 units from the centre both ways, inside the square but about 64 away and
    // thus outside the circle of 50. Drawing and covers() have to agree on this.
    EXPECT_EQ(seen({145, 45}), red);
    EXPECT_TRUE(mask.covers({145, 45}));
    EXPECT_FALSE(mask.covers({120, 20}));
}

TEST_F(Pictures, OfTheWorldFollowTheCameraAndScreensDoNot) {
    auto picture = paint(2, "rrrr");
    auto sprite = Sprite::of(*picture);
    sprite->pixelsPerUnit = 0.02f;  // 100 units, so one of the world
    Object& ball = Object::create("ball");
    ball.add<SpriteView>().setSprite(*sprite);
    rectangle({0, 100}, {20, 20}, green);
    EXPECT_EQ(seen({45, 0}), red);
    EXPECT_EQ(seen({55, 0}), black);

    Object& eye = Object::create("eye");
    eye.tag = "MainCamera";
    eye.add<Camera>().halfHeight = 1.6f;  // everything twice as large
    eye.setPosition({1, 0, 0});
    // The view is now 3.2 units of the world high, so one unit takes 200 points. With the camera
    // at x = 1 the ball's centre is seen at -200, and its right edge 100 further right.
    EXPECT_EQ(seen({-200 + 95, 0}), red);
    EXPECT_EQ(seen({-200 + 105, 0}), black);
    EXPECT_EQ(seen({0, 100}), green);

    auto alone = eye.get<Camera>()->render(64, 64);
    EXPECT_EQ(alone->argb(12, 32), 0xffff0000);
    // At a tenth of the size, the green square from (0, 100) would be here, 10 rows above the
    // middle row 32.
    EXPECT_EQ(alone->argb(32, 22), 0xff000000);  // without the canvas
}

TEST_F(Pictures, OfTheWorldLieBelowTheScreensUnlessTheyAreSortedAmongThem) {
    rectangle({0, 0}, {100, 100}, red);
    Object& scene = Object::create("loaded later");
    auto& effect = rectangle({0, 0}, {1, 1}, blue, &scene);
    effect.order = 15;
    // Outside the canvas an order of 15 alone does not lift the image over the screens; it takes a
    // SortingGroup above it to sort it among them.
    EXPECT_EQ(seen({0, 0}), red);
    auto& group = scene.add<SortingGroup>();
    EXPECT_EQ(seen({0, 0}), blue);
    group.sortingOrder = -16;
    EXPECT_EQ(seen({0, 0}), red);
}

TEST_F(Pictures, GiveBackThePointsOfTheScreen) {
    Screen::resize(1280, 2560);
    EXPECT_EQ(canvas.get<Canvas>()->size(), Vec2(640, 1280));
    Object& corner = box({100, 200}, {10, 10});
    // Two pixels make one unit here. The point is 103 and 204 units from the middle of the screen,
    // and the corner itself is at 100 and 200, which leaves (3, 4).
    EXPECT_EQ(Canvas::screenToLocal(corner, {640 + 2 * 103, 1280 + 2 * 204}), Vec2(3, 4));
    EXPECT_EQ(Canvas::worldToScreen(corner.worldPosition()), Vec2(840, 1680));

    auto& camera = Object::create("eye").add<Camera>();
    camera.view = Rect{{0, 0.25f}, {1, 0.75f}};
    camera.object().setPosition({2, 3, -10});
    // The view is the middle half of the screen's height, so its centre is still that of the
    // screen, and the point straight ahead of the camera must land there.
    EXPECT_EQ(camera.toScreen({2, 3, 0}), Vec2(640, 1280));
    Vec3 back = camera.toWorld(camera.toScreen({1, 2, 0}));
    EXPECT_NEAR(back.x, 1, 1e-5);
    EXPECT_NEAR(back.y, 2, 1e-5);
}

TEST_F(Pictures, LeaveNoTraceBesideTheCamerasView) {
    Object::create("eye").add<Camera>().view = Rect{{0, 0.25f}, {1, 0.75f}};
    Picture window(640, 640, red);
    Stage::onScreen().draw(window, true);
    // Row 10 is above the view, which begins at row 160. The red that filled the window before
    // must have given way to black there.
    EXPECT_EQ(window.texture().argb(320, 10), 0xFF000000);
}

TEST_F(Pictures, OfAnUnknownNameShowATileUntilTheirAtlasComes) {
    Image& image = rectangle({0, 0}, {96, 96}, white);
    image.setSprite("late_sprite");
    EXPECT_NE(seen({30, 30}), black);
    const std::string png = paint(1, "g")->encodePng();
    auto atlas = Atlas::parse(Json{{"late_sprite", {{"png", {0, png.size()}}}}}.dump(), png);
    AtlasRegistry::add(*atlas);
    // The image was given a name and not a sprite, so it finds the picture once an atlas brings
    // that name, without another setSprite().
    EXPECT_EQ(seen({30, 30}), green);
    EXPECT_EQ(AtlasRegistry::find("late_sprite"), atlas->sprite("late_sprite"));
    // The registry doesn't keep an atlas alive; giving up the last owner here also takes its names
    // away.
    atlas.reset();
    EXPECT_EQ(seen({30, 30}), black);  // gone, and no white flash in its place
    EXPECT_FALSE(AtlasRegistry::findOrNone("late_sprite"));
}

TEST_F(Pictures, OfThePackerAreReadAsAnyOtherPng) {
    const auto bundle = Bundle::open(App::options().assets + "/resources.ab");
    std::string png = bundle->load<TextAsset>("AppIcon.png")->text;
    const auto quickly = Texture::decode(png);
    EXPECT_FALSE(Texture::decode(png.substr(0, png.size() / 2)));

    // In a PNG the length of a chunk stands in the 4 bytes before its name, so the new, empty
    // chunk has to go in there. The length of 12 is given because the text contains zero bytes.
    png.insert(png.find("IDAT") - 4, std::string("\0\0\0\0none\0\0\0\0", 12));  // leaves it to libpng
    const auto usually = Texture::decode(png);
    ASSERT_TRUE(quickly && usually);
    // Makes sure that the comparison below isn't between two empty pictures.
    EXPECT_NE(quickly->argb(64, 64), 0u);
    EXPECT_TRUE(quickly->encodePng() == usually->encodePng());
}

TEST_F(Pictures, ComeBackFromPngWithTheirColours) {
    auto texture = Texture::create(2, 1, {0x80ff4020, 0xff0080ff});
    auto again = Texture::decode(texture->encodePng());
    ASSERT_TRUE(again);
    EXPECT_EQ(again->width(), 2);
    EXPECT_EQ(again->argb(1, 0), 0xff0080ff);
    EXPECT_EQ(again->argb(0, 0) >> 24, 0x80u);
    EXPECT_NEAR(int(again->argb(0, 0) >> 16 & 255), 255, 2);
    // A column past the right edge reads as clear instead of as memory beyond the picture.
    EXPECT_EQ(again->argb(2, 0), 0u);

    auto drawn = Texture::decode(
        "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'>"
        "<rect width='8' height='8' fill='#00ff00'/></svg>");
    ASSERT_TRUE(drawn);
    EXPECT_EQ(drawn->argb(4, 4), 0xff00ff00);
    EXPECT_FALSE(Texture::decode("no picture"));
    EXPECT_FALSE(Texture::decode(texture->encodePng().substr(0, 40)));
}

TEST_F(Pictures, FromOutsideAreTakenUpToALimitWithoutHoldingTheGameUp) {
    std::string taken;
    // The bytes are taken by value, so that the coroutine owns them across its waiting; the result
    // goes out through a reference, which must outlive the routine.
    const auto take = [](std::string bytes, std::string& taken) -> Flow<> {
        const auto picture = co_await decodeForeign(std::move(bytes));
        taken += picture ? std::to_string(picture->width()) + " " : "none ";
    };
    const std::string largeJpeg("\xff\xd8\xff\xc0\0\x11\x08\x20\0\x20\0\x03", 12);  // 8192 x 8192
    for (const std::string& bytes :
         {Texture::create(2048, 1, {})->encodePng(), Texture::create(2049, 1, {})->encodePng(), largeJpeg,
          std::string("<svg width='9' height='9'/>"), std::string()}) {
        const Routine taking = run(nobody, take(bytes, taken));
        while (taking.isRunning()) App::step(0);
    }
    // A width of 2048 is still taken and 2049 is not. SVG is refused here, although
    // Texture::decode() reads it.
    EXPECT_EQ(taken, "2048 none none none none ");
}

TEST_F(Pictures, WithoutColoursKeepTheirLight) {
    auto picture = paint(1, "g");
    auto sprite = Sprite::of(*picture);
    Image& image = rectangle({0, 0}, {10, 10}, white);
    image.setSprite(*sprite);
    image.gray = true;
    Color gray = seen({0, 0});
    EXPECT_EQ(gray.r, gray.g);
    EXPECT_EQ(gray.g, gray.b);
    EXPECT_GT(gray.g, 0.4f);
}

}  // namespace
