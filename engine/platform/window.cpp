/*
 * Owns the one SDL window, shows each frame in it and turns its events into calls in screen pixels
 * with y up. A frame goes one of two ways: through the renderer if one was made at opening,
 * otherwise into a picture in memory that is copied to the window's surface. Both ways, and the
 * translation of pointer positions, rest on the margin and screen size that measure() works out at
 * opening and again when the window changes size. Without a window, drawing and reading events
 * return early.
 */
#include "engine/platform/window.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <glm/common.hpp>
#include <memory>
#include <utility>

#include "engine/app.h"
#include "engine/assets/texture.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"

namespace {

SDL_Window* window = nullptr;  // none when headless
SDL_Point margin{0, 0};        // pixels of the window to the left of the screen, and above it

// Screens are laid out for what lies between a tablet and the longest phone: height by width.
const float widest = 4.0f / 3, narrowest = 2.25f;

// Draws with the graphics chip.
class Chip : public Device {
public:
    explicit Chip(SDL_Renderer* renderer) : renderer_(renderer) {}
    ~Chip() override { SDL_DestroyRenderer(renderer_); }

    void begin() {
        SDL_RenderSetClipRect(renderer_, nullptr);
        SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
        SDL_RenderClear(renderer_);
        // From here on, quads and clips count from the corner of the screen, not of the window.
        // The clear above covered the whole window, so the bars around the screen stay black.
        SDL_Rect shown{margin.x, margin.y, int(Screen::size().x), int(Screen::size().y)};
        SDL_RenderSetViewport(renderer_, &shown);
    }
    void show() { SDL_RenderPresent(renderer_); }

    void draw(const Texture& texture, std::span<const Quad> quads, const Bounds& clip) override {
        SDL_Rect part{clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top};
        SDL_RenderSetClipRect(renderer_, &part);
        Vec2 size(texture.width(), texture.height());
        // One call draws the whole batch. The lists are members, so their memory is kept from
        // batch to batch.
        vertices_.clear(), order_.clear();
        for (const Quad& quad : quads) {
            int first = int(vertices_.size());
            for (int i = 0; i < 4; i++) {
                // Texels are given in pixels of the texture, while SDL wants 0 to 1: texel 32 of a
                // width of 64 becomes 0.5.
                Vec2 at = quad.corner[i], from = quad.texel[i] / size;
                vertices_.push_back({{at.x, at.y}, colorOf(quad.color), {from.x, from.y}});
            }
            // Two triangles that share corners 0 and 2. The second quad starts at vertex 4 and
            // adds 4, 5, 6, 4, 6, 7.
            for (int i : {0, 1, 2, 0, 2, 3}) order_.push_back(first + i);
        }
        SDL_RenderGeometry(renderer_, uploaded(texture), vertices_.data(), int(vertices_.size()),
                           order_.data(), int(order_.size()));
    }

private:
    static SDL_Color colorOf(Pixel p) {
        // Alpha sits in the top byte, then red, green, blue: 0x80FF0000 gives red 255 and alpha
        // 128.
        return {Uint8(p >> 16 & 255), Uint8(p >> 8 & 255), Uint8(p & 255), Uint8(p >> 24)};
    }

    // Makes the copy on first use, then sends only the parts marked as changed since the last
    // call. A texture that nobody touched costs no upload.
    SDL_Texture* uploaded(const Texture& texture) {
        auto& pixels = texture.pixels();
        bool fresh = !pixels.onChip;
        if (fresh) {
            auto* copy = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                           texture.width(), texture.height());
            // The copies go with the renderer; until then each goes with its texture.
            pixels.onChip = std::shared_ptr<void>(copy, [alive = std::weak_ptr(alive_)](void* gone) {
                // SDL destroys a renderer's textures along with it. A texture that outlives this
                // object finds alive_ expired and must not destroy its copy a second time.
                if (alive.lock()) SDL_DestroyTexture(static_cast<SDL_Texture*>(gone));
            });
            // The source counts in full, so its colours are taken as already multiplied by their
            // alpha. Half-transparent white arrives as 0.5, and over white gives 0.5 + 1 * 0.5 =
            // 1.
            auto over = SDL_ComposeCustomBlendMode(
                SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
            SDL_SetTextureBlendMode(copy, over);
            SDL_SetTextureScaleMode(copy, SDL_ScaleModeLinear);
        }
        auto* copy = static_cast<SDL_Texture*>(pixels.onChip.get());
        // A new copy has no contents yet, so the whole texture replaces whatever list of parts
        // there was.
        if (fresh) pixels.changed = {{{0, 0}, {texture.width(), texture.height()}}};
        for (const Rect& part : std::exchange(pixels.changed, {})) {
            const SDL_Rect to{int(part.min.x), int(part.min.y), int(part.size().x), int(part.size().y)};
            // The pitch is that of a whole row of the texture, even for a narrow part, because the
            // part is read in place from the full image.
            SDL_UpdateTexture(copy, &to, pixels.view.row(to.y) + to.x, texture.width() * int(sizeof(Pixel)));
        }
        return copy;
    }

