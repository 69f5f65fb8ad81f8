/*
 * Builds the testers' panel and turns the command line into button runs, server commands or local
 * answers. created() connects the dropdown rows and makes a button for each table entry. press()
 * checks the input against the entry before running it, while OnGMCode() handles the line as a
 * command. Requests made through send() report back in the result line.
 */
#include "game/menu/testers/gm_panel.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <sstream>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/core/device_helper.h"
#include "game/menu/typed_text.h"
#include "game/net/messages/debug.h"
#include "game/net/request.h"

REGISTER_COMPONENT(GMPanel);

void GMPanel::created() {
    say("");
    for (GMDebugBase* row : object().allInChildren<GMDebugBase>()) row->gmController = this;
    for (const Entry& entry : entries()) {
        Object& button = buttonTemplate->copy(buttonTemplate->parent());
        button.setName(entry.name);
        // The copy may take over a hidden state from the template.
        button.setActive(true);
        button.inChildren<Text>()->setText(entry.label);
        button.get<Button>()->onClick.listen(*this, [this, &entry] { press(entry); });
    }
    drawMaskTest();
}

// Shows one picture in three ways: set in place, switched off and on again, and created at run
// time under avatarMask.
void GMPanel::drawMaskTest() {
    avatar1->setSprite("avatar_1");
    avatar2->setSprite("avatar_1");
    avatar2->object().setActive(false);
    avatar2->object().setActive(true);
    Image& masked = Object::create("masked", avatarMask.get()).add<Image>();
    masked.setSprite("avatar_1");
    masked.setNativeSize();
}

void GMPanel::send(const C2S& c2s, std::function<void()> onSuccess) {
    say("");
    // NetManager is the owner, so the request outlives the panel; the Ref tells whether the panel
    // is still there.
    request<S2CDebug>(NetManager::Instance(), c2s,
                      [panel = Ref(this), onSuccess](const Answer<S2CDebug>& answer) {
                          if (answer.succeeded() && onSuccess) onSuccess();
                          if (panel) panel->showResult(answer.succeeded());
                      });
}

void GMPanel::command(std::string line) {
    C2SDebugCommon common;
    common.command = std::move(line);
    send(common);
}

void GMPanel::showResult(bool succeeded) { say(succeeded ? "Succeeded!" : "<color=#E02020>Failed!</color>"); }

std::optional<std::int64_t> GMPanel::number(std::string_view text, std::int64_t most) {
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be digits: "12a" fails because parsing stops early, "-5" because of the
    // range.
    if (error != std::errc() || end != text.data() + text.size() || value < 0 || value > most) return {};
    return value;
}

void GMPanel::press(const Entry& entry) {
    Input input{.text = typedText(*inputField)};
    say("");
    // Parts and numbers stay empty here, but the text is passed on, which lets an entry take an
    // optional id.
    if (entry.needs.empty()) return entry.run(*this, input);
    if (input.text.empty()) return say("need input params");

    std::istringstream line(input.text);
    // A single part may contain commas, so it is cut at line breaks only. With "tnn", "egg,
    // 60,3600" gives three parts, the blank after the comma skipped.
    const char separator = entry.needs.size() > 1 ? ',' : '\n';
    for (std::string part; std::getline(line >> std::ws, part, separator);) input.parts.push_back(part);
    if (input.parts.size() != entry.needs.size()) return say("params is invalid");
    for (std::size_t i = 0; i < input.parts.size(); ++i) {
        if (entry.needs[i] != 'n') continue;
        const auto value = number(input.parts[i]);
        if (!value) return say("params is invalid");
        input.numbers.push_back(*value);
    }
    entry.run(*this, input);
}

// The ids of the phone are told here, without the server.
static std::optional<std::string> deviceIdLine(std::string word) {
    // The unsigned char matters: tolower() is undefined for negative values.
    std::ranges::transform(word, word.begin(), [](unsigned char c) { return std::tolower(c); });
    DeviceHelper& device = DeviceHelper::Instance();
    if (word == "idfa") return "IDFA=" + device.GetIDFA();
    if (word == "idfv") return "IDFV=" + device.GetIDFV();
    if (word == "androidid") return "AndroidId=" + device.GetAndroidID();
    if (word != "gaid") return {};
    // This id comes later through a callback, so the line can only say that it was asked for.
    device.GetGAID([](auto...) {});
    return "The advertising id is asked for";
}

void GMPanel::OnGMCode() {
    const std::string text = inputField->text();
    if (text.empty()) return;
    if (const auto line = deviceIdLine(text)) {
        logInfo("{}", *line);
        return say(*line);
    }
    std::istringstream words(text);
    if (std::string first, second; text.find("timescale") != text.npos && words >> first >> second) {
        constexpr float fastest = 100;
        float scale = 0;
        const auto [end, error] = std::from_chars(second.data(), second.data() + second.size(), scale);
        // Written as a negation so that NaN, which fails every comparison, is refused too.
        if (error != std::errc() || end != second.data() + second.size() || !(scale >= 0 && scale <= fastest))
            return say("params is invalid");
        Clock::setScale(scale);
    }
    // A valid timescale line goes to the server as well.
    command(text);
}
