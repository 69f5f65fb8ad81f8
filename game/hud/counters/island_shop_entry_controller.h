#pragma once

#include "engine/motion/flow.h"
#include "game/hud/widgets/red_point_controller.h"

class TopUIController;
struct ActivityIdParam;
struct ItemChangeEventParam;

// The way to the island's shop, with the number of buildings that the coins cover. On the first islands a hand
// points at what an idle player could build.
class IslandShopEntryController : public Component {
public:
    void Init(TopUIController& parentCtrl);
    void Show();
    void Hide();
    void Refresh();
    void OnClick();

    void started() override;

private:
    void OnItemChanged(const ItemChangeEventParam& change);
    void OnActivityChanged(const ActivityIdParam& activity);
    void refreshIslandMania();

    void ResetWeakGuide(double firstLookIn);
    void OnPlayerActed() { ResetWeakGuide(1); }
    Flow<> WaitForIdlePlayer(double firstLookIn);
    bool CanWeakGuide() const;
    void ShowWeakGuide();

    Field<RedPointController> redPoint{this, "RedPoint"};
    Field<Object> islandManiaNode{this, "islandManiaNode"};
    Action tap{this, "OnClick", [this] { OnClick(); }};
    Ref<TopUIController> _parentCtrl;
    Ref<Object> _weakGuideObj;
    Routine _waitingForGuide;
};
