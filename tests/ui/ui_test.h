#pragma once

#include "engine/drawing/camera.h"
#include "engine/platform/input.h"
#include "game/app/screen_album.h"
#include "game/content/atlas_loader.h"
#include "game/content/font_loader.h"
#include "game/content/res_manager.h"
#include "game/data/table_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"
#include "game/ui/ui_tips_base.h"
#include "tests/app_test.h"

// A test with the screens' canvas around it and the packed templates, in English.
class UiTest : public AppTest {
protected:
    UiTest() {
        AtlasLoader::Instance();
        FontLoader::Instance();
        Resources::load<Template>("common/UIRoot")->instantiate();
        LocaleManager::Instance().ResetTexts();
        album.lookByItselfIfWanted();
    }
    ~UiTest() override {
        UIGuider::Release();
        UIManager::DestroySelf();
        AtlasLoader::DestroySelf();
        ResManager::DestroySelf();
        LocaleManager::Release();
        TableManager::Release();
    }

    static UIManager& ui() { return UIManager::Instance(); }

    // With a real finger, so that whatever lies on top gets it.
    static void touch(Vec3 world, bool down) {
        Input::injectPointer(Canvas::worldToScreen(world), down);
        App::step(1.0 / 60);
    }
    static void tapAt(Vec3 world) {
        touch(world, true);
        touch(world, false);
    }
    // A button that fills the screen below all layers but the scenes', and counts its clicks.
    Object& addButtonBelow() {
        Object& node = Template::parse("Below", R"(<Touchable class="Button" anchor="stretch"/>)")
                           ->instantiate(&ui().Layer(UILayer::Panel));
        node.get<Button>()->onClick.listen(node, [this] { ++clicksBelow; });
        return node;
    }
    int clicksBelow = 0;
    ScreenAlbum album;

    // The screen class T shows this template; one without an animator opens and closes at once.
    template <class T>
    static void useTemplate(std::string path = "UI/Common/Panel") {
        UIPathHelper::setUIPath(typeName<T>(), std::move(path));
    }
};

// A tip that a tap closes.
struct OpenTip : UITipsBase {
    void Open() {
        activeTapToClose();
        UITipsBase::Open();
    }
};
