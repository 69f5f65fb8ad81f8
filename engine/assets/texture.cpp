/*
 * Turns encoded pictures into textures of premultiplied ARGB pixels: at once, at the first
 * drawing, or on a separate thread. Code that needs the pixels of such a texture goes through
 * `whenDecoded`, which waits for a running decoder or calls a kept one, and stamps the texture
 * with the number of the current drawing. `forgetPicturesLongUnseen` goes by these stamps to drop
 * pixels that can be made again, then begins the next number. `reduced` and `Sprite::gray` derive
 * smaller and gray copies and keep them for later calls.
 */
#include "engine/assets/texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <atomic>
#include <glm/common.hpp>

#include "engine/assets/png.h"
#include "engine/base/errands.h"
#include "engine/base/log.h"

namespace {

constexpr int largest = PixelView::largest;

struct SurfaceDeleter {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceDeleter>;

// Undoes the premultiplying, rounded to nearest: a part of 64 under alpha 128 gives (64 * 255 +
// 64) / 128 = 128. The limit of 255 keeps a part that is larger than its alpha from spilling into
// the next one.
Pixel plain(Pixel p) {
    Pixel a = p >> 24;
    if (a == 0) return 0;
    auto part = [&](int shift) {
        return std::min<Pixel>(255, ((p >> shift & 255) * 255 + a / 2) / a) << shift;
    };
    return a << 24 | part(16) | part(8) | part(0);
}

// The weights add up to 256, so white stays 255 after the shift. Alpha is kept, and as the sum is
// linear it works on premultiplied colours as they are.
Pixel grayOf(Pixel p) {
    Pixel light = ((p >> 16 & 255) * 77 + (p >> 8 & 255) * 150 + (p & 255) * 29) >> 8;
    return (p & 0xff000000) | light * 0x010101;
}

Pixel meanOfFour(Pixel a, Pixel b, Pixel c, Pixel d) {
    auto part = [&](int shift) {
        return ((a >> shift & 255) + (b >> shift & 255) + (c >> shift & 255) + (d >> shift & 255) + 2) / 4
               << shift;
    };
    return part(24) | part(16) | part(8) | part(0);
}

std::unique_ptr<Texture> halve(const Texture& texture) {
    // Rounded up, so that no side becomes 0 and an odd last row or column is kept. With a width of
    // 5 the half has 3 columns, and the last one reads column 4 twice, since 5 is cut back to 4.
    auto half = std::make_unique<Texture>((texture.width() + 1) / 2, (texture.height() + 1) / 2);
    const PixelView &from = texture.pixels().whenDecoded(), &to = half->pixels().view;
    for (int y = 0; y < to.height; y++) {
        const Pixel *upper = from.row(2 * y), *lower = from.row(std::min(2 * y + 1, from.height - 1));
        for (int x = 0; x < to.width; x++) {
            int left = 2 * x, right = std::min(left + 1, from.width - 1);
            to.row(y)[x] = meanOfFour(upper[left], upper[right], lower[left], lower[right]);
        }
    }
    return half;
}

// The bytes of the PNG lie in `file`.
auto decoderOf(std::shared_ptr<const std::string> file, std::string_view png, Png::Size size,
               std::string name) {
    // The closure owns `file` because `png` only points into it.
    return [file = std::move(file), png, size, name = std::move(name)](Texture::Pixels& pixels) {
        // Comes before the reading, so that a damaged picture still has a buffer of its size and
        // is not decoded anew at each call of `whenDecoded`.
        pixels.allocate(size.width, size.height);
        if (const std::string why = Png::read(png, pixels.view); !why.empty())
            logError("{} can't be read: {}", name, why);
    };
}

// Does it by a thread of its own.
std::future<void> aside(std::function<void()> work) {
    return std::async(std::launch::async,
                      [work = std::move(work), errand = std::make_unique<Errand>()]() mutable {
                          // Moved into a local, so that it ends with the work and not whenever the
                          // future lets go of the closure.
                          const auto endsWithIt = std::move(errand);
                          work();
                          SDL_TLSCleanup();  // what the decoders kept for this thread
                      });
}

// As the first frame of a JPEG says.
std::optional<Png::Size> sizeOfJpeg(std::string_view bytes) {
    auto byte = [&](std::size_t at) { return int(static_cast<unsigned char>(bytes[at])); };
    auto number = [&](std::size_t at) { return byte(at) << 8 | byte(at + 1); };
    // Starts behind the two opening bytes and hops from segment to segment. The length at + 2
    // counts itself but not the marker: a segment at 2 with length 16 leads to 20. Even a length
    // of 0 moves on by 2, so the loop ends.
    for (std::size_t at = 2; bytes.starts_with("\xff\xd8") && at + 9 < bytes.size();
         at += 2 + number(at + 2)) {
        const int kind = byte(at + 1);
        if (byte(at) != 0xff) return {};
        // The frame headers, which hold height and then width. The three kinds left out lie in the
        // same range but are tables or reserved.
        if (kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc)
            return Png::Size{number(at + 7), number(at + 5)};
    }
    return {};
}

// Those that are decoded and can be again. Never destroyed: a texture may outlive all else.
auto& forgettable = *new std::vector<Texture::Pixels*>;
std::uint64_t drawings = 0;

}  // namespace

// The condition is the same as for being in `forgettable`, which must not keep a pointer to pixels
// that are gone.
Texture::Pixels::~Pixels() {
    if (decodeAgain && !memory.empty()) std::erase(forgettable, this);
}

const PixelView& Texture::Pixels::whenDecoded() {
    // `get` leaves the future invalid, so only the first call waits.
    if (decoding.valid()) decoding.get();
    if (decodeAgain && memory.empty()) {
        decodeAgain(*this);
        forgettable.push_back(this);
    }
    lastDrawn = drawings;
    return view;
}

void forgetPicturesLongUnseen(std::size_t bytesKept) {
    std::size_t bytes = 0;
    for (const Texture::Pixels* pixels : forgettable) bytes += pixels->data.size_bytes();
    // The latest come first, so the oldest can be popped off the end.
    if (bytes > bytesKept) std::ranges::sort(forgettable, std::greater(), &Texture::Pixels::lastDrawn);
    // Pixels used since the last call carry the current number and stay, even if they alone exceed
    // the limit. An empty list can't get here, as its sum is 0.
    for (; bytes > bytesKept && forgettable.back()->lastDrawn < drawings; forgettable.pop_back()) {
        Texture::Pixels& oldest = *forgettable.back();
        bytes -= oldest.data.size_bytes();
        oldest.memory = std::vector<Pixel>();
        oldest.data = {};
        // `data` and `view` point into the freed memory and have to go with it. `half` stays, so
        // `reduced` can go on using it without decoding the large one.
        oldest.view = {};
        oldest.onChip.reset();
    }
    ++drawings;
}

void Texture::Pixels::allocate(int width, int height) {
    const std::size_t count = std::size_t(width) * height;
    // The spare pixels lie behind the picture and are not part of `data`, whose size is used as
    // the number of pixels.
    memory.resize(count + PixelView::spare);
    data = {memory.data(), count};
    view = {memory.data(), width, height};
}

Texture::Texture(int width, int height) : Texture(width, height, std::make_unique<Pixels>()) {
    pixels_->allocate(width, height);
}

Texture::Texture(int width, int height, std::unique_ptr<Pixels> pixels)
    : width_(width), height_(height), pixels_(std::move(pixels)) {}

// Defined here because `Pixels` must be a complete type where it is deleted.
Texture::~Texture() = default;

std::unique_ptr<Texture> Texture::decode(std::string_view bytes) {
    if (const auto size = Png::sizeOf(bytes)) {
        auto texture = std::make_unique<Texture>(size->width, size->height);
        // A PNG that can't be read gives null; it is not tried again with SDL_image.
        return Png::read(bytes, texture->pixels().view).empty() ? std::move(texture) : nullptr;
    }
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    // The 1 makes SDL_image close `file`, also when loading fails.
    Surface read(file ? IMG_Load_RW(file, 1) : nullptr);
    if (!read || read->w < 1 || read->h < 1 || read->w > largest || read->h > largest) return nullptr;
    Surface argb(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_ARGB8888, 0));
    if (!argb) return nullptr;

