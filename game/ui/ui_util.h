#pragma once

#include "engine/math.h"

class Canvas;
class Image;
class Object;

// What many screens do with their widgets.
namespace UIUtil {

void popupAnim(Object& target);  // pops up with a little bounce

// Greys a picture out, and back.
void SetImageGray(Image& image);
void RecoverGrayImage(Image& image);

// Where on the canvas something shows that the main camera sees, or that lies at a point of the screen.
Vec3 WorldToUISpace(const Canvas& canvas, Vec3 worldPos);
Vec3 ScreenToUISpace(const Canvas& canvas, Vec2 screenPos);
Vec3 fixPosByInPad(Vec3 worldPos);  // the same spot on a tablet, whose camera sees more

}  // namespace UIUtil
