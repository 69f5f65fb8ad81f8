/*
 * Builds one jar in its slot and plays its two animations, the drop and the breaking. Taps go to
 * the controller by index, so the jar decides nothing itself. A broken jar takes no taps, shows
 * its mark and stays out of the drop.
 */
#include "game/activities/treasure_hunt/treasure_jar_item.h"

#include "game/activities/treasure_hunt/treasure_main_controller.h"
#include "game/content/audio_manager.h"

static void flash(Object& effect) {
    effect.setActive(true);
    after(effect, 0.8, [&effect] { effect.setActive(false); });
}

TreasureJarItem& TreasureJarItem::createJar(Template& prefab, Object& parent, int jarIndex, Ref<Sprite> look,
                                            bool isBroken, TreasureMainController& controller) {
    Object& node = prefab.instantiate(&parent);
    TreasureJarItem& jar = node.add<TreasureJarItem>();
    jar._jarIndex = jarIndex;
    jar.broken = isBroken;
    jar.view = node.getOrAdd<TreasureJarHelper>();
    jar.view->clickEvent.listen(controller, [&controller, jarIndex] { controller.onClickJarItem(jarIndex); });
    jar.view->jarImage->setSprite(look);
    // Hidden until appearAnim shows it; for a broken jar that returns early, so the image never
    // appears.
    jar.view->jarImage->object().setActive(false);
    jar.view->jarButton->interactable = !isBroken;
    jar.view->markImage->setActive(isBroken);
    return jar;
}

void TreasureJarItem::appearAnim() {
    if (broken) return;
    Object& jar = view->jarImage->object();
    // Each jar waits 16 ms per index, so jar 10 starts after 0.16 s. The mark is shown during the
    // fall and goes when the jar lands at y -88.
    Sequence(*this)
        .wait(_jarIndex * 0.016)
        .call([this, &jar] {
            jar.setScale(0.0f);
            jar.setActive(true);
            view->markImage->setActive(true);
            AudioManager::Instance().playSound("card_fly");
        })
        .append(scaleTo(jar, 1, 0.03))
        .append(scaleTo(jar, {0.85f, 1.15f, 1}, 0.03))
        .join(moveYTo(jar, 0, 0.05))
        .append(moveYTo(jar, -88, 0.16))
        .call([this] {
            view->markImage->setActive(false);
            flash(*view->appearObj);
        })
        .append(scaleTo(jar, {1.1f, 0.9f, 1}, 0.16))
        .append(scaleTo(jar, 1, 0.1));
}

void TreasureJarItem::setJarItems(bool holdsItems) {
    broken = true;
    disable();
    Object& jar = view->jarImage->object();
    after(*this, 0.1, [this, holdsItems] { flash(holdsItems ? *view->effectObj : *view->effectObj2); });
    // The image grows and fades together; after 0.2 s the mark takes its place.
    Sequence(*this).append(scaleTo(jar, 1.2f, 0.2)).join(fadeTo(*view->jarImage, 0, 0.2)).call([this, &jar] {
        jar.setActive(false);
        view->markImage->setActive(true);
    });
}
