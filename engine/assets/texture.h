#pragma once

#include <future>
#include <memory>
#include <span>

#include "engine/assets/assets.h"
#include "engine/assets/pixels.h"

// What a texture holds. Only the drawing side of the engine looks at it.
struct Texture::Pixels {
    std::shared_ptr<void> memory;   // zeroed by the system, a page when it is first touched
    std::span<Pixel> data;          // rows from the top
    PixelView view;                 // of the data
    std::unique_ptr<Texture> half;  // the same in half the size, for pictures that are shown much smaller
    std::shared_ptr<void> onChip;   // its copy in the graphics chip
    bool changed = false;           // since that copy was made
    std::future<void> decoding;     // fills the data; last, so that it ends before they go

    const PixelView& whenDecoded() const {
        if (decoding.valid()) decoding.wait();
        return view;
    }
};

// Has its size at once and gets its pixels from a thread of its own: nobody waits for an atlas until it is
// drawn. None when it is no PNG.
std::unique_ptr<Texture> decodeAside(std::string png, std::string name);

// For a program that paints only now and then: from here on such pixels are made when they are first drawn.
void decodeOnlyWhatIsDrawn();

// The size of a texture from which a picture drawn so much smaller looks best: it, its half, a quarter ...
const Texture& reduced(const Texture& texture, float texelsPerPixel, int& halvings);
