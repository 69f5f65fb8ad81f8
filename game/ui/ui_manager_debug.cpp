/*
 * Holds the part of UIManager that serves testers: it puts tool panels on the debug layer, shows,
 * hides and moves the button there, and can attach one action to the buttons of all root objects.
 */
#include "engine/base/log.h"
#include "engine/widgets/widgets.h"
#include "game/core/device_helper.h"
#include "game/data/local_storage.h"
#include "game/ui/ui_manager.h"

static void placePanel(std::string_view path, Object& layer) {
    if (auto panel = Resources::load<Template>(path)) panel->instantiate(&layer, Template::Place::Reset);
}

void UIManager::ShowDebugPanel() { placePanel("GM/GMPanel", Layer(UILayer::Debug)); }
void UIManager::showBezierCurvePanel() { placePanel("GM/BezierCurvePanel", Layer(UILayer::Debug)); }

void UIManager::showDebugButton() {
    // The stored number is 1 while the button shows, and 1 when nothing is stored. The first call
    // therefore hides it and stores 0, the next shows it and stores 1.
    bool shown = LocalStorage::GetInt("showDebug", 1, false) % 2 == 0;
    LocalStorage::SetInt("showDebug", shown, false);
    if (Object* button = Layer(UILayer::Debug).find("Button")) button->setActive(shown);
}

void UIManager::showDebug() {
    // Not through `Layer`, which falls back to the canvas: that would hide the whole interface.
    if (Object* layer = object().find("DebugRoot")) layer->setActive(false);
}

void UIManager::setDebugPos(int widthIndex, int heightIndex) {
    // On a screen 640 wide, column 0 gives -320 + 64 = -256 and column 4 gives 192 + 64 = 256.
    // Rows count from the bottom.
    Vec2 cell = Vec2(widthIndex, heightIndex) * Vec2(0.2f, 0.1f) - 0.5f;
    Vec2 place = cell * DeviceHelper::Instance().getUIScreenSize() + Vec2(64, 40);
    if (Object* button = Layer(UILayer::Debug).find("Button")) button->setPosition({place, 0});
}

void UIManager::GetAllButtonAddListener(const std::function<void()>& btnAction) {
    int count = 0;
    for (Object* root : Object::roots())
        for (Button* button : root->allInChildren<Button>()) {
            button->onClick.listen(*button, btnAction);
            ++count;
        }
    logInfo("<color=green>当前场景共有Button组件 : </color>{}", count);
}
