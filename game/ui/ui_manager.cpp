/*
 * Creates screens from their templates, keeps a list of the living ones for each class, and passes
 * the back key to the topmost that takes it. An opening runs through `Load`, which instantiates
 * the template on the layer of its class and calls `Init`, then the screen's own `Open`, then
 * `AddMask` for classes with a mask. While it lives, the manager also answers the content code's
 * calls for a retry notice and for the waiting spinner.
 */
#include "game/ui/ui_manager.h"

#include <fmt/format.h>

#include <ranges>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/platform/input.h"
#include "engine/widgets/widgets.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/content/screen_calls.h"
#include "game/core/release_order.h"
#include "game/data/config_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_button.h"
#include "game/ui/ui_path_helper.h"

REGISTER_COMPONENT(UIManager);

// The tutorial goes with its views: a step that was showing must not block the next run.
static const ReleasedAtRestart uiAtRestart{ReleaseStep::Ui, [] {
                                               UIGuider::Release();
                                               UIManager::DestroySelf();
                                           }};

void UIManager::created() {
    SingletonPersistent::created();
    // It must not take over `screenCalls` from the first one.
    if (!isAlive()) return;  // a second one

    screenCalls.showRetry = [](std::string text, WayOut wayOut, ScreenCalls::Answer answer) {
        constexpr int secondsBeforeRetry = 5;
        const auto say = [answer](bool again) { return [=] { answer(again); }; };
        const bool mayLeave = wayOut == WayOut::Leave;
        // An answer of true means try again. Where the player may leave, the notice gets a second
        // callback that answers false, and no five seconds before a retry.
        const auto notice = NoticeController::Show("", std::move(text), say(true),
                                                   mayLeave ? -1 : secondsBeforeRetry,
                                                   mayLeave ? say(false) : NoticeController::Callback());
        if (!notice) {
            // Without a notice the answer comes by itself after five seconds: leave where that is
            // allowed, try again where it isn't.
            after(nobody, secondsBeforeRetry, say(!mayLeave));  // somebody waits for the answer
            return ScreenCalls::Close();
        }
        if (mayLeave) notice->onClosed.listen(nobody, say(false));  // by the back key
        if (const Object* label = notice->object().findBelow("labelYes"))
            label->get<Text>()->setText(LocaleManager::L("common_try_again"));
        // The notice may be gone by the time the caller wants it closed, hence the check.
        return ScreenCalls::Close([notice] {
            if (notice) notice->Close();
        });
    };
    screenCalls.showWaiting = [this] { netWaitController->Show(); };
    screenCalls.hideWaiting = [this] { netWaitController->Hide(); };
    servesContent_ = true;

    Layer(UILayer::Debug).setActive(Options::flag("testers"));
}

void UIManager::destroyed() {
    // The calls hold `this`, so they must not outlive the manager. One that never set them leaves
    // those of the other alone.
    if (servesContent_) screenCalls = {};
}

UIBase* UIManager::Load(const ScreenClass& screenClass) {
    auto& open = openScreens_[screenClass.name];
    // Screens don't sign off when they are destroyed; their empty references are dropped here, at
    // the next opening of the class.
    std::erase_if(open, [](const OpenScreen& s) { return !s.screen; });
    // A permanent screen is handed back as it is, without a second `Init`.
    if (!open.empty() && open.front().screen->IsPermanent) return open.front().screen.get();

    std::string path = UIPathHelper::GetUIPath(screenClass.name);
    // A class without a path takes the same way out as a template that fails to load: an error is
    // logged and the caller gets null.
    ResLoader loader = path.empty() ? ResLoader() : ResManager::Instance().LoadUI(path);
    if (!loader.PrefabObj) {
        ResManager::Instance().UnloadAssetBundle(loader.AssetName);
        LogManager::Instance().logError("UI_LOAD_ERROR", screenClass.name);
        return nullptr;
    }

    Object& root = loader.PrefabObj->instantiate(&Layer(screenClass.layer));
    UIBase& screen = screenClass.component(root);
    // Counts on from the newest living screen, so names don't clash: with 000 gone and 001 still
    // open the next is 002. Once all are gone it starts at 000 again.
    int number = open.empty() ? 0 : open.back().number + 1;
    open.push_back({&screen, number});
    root.setName(fmt::format("{}{:03}", screenClass.name, number));
    // Reaches only the buttons that are there before `Init`; views added later need a call of
    // their own.
    if (screenClass.clickSound) AddButtonClickSound(root);
    // Set before `Init`, so that a screen which closes itself there still releases its bundle.
    screen.bundle_ = loader.AssetName;
    screen.Init();
    return &screen;
}

