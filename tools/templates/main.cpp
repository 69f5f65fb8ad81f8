// templates check | show BUNDLE/NAME PICTURE | draft CLASS: see tools/template.

#include <unistd.h>

#include <cstdio>

#include "engine/app.h"
#include "engine/assets/assets.h"
#include "engine/assets/atlases.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/widgets.h"
#include "game/ui/locale/locale_manager.h"
#include "tools/templates/draft.h"

namespace {

std::vector<std::unique_ptr<Bundle>> shared;

// What every template may count on beside its own bundle: the atlases that all share, and the sounds.
void openShared(const Files::Path& package) {
    Resources::load<TextAsset>("CopyingFileList.txt");  // opens the built-in ones
    for (const Files::Path& file : Files::list(package)) {
        bool isAtlas = !file.has_parent_path() && file.string().ends_with("_atlas.ab");
        auto bundle = isAtlas || file == "Audios/audios.ab" ? Bundle::open(package / file) : nullptr;
        if (bundle && isAtlas) AtlasRegistry::add(bundle->load<Atlas>(file.stem().string()));
        if (bundle) shared.push_back(std::move(bundle));
    }
}

bool isTemplate(const std::string& entry) {
    return entry.ends_with(".xml") && !entry.starts_with("animations/");
}

// Binds every template of the app's package and of the content server once. A missing sprite is only named:
// it shows as a tile.
int check(const Files::Path& packed) {
    int faults = 0;
    Files::Path current;
    auto before = captureLog([&](LogLevel level, std::string_view line) {
        if (level == LogLevel::Info) return;
        fmt::print(stderr, "{}: {}: {}\n", current.string(), level == LogLevel::Error ? "error" : "warning",
                   line);
        faults += level == LogLevel::Error;
    });
    for (const Files::Path& file : Files::list(packed)) {
        current = file;
        auto bundle = file.extension() == ".ab" ? Bundle::open(packed / file) : nullptr;
        for (const std::string& entry : bundle ? bundle->names() : std::vector<std::string>())
            if (auto view = isTemplate(entry) ? bundle->load<Template>(entry) : nullptr) view->problems();
    }
    captureLog(before);
    return faults ? 1 : 0;
}

// "popup/NoticePopup" is a screen, "scenes/LoginScene" a built-in one, and any other is named with its
// bundle: "Island/egypt/egypt_island/egypt_island".
Ref<Template> find(const Files::Path& packed, const Files::Path& path) {
    for (const char* root : {"package/UI", "package", "content"}) {
        Files::Path file = packed / root / (path.parent_path().string() + ".ab");
        if (auto bundle = Files::exists(file) ? Bundle::open(file) : nullptr)
            return shared.emplace_back(std::move(bundle))->load<Template>(path.filename().string());
    }
    return Resources::load<Template>(path.string());
}

int show(const Files::Path& packed, const std::string& path, const std::string& picture) {
    auto found = find(packed, path);
    if (!found) return std::fprintf(stderr, "There is no template %s.\n", path.c_str()), 1;

    LocaleManager::Instance().Init();  // LC_ALL=de shows it in German
    LocaleManager::Instance().ResetTexts();
    Object& canvas = Object::create("Canvas");
    canvas.add<Canvas>();
    Object& back = Object::create("back", &canvas);
    back.setLayout({.anchorMin = Vec2(0), .anchorMax = Vec2(1), .size = Vec2(0)});
    back.add<Image>().setSprite("common_page");
    Object& view = found->instantiate(&canvas);
    if (view.inChildren<Canvas>() || view.inChildren<Camera>()) {  // a scene, or a piece of the world
        view.setParent(nullptr);
        canvas.destroy();
    }
    for (Text* text : view.allInChildren<Text>())  // a text that only the game knows shows what it is
        if (text->text->empty()) text->setText(text->object().name());
    for (int frame = 0; frame < 60; frame++) App::step(1.0 / 60);
    return Files::write(picture, readScreen()->encodePng()) ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
    Options::load(1, argv);
    std::string data = std::filesystem::temp_directory_path() / fmt::format("morwick-templates-{}", getpid());
    Files::Path package = Options::text("assets"), packed = package.parent_path();
    App::start({.headless = true, .assets = package, .data = data});
    openShared(package);

    std::string command = argc > 1 ? argv[1] : "";
    int result = 2;
    if (command == "check") result = check(packed);
    else if (command == "show" && argc == 4) result = show(packed, argv[2], argv[3]);
    else if (command == "draft" && argc == 3) result = draftTemplate(argv[2]);
    else std::fputs("templates check | show BUNDLE/NAME PICTURE | draft CLASS\n", stderr);
    shared.clear();
    App::stop();
    Files::remove(data);
    return result;
}