    auto texture = std::make_unique<Texture>(argb->w, argb->h);
    for (int y = 0; y < argb->h; y++) {
        // The pitch is in bytes and can be more than the width needs, so the row is found by
        // bytes.
        auto* row = reinterpret_cast<const Pixel*>(static_cast<const char*>(argb->pixels) + y * argb->pitch);
        std::transform(row, row + argb->w, texture->pixels_->view.row(y), premultiply);
    }
    return texture;
}

std::unique_ptr<Texture> decodeWhenDrawn(std::shared_ptr<const std::string> file, std::string_view png,
                                         std::string name) {
    const auto size = Png::sizeOf(png);
    if (!size) return nullptr;
    auto pixels = std::make_unique<Texture::Pixels>();
    // Being set, it also makes these pixels forgettable once they are decoded.
    pixels->decodeAgain = decoderOf(std::move(file), png, *size, std::move(name));
    return std::make_unique<Texture>(size->width, size->height, std::move(pixels));
}

std::unique_ptr<Texture> decodeAside(std::string png, std::string name) {
    const auto size = Png::sizeOf(png);
    if (!size) return nullptr;
    // The size is taken before the move, and the decoder's view is made from `*file`, since `png`
    // is empty by now.
    const auto file = std::make_shared<const std::string>(std::move(png));
    auto pixels = std::make_unique<Texture::Pixels>();
    pixels->decoding =
        aside([decode = decoderOf(file, *file, *size, std::move(name)), &into = *pixels] { decode(into); });
    return std::make_unique<Texture>(size->width, size->height, std::move(pixels));
}

