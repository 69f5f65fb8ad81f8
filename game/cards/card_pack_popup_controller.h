/*
 * Declares the album popup: the entry points of its life cycle, the handlers and flows behind
 * them, and the widgets bound by name. The few plain members at the end carry state from one
 * layout of the list to the next, or from a trade to the hiding of the popup.
 */
#pragma once

#include <memory>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/hud/widgets/red_point_controller.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

class CardSetPictures;
class SeasonCardPanelController;
struct ActivityIdParam;

// The card album: all sets, three to a row, below the panel of the running season.
class CardPackPopupController : public UIPopupBase {
public:
    static void createAndPopup();
    CardPackPopupController();

    void Open();
    void Close() override;
    void HideOver() override;

private:
    void showSets();
    void onActivityEnd(const ActivityIdParam& event);
    void showRow(SimpleLoopScrollItem& row);
    int panelRows() const;
    Flow<> welcome();
    Flow<> offerWildCard();
    void guideToTrade();
    void OnStore();
    void onTradeOver();

    Field<SimpleLoopScrollView> tableView{this, "tableView"};
    Field<RedPointController> chestRedDot{this, "chestRedDot"};
    Field<Object> book{this, "book"};
    Field<Object> cardSetBoostNode{this, "cardSetBoostNode"};
    Field<Text> cardSetExtraLabel{this, "cardSetExtraLabel"};
    Field<Object> cardForChestNode{this, "cardForChestNode"};
    Field<Object> albumNode{this, "albumNode"};
    Setting<Ref<Template>> rowView{this, "rowView"};
    Action onClickAlbum, onClickChest, onInfo, onStore;

    std::shared_ptr<CardSetPictures> pictures;
    // Empty while no season runs, in which case panelRows gives 0 and the sets start at the first
    // row.
    Ref<SeasonCardPanelController> seasonCardPanel;
    // The list's own top padding, saved in Open before the first layout.
    float paddingWithoutSeason = 0;
    // True after a finished trade or a first HideOver.
    bool ignoreShowCardGroup = false;
};
