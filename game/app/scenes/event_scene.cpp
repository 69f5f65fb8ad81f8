/*
 * Runs several event and feature scenes with one class, whose differences stand in a table of
 * rows. Each row is registered with the scene factory at program start, and the scene made from it
 * keeps a reference to the row. Preparing builds the controller object, entering checks the
 * activity, loads the view and shows the controller, and leaving undoes the changes to bar, music
 * and debug button. A failed entry is only noted in needGoBack and acted on once the switch is
 * over.
 */
#include "game/app/scenes/event_scene.h"

#include "game/activities/activity_manager.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/analytics/log_manager.h"
#include "game/app/camera/screen_swiper.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_type.h"
#include "game/hud/top_ui_controller.h"
#include "game/ui/ui_manager.h"

// Destroys the whole object, and with it the view that was placed below it.
void EventSceneController::Release() { object().destroy(); }

// How one of these scenes differs from the others.
struct EventSceneKind {
    SceneType type;
    std::string_view controller;  // its class
    std::string_view view;        // its template, if it has one,
    std::string_view bundle;      // from this bundle of the app, or else from the event's own
    bool needsView = false;       // goes back without it
    int activityType = 0;  // of the timed event that must be open, if any; such a scene has its own music
    std::string_view errorType;  // reported when it isn't
    bool keepsTopBar = false;
    bool swipeUpLeaves = false;
    std::string_view enteredEvent, leftEvent;
    std::optional<glm::ivec2> debugCell;  // where the testers' button is out of the way
};

// A field that a row leaves out keeps its default, which switches that feature off: an empty event
// name is not fired, and an activityType of 0 skips the activity check and the music.
constexpr EventSceneKind kinds[] = {
    {.type = SceneType::DailyWheel,
     .controller = "DailyWheelSceneController",
     .keepsTopBar = true,
     .swipeUpLeaves = true,
     .enteredEvent = EventKeys::OnEnterDailyWheel,
     .leftEvent = EventKeys::OnExitDailyWheel},
    {.type = SceneType::Pet,
     .controller = "PetSceneController",
     .view = "PetScene",
     .bundle = "Pet",
     .leftEvent = EventKeys::OnExitPetScene,
     .debugCell = {{4, 8}}},
    {.type = SceneType::Voyage,
     .controller = "VoyageSceneController",
     .view = "VoyageScene",
     .activityType = ActivityType::VoyageTreasure,
     .errorType = "ActivityError_voyage",
     .leftEvent = EventKeys::OnExitVoyageScene,
     .debugCell = {{3, 9}}},
    {.type = SceneType::Zezizo,
     .controller = "ZezizoSceneController",
     .view = "ZezizoQuestScene",
     .bundle = "ActivityCommon",
     .needsView = true,
     .activityType = ActivityType::ZezizoQuest,
     .errorType = "ActivityError_zezizo"},
    {.type = SceneType::SaveTheDog,
     .controller = "SaveTheDogSceneController",
     .activityType = ActivityType::SAVE_THE_DOG,
     .errorType = "ActivityError_save_the_dog"},
    {.type = SceneType::WestRush,
     .controller = "WestRushSceneManager",
     .view = "WestRushScene",
     .needsView = true,
     .activityType = ActivityType::WEST_RUSH,
     .errorType = "ActivityError_west_rush",
     .leftEvent = EventKeys::OnExitWestRushScene},
};

// Empty when the player may enter.
static std::string_view whyClosed(const ActivityBase* activity) {
    // The null test must stand first, as the others use the activity. The first reason found is
    // the one that gets logged.
    if (!activity) return "activity is null";
    if (!activity->isOpen()) return "activity is not open";
    if (!activity->isMeetVersion()) return "appVersion is not enough";
    return activity->reachIsland() ? "" : "not reach island";
}

// The scene of a feature or a timed event. One that can't be played is entered all the same, and left at
// once.
class EventScene : public SceneBase {
public:
    explicit EventScene(const EventSceneKind& kind) : SceneBase(kind.type), kind(kind) {}

    void OnPrepareEnter(const SceneArgs&) override;
    void OnEnter() override;
    void OnEnterOver(SceneType) override;
    void OnLeave() override;
    void Release() override;

private:
    bool Show();
    Ref<Template> LoadView(const ActivityBase* activity) const;
    static void ShowTopBar(bool shown);
    void OnScreenSwiped(const SwipingScreenEventParam& swipe);

    // Refers to a row of the constant table, which outlives every scene.
    const EventSceneKind& kind;
    Ref<EventSceneController> controller;
    bool needGoBack = false;
};

