#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/data/records/item_type.h"
#include "game/ui/ui_popup_base.h"

class StoreEquipChestCellController;
class StoreShelves;
struct ItemChangeEventParam;

// The screen of the store: all its sections in one list, below the player's coins, spins and gems.
class StoreController : public UIPopupBase {
public:
    enum class OpenType { Top = 1, CardChests, EquipChests, Pets, Gems };  // what it is scrolled to

    // Opens when the island's lists are there. When they are refused, only the close callback runs.
    static void createAndPopup(OpenType openType = OpenType::Top, std::function<void()> openCallback = {},
                               std::function<void()> closeCallback = {}, std::string guideStep = "");
    void Open(OpenType openType, std::string guideStep);
    void Close() override;
    void DestroySelf() override;

private:
    void adaptUI();
    void refreshUI();
    Object* createProductView(std::string_view section, ItemType itemType);
    Object* createCardChestView(bool adView);
    Object* createEquipChestView();
    Object* CreatePetFoodExpView();
    void showCounters(bool counting);
    void OnItemChanged(const ItemChangeEventParam&) { showCounters(true); }
    void checkGuide(const std::string& guideStep);

    Field<Text> coinLabel{this, "coinLabel"};
    Field<Text> energyLabel{this, "energyLabel"};
    Field<Text> gemLabel{this, "gemLabel"};
    Field<Object> tableView{this, "tableView"};

    bool hasCoupon = false;  // whose bonus the shelves show
    Ref<StoreShelves> shelves;
    Ref<Object> cardChestTitle, equipChestTitle, petTitle, gemTitle;
    std::vector<Ref<StoreEquipChestCellController>> storeEquipChestCellList;
};
