#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/motion/tween.h"
#include "engine/world/component.h"

class Text;

// Lets the text on its object count from one number to the next.
//   <Text name="coins" class="CountingLabel"/>, or CountingLabel::of(*coins).countTo(500);
class CountingLabel : public Component {
public:
    static constexpr double usualSeconds = 1;
    static CountingLabel& of(Text& label);

    std::function<std::string(std::int64_t)> format;  // without one: 1,234,567

    void show(std::int64_t number);
    // A count that still runs jumps to its end first. To the number that it has there is nothing to count.
    Tween countTo(std::int64_t number, double seconds = usualSeconds);
    void finish() { count_.finish(); }

    std::int64_t number() const { return number_; }  // that it shows, or counts towards

private:
    void write(std::int64_t number);

    std::int64_t number_ = 0;
    Tween count_;
};
