#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/drawing/graphic.h"
#include "engine/motion/tween.h"
#include "engine/world/fields.h"

// A picture that fills the rectangle of its object. One that never had a sprite is a plain rectangle of its
// colour.
class Image : public Graphic {
public:
    Setting<Ref<Sprite>> sprite{this, "sprite"};
    Setting<float> fill{this, "fill", 1.0f};                  // how much of it shows, 0 to 1
    Setting<std::string> fillFrom{this, "fillFrom", "left"};  // left, right, bottom, top, clock
    Setting<bool> keepShape{this, "keepShape"};               // as large as fits, not stretched

    void setSprite(const Ref<Sprite>& value);
    void setSprite(std::string_view name);  // from the registered atlases; see AtlasRegistry
    void setFill(float amount);             // kept between 0 and 1
    void setNativeSize();

    // A hole for the tutorial's masks: centre and half size in local units. Touches go through it.
    struct Hole {
        Vec2 centre{0};
        Vec2 half{0};
        bool round = false;
    };
    void setHole(const Hole& hole) { hole_ = hole; }

    void draw(Painter& painter) override;
    bool covers(Vec2 point) const override;

private:
    void drawClock(Painter& painter, const Sprite& sprite, const Rect& to, Color color) const;
    void drawAroundHole(Painter& painter, const Rect& to) const;

    Hole hole_;
    bool hadSprite_ = false;
};

// A picture that stands in the world on its own, in its sprite's size.
class SpriteView : public Graphic {
public:
    Setting<Ref<Sprite>> sprite{this, "sprite"};
    void setSprite(const Ref<Sprite>& value) { sprite = value; }

    void draw(Painter& painter) override;
    Rect area() const override;
    bool hasOwnSize() const override { return true; }
};

// A text in the game's font. It knows <color=#RRGGBB>...</color> and line feeds.
class Text : public Graphic {
public:
    Setting<std::string> text{this, "text"};
    Setting<float> fontSize{this, "fontSize", 28.0f};
    Setting<bool> fit{this, "fit"};                       // shrinks to its rectangle
    Setting<bool> wrap{this, "wrap"};                     // breaks lines at its width
    Setting<std::string> align{this, "align", "center"};  // left, right, top, bottom, "top left" ...
    Setting<Color> outlineColor{this, "outlineColor", Color{0, 0, 0, 1}};
    Setting<float> outline{this, "outline"};  // width; 0: none
    Setting<Color> shadowColor{this, "shadowColor", Color{0, 0, 0, 0.35f}};
    Setting<float> shadow{this, "shadow"};  // how far it falls; 0: none

    void setText(std::string value);
    Vec2 preferredSize() const;  // right without drawing, for its width when it wraps
    // 4 for each character, line feeds too, from the upper left, in local units.
    std::vector<Vec3> vertices() const;

    Text();
    ~Text() override;
    void draw(Painter& painter) override;

private:
    struct Lines;  // see engine/widgets/text.cpp
    const Lines& lines() const;
    mutable std::unique_ptr<Lines> lines_;
    float drawnSize_ = 0;  // of the letters on the screen, in pixels
};

// A whole subtree with one alpha.
class Group : public Visual {
public:
    Setting<float> alpha{this, "alpha", 1.0f};
    Setting<bool> touchable{this, "touchable", true};
    void setAlpha(float value) { alpha = value; }
    void shape(Look& look) const override;
};

// Shows what lies below it, sprites of the world too, only inside its rectangle.
class Mask : public Visual {
public:
    void shape(Look& look) const override;
};

// Moves all below it in the order of drawing. The world lies below the screens, whatever the tree says; with
// `uiLayer` a piece of it is drawn among them.
class SortingGroup : public Visual {
public:
    Setting<bool> uiLayer{this, "uiLayer", true};
    Setting<int> sortingOrder{this, "sortingOrder"};  // added to the `order` of each graphic
    void shape(Look& look) const override;
};

// A rectangle that takes touches and draws nothing.
class Touchable : public Graphic {
public:
    Touchable() { touch = true; }
};

// Tells of a click: first the binding of its template (`click="onClickYes"`), then added listeners.
class Button : public Visual {
public:
    Setting<std::string> click{this, "click"};
    Setting<bool> interactable{this, "interactable", true};
    Setting<bool> press{this, "press", true};  // gives way a little under the finger
    Signal<> onClick;

