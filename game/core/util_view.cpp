/*
 * Locates characters of a text in the world, builds endless tweens, and writes pictures from a
 * camera or the screen as PNG. Places in a text are found by turning bytes into character numbers
 * and these into groups of four vertices. The screen pictures are flows, as they have to wait for
 * the frame to be drawn.
 */
#include <algorithm>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/widgets.h"
#include "engine/world/object.h"
#include "game/core/util.h"

namespace {

void save(const Texture& picture, const std::string& fileName) {
    Files::write(fileName, picture.encodePng());
    logInfo("截取了一张图片: {}", fileName);
}

std::unique_ptr<Texture> cut(const Texture& picture,
                             Rect rect) {  // y runs up in a rectangle, down in a picture
    // In a picture 1,000 high, a rectangle from y 100 to 300 starts at row 700 and takes 200 rows.
    // Nothing is clamped, so the rectangle has to lie within the picture.
    const int width = static_cast<int>(rect.size().x), height = static_cast<int>(rect.size().y);
    const int left = static_cast<int>(rect.min.x), top = picture.height() - static_cast<int>(rect.max.y);
    std::vector<std::uint32_t> pixels;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) pixels.push_back(picture.argb(left + x, top + y));
    return Texture::create(width, height, pixels);
}

std::int32_t countCharacters(std::string_view text) {
    // Bytes of the form 10xxxxxx continue a UTF-8 character and aren't counted.
    return static_cast<std::int32_t>(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

}  // namespace

Object* Util::FindChildRecursively(const Object& parent, std::string_view childName) {
    return parent.findBelow(childName);
}

// The middle between the first and the last character of the first match. If "cd" is sought in
// "abcd", two characters stand before it, so characters 3 and 4 are averaged. Without a match, -1
// leads to the text's own place.
Vec3 Util::GetPosAtText(const Text& text, std::string_view strFragment) {
    const std::string_view whole = text.text.get();
    const auto found = whole.find(strFragment);
    if (found == whole.npos) return GetPosAtText(text, -1);
    const std::int32_t before = countCharacters(whole.substr(0, found));
    return (GetPosAtText(text, before + 1) + GetPosAtText(text, before + countCharacters(strFragment))) *
           0.5f;
}

// Counts from 1, with four corners to a character: index 3 averages corners 8 to 11. Any index
// without corners leaves the local origin, which is where the text itself stands.
Vec3 Util::GetPosAtText(const Text& text, std::int32_t charIndex) {
    Vec3 place(0);
    const auto corners = text.vertices();
    if (charIndex > 0 && 4u * charIndex <= corners.size())
        for (int i = 4 * charIndex - 4; i < 4 * charIndex; ++i) place += corners[i] * 0.25f;
    return text.object().toWorld(place);
}

Tween Util::labelLoadingAnim(Text* label, std::string txt, float interval) {
    if (!label) return {};
    // Blanks fill up the three places, so the length stays the same while dots appear. This state
    // shows only once, since the loop repeats just the three steps below.
    label->setText(txt + "   ");
    Sequence dots(*label);
    for (const char* shown : {".  ", ".. ", "..."})
        dots.wait(interval).call([label, text = txt + shown] { label->setText(text); });
    return dots.asTween().loop();
}

// One round takes 2.14 seconds, pauses included. It ends at scale 1, not at the scale the object
// had before.
Tween Util::itemBreath(Object& t) {
    Sequence breath(t);
    breath.append(scaleTo(t, 1.1f, 0.67).ease(Ease::OutSine)).wait(0.3);
    breath.append(scaleTo(t, 1, 0.67).ease(Ease::OutSine)).wait(0.5);
    return breath.asTween().loop();
}

std::unique_ptr<Texture> Util::CameraCapture(Camera& camera, Rect rect, const std::string& fileName) {
    // The camera's object stays active afterwards.
    camera.object().setActive(true);
    auto picture = camera.render(static_cast<int>(rect.size().x), static_cast<int>(rect.size().y));
    save(*picture, fileName);
    return picture;
}

// The arguments are taken by value because they have to outlast the wait. Reading the screen
// before the end of the frame could miss what is still to be drawn.
Flow<> Util::ScreenCapture(Rect rect, std::string fileName, std::function<void()> callBack) {
    co_await endOfFrame();
    save(*cut(*readScreen(), rect), fileName);
    if (callBack) callBack();
}

Flow<> Util::ScreenShotTex(std::string fileName, std::function<void()> callBack) {
    co_await endOfFrame();
    save(*readScreen(), fileName);
    if (callBack) callBack();
}