Flow<std::unique_ptr<Texture>> decodeForeign(std::string bytes) {
    constexpr int largestForeign = 2048;
    // Only the header is read here, so an oversized picture is turned away before memory is taken
    // for its pixels.
    auto size = Png::sizeOf(bytes);
    if (!size) size = sizeOfJpeg(bytes);
    if (!size || std::max(size->width, size->height) > largestForeign) co_return nullptr;

    std::unique_ptr<Texture> texture;
    std::atomic<bool> isDone = false;
    // Declared after what the thread writes to: if the flow is destroyed while it waits, this
    // future goes first and blocks until the thread is done.
    const std::future<void> decoding = aside([&] {
        texture = Texture::decode(bytes);
        isDone = true;
    });
    while (!isDone) co_await nextFrame();
    co_return texture;
}

std::unique_ptr<Texture> Texture::create(int width, int height, const std::vector<std::uint32_t>& argb) {
    auto texture = std::make_unique<Texture>(std::clamp(width, 1, largest), std::clamp(height, 1, largest));
    // Colours beyond the size are ignored, and missing ones leave their pixels 0, which is
    // transparent.
    std::size_t count = std::min(argb.size(), texture->pixels_->data.size());
    std::transform(argb.begin(), argb.begin() + count, texture->pixels_->data.begin(), premultiply);
    return texture;
}

std::string Texture::encodePng() const {
    pixels_->whenDecoded();
    std::vector<Pixel> argb(pixels_->data.size());
    std::transform(pixels_->data.begin(), pixels_->data.end(), argb.begin(), plain);
    // The surface uses the memory of `argb` without a copy, so `argb` has to outlive it.
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(argb.data(), width_, height_, 32, width_ * 4,
                                                       SDL_PIXELFORMAT_ARGB8888));
    // This memory can't grow while SDL writes, so it is sized ahead: 100 x 100 pixels get 54096
    // bytes. If writing fails, the result is empty.
    std::string png(argb.size() * 5 + 4096, '\0');
    SDL_RWops* file = SDL_RWFromMem(png.data(), int(png.size()));
    bool written = surface && IMG_SavePNG_RW(surface.get(), file, 0) == 0;
    png.resize(written ? std::size_t(SDL_RWtell(file)) : 0);
    SDL_RWclose(file);
    return png;
}

std::uint32_t Texture::argb(int x, int y) const {
    return x < 0 || y < 0 || x >= width_ || y >= height_ ? 0 : plain(pixels_->whenDecoded().row(y)[x]);
}

const Texture& reduced(const Texture& texture, float texelsPerPixel, int& halvings) {
    const Texture* best = &texture;
    // At 4 texels per pixel it goes to 2 and then 1, two halvings; at 3 it stops at 1.5 after one.
    // A side of 1 pixel ends it too.
    for (halvings = 0; texelsPerPixel > 1.7f && best->width() > 1 && best->height() > 1;
         texelsPerPixel /= 2) {
        auto& half = best->pixels().half;
        if (!half) half = halve(*best);
        best = half.get();
        halvings++;
    }
    best->pixels().whenDecoded();
    return *best;
}

std::unique_ptr<Sprite> Sprite::of(const Ref<Texture>& texture) {
    auto sprite = std::make_unique<Sprite>();
    sprite->texture = texture;
    if (texture) sprite->part = {{0, 0}, {texture->width(), texture->height()}};
    return sprite;
}

const Sprite& Sprite::gray() const {
    if (gray_ || !texture) return gray_ ? *gray_ : *this;
    PixelView from = texture->pixels().whenDecoded();
    // The clamping leaves at least one pixel inside the texture, even for an empty part or one
    // that lies outside.
    int left = std::clamp(int(part.min.x), 0, from.width - 1),
        top = std::clamp(int(part.min.y), 0, from.height - 1);
    int width = std::clamp(int(part.max.x), left + 1, from.width) - left;
    int height = std::clamp(int(part.max.y), top + 1, from.height) - top;

    grayTexture_ = std::make_unique<Texture>(width, height);
    for (int y = 0; y < height; y++) {
        const Pixel* row = from.row(top + y) + left;
        std::transform(row, row + width, grayTexture_->pixels().view.row(y), grayOf);
    }
    gray_ = std::make_unique<Sprite>();
    // Must come before the next two lines, as it overwrites texture and part.
    gray_->showAs(*this);
    gray_->texture = *grayTexture_;
    gray_->part = {{0, 0}, {width, height}};
    return *gray_;
}

void Sprite::showAs(const Sprite& other) {
    texture = other.texture;
    part = other.part;
    pivot = other.pivot;
    border = other.border;
    pixelsPerUnit = other.pixelsPerUnit;
    // The gray copy was made from the former picture; the next `gray` makes a new one.
    gray_.reset();
}
