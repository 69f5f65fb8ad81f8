/*
 * Lets the player write one line into a label. A click starts the editing; while it lasts,
 * update() applies the typed characters to the text and sets the label anew each frame, which also
 * makes the cursor blink. A line feed or a touch outside ends it and calls onEnd, while being
 * hidden ends it without that call.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "engine/base/utf8.h"
#include "engine/drawing/camera.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/widgets/widgets.h"

REGISTER_COMPONENT(TextInput);

void TextInput::created() { show(); }
void TextInput::hidden() { edit(false); }

void TextInput::setText(std::string value) {
    text_ = std::move(value);
    show();
}

void TextInput::pointerClick(const Pointer&) { edit(true); }

void TextInput::edit(bool on) {
    if (editing_ == on) return;
    editing_ = on;
    Window::setTyping(on);
    if (const auto corners = object().worldCorners(); on)
        Window::setTypingPlace({Canvas::worldToScreen(corners[0]), Canvas::worldToScreen(corners[2])});
    show();
}

void TextInput::show() {
    bool cursor = editing_ && std::fmod(Clock::realTime(), 1.0) < 0.5;
    bool empty = text_.empty() && !editing_;
    std::string shown = empty ? placeholder.get() : editing_ ? text_ + Input::composed() : text_;
    label->setText(cursor ? shown + "|" : shown);
    label->setAlpha(empty ? 0.5f : 1);
}

void TextInput::update(float) {
    if (!editing_) return;
    std::string before = text_;
    bool ends = false;
    for (std::string_view rest = Input::typed(); !rest.empty();) {
        std::string_view from = rest;
        char32_t character = takeCharacter(rest);
        if (character == '\n') ends = true;
        else if (character == '\b') {
            while (!text_.empty() && (text_.back() & 0xc0) == 0x80) text_.pop_back();
            // An é has two bytes: the loop took the trailing one, this takes the leading one.
            if (!text_.empty()) text_.pop_back();
        } else if (countCharacters(text_) < std::size_t(std::max(maxLength.get(), 0))) {
            text_ += from.substr(0, from.size() - rest.size());
        }
    }
    show();
    // Compared with the start of the frame, so a letter typed and erased within one frame tells
    // nobody.
    if (text_ != before) onChange(text_);
    bool elsewhere = Input::pointerWentDown() &&
                     !object().rect().contains(Canvas::screenToLocal(object(), Input::pointer()));
    if (!ends && !elsewhere) return;
    // Comes before onEnd, so that a listener finds the editing over.
    edit(false);
    onEnd(text_);
}
