#pragma once

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"
#include "game/ui/ui_popup_base.h"

class TournamentActivity;
class TournamentProgressController;
struct ActivityRankInfo;
struct TournamentListHelper;
struct TournamentMainCellHelper;
struct TournamentMainHelper;

using RankList = List<Shared<ActivityRankInfo>>;
int ownRowOf(const RankList& rankList);  // -1 when the player isn't in it

// A row of a ranking: place, player, points and what the place would win.
class TournamentMainCellController : public Component {
public:
    void show(const ActivityRankInfo& row, TournamentActivity& event);
    void created() override;

private:
    Shared<Item> rewardIn(int slot) const;  // they stand at the right
    void onClickReward(int slot);

    Ref<TournamentMainCellHelper> view;
    Items rewards;
};

// What both rankings are: the list, with the player's own row pinned below it until it comes into sight.
class TournamentRankingScreen : public UIPopupBase {
protected:
    void showList(TournamentListHelper& holder, RankList rankList, const TournamentActivity& event);

    ActivityRef<TournamentActivity> _activity;

private:
    void showRow(Object& cell, int index);
    void updateSelfItem();

    Ref<TournamentListHelper> list;
    RankList _rankList;
    int selfIndex = -1;
};

// The ranking while the tournament runs, below its big bar.
class TournamentMainController : public TournamentRankingScreen {
public:
    // With `animFlag` the bar unrolls and pays first, and until then the screen can't be closed.
    static Ref<TournamentMainController> createAndPopup(const RankList& rankList,
                                                        const TournamentActivity& event, bool animFlag);
    void Open(const RankList& rankList, const TournamentActivity& event, bool animFlag);
    void ShowOver() override;
    Flow<> reOpen();  // after the bar has hidden it for a gift
    void DestroySelf() override;

private:
    void refreshCollectLabel();
    Flow<> playFirstAnim();

    Ref<TournamentMainHelper> view;
    Ref<TournamentProgressController> progressController;
    Routine firstAnim;
    bool _animFlag = false;
};

// The ranking as the tournament has ended.
class TournamentEndController : public TournamentRankingScreen {
public:
    static Ref<TournamentEndController> createAndPopup(const RankList& rankList,
                                                       const TournamentActivity& event);
    void Open(const RankList& rankList, const TournamentActivity& event);
};
