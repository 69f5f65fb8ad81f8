// templates check | show BUNDLE/NAME PICTURE | draft CLASS: see tools/template.

#include <cstdio>
#include <cstring>

#include "engine/app.h"
#include "engine/assets.h"
#include "engine/atlases.h"
#include "engine/camera.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/widgets.h"
#include "tools/templates/draft.h"

namespace {

std::vector<std::unique_ptr<Bundle>> atlases;

void loadAtlases() {
    for (const Files::Path& file : Files::list(App::options().assets))
        if (file.string().ends_with("_atlas.ab")) {
            atlases.push_back(Bundle::open(App::options().assets / file));
            AtlasRegistry::add(atlases.back()->load<Atlas>(file.stem().string()));
        }
}

// Places every packed template once, and says what doesn't fit. Unknown sprites count too.
int check() {
    int templates = 0, faults = 0;
    std::string bundleName, current;
    auto before = captureLog([&](LogLevel level, std::string_view line) {
        if (level < LogLevel::Warning) return;
        std::fprintf(stderr, "%s, %s: %.*s\n", bundleName.c_str(), current.c_str(), int(line.size()), line.data());
        faults++;
    });
    for (const Files::Path& file : Files::list(App::options().assets)) {
        if (file.extension() != ".ab") continue;
        auto bundle = Bundle::open(App::options().assets / file);
        bundleName = file.string();
        for (const std::string& name : bundle->names()) {
            if (!name.ends_with(".xml") || name.starts_with("animations/")) continue;
            current = name;
            if (auto found = bundle->load<Template>(name)) found->problems();
            templates++;
        }
    }
    captureLog(before);
    std::printf("%d templates, %d faults\n", templates, faults);
    return faults ? 1 : 0;
}

int show(const std::string& path, const std::string& picture) {
    std::size_t slash = path.rfind('/');
    auto bundle = Bundle::open(Files::Path(App::options().assets) / "UI" / (path.substr(0, slash) + ".ab"));
    auto found = bundle ? bundle->load<Template>(path.substr(slash + 1)) : nullptr;
    if (!found) return std::fprintf(stderr, "There is no template %s.\n", path.c_str()), 1;

    Object& canvas = Object::create("Canvas");
    canvas.add<Canvas>();
    Object& back = Object::create("back", &canvas);
    back.setLayout({.anchorMin = Vec2(0), .anchorMax = Vec2(1), .size = Vec2(0)});
    back.add<Image>().setSprite("common_page");
    Object& view = found->instantiate(&canvas);
    for (Text* text : view.allInChildren<Text>())  // a text that only the game knows shows what it is
        if (text->text->empty()) text->setText(text->object().name());
    for (int frame = 0; frame < 60; frame++) App::step(1.0 / 60);
    return Files::write(picture, readScreen()->encodePng()) ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
    Options::load(1, argv);
    std::string data = std::filesystem::temp_directory_path() / "morwick-templates";
    App::start({.headless = true, .assets = "build/assets/package", .data = data});
    loadAtlases();

    std::string command = argc > 1 ? argv[1] : "";
    int result = 2;
    if (command == "check") result = check();
    else if (command == "show" && argc == 4) result = show(argv[2], argv[3]);
    else if (command == "draft" && argc == 3) result = draftTemplate(argv[2]);
    else std::fputs("templates check | show BUNDLE/NAME PICTURE | draft CLASS\n", stderr);
    atlases.clear();
    App::stop();
    return result;
}
