#pragma once

#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/ui_tips_base.h"

struct BattlePassInfoCellHelper;

// Today's quests with their badges and progress, below the pass's badge on the main screen.
class BattlePassInfoController : public UITipsBase {
public:
    void Open(const BattlePassActivity& pass, Vec3 position, UIPopupBase& mainScreen,
              float closeTime);  // 0: it stays

private:
    void showQuest(BattlePassInfoCellHelper& cell, const BattlePassActivity& pass,
                   const BattlePassQuest& quest);
    void onClickShare();

    Ref<UIPopupBase> screen;
};

// The rules of the pass in five steps. After a second any tap closes it.
class BattlePassDesController : public UIPopupBase {
public:
    void Open();
};

// Says what opens a padlock. One is open at a time.
class BattlePassTextTipController : public UITipsBase {
public:
    static void createAndPopup(Vec3 position, float heightOffset, float closeTime);
    void Open(Vec3 position, float heightOffset, float closeTime);
};
