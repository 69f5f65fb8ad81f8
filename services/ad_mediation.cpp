/*
 * Plays the part of an ad service with a film of its own and reports each step as a notice. A show
 * request first checks that an ad can run, then announces the opening and calls play, which starts
 * the film or settles the result at once. The callback given to play sends the closing notices.
 * The running film and the flag of the loaded interstitial are the state that the calls share, and
 * the option "ads.answer" is read afresh whenever it is needed.
 */
#include "services/ad_mediation.h"

#include <cmath>

#include "engine/app.h"
#include "engine/base/settings.h"
#include "engine/platform/input.h"
#include "engine/widgets/widgets.h"
#include "services/sink.h"

// The film: it runs for five seconds, and can be closed at any time, with the back key too.
struct AdFilm : Component {
    static constexpr float length = 5;

    void created() override {
        Input::keepBack(*this, [this] { end(); });
    }
    void update(float seconds) override {
        played += seconds;
        progress->setFill(played / length);
        // Rounds up, so the count reaches 0 only when the film is over: after 3.2 seconds it shows
        // 2. The last frame may overshoot the length, and max keeps that from going below zero.
        timeLeft->setText(std::to_string(static_cast<int>(std::ceil(std::max(length - played, 0.0f)))));
        if (played >= length) end();
    }
    // The timer, the close button and the back key all end here. The callback is taken out before
    // it is called, so a second end reports nothing. Closing early counts as not watched.
    void end() {
        object().destroy();
        if (onEnd) std::exchange(onEnd, {})(played >= length);
    }

    Field<Image> progress{this, "progress"};
    Field<Text> timeLeft{this, "timeLeft"};
    Action close{this, "closeFilm", [this] { end(); }};
    std::function<void(bool watched)> onEnd;
    float played = 0;
};
REGISTER_COMPONENT(AdFilm);

namespace AdMediation {

Signal<Notice, std::string> onNotice;
Signal<Impression> onImpression;

namespace {

bool interstitialLoaded = false;
// While this holds a film, neither kind of ad can be shown, so two never overlap.
Ref<AdFilm> film;

std::string answer() { return Options::text("ads.answer"); }

void notify(std::initializer_list<Notice> notices, const std::string& error = "") {
    // Each notice is posted by itself, in the order of the list, with its own copy of the error,
    // since the call runs after this function has returned.
    for (Notice notice : notices) App::post([notice, error] { onNotice(notice, error); });
}

void play(std::string adUnit, std::function<void(bool watched)> onEnd) {
    App::post([adUnit] { onImpression({"house", "film", adUnit, 0.01}); });
    const bool asks = answer().empty() || answer() == "ask";
    const Ref<Template> look = asks ? Resources::load<Template>("AdFilm") : nullptr;
    // Without a film to show, the ad ends at once, and counts as watched unless the option is
    // "skip". The impression has been posted either way.
    if (!look) return onEnd(answer() != "skip");
    film = look->instantiate().getOrAdd<AdFilm>();
    // A change of scene would otherwise take the film away before onEnd had been told.
    film->object().keepAcrossScenes();
    film->onEnd = std::move(onEnd);
}

}  // namespace

void init(const Setup& setup) {
    writeServiceCall("ad_mediation", "init",
                     {{"userId", setup.userId},
                      {"consent", setup.consent},
                      {"is_child_directed", setup.childDirected},
                      {"clientSideCallbacks", setup.clientSideCallbacks},
                      {"hasAppKey", !setup.appKey.empty()}});
    interstitialLoaded = false;
    notify({Notice::InitializationCompleted});
}

void onApplicationPause(bool paused) {
    writeServiceCall("ad_mediation", "onApplicationPause", {{"paused", paused}});
}

bool isRewardedVideoAvailable() { return !film && answer() != "none"; }

void showRewardedVideo(std::string_view placement) {
    writeServiceCall("ad_mediation", "showRewardedVideo", {{"placement", placement}});
    // With "fail" a video still counts as available, so the failure shows up only here.
    if (!isRewardedVideoAvailable() || answer() == "fail")
        return notify({Notice::RewardedShowFailed}, "509 : no ad to show");

    notify({Notice::RewardedOpened, Notice::RewardedStarted});
    play("rewarded_video", [](bool watched) {
        // The reward may come before or after the close, and callers have to cope with both;
        // "lateReward" brings about the second order.
        if (!watched) notify({Notice::RewardedClosed});
        else if (answer() == "lateReward")
            notify({Notice::RewardedEnded, Notice::RewardedClosed, Notice::Rewarded});
        else notify({Notice::RewardedEnded, Notice::Rewarded, Notice::RewardedClosed});
    });
}

void loadInterstitial() {
    writeServiceCall("ad_mediation", "loadInterstitial");
    interstitialLoaded = answer() != "none";
    if (interstitialLoaded) notify({Notice::InterstitialReady});
    else notify({Notice::InterstitialLoadFailed}, "509 : no ad to show");
}

bool isInterstitialReady() { return interstitialLoaded && !film; }

void showInterstitial(std::string_view placement) {
    writeServiceCall("ad_mediation", "showInterstitial", {{"placement", placement}});
    if (!isInterstitialReady() || answer() == "fail")
        return notify({Notice::InterstitialShowFailed}, "509 : no ad to show");

    // One load is good for one show. A show that fails above leaves the flag as it was.
    interstitialLoaded = false;
    notify({Notice::InterstitialOpened});
    play("interstitial", [](bool) { notify({Notice::InterstitialClosed}); });
}

}  // namespace AdMediation
