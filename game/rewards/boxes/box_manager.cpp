/*
 * Keeps the server's descriptions of the random boxes and looks them up by id. Login and the step
 * to the next island both lead to init, which asks the server if it has to. A good reply replaces
 * boxConfig, from which getRewardBox parses an entry at each call; before the first one the lookup
 * finds nothing.
 */
#include "game/rewards/boxes/box_manager.h"

#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/data/records/reward_box.h"
#include "game/net/messages/store.h"
#include "game/net/request.h"

static const AtLogin boxesAtLogin{LoginStep::Boxes, [](const S2CLogin&) {
                                      BoxManager::Instance().init(KProfileManager::Instance().IslandId());
                                  }};
static const ReleasedAtRestart boxesAtRestart{ReleaseStep::Boxes, BoxManager::Release};

BoxManager::BoxManager() {
    EventManager::Instance().AddListener(EventKeys::OnGoToNextIsland, {this, &BoxManager::onGoToNextIsland});
}

void BoxManager::init(int islandId) {
    // Going from island 3 to 4 asks again, while 4 to 4 or back to 3 keeps what is there. An
    // _islandId of 0 means that nothing was asked for yet.
    if (_islandId > 0 && _islandId < islandId) isInit = false;
    if (isInit) return;

    _islandId = islandId;
    C2SGetBoxConfig ask;
    ask.islandId = islandId;
    const auto answered = [this](const Answer<S2CGetBoxConfig>& answer) {
        // Without an answer isInit stays false, so the next call of init asks again.
        if (answer) onGetBoxConfig(*answer.reply);
    };
    request<S2CGetBoxConfig>(*this, ask, answered, {.timeout = 30});
}

void BoxManager::onGetBoxConfig(const S2CGetBoxConfig& reply) {
    isInit = reply.Succeed();
    // A refused reply leaves the former descriptions in place.
    if (isInit) boxConfig = reply.boxConfig;
}

void BoxManager::onGoToNextIsland() { init(KProfileManager::Instance().IslandId()); }

Shared<RewardBox> BoxManager::getRewardBox(int boxId) const {
    // An id that is missing, or whose entry isn't an object, gives null, which callers must check
    // for.
    const Json& description = member(boxConfig, std::to_string(boxId));
    return description.is_object() ? RewardBox::Parse(description) : nullptr;
}

float BoxManager::getBoxItemScale(int boxId) {
    switch (boxId) {
        case 10001:
        case 10003:
        case 10020:
        case 10024:
        case 10025:
        case 10026:
        case 10027: return 0.75f;
        case 10010:
        case 10013: return 0.6f;
        case 10023: return 0.8f;
        default: return 0.7f;
    }
}
