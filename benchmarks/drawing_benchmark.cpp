/*
 * Times the drawing of a busy screen in three ways: into a picture in memory, into a device that
 * only records quads, and as the same quads through SDL's software renderer. One class builds the
 * screen, and its frame method steps the app and then draws the stage to whichever device it is
 * given. The difference between the first two is the cost of filling pixels. The third replays one
 * recorded frame, so it has no layout, motion or text work in it.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <map>

#include "benchmarks/running.h"
#include "engine/assets/atlases.h"
#include "engine/assets/texture.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/stage.h"
#include "engine/motion/tween.h"
#include "engine/widgets/widgets.h"

namespace {

const int width = 640, height = 1136;

// A backdrop, 300 sprites and 60 outlined texts. With `moving` every sprite grows and shrinks, and a tenth
// turns.
class BusyScreen {
public:
    explicit BusyScreen(bool moving) {
        Ref<Atlas> atlas = bundle_->load<Atlas>("common_atlas");
        AtlasRegistry::add(atlas);
        std::vector<Ref<Sprite>> sprites = atlas->sprites();
        // Only sprites without a border are used. At least one must remain, because the index
        // below is taken modulo their number.
        std::erase_if(sprites, [](auto& sprite) { return sprite->border > 0; });

        Object& canvas = Object::create("canvas");
        canvas.add<Canvas>();
        place(canvas, {0, 0}, {width, height}).add<Image>().setSprite("common_page");
        for (int i = 0; i < 300; ++i) {
            // A grid of 15 by 20 around the middle, from -287 to 287 across and -532 to 532 down.
            // Sprite 16 is in the second column and second row, at (-246, -476). At 64 wide and
            // only 41 apart, neighbours overlap, so pixels are blended more than once.
            Object& node = place(canvas, {i % 15 * 41 - 287, i / 15 * 56 - 532}, {64, 64});
            node.add<Image>().setSprite(sprites[i % sprites.size()]);
            // Both kinds of motion repeat without end, so a run of any length has the same work in
            // its frames.
            if (moving) scaleTo(node, 1.2f, 0.5).pingPong();
            if (moving && i % 10 == 0) turnTo(node, {0, 0, 360}, 2).loop();
        }
        for (int i = 0; i < 60; ++i) {
            auto& text = place(canvas, {i % 4 * 150 - 225, i / 4 * 72 - 504}, {140, 40}).add<Text>();
            // Every text is different, so no two nodes can share one laid out string.
            text.setText(std::to_string(1'000'000 + i * 7919));
            text.outline = 2;
            text.shadow = 2;
        }
    }

    void frame(Device& device) {
        App::step(1.0 / 60);
        Stage::onScreen().draw(device, true);
    }

private:
    static Object& place(Object& canvas, Vec2 at, Vec2 size) {
        Object& node = Object::create("node", &canvas);
        node.setLayout({.offset = at, .size = size});
        return node;
    }

    // Has to stay above the bundle: opening that needs the options of a running app, and members
    // are destroyed in reverse, so the bundle goes first.
    Running app_;
    std::unique_ptr<Bundle> bundle_ = Bundle::open(Files::Path(App::options().assets) / "common_atlas.ab");
};

// Keeps the quads of a frame instead of drawing them.
struct Recorder : Device {
    // The textures are only pointed to, so the screen must outlive the recorder's use of them.
    std::vector<std::pair<const Texture*, Quad>> quads;
    int calls = 0;

    void draw(const Texture& texture, std::span<const Quad> batch, const Bounds&) override {
        // One call may bring many quads. Calls and quads are counted apart because a graphics chip
        // pays for both.
        ++calls;
        for (const Quad& quad : batch) quads.emplace_back(&texture, quad);
    }
};

// All of a frame on one core, without a graphics chip. 60 frames a second leave it 16.7 ms.
void frameOfSpritesAndTexts(benchmark::State& state) {
    BusyScreen screen(state.range(0));
    Picture picture(width, height, {0, 0, 0, 1});
    screen.frame(picture);  // makes the letters
    for (auto _ : state) screen.frame(picture);
}
BENCHMARK(frameOfSpritesAndTexts)->ArgName("moving")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// What is left of that frame where a graphics chip fills the pixels.
void frameWithoutItsPixels(benchmark::State& state) {
    BusyScreen screen(true);
    Recorder recorder;
    for (auto _ : state) {
        // Emptied each round, so the counters below describe the last frame alone. The vector
        // keeps its memory, and later frames needn't allocate.
        recorder.quads.clear(), recorder.calls = 0;
        screen.frame(recorder);
    }
    state.counters["quads"] = double(recorder.quads.size());
    state.counters["calls"] = recorder.calls;
}
BENCHMARK(frameWithoutItsPixels)->Unit(benchmark::kMillisecond);

// Takes two opposite corners, which is enough only for upright rectangles. That is why the replay
// uses the still screen: a turned quad would lose its shape.
SDL_FRect boundsOf(const Vec2 (&corners)[4]) {
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

// The quads of the still frame with nothing around them, by SDL's own software drawing: the yardstick.
void sameQuadsThroughSdl(benchmark::State& state) {
    BusyScreen screen(false);
    Recorder recorder;
    screen.frame(recorder);

    SDL_Surface* target = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_XRGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(target);
    std::map<const Texture*, SDL_Texture*> copies;
    for (auto& [texture, quad] : recorder.quads) {
        // A reference into the map, null for a texture not met before. Filling it in makes one
        // copy for each texture, however many quads use it.
        SDL_Texture*& copy = copies[texture];
        if (copy) continue;
        copy = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STREAMING,
                                 texture->width(), texture->height());
        // A row is four bytes a pixel, as the ARGB format above has it.
        SDL_UpdateTexture(copy, nullptr, texture->pixels().data.data(), texture->width() * 4);
        SDL_SetTextureBlendMode(copy, SDL_BLENDMODE_BLEND);
    }
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    for (auto _ : state) {
        SDL_RenderClear(renderer);
        for (auto& [texture, quad] : std::span(recorder.quads).subspan(1)) {  // the first only clears
            SDL_FRect part = boundsOf(quad.texel), to = boundsOf(quad.corner);
            // Quads may cover less than one texel, and cutting to whole numbers would leave a
            // source of size 0. At least one texel is kept, to be stretched over the target.
            SDL_Rect from{int(part.x), int(part.y), std::max(int(part.w), 1), std::max(int(part.h), 1)};
            // The colour is packed as alpha, red, green, blue, and each argument is cut to its
            // lowest byte: 0x80FF4020 gives red 0xFF, green 0x40, blue 0x20 and alpha 0x80.
            SDL_SetTextureColorMod(copies[texture], quad.color >> 16, quad.color >> 8, quad.color);
            SDL_SetTextureAlphaMod(copies[texture], quad.color >> 24);
            SDL_RenderCopyF(renderer, copies[texture], &from, &to);
        }
        // SDL queues what it is told to draw. Without the flush the pixels might be filled outside
        // the round that asked for them.
        SDL_RenderFlush(renderer);
    }
    // This also frees the textures made with the renderer. The surface goes last, since the
    // renderer draws into it.
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(target);
}
BENCHMARK(sameQuadsThroughSdl)->Unit(benchmark::kMillisecond);

}  // namespace
