#include "game/hud/top_ui_controller.h"

#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/content/res_util.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(TopUIController);

void TopUIController::OpenAndInit() {
    UIManager& ui = UIManager::Instance();
    ui.topUIController = ui.Open<TopUIController>();
    if (!ui.topUIController) {
        const bool exists = Files::exists(ResUtil::PackageFile("UI/topui.ab"));
        LogManager::Instance().logError(exists ? "Android TopUI Exist" : "Android TopUIIsNull",
                                        exists ? "" : "UI/topui.ab is missing");
        ui.topUIController = ui.Open<TopUIController>();
    }
    if (!ui.topUIController) return;
    ui.topUIController->OnExitPlayerIsland();
    ui.topUIController->Refresh();
}

void TopUIController::Init() {
    IsPermanent = true;
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::ItemChanged, {this, &TopUIController::Refresh});
    events.AddListener(EventKeys::OnEnterPlayerIsland, {this, &TopUIController::OnEnterPlayerIsland});
    events.AddListener(EventKeys::OnExitPlayerIsland, {this, &TopUIController::OnExitPlayerIsland});
}

void TopUIController::Refresh() {
    const KProfileManager& player = KProfileManager::Instance();
    coinLabel->setText(Util::toThreeParts(player.Coins()));
    starLabel->setText(Util::toThreeParts(player.Stars()));
    for (int place = 0; place < static_cast<int>(shieldArr.size()); ++place) {
        shieldArr[place].object().setActive(place < player.SHIELD_CAPACITY);
        shieldArr[place].setColor(place < player.Shields() ? Color() : Color{0, 0, 0, 0.4f});
    }
}

void TopUIController::ShowWayTo(const Object& button) {
    for (Object* way : {&*buttonGoSlots, &*buttonGoIsland}) way->setActive(way == &button);
}

void TopUIController::GoToSlot() { GameManager::Instance().SwitchToSlot(); }
void TopUIController::GoToIsland() { GameManager::Instance().SwitchToIsland(); }
