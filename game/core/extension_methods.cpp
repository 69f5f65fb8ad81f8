/*
 * Small setters that change one part of an object's transform or look. The single-axis ones read
 * the present vector, replace one component through with() and write the whole vector back, so the
 * other two axes keep their values.
 */
#include "game/core/extension_methods.h"

#include "engine/base/log.h"
#include "engine/widgets/widgets.h"

namespace EngineExtensionMethods {

static Vec3 with(Vec3 v, int axis, float value) {
    v[axis] = value;
    return v;
}
enum { X, Y, Z };

void Reset(Object& t) { t.resetTransform(); }
void SetScale2d(Object& t, float s) { t.setScale({s, s, 1}); }
void setLocalScale(Object& t, float s) { t.setScale(s); }
void setLocalScaleX(Object& t, float x) { t.setScale(with(t.scale(), X, x)); }

void SetLocalPosition(Object& t, Vec3 v) { t.setPosition(v); }
void SetLocalPosition(Object& t, float x, float y, float z) { t.setPosition({x, y, z}); }
void SetLocalPositionX(Object& t, float x) { t.setPosition(with(t.position(), X, x)); }
void SetLocalPositionY(Object& t, float y) { t.setPosition(with(t.position(), Y, y)); }
void SetLocalPositionZ(Object& t, float z) { t.setPosition(with(t.position(), Z, z)); }
void SetPositionY(Object& t, float y) { t.setWorldPosition(with(t.worldPosition(), Y, y)); }
void SetPositionZ(Object& t, float z) { t.setWorldPosition(with(t.worldPosition(), Z, z)); }

void setLocalRotationY(Object& t, float y) { t.setAngles(with(t.angles(), Y, y)); }
void setLocalRotationZ(Object& t, float z) { t.setAngles(with(t.angles(), Z, z)); }
// Takes the parents' summed angle off first: below parents that add up to 30, a wanted 90 is
// stored as a local 60.
void setRotationZ(Object& t, float z) {
    setLocalRotationZ(t, t.parent() ? z - getRotationZ(*t.parent()) : z);
}
// Sums the local z angles up to the root; tilts about x or y and mirrored scales don't enter into
// it.
float getRotationZ(const Object& t) { return t.angles().z + (t.parent() ? getRotationZ(*t.parent()) : 0); }

// The float divisor matters: 128 gives about 0.5, where integer division would give 0. Nothing is
// clamped here.
void setAlpha(Graphic& graphic, int alpha) { graphic.setAlpha(alpha / 255.0f); }
void setColor(Graphic& graphic, int r, int g, int b) {
    graphic.setColor({r / 255.0f, g / 255.0f, b / 255.0f});
}
void setOutlineAlpha(Text& text, int alpha) {
    text.outlineColor = text.outlineColor->withAlpha(alpha / 255.0f);
}
// The present colour is dereferenced, so the text must already have a shadow.
void setShadowAlpha(Text& text, int alpha) { text.shadowColor = text.shadowColor->withAlpha(alpha / 255.0f); }

void ChangeButtonSprite(Button& btn, const Atlas& atlas, std::string_view spriteName) {
    const auto sprite = atlas.sprite(spriteName);
    // Returns before the button is touched. A button without an Image is left alone too, but with
    // no log line.
    if (!sprite) return logInfo("spriteName is not found : {}", spriteName);
    if (auto* image = btn.object().get<Image>()) image->setSprite(sprite);
}

void removeAllChildren(Object& t) { t.destroyChildren(); }

}  // namespace EngineExtensionMethods