// Returns a copy, so `CloseUI` can go on with its loop even if closing a screen opens another one
// of the class.
std::vector<Ref<UIBase>> UIManager::Screens(const ScreenClass& screenClass) const {
    std::vector<Ref<UIBase>> screens;
    if (auto open = openScreens_.find(screenClass.name); open != openScreens_.end())
        for (auto& [screen, number] : open->second)
            if (screen) screens.push_back(screen);
    return screens;
}

// The order is by class name and then by age, not by what lies on top; `TopScreen` is for that.
std::vector<Ref<UIPopupBase>> UIManager::Popups() const {
    std::vector<Ref<UIPopupBase>> popups;
    for (auto& [name, open] : openScreens_)
        for (auto& [screen, number] : open)
            if (auto* popup = dynamic_cast<UIPopupBase*>(screen.get()); popup && popup->IsOpen())
                popups.push_back(popup);
    return popups;
}

// Between the popup and everything that lay on its layer before. One that closed itself in `Open` needs none.
void UIManager::AddMask(UIPopupBase* popup) {
    if (!popup || popup->IsClosing()) return;
    if (!maskPrefab) maskPrefab = ResManager::Instance().LoadScenePrefab("Common", "PopupMask");
    if (!maskPrefab) return;

    Object& root = popup->object();
    Object& mask = maskPrefab->instantiate(root.parent());
    mask.setName(root.name() + "_Mask");
    // The new mask was added last and would lie over its popup; this puts the popup back on top.
    root.moveToFront();
    popup->SetMask(mask.get<UIPopupMaskController>());
}

bool UIManager::TakesTouches() const {
    return !interactMask->isForbidTouch() && !netWaitController->isNetWaitingShow() &&
           !UIGuider::Instance().inGuide;
}

UIBase* UIManager::TopScreen() const {
    // Later children lie higher, so both loops run backwards. A popup that is still closing
    // counts, and so keeps the key from what lies below it.
    for (Object* layer : std::views::reverse(object().children()))
        for (Object* root : std::views::reverse(layer->children()))
            if (UIBase* screen = root->get<UIBase>(); screen && screen->TakesBackKey()) return screen;
    return nullptr;
}

// Late in the frame, when scenes have already asked `canTouchPanel`: one press doesn't close a popup and leave the
// scene as well.
void UIManager::lateUpdate(float) {
    if (!Input::backWentDown() || !ConfigManager::Instance().escapeEnabled || !TakesTouches()) return;
    if (UIBase* top = TopScreen()) top->OnBackKey();
}

// Doesn't look for an earlier listener, so call it once for each object.
void UIManager::AddButtonClickSound(Object& target) {
    for (Button* button : target.allInChildren<Button>(false)) {
        auto* quiet = dynamic_cast<UIButton*>(button);
        if (quiet && !quiet->clickSound) continue;
        // Not the button's own listener: the click that destroys it has its sound too.
        button->onClick.listen(nobody, [] { AudioManager::Instance().playButtonSound(); });
    }
    for (Toggle* toggle : target.allInChildren<Toggle>(false))
        toggle->onChange.listen(*toggle, [](bool on) {
            // Silent when switched off, so that changing from one toggle to another sounds once.
            if (on) AudioManager::Instance().playButtonSound();
        });
}

Object& UIManager::Layer(UILayer layer) const {
    // In the order of UILayer
    static constexpr std::string_view roots[] = {
        "SceneRoot",        "PanelRoot",           "MaskRoot", "PopupRoot", "TipsRoot", "GuideRoot",
        "HighestPopupRoot", "NetHighestPopupRoot", "DebugRoot"};
    // The names have no entry for Canvas, so it must be sorted out before the index is used. A new
    // layer needs its name at the same position as in the enum. If a root isn't found, the canvas
    // itself serves.
    Object* root = layer == UILayer::Canvas ? nullptr : object().find(roots[static_cast<int>(layer)]);
    return root ? *root : object();
}
