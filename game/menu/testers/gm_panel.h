#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "game/menu/testers/gm_debug_panels.h"

class C2S;

// The testers' panel: a command line, a result line, and buttons that bring the game into any state.
// The buttons are the rows of the table in gm_buttons.cpp.
class GMPanel : public Component {
public:
    // What a button makes of the command line
    struct Input {
        std::string text;                   // trimmed
        std::vector<std::string> parts;     // between its commas
        std::vector<std::int64_t> numbers;  // of those parts that must be numbers
    };
    struct Entry {
        const char* name;
        const char* label;
        std::string_view needs;  // the parts of its input, "t" for a text and "n" for a number
        void (*run)(GMPanel& panel, const Input& input);
    };
    static std::span<const Entry> entries();

    // A request to the server. Its end shows in the result line; `onSuccess` runs even when the panel is gone.
    void send(const C2S& c2s, std::function<void()> onSuccess = {});
    void command(std::string line);
    void showResult(bool succeeded);
    void say(std::string text) { tipText->setText(std::move(text)); }
    void OnClose() { object().destroy(); }

    static constexpr std::int64_t mostOfACounter = 1'000'000'000;
    static std::optional<std::int64_t> number(std::string_view text,
                                              std::int64_t most = mostOfACounter);  // from 0

    Field<Dropdown> zezizoDropdown{this, "zezizoDropdown"};

    void created() override;

private:
    void OnGMCode();
    void press(const Entry& entry);
    void drawMaskTest();

    Field<Text> tipText{this, "tipText"};
    Field<TextInput> inputField{this, "inputField"};
    Field<Object> buttonTemplate{this, "buttonTemplate"};
    Field<Image> avatar1{this, "avatar1"};
    Field<Image> avatar2{this, "avatar2"};
    Field<Object> avatarMask{this, "avatarMask"};
    Action code{this, "OnGMCode", [this] { OnGMCode(); }};
    Action close{this, "OnClose", [this] { OnClose(); }};
};