void EventScene::OnPrepareEnter(const SceneArgs&) {
    if (!controller) {
        Object& object = Object::create(std::string(kind.controller));
        // Without a registered class of that name, getOrAdd below supplies the plain base
        // controller, whose OnShow simply succeeds.
        if (ComponentClass::find(kind.controller)) object.add(kind.controller);
        controller = object.getOrAdd<EventSceneController>();
    }
    // Nothing here waits, so the switch is told at once that it may go on.
    OnEnterReady();
}

void EventScene::OnEnter() {
    // Going back from here would start a switch in the middle of the running one, so the result
    // waits for OnEnterOver.
    needGoBack = !Show();
    if (kind.swipeUpLeaves)
        EventManager::Instance().AddListener(EventKeys::ScreenSwiped, {this, &EventScene::OnScreenSwiped});
    if (!kind.enteredEvent.empty()) EventManager::Instance().TriggerEvent(kind.enteredEvent);
}

// The voyage goes back to the player scene by name. The others return to whichever scene came
// before.
void EventScene::OnEnterOver(SceneType) {
    if (!needGoBack) controller->showOver();
    else if (Type == SceneType::Voyage) GameManager::Instance().SwitchToPlayer();
    else SceneManager::Instance().SwitchBack();
}

void EventScene::OnLeave() {
    // Fired while the controller still exists, so listeners run before Release destroys it.
    if (!kind.leftEvent.empty()) EventManager::Instance().TriggerEvent(kind.leftEvent);
    EventManager::Instance().RemoveListener(EventKeys::ScreenSwiped, {this, &EventScene::OnScreenSwiped});
    // Done for each kind, even when a failed Show never hid the bar.
    ShowTopBar(true);
    if (kind.activityType) AudioManager::Instance().playMusic("bgm_island");
    Release();
    // Puts the testers' button back after a row with a debugCell has moved it; the pets, for one,
    // put it at (4, 8).
    UIManager::Instance().setDebugPos(3, 0);
}

// Also reached when a switch is dropped before the scene was entered, so there may be no
// controller yet.
void EventScene::Release() {
    if (controller) controller->Release();
}

// The steps run from the cheapest refusal on: a closed activity returns before a view is loaded or
// the top bar is touched. False makes OnEnterOver leave the scene again.
bool EventScene::Show() {
    ActivityBase* activity = nullptr;
    if (kind.activityType) {
        ActivityManager& events = ActivityManager::Instance();
        activity = Type == SceneType::Voyage ? events.getVoyageTreasureActivity()
                                             : events.getActivityByType(kind.activityType);
        if (const std::string_view reason = whyClosed(activity); !reason.empty()) {
            LogManager::Instance().logError(kind.errorType, "can not enter scene : " + std::string(reason));
            return false;
        }
    }
    // A view that is missing stops only the rows with needsView. The pets and the voyage carry on
    // without theirs.
    if (const Ref<Template> view = LoadView(activity))
        view->instantiate(&controller->object(), Template::Place::KeepWorld);
    else if (kind.needsView) return false;
    ShowTopBar(kind.keepsTopBar);
    if (kind.debugCell) UIManager::Instance().setDebugPos(kind.debugCell->x, kind.debugCell->y);
    // Comes last, so the controller finds its view already in place, and it can still refuse.
    return controller->OnShow(activity);
}

Ref<Template> EventScene::LoadView(const ActivityBase* activity) const {
    if (kind.view.empty()) return {};
    // Needs an activity. The rows that have a view but no bundle, voyage and west rush, both set
    // activityType, so Show has already turned a null one away.
    if (kind.bundle.empty())
        return ResManager::Instance().LoadActivityPrefab(activity->getActivityName(), kind.view);
    return ResManager::Instance().LoadScenePrefab(kind.bundle, kind.view);
}

void EventScene::ShowTopBar(bool shown) {
    // A bar that doesn't exist is created when it should show; when it should be hidden there is
    // nothing to do.
    if (const auto topBar = UIManager::Instance().topUIController) shown ? topBar->Show() : topBar->Hide();
    else if (shown) TopUIController::OpenAndInit();
}

void EventScene::OnScreenSwiped(const SwipingScreenEventParam& swipe) {
    // The controller can hold the player back, for example while something is still playing out in
    // its scene.
    if (swipe.Direction == ScreenSwipeDirection::Up && controller->canLeaveScene())
        GameManager::Instance().SwitchToSlot();
}

static const bool registered = [] {
    // The captured row is an element of the static table, not a copy on the loop's stack, so the
    // factory may use it long after this loop has ended.
    for (const EventSceneKind& kind : kinds)
        SceneFactory(kind.type, [&kind] { return std::make_shared<EventScene>(kind); });
    return true;
}();
