#pragma once

#include <cstdint>
#include <string>

#include "engine/assets/assets.h"
#include "engine/base/math.h"
#include "game/data/records/item_type.h"

class Canvas;
class Image;

// What many screens do with their widgets.
namespace UIUtil {

// How an item shows: its icon, its amount and the colour of that. With `needShow` kinds that go without an
// amount have one too.
Ref<Sprite> getItemSprite(ItemType type, bool isBig = false, int itemId = 0);
bool needLoading(ItemType type, int itemId);  // the icon must be downloaded first
std::string getItemCountValue(ItemType type, std::int64_t count, int itemId = 0, bool needShow = false);
std::string getActivityItemCountValue(ItemType type, std::int64_t count, int itemId = 0,
                                      bool needShow = false);
Color getItemColor(ItemType type);

void popupAnim(Object& target);  // pops up with a little bounce

// Greys a picture out, and back.
void SetImageGray(Image& image);
void setImageCardGray(Image& image);  // a card that the player lacks
void RecoverGrayImage(Image& image);

// Where on the canvas something shows that the main camera sees, or that lies at a point of the screen.
Vec3 WorldToUISpace(const Canvas& canvas, Vec3 worldPos);
Vec3 ScreenToUISpace(const Canvas& canvas, Vec2 screenPos);
Vec3 fixPosByInPad(Vec3 worldPos);  // the same spot on a tablet, whose camera sees more

}  // namespace UIUtil
