/*
 * Runs the effects on a layer over the screens and tells their callers when they end. `play` wraps
 * an effect's flow so that its end reaches a Finish, which the caller gets back to await or
 * ignore. Since the layer follows no camera, `placeOf` translates nodes of the world into its
 * units.
 */
#include "game/hud/effects/effect_manager.h"

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "game/app/camera/screen_swiper.h"
#include "game/core/release_order.h"
#include "game/hud/widgets/counting_label.h"

REGISTER_COMPONENT(EffectManager);

namespace {

const ReleasedAtRestart effectsAtRestart{ReleaseStep::Effects, EffectManager::DestroySelf};

constexpr float screenWidth = 6.4f;  // in world units

// What lies below it follows no camera and is drawn over the screens, but keeps the units of the world.
class EffectLayer : public Visual {
public:
    void shape(Look& look) const override {
        look.isUi = look.uiLayer = true;
        look.order = 1;
        look.clip = Canvas::part(look.screen);
        // Pixels per unit: 200 on a screen 1280 wide. The height in units follows from the
        // screen's shape.
        look.scale = look.screen.x / screenWidth;
        look.middle = look.screen / 2.0f;
    }
};

bool standsStill(const Object& node) {
    // The node itself counts too. A canvas in the world settles nothing, so the search goes on
    // above it.
    for (const Object* above = &node; above; above = above->parent()) {
        const Canvas* canvas = above->get<Canvas>();
        if ((canvas && !canvas->inWorld) || above->get<EffectLayer>()) return true;
    }
    return false;
}

Flow<> playToItsEnd(Flow<> effect, Finish finish) {
    co_await effect;
    finish.reach();
}

}  // namespace

void EffectManager::created() {
    SingletonPersistent::created();
    if (isAlive()) object().add<EffectLayer>();
}

Vec3 EffectManager::placeOf(const Object& node, Vec2 localPoint) {
    const Vec3 point = node.toWorld({localPoint, 0});
    const Camera* camera = standsStill(node) ? nullptr : Camera::main();
    if (!camera) return point;
    const Vec2 screen = Screen::size();
    // The width sets the factor for both axes. On a screen 1280 wide, pixel 960 lies 320 right of
    // the middle, which makes 1.6 units.
    return {(camera->toScreen(point) - screen / 2.0f) * screenWidth / screen.x, 0};
}

Finish EffectManager::play(Flow<> effect) {
    const Finish finish;
    run(*this, playToItsEnd(std::move(effect), finish));
    return finish;
}

Object* EffectManager::getEffectObject(std::string_view path, Object* parent) {
    const Ref<Template> view = Resources::load<Template>(path);
    return view ? &view->instantiate(parent ? parent : &object(), Template::Place::Reset) : nullptr;
}

Tween EffectManager::showNumChangeAnim(Text& label, int64_t originNum, int64_t currentNum) {
    // The label isn't touched here, so it has to show the number already.
    if (originNum == currentNum) return {};
    CountingLabel& counter = CountingLabel::of(label);
    counter.show(originNum);
    return counter.countTo(currentNum);
}

void EffectManager::enableScreenSwiper(bool enable) {
    if (auto* screenSwiper = Object::findFirst<ScreenSwiper>()) screenSwiper->setEnabled(enable);
}