    SDL_Renderer* renderer_;
    // Its value is never read; what counts is whether it still exists.
    std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
    std::vector<SDL_Vertex> vertices_;
    std::vector<int> order_;
};

std::unique_ptr<Chip> chip;  // one of the two draws the window
std::unique_ptr<Picture> picture;

// In its own shape, and no larger than the desk has room for.
Vec2 sizeOnDesk(Vec2 wanted) {
    const int titleBar = 48;
    SDL_Rect desk;
    if (SDL_GetDisplayUsableBounds(0, &desk) != 0) return wanted;
    // The 1 keeps the window from growing beyond what was wanted. For 1000 by 2000 on a desk of
    // 1920 by 1048 the factors are 1, 1.92 and 0.5, which gives 500 by 1000.
    return glm::round(wanted *
                      std::min({1.0f, float(desk.w) / wanted.x, float(desk.h - titleBar) / wanted.y}));
}

// Without one the system would imitate it, which starts later and draws slower than we do.
bool hasGraphicsChip() {
    return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"}, Files::exists);
}

bool openWindow(const std::string& title) {
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    // Has to be set before SDL_Init, which picks the driver.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");  // none that only pretends
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return false;
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "x11")  // which takes pixels as they are
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    Vec2 size = sizeOnDesk(Screen::size());
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x),
                              int(size.y), SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) return false;
    SDL_SetWindowMinimumSize(window, 120, 160);
    // The option decides when it is set, either way; only without it are the device files looked
    // for.
    bool withChip = Options::get("chip").is_null() ? hasGraphicsChip() : Options::flag("chip");
    // A renderer that can't be made is no failure: chip stays empty, and draw() takes the way
    // through the picture.
    if (auto* renderer =
            withChip ? SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC)
                     : nullptr)
        chip = std::make_unique<Chip>(renderer);
    return true;
}

Vec2 windowPoints() {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    // At least 1, because onScreen() divides by it.
    return {std::max(width, 1), std::max(height, 1)};
}

Vec2 windowPixels() {
    int width = 0, height = 0;
    // With a renderer, a dense display can have more pixels than points. Without one, a point
    // counts as a pixel.
    if (!chip || SDL_GetRendererOutputSize(SDL_GetRenderer(window), &width, &height) != 0)
        return windowPoints();
    return {width, height};
}

// A window of another shape than a phone's shows the screen in its middle.
void measure() {
    Vec2 all = windowPixels();
    // A window of 400 by 1200 is too long: the height is held to 400 * 2.25 = 900, and the margin
    // becomes 0 and 150. One that is too wide has its width cut instead.
    Screen::resize(int(std::min(all.x, all.y / widest)), int(std::min(all.y, all.x * narrowest)));
    margin = {int(all.x - Screen::size().x) / 2, int(all.y - Screen::size().y) / 2};
}

Vec2 onScreen(int x, int y) {
    // Mouse positions come in points with y down, so they are scaled to pixels before the margin
    // is taken off. With a margin of 150 and a screen 900 high, pixel row 150 becomes y 900, the
    // top edge.
    Vec2 pixel = Vec2(x, y) * windowPixels() / windowPoints() - Vec2(margin.x, margin.y);
    return {pixel.x, Screen::size().y - pixel.y};
}

void tellOf(int change) {
    switch (change) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: return measure();
        case SDL_WINDOWEVENT_MINIMIZED: return App::setPaused(true);
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED: return App::setPaused(false);
        case SDL_WINDOWEVENT_FOCUS_GAINED: return App::onFocus(true);
        case SDL_WINDOWEVENT_FOCUS_LOST: return App::onFocus(false);
    }
}

void showPicture(const Picture& picture) {
    SDL_Surface* surface = SDL_GetWindowSurface(window);
    const PixelView& view = picture.texture().pixels().view;
    // Wraps the picture's pixels without copying them, so freeing the surface below leaves them
    // alone. The format has no alpha, so the blit simply overwrites.
    auto* from = SDL_CreateRGBSurfaceWithFormatFrom(view.pixels, view.width, view.height, 32, view.width * 4,
                                                    SDL_PIXELFORMAT_XRGB8888);
    SDL_Rect to{margin.x, margin.y, 0, 0};
    if (surface && (surface->w != view.width || surface->h != view.height)) SDL_FillRect(surface, nullptr, 0);
    if (surface && from) SDL_BlitSurface(from, nullptr, surface, &to);
    SDL_FreeSurface(from);
    SDL_UpdateWindowSurface(window);
}

}  // namespace

bool Window::open(const std::string& title) {
    if (!openWindow(title)) {
        logError("There is no window: {}. With --headless the game runs without one.", SDL_GetError());
        return false;
    }
    // Needs the window and the chip in place, since it asks them for their size.
    measure();
    return true;
}

