#pragma once

#include "game/hud/widgets/red_point_controller.h"

struct ActivityIdParam;

// The way to the card album. While the player holds wild cards it shows those instead.
class CardEntryController : public Component {
public:
    void Show();  // once cards are unlocked
    void Hide() { object().setActive(false); }
    void Refresh();
    void OnClick();

    void started() override;

private:
    void onActivityEnd(const ActivityIdParam& event);
    void turnOver();
    void showEntrance();
    void showChestRedDot();

    Field<RedPointController> redPoint{this, "RedPoint"};
    Field<Image> buttonImage{this, "buttonImage"};
    Setting<Ref<Atlas>> topuiAtlas{this, "topuiAtlas"};
    Action tap{this, "OnClick", [this] { OnClick(); }};
    bool showWildCard = false;
};
