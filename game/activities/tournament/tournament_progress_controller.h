#pragma once

#include <vector>

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"
#include "game/ui/ui_base.h"

class TournamentActivity;
class TournamentMainController;
struct TournamentProgressHelper;

// The sections that a bar shows at one time: up to three, from the threshold of the stage before.
struct TournamentStage {
    List<Shared<CollectItem>> sections;  // none when no stage holds the section
    int basePoints = 0;

    static TournamentStage holding(int sectionIndex, const List<std::int32_t>& stageSizes,
                                   const List<Shared<CollectItem>>& allSections);
    int boxOf(int sectionIndex) const;                  // -1 for a section of another stage
    float placeOf(int points) const;                    // along the bar, 0 to 1
    float fillFor(int points, int sectionIndex) const;  // no further than that section's box
};

// A tournament's bar with its gift boxes: the small one beside the icon, or the big one over the ranking.
class TournamentProgressController : public UIBase {
public:
    void placeIn(Object& parent, float scale);
    void setActivityId(const TournamentActivity& event, Ref<TournamentMainController> screen);
    void resetProgressRewardList(bool animFlag);  // the player's stage; empty when an animation will fill it

    Flow<> showProgressAnim();  // the small one slides out, fills and pays

    void resetProgress();            // the big one rolled up,
    Flow<> showFirstProgressAnim();  // and how it unrolls, fills and pays

private:
    Flow<> continueProgressAnim();
    Flow<> changeStage();
    Flow<> fill();
    Flow<bool> payBox();  // the tournament has moved on to its next section
    Tween roll(bool out);
    void showRewardList(bool anim);
    void showRewardTip(int box);
    void showFinalRewardTip(float closeTime);

    int sectionIndex() const;
    TournamentStage currentStage() const;
    float getPercent() const;

    Ref<TournamentProgressHelper> view;
    ActivityRef<TournamentActivity> activity;
    Ref<TournamentMainController> _controller;  // none for the small bar
    TournamentStage stage;
    float iconOriginPosX = 0;
};
