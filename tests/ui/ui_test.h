#pragma once

#include "engine/atlases.h"
#include "game/content/res_manager.h"
#include "game/data/table_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"
#include "tests/app_test.h"

// A test with the screens' canvas around it and the packed templates, in English.
class UiTest : public AppTest {
protected:
    UiTest() {
        AtlasRegistry::add(atlas->load<Atlas>("common_atlas.spriteatlas"));
        Resources::load<Template>("common/UIRoot")->instantiate();
        LocaleManager::Instance().ResetTexts();
    }
    ~UiTest() override {
        UIManager::DestroySelf();
        ResManager::DestroySelf();
        LocaleManager::Release();
        TableManager::Release();
    }

    std::unique_ptr<Bundle> atlas = Bundle::open(Files::Path(App::options().assets) / "common_atlas.ab");

    static UIManager& ui() { return UIManager::Instance(); }

    // The screen class T shows this template; one without an animator opens and closes at once.
    template <class T>
    static void useTemplate(std::string path = "UI/Common/Panel") {
        UIPathHelper::setUIPath(typeName<T>(), std::move(path));
    }
};
