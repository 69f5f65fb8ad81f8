// The top bar's two columns of icons: packs at the left edge, events at the right.

#include "game/core/not_built.h"
#include "game/hud/top_ui_controller.h"
#include "game/store/offers/pack_entrances.h"
#include "game/store/store_manager.h"

namespace {

// Where the six groups of the bar go when they leave the screen.
constexpr Vec2 hiddenEdgeOffsets[] = {{0, 280}, {0, 250}, {-220, 0}, {220, 0}, {-220, 0}, {220, 0}};
constexpr double edgeSeconds = 0.35;
constexpr int lastInColumn = INT32_MAX;

void putInto(Object& column, Object& icon, int index) {
    icon.setParent(&column);
    icon.setSiblingIndex(index);
    icon.setScale(1);
}

void closeIcon(std::map<std::string, Ref<UIBase>>& icons, const std::string& key) {
    if (const auto entry = icons.extract(key); entry && entry.mapped()) entry.mapped()->Close();
}

}  // namespace

void TopUIController::createPackIcon() {
    StoreManager& store = StoreManager::Instance();
    const auto keep = [this](const std::string& key, const Ref<UIBase>& icon, int index) {
        if (!icon) return;
        putInto(*rechargeNode, icon->object(), index);
        rechargeIconDic[key] = icon;
    };

    if (!store.IsAchievementPackAvailable()) closeIcon(rechargeIconDic, "achievementPack");
    else if (!rechargeIconDic["achievementPack"])
        keep("achievementPack", AchievementPackEntranceController::CreateEntranceIcon(), 1);

    const auto product = store.getTriggerProduct(false);
    if (!product) removeTriggerPack();
    else if (!rechargeIconDic["triggerPack"])
        keep("triggerPack", TriggerPackEntranceController::createPackIcon(product), lastInColumn);
}

void TopUIController::removeTriggerPack() { closeIcon(rechargeIconDic, "triggerPack"); }

//EVENTS
void TopUIController::createActivityIcon(bool) { notBuilt(Feature::TopBar); }
void TopUIController::onCreateNewActivity() { createActivityIcon(false); }
void TopUIController::onJoinActivity(const joinActivityParam&) { notBuilt(Feature::TopBar); }
void TopUIController::updateActivityIconPos() { notBuilt(Feature::TopBar); }
void TopUIController::hideActivityStorage() { notBuilt(Feature::TopBar); }
bool TopUIController::hasActivityEntrance(int activityId) const {
    return activityIconDic.contains(activityId);
}
bool TopUIController::hasRoutineActivity(int) const { return false; }
Vec3 TopUIController::getActivityEntrancePos(int) const { return activityNode->worldPosition(); }
//END

void TopUIController::initEdges() {
    for (std::size_t i = 0; i < edgeIconOriginOffset.size(); ++i)
        edgeIconOriginOffset[i] = EdgeNodeList[i].position();
}

void TopUIController::showEdgeNode(bool show, bool anim) {
    for (std::size_t i = 0; i < edgeIconOriginOffset.size(); ++i) {
        Object& group = EdgeNodeList[i];
        const Vec3 place = edgeIconOriginOffset[i] + Vec3(show ? Vec2(0) : hiddenEdgeOffsets[i], 0);
        killTweens(group);
        if (anim) moveTo(group, place, edgeSeconds);
        else group.setPosition(place);
    }
}
