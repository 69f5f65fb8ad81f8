/*
 * Shows loading progress with a caption, which is either a series of fading tips or a line with
 * growing dots. The caption runs as a flow of its own, apart from the progress, so Begin stops the
 * old one before starting the next. The fill is set directly by the caller or counted up by a
 * tween.
 */
#include "game/login/skerrin_progress_bar.h"

#include <fmt/format.h>

#include "game/core/util.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(SkerrinProgressBar);

void SkerrinProgressBar::Begin() {
    setProgress(0);
    // Wipes the "0%" that setProgress has just written.
    progressLabel->setText("");
    _caption.stop();
    // A fade left over from the previous caption would go on changing the alpha set below.
    killTweens(tipsNode->object());
    tipsNode->setAlpha(_showTips ? 1 : 0);  // no empty plate before the first dots
    _caption = run(*this, _showTips ? RotateTips() : RunDots());
}

void SkerrinProgressBar::setProgress(float progress) {
    _currProgress = progress;
    progressFg->setFill(progress);
    // The cast cuts off: 0.999 shows as 99%, and 100% needs a full 1.
    progressLabel->setText(fmt::format("{}%", static_cast<int>(progress * 100)));
}

void SkerrinProgressBar::End() {
    _currProgress = 1;
    progressFg->setFill(1);
    // Tips go on after the bar is full, while the island loads.
    if (_showTips) return;
    _caption.stop();
    tipsLabel->setText("");
    tipsNode->setAlpha(0);
}

void SkerrinProgressBar::autoProgress(int startPercent, int endPercent, double duration,
                                      std::function<void()> onComplete) {
    _tweener.kill();
    _tweener = countTo(*this, startPercent, endPercent, duration,
                       [this](std::int64_t percent) { setProgress(static_cast<float>(percent) / 100); });
    if (onComplete) _tweener.onDone(std::move(onComplete));
}

void SkerrinProgressBar::quickAutoProgress(std::function<void()> onComplete) {
    constexpr double percentPerSecond = 50;
    const int start = static_cast<int>(_currProgress * 100);
    // From 0.25 it counts 25 to 100 in 75 / 50 = 1.5 seconds.
    autoProgress(start, 100, (100 - start) / percentPerSecond, std::move(onComplete));
}

Flow<> SkerrinProgressBar::RotateTips() {
    constexpr int tips = 10;
    for (bool first = true;; first = false) {
        lastRandomTip = Util::getRandomNumNoRepeating(0, tips, lastRandomTip);
        tipsLabel->setText(LocaleManager::L(fmt::format("loading_tips_{}", lastRandomTip + 1)));
        // The first tip needs no fade, as Begin has already made the plate visible.
        if (!first) co_await fadeTo(*tipsNode, 1, 0.4);
        co_await seconds(4.5);
        co_await fadeTo(*tipsNode, 0, 0.4);
        co_await seconds(0.5);
    }
}

Flow<> SkerrinProgressBar::RunDots() {
    static constexpr std::string_view dots[] = {"   ", ".  ", ".. ", "..."};
    for (int dotIndex = 0;; dotIndex = (dotIndex + 1) % 4) {
        co_await seconds(0.6);
        tipsNode->setAlpha(1);
        tipsLabel->setText(LocaleManager::L(EnumTextKey::progress_loading_res).append(dots[dotIndex]));
    }
}
