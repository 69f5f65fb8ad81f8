#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/world/fields.h"
#include "engine/world/object.h"
#include "game/core/singleton.h"
#include "game/ui/hold.h"
#include "game/ui/interact_mask_controller.h"
#include "game/ui/net_waiting_controller.h"
#include "game/ui/ui_base.h"
#include "game/ui/ui_popup_base.h"

class TopUIController;

// Opens, stacks and closes every screen. It stands on the canvas of the template UI/Common/UIRoot, whose
// children are the layers, the touch lock and the waiting spinner.
class UIManager : public SingletonPersistent<UIManager> {
public:
    // Opens the screen T with the arguments of its own `Open`. None when its view template is missing.
    template <class T, class... Args>
    Ref<T> Open(Args&&... args) {
        Ref<T> screen = LoadUI<T>();
        if (!screen) return screen;
        screen->Open(std::forward<Args>(args)...);
        if constexpr (T::hasMask) AddMask(screen.get());
        return screen;
    }

    template <class T>
    Ref<T> LoadUI() {  // creates it without opening it
        return static_cast<T*>(Load(ScreenClass::of<T>()));
    }

    template <class T>
    void CloseUI() {  // every open one of this class
        for (auto& screen : Screens(ScreenClass::of<T>()))
            if (screen) screen->Close();
    }
    template <class T>
    bool ExistsUI() const {
        return !Screens(ScreenClass::of<T>()).empty();
    }
    template <class T>
    Ref<T> FindUI(bool findLast = false) const {
        auto screens = Screens(ScreenClass::of<T>());
        if (screens.empty()) return {};
        return static_cast<T*>((findLast ? screens.back() : screens.front()).get());
    }

    // While such a hold lives, the player can't touch anything, or sees that something is under way.
    [[nodiscard]] Hold LockTouches() { return Hold(*interactMask); }
    [[nodiscard]] Hold ShowWaiting() { return Hold(*netWaitController); }
    void ForbidInteract(bool forbid) { interactMask->Mask(forbid); }

    // Nothing lies over the game: scenes ask before they act on the back key.
    bool canTouchPanel() const { return TakesTouches() && !TopScreen(); }
    bool TakesTouches() const;  // neither a lock nor the spinner nor the tutorial is in the way
    UIBase* TopScreen()
        const;  // the topmost popup, or tip that a tap closes; none where the game itself shows
    int PopupCount() const { return static_cast<int>(Popups().size()); }

    // Buttons and toggles below this object click from now on; for views that are not screens of their own.
    static void AddButtonClickSound(Object& target);

    Object& Layer(UILayer layer) const;
    Object& GuideNode() const { return Layer(UILayer::Guide); }

    // The testers' layer, which is hidden from players: ui_manager_debug.cpp
    void ShowDebugPanel();
    void showBezierCurvePanel();
    void showDebugButton();                             // on and off in turn
    void showDebug();                                   // hides the layer
    void setDebugPos(int widthIndex, int heightIndex);  // of the button, in 5 columns and 10 rows
    static void GetAllButtonAddListener(const std::function<void()>& btnAction);

    Field<NetWaitingController> netWaitController{this, "netWaitController"};
    Field<InteractMaskController> interactMask{this, "interactMask"};
    Ref<TopUIController> topUIController;  // set by the scene that opens the top bar

    void created() override;
    void destroyed() override;
    void lateUpdate(float seconds) override;

private:
    // What the manager has to know of a screen's class to open it.
    struct ScreenClass {
        std::string name;
        UILayer layer;
        bool clickSound;
        UIBase& (*component)(Object& root);  // adds it when the template doesn't carry it

        template <class T>
        static const ScreenClass& of() {
            static const ScreenClass screenClass{typeName<T>(), T::layer, T::clickSound,
                                                 [](Object& root) -> UIBase& { return root.getOrAdd<T>(); }};
            return screenClass;
        }
    };
    struct OpenScreen {
        Ref<UIBase> screen;
        int number;
    };

    UIBase* Load(const ScreenClass& screenClass);
    void AddMask(UIPopupBase* popup);
    std::vector<Ref<UIBase>> Screens(const ScreenClass& screenClass) const;  // oldest first
    std::vector<Ref<UIPopupBase>> Popups() const;                            // that have not finished closing

    std::map<std::string, std::vector<OpenScreen>, std::less<>> openScreens_;  // by class
    Action onDebugButton{this, "ShowDebugPanel", [this] { ShowDebugPanel(); }};
    Ref<Template> maskPrefab;
    bool servesContent_ = false;  // has set `screenCalls`
};
