/*
 * Creates panels switched off and plays their visit to the screen as one sequence: in, hold, out,
 * off. A hold of 2.8 seconds keeps the object active for 3.8, with half a second for each slide.
 */
#include "game/hud/effects/panels/sliding_panel.h"

#include "game/content/res_manager.h"

SlidingPanel* SlidingPanel::createHidden(std::string_view prefabName, Object& parent) {
    const Ref<Template> prefab = ResManager::Instance().LoadScenePrefab("Common", prefabName);
    if (!prefab) return nullptr;
    Object& view = prefab->instantiate(&parent);
    view.setActive(false);
    return view.get<SlidingPanel>();
}

void SlidingPanel::moveAnim() {
    const Vec3 hiddenPlace(_slide.hiddenPlace, 0);
    // Only a panel at rest is put beyond the edge. One that is still moving slides back in from
    // where it stands, without a jump.
    if (!_sequence.isRunning()) bgNode->setPosition(hiddenPlace);
    _sequence.kill();
    object().setActive(true);
    _sequence = Sequence(*this)
                    .append(moveTo(*bgNode, Vec3(0), 0.5))
                    .wait(_slide.hold)
                    .append(moveTo(*bgNode, hiddenPlace, 0.5))
                    .call([this] { object().setActive(false); });
}
