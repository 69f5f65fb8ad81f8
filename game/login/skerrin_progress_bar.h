#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

// The bar of the long waits: a fill, a percentage, and below them changing tips or a caption with running
// dots.
class SkerrinProgressBar : public Component {
public:
    void SetActive(bool active) { object().setActive(active); }
    void setShowTips(bool showTips) { _showTips = showTips; }  // from the next `Begin` on

    void Begin();
    void setProgress(float progress);  // 0 to 1
    void End();

    // The bar runs by itself, in place of an earlier run, whose `onComplete` is never called.
    void autoProgress(int startPercent, int endPercent, double duration,
                      std::function<void()> onComplete = {});
    void quickAutoProgress(std::function<void()> onComplete);  // to its end

private:
    Flow<> RotateTips();
    Flow<> RunDots();

    Field<Image> progressFg{this, "progressFg"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Text> tipsLabel{this, "tipsLabel"};
    Field<Group> tipsNode{this, "tipsNode"};  // the label with what lies behind it

    float _currProgress = 0;
    bool _showTips = false;
    int lastRandomTip = -1;
    Tween _tweener;
    Routine _caption;
};
