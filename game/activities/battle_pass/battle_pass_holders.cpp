/*
 * Registers the view holders as components and places views from a pass's own bundle.
 */
#include "game/activities/battle_pass/battle_pass_holders.h"

#include "game/activities/activity_base.h"
#include "game/content/res_manager.h"
#include "game/ui/list_rows.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(BattlePassEntranceHelper);
REGISTER_COMPONENT(BattlePassIntroduceHelper);
REGISTER_COMPONENT(BattlePassCellHelper);
REGISTER_COMPONENT(BattlePassBonusCellHelper);
REGISTER_COMPONENT(BattlePassBonusClaimHelper);
REGISTER_COMPONENT(BattlePassDesHelper);
REGISTER_COMPONENT(BattlePassInfoHelper);
REGISTER_COMPONENT(BattlePassInfoCellHelper);

Object* placePassView(const ActivityBase& pass, std::string_view name, Object& parent) {
    // The activity's name is part of the lookup, so passes with different names can have different
    // templates under one view name.
    const Ref<Template> view = ResManager::Instance().LoadActivityPrefab(pass.getActivityName(), name);
    return view ? &addRow(view, parent) : nullptr;
}