void Window::draw() {
    // Comes before the check for a window, so that frames count for the glyphs when headless too.
    Glyphs::beginFrame();
    if (!window) return;  // somebody may still ask for the picture
    Stage stage = Stage::onScreen();
    if (chip) {
        chip->begin();
        stage.draw(*chip, true);
        return chip->show();
    }
    const Vec2 screen = Screen::size();
    // The picture is kept between frames and made anew only when the screen's size has changed.
    if (!picture || Vec2(picture->texture().width(), picture->texture().height()) != screen)
        picture = std::make_unique<Picture>(int(screen.x), int(screen.y), Color{0, 0, 0, 1});
    stage.draw(*picture, true);
    showPicture(*picture);
}

// True only if showing a frame holds the loop to the wanted pace or slower. At 60 frames a display
// of 60 Hz will do, but one of 144 Hz would let the game run too fast. An unknown rate, given as
// 0, counts as no.
bool Window::waitsForScreen(int framesPerSecond) {
    SDL_RendererInfo renderer;
    SDL_DisplayMode screen;
    return chip && SDL_GetRendererInfo(SDL_GetRenderer(window), &renderer) == 0 &&
           renderer.flags & SDL_RENDERER_PRESENTVSYNC &&
           SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &screen) == 0 &&
           screen.refresh_rate > 0 && screen.refresh_rate <= framesPerSecond;
}

void Window::close() {
    picture.reset();
    // The renderer draws to the window, so it goes first.
    chip.reset();
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
}

void Window::setKeepAwake(bool on) {
    if (window) on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Window::setIcon(const Texture& icon) {
    if (!window) return;
    std::vector<std::uint32_t> argb;
    for (int y = 0; y < icon.height(); ++y)
        for (int x = 0; x < icon.width(); ++x) argb.push_back(icon.argb(x, y));
    // The surface only points into argb, which therefore has to live until the surface is freed.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(argb.data(), icon.width(), icon.height(), 32,
                                                              icon.width() * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

static int fieldsBeingWritten = 0;  // one may begin before the other has ended
static bool isComposing = false;    // a word, to which the keys belong

bool Window::isTyping() { return fieldsBeingWritten > 0; }

void Window::setTyping(bool on) {
    // Each call with true needs one with false. If a second field begins before the first ends,
    // the count goes 1, 2, 1, and text input stays on.
    fieldsBeingWritten += on ? 1 : -1;
    isComposing = false;
    if (window) isTyping() ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Window::setTypingPlace(const Rect& place) {
    if (!window) return;
    const Vec2 point = windowPoints() / windowPixels();
    // SDL wants the upper left corner in points with y down, the reverse of onScreen(). A top edge
    // at 100 on a screen 900 high with a margin of 150 lies 950 pixels down, or 475 points at two
    // pixels each.
    const Vec2 corner = Vec2(margin.x + place.min.x, margin.y + Screen::size().y - place.max.y) * point;
    const SDL_Rect rect{int(corner.x), int(corner.y), int(place.size().x * point.x),
                        int(place.size().y * point.y)};
    SDL_SetTextInputRect(&rect);
}

void Window::readEvents(const WindowEvents& events) {
    if (!window) return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: App::quit(); break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    events.pointer(onScreen(event.button.x, event.button.y),
                                   event.type == SDL_MOUSEBUTTONDOWN);
                break;
            case SDL_MOUSEMOTION:
                // Motion is reported with no button held too, then with down as false.
                events.pointer(onScreen(event.motion.x, event.motion.y),
                               event.motion.state & SDL_BUTTON_LMASK);
                break;
            case SDL_MOUSEWHEEL: events.wheel(event.wheel.preciseY); break;
            case SDL_TEXTINPUT: events.text(event.text.text); break;
            case SDL_TEXTEDITING:
                // An empty text means that the word is finished or given up, and the keys are the
                // game's again.
                isComposing = event.edit.text[0] != '\0';
                events.composed(event.edit.text);
                break;
            case SDL_KEYDOWN:
                // While a word is being composed, these two keys edit or confirm it and must not
                // reach the field as well.
                if (event.key.keysym.sym == SDLK_BACKSPACE && !isComposing) events.text("\b");
                if (event.key.keysym.sym == SDLK_RETURN && !isComposing) events.text("\n");
                // A held key counts once here, while a held delete key goes on deleting.
                if ((event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK) &&
                    !event.key.repeat)
                    events.back();
                break;
            case SDL_KEYUP:
                // Keys without a character, such as arrows, have codes far above 127 and would be
                // cut to a wrong char.
                if (event.key.keysym.sym < 128) events.keyUp(char(event.key.keysym.sym));
                break;
            case SDL_WINDOWEVENT: tellOf(event.window.event); break;
        }
    }
}
