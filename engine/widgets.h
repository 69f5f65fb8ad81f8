#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/assets.h"
#include "engine/component.h"
#include "engine/fields.h"
#include "engine/math.h"

// Anything that draws: the base of texts, images and sprites.
class Graphic : public Component {
public:
    Setting<Color> color{this, "color"};
    Setting<int> order{this, "order"};     // higher is drawn later, whatever the tree says
    Setting<bool> touch{this, "touch"};    // stops touches that would reach what lies below
    Setting<bool> gray{this, "gray"};      // drawn without its colours

    void setColor(Color value) { color = value; }
    void setAlpha(float alpha) { color = color.get().withAlpha(alpha); }
    float alpha() const { return color->a; }
};

// A picture that fills the rectangle of its object.
class Image : public Graphic {
public:
    Setting<Ref<Sprite>> sprite{this, "sprite"};
    Setting<float> fill{this, "fill", 1.0f};             // how much of it shows, 0 to 1
    Setting<std::string> fillFrom{this, "fillFrom", "left"};  // left, right, bottom, top, clock
    Setting<bool> keepShape{this, "keepShape"};          // as large as fits, not stretched

    void setSprite(const Ref<Sprite>& value) { sprite = value; }
    void setSprite(std::string_view name);  // from the registered atlases; see AtlasRegistry
    void setFill(float amount);             // kept between 0 and 1
    void setNativeSize();

    // A hole for the tutorial's masks: centre and half size in local units; round when the radius is set.
    struct Hole {
        Vec2 centre{0};
        Vec2 half{0};
        bool round = false;
    };
    void setHole(const Hole& hole);
};

// A picture that stands in the world on its own, in its sprite's size.
class SpriteView : public Graphic {
public:
    Setting<Ref<Sprite>> sprite{this, "sprite"};
    Setting<bool> onlyInMask{this, "onlyInMask"};
    void setSprite(const Ref<Sprite>& value) { sprite = value; }
};

// A text in the game's font. It knows <color=#RRGGBB>...</color> and line feeds.
class Text : public Graphic {
public:
    Setting<std::string> text{this, "text"};
    Setting<float> fontSize{this, "fontSize", 28.0f};
    Setting<bool> fit{this, "fit"};                // shrinks to its rectangle
    Setting<bool> wrap{this, "wrap"};              // breaks lines at its width
    Setting<std::string> align{this, "align", "center"};  // left, center, right, with top or bottom: "top left"
    Setting<Color> outlineColor{this, "outlineColor"};
    Setting<float> outline{this, "outline"};       // width; 0: none
    Setting<Color> shadowColor{this, "shadowColor", Color{0, 0, 0, 0.35f}};
    Setting<float> shadow{this, "shadow"};         // how far it falls; 0: none

    void setText(std::string value);
    Vec2 preferredSize() const;       // right without drawing, for its width when it wraps
    std::vector<Vec3> vertices() const;  // 4 for each character, line feeds too
};

// A whole subtree with one alpha.
class Group : public Component {
public:
    Setting<float> alpha{this, "alpha", 1.0f};
    Setting<bool> touchable{this, "touchable", true};
    void setAlpha(float value) { alpha = value; }
};

// Shows what lies below it only inside its rectangle.
class Mask : public Component {};

// A rectangle that takes touches and draws nothing.
class Touchable : public Graphic {
public:
    Touchable() { touch = true; }
};

// Tells of a click: first the binding of its template (`click="onClickYes"`), then added listeners.
class Button : public Component {
public:
    Setting<std::string> click{this, "click"};
    Setting<bool> interactable{this, "interactable", true};
    Setting<bool> press{this, "press", true};  // gives way a little under the finger
    Signal<> onClick;

    void pointerDown(const Pointer&) override;
    void pointerUp(const Pointer&) override;
    void pointerClick(const Pointer&) override;
};

class Toggle : public Component {
public:
    Setting<bool> on{this, "on"};
    Signal<bool> onChange;
    void set(bool value);
    void pointerClick(const Pointer&) override;
};

// One line that the player writes.
class TextInput : public Component {
public:
    Field<Text> label{this, "label"};
    Setting<std::string> placeholder{this, "placeholder"};
    Setting<int> maxLength{this, "maxLength", 100};
    Signal<std::string> onChange;
    Signal<std::string> onEnd;
    const std::string& text() const { return text_; }
    void setText(std::string value);
    void pointerClick(const Pointer&) override;
    void update(float seconds) override;

private:
    std::string text_;
};

// Moves its content under the finger, with momentum and soft ends.
class ScrollView : public Component {
public:
    Field<Object> content{this, "content"};
    Setting<bool> horizontal{this, "horizontal"};
    Setting<bool> vertical{this, "vertical", true};
    Signal<> onScroll;

    void stop();  // ends the momentum
    void scrollTo(Vec2 offset);
    void dragBegin(const Pointer&) override;
    void drag(const Pointer&) override;
    void dragEnd(const Pointer&) override;
    void update(float seconds) override;

private:
    Vec2 speed_{0};
    bool held_ = false;
};

// Places its shown children one after the other. A scaled child keeps its cell; a hidden one takes no place.
class LayoutGroup : public Component {
public:
    Setting<std::string> flow{this, "flow", "row"};  // row, column, grid
    Setting<Vec2> spacing{this, "spacing"};
    Setting<std::string> align{this, "align", "center"};
    Setting<Vec2> padding{this, "padding"};
    Setting<int> columns{this, "columns"};           // of a grid; 0: as many as fit
    Setting<Vec2> cell{this, "cell"};                // of a grid
    Setting<bool> hug{this, "hug"};                  // as large as what it holds
    void rebuild();                                  // now instead of at the end of the frame
};