    void pointerDown(const Pointer&) override;
    void pointerUp(const Pointer&) override;
    void pointerClick(const Pointer&) override;
    void shape(Look& look) const override;

private:
    double pressedAt_ = -100, releasedAt_ = -100;  // real time
};

// Shows its node `mark` while it is on.
class Toggle : public Component {
public:
    Setting<bool> on{this, "on"};
    OptionalField<Object> mark{this, "mark"};
    Signal<bool> onChange;
    void set(bool value);
    void created() override;
    void pointerClick(const Pointer&) override;
};

// A choice of one among a few texts. A tap shows a copy of its hidden node `choices` over everything, with a
// copy of the button `choice` in it for each.
class Dropdown : public Component {
public:
    Setting<std::string> options{this, "options"};  // "Coins|Shields|Spins"
    Setting<int> value{this, "value"};              // the chosen one, from 0
    Signal<int> onChange;
    void set(int index);
    void created() override;
    void hidden() override;
    void pointerClick(const Pointer&) override;

private:
    std::vector<std::string> texts() const;
    void close();

    Field<Text> label{this, "label"};
    Field<Object> choices{this, "choices"};
    Ref<Object> opened_;
};

// One line that the player writes.
class TextInput : public Component {
public:
    Field<Text> label{this, "label"};
    Setting<std::string> placeholder{this, "placeholder"};
    Setting<int> maxLength{this, "maxLength", 100};  // in characters
    Signal<std::string> onChange;
    Signal<std::string> onEnd;  // the player is done: by the enter key or a tap elsewhere
    const std::string& text() const { return text_; }
    void setText(std::string value);
    void created() override;
    void hidden() override;
    void pointerClick(const Pointer&) override;
    void update(float seconds) override;

private:
    void edit(bool on);
    void show();

    std::string text_;
    bool editing_ = false;
};

// Moves its content under the finger, with momentum and soft ends.
class ScrollView : public Component {
public:
    Field<Object> content{this, "content"};
    Setting<bool> horizontal{this, "horizontal"};
    Setting<bool> vertical{this, "vertical", true};
    Signal<> onScroll;

    bool isFlying() const;       // so fast that a tap only stops it
    void stop();                 // ends the momentum
    void scrollTo(Vec2 offset);  // from the content's upper left end, kept between the ends
    Vec2 offset() const;
    Vec2 maxOffset() const;
    void wheel(float notches);
    void dragBegin(const Pointer&) override;
    void drag(const Pointer&) override;
    void dragEnd(const Pointer&) override;
    void update(float seconds) override;

private:
    Rect range() const;   // of the content's place
    Vec2 beyond() const;  // how far it is out of that
    void move(Vec2 by);

    Vec2 speed_{0};  // units a second
    Vec2 last_{0};   // where the content stood in the frame before
    bool held_ = false, moving_ = false;
    Ref<ScrollView> outer_;  // takes the drag instead
};

// Places its shown children one after the other. A scaled child keeps its cell; a hidden one takes no place;
// a text is as large as what it says.
class LayoutGroup : public Component {
public:
    Setting<std::string> flow{this, "flow", "row"};  // row, column, grid
    Setting<Vec2> spacing{this, "spacing"};
    Setting<std::string> align{this, "align", "center"};  // as of a text
    Setting<Vec2> padding{this, "padding"};               // on both sides; the next four add to it
    Setting<float> paddingLeft{this, "paddingLeft"}, paddingRight{this, "paddingRight"};
    Setting<float> paddingTop{this, "paddingTop"}, paddingBottom{this, "paddingBottom"};
    Setting<bool> expand{this, "expand"};   // the cells of a row or column share the room that is left
    Setting<int> columns{this, "columns"};  // of a grid; 0: as many as fit
    Setting<Vec2> cell{this, "cell"};       // of a grid; 0: as large as the first child
    Setting<bool> hug{this, "hug"};         // as large as what it holds
    void rebuild();                         // now instead of at the end of the frame
    static void rebuildAll();               // for App

    void shown() override;
    void hidden() override;
};

// Tweens of what only widgets have.
Tween fadeTo(Graphic& target, float alpha, double seconds);
Tween fadeTo(Group& target, float alpha, double seconds);
Tween fillTo(Image& target, float amount, double seconds);
