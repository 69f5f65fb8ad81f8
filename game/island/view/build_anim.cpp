/*
 * Runs the work effect over a building from its start to its removal. BeginAnim queues an effect
 * under the building's type, and EndAnim takes the oldest from that queue, awaits its Hide and
 * destroys it. The caller's callback runs inside Hide, before the effect fades, or at once when
 * there is no effect to end.
 */
#include "game/island/view/build_anim.h"

#include "engine/base/clock.h"
#include "game/content/audio_manager.h"
#include "game/island/view/building_controller.h"

REGISTER_COMPONENT(BuildAnimController);

void BuildAnimController::Show() {
    _audioId = AudioManager::Instance().playEffectSound("build_ing", true);
    hammerAndSaw->play("work", true);
    smokeParticle->play();
    _beginBuildTime = Clock::time();
}

Flow<> BuildAnimController::Hide(std::function<void()> onBeginFinished, bool waitForAnimEnd) {
    // The object may go during a wait, so the fields are touched again only after this reference
    // is checked. The callback runs either way.
    const Ref<BuildAnimController> self = this;
    // Begun at 10.0 and ended at 10.6, it has 0.9 seconds left to wait; from 11.5 on there is no
    // wait.
    const double left = _beginBuildTime + MIN_BUILD_DURATION - Clock::time();
    if (waitForAnimEnd && left > 0) co_await seconds(left);
    onBeginFinished();
    co_await seconds(0.5);
    if (self) {
        Silence();
        smokeParticle->stop();
        // The shrinking takes 0.4 seconds and fits into the last wait of 0.5, after which EndAnim
        // destroys the object.
        scaleTo(hammerAndSaw->object(), 0.0f, 0.4);
    }
    co_await seconds(0.5);
}

void BuildAnimController::Silence() {
    // Setting the id to 0 makes the second call, from destroyed() after Hide, do nothing.
    if (_audioId && AudioManager::InstanceExists())
        AudioManager::Instance().stopAudio(std::exchange(_audioId, 0));
}

void BuildAnimManager::BeginAnim(Object& parent, const BuildingController& building) {
    const auto view = Resources::load<Template>("Effect/Prefab/build_anim");
    if (!view) return;
    Object& work = view->instantiate(&parent);
    work.setName("BuildAnimObj");
    work.setWorldPosition(building.object().worldPosition());
    _buildingAnimDict[building.Data().Type].emplace_back(work.getOrAdd<BuildAnimController>())->Show();
}

Flow<> BuildAnimManager::EndAnim(BuildingType type, bool succeeded, std::function<void()> onBeginFinish) {
    auto& running = _buildingAnimDict[type];
    Ref<BuildAnimController> work;
    if (!running.empty()) {
        work = running.front();
        running.pop_front();
    }
    if (!work) co_return onBeginFinish();
    co_await work->Hide(std::move(onBeginFinish), succeeded);
    if (work) work->object().destroy();
}
