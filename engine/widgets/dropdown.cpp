/*
 * A choice among texts, which stand in one setting with '|' between them. A click copies the
 * template list onto an overlay of the canvas's size and gives it one row for each text; a row
 * closes the overlay and then sets its index.
 */
#include <algorithm>
#include <glm/common.hpp>
#include <ranges>

#include "engine/drawing/camera.h"
#include "engine/widgets/widgets.h"

REGISTER_COMPONENT(Dropdown);

std::vector<std::string> Dropdown::texts() const {
    std::vector<std::string> all;
    for (auto text : std::views::split(options.get(), '|')) all.emplace_back(text.begin(), text.end());
    return all;
}

void Dropdown::created() { set(value); }
void Dropdown::hidden() { close(); }

void Dropdown::set(int index) {
    const auto all = texts();
    if (index < 0 || index >= std::ssize(all)) return;
    // Before the comparison, so that created() can write the label of the starting value without a
    // signal.
    label->setText(all[index]);
    if (index == value) return;
    value = index;
    onChange(index);
}

void Dropdown::close() {
    if (opened_) opened_->destroy();
}

// On the canvas itself, so that no mask cuts it off; a tap beside it closes it.
void Dropdown::pointerClick(const Pointer&) {
    Canvas* canvas = object().inParents<Canvas>();
    Object* sample = choices->findBelow("choice");
    if (!canvas || !sample || opened_) return;
    opened_ = Object::create("DropdownList", &canvas->object());
    opened_->setSize(canvas->size());
    opened_->add<Button>().onClick.listen(*this, [this] { close(); });
    opened_->get<Button>()->press = false;

    Object& list = choices->copy(opened_.get());
    // The copy's own sample goes at once; rows come from the one in the template, which stays for
    // the next opening.
    list.findBelow("choice")->destroyNow();
    for (int index = 0; std::string & text : texts()) {
        Object& row = sample->copy(&list);
        if (Text* written = row.inChildren<Text>()) written->setText(std::move(text));
        row.getOrAdd<Button>().onClick.listen(*this, [this, index] {
            close();
            set(index);
        });
        ++index;
    }
    list.setActive(true);
    // Now rather than with the other groups, because the list's final rectangle is needed below.
    if (auto* layout = list.get<LayoutGroup>()) layout->rebuild();

    const Vec2 wanted(opened_->toLocal(choices->worldPosition()));
    const Rect screen = opened_->rect(), own = list.rect();
    // Keeps the list on the screen: with a screen from -400 and a list that reaches 300 below its
    // position, the lowest position is -100. If it is larger than the screen, the upper and right
    // edges win.
    list.setPosition({glm::min(glm::max(wanted, screen.min - own.min), screen.max - own.max), 0});
}
