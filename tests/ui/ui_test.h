#pragma once

#include "game/content/res_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"
#include "tests/app_test.h"

// A test with the screens' canvas around it and the packed templates, in English.
class UiTest : public AppTest {
protected:
    UiTest() {
        Resources::load<Template>("common/UIRoot")->instantiate();
        LocaleManager::Instance().ResetTexts();
    }
    ~UiTest() override {
        UIManager::DestroySelf();
        ResManager::DestroySelf();
        LocaleManager::Release();
    }

    static UIManager& ui() { return UIManager::Instance(); }

    // The screen class T shows this template; one without an animator opens and closes at once.
    template <class T>
    static void useTemplate(std::string path = "UI/Common/Panel") {
        UIPathHelper::setUIPath(typeName<T>(), std::move(path));
    }
};
