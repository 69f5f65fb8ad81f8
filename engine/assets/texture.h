#pragma once

#include <functional>
#include <future>
#include <memory>
#include <span>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/assets/pixels.h"
#include "engine/motion/flow.h"

// What a texture holds. Only the drawing side of the engine looks at it.
struct Texture::Pixels {
    std::vector<Pixel> memory;
    std::span<Pixel> data;          // rows from the top
    PixelView view;                 // of the data
    std::unique_ptr<Texture> half;  // the same in half the size, for pictures that are shown much smaller
    std::shared_ptr<void> onChip;   // its copy in the graphics chip
    std::vector<Rect> changed;      // since that copy was made
    std::function<void(Pixels&)> decodeAgain;  // of those whose data may be forgotten
    std::uint64_t lastDrawn = 0;               // by the count of `forgetPicturesLongUnseen`
    std::future<void> decoding;                // makes the data; last, so that it ends before they go

    ~Pixels();
    void allocate(int width, int height);
    const PixelView& whenDecoded();
};

// Have their size at once, and none when it is no PNG. The first gets its pixels when they are first drawn, from bytes
// that lie in `file`; the second from a thread of its own.
std::unique_ptr<Texture> decodeWhenDrawn(std::shared_ptr<const std::string> file, std::string_view png,
                                         std::string name);
std::unique_ptr<Texture> decodeAside(std::string png, std::string name);

// Any picture from outside, also by a thread of its own. None when it is damaged, no PNG or JPEG, or has more than 2048
// pixels on a side.
Flow<std::unique_ptr<Texture>> decodeForeign(std::string bytes);

// Before each drawing of the screen: of the first kind only so many bytes stay decoded, those that were drawn last.
void forgetPicturesLongUnseen(std::size_t bytesKept = 64'000'000);

// The size of a texture from which a picture drawn so much smaller looks best: it, its half, a quarter ...
const Texture& reduced(const Texture& texture, float texelsPerPixel, int& halvings);
