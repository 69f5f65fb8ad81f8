#pragma once

#include <functional>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/world/component.h"
#include "engine/world/timer.h"
#include "game/data/records/item.h"

class CardItemGain;

// The cards and equipment of an open chest, which fly one by one into a grid below this object, where the cards
// turn to their faces.
class FlyingCards : public Component {
public:
    struct Grid {
        int columns = 1;
        Vec2 cellSize{150, 190};
        float cardScale = 0.32f;
        float top = 0;  // the y of the first row, unless the template's holds

        static Grid ofCards(int count);
        static Grid ofEquipment(int count);
    };

    // Ends a moment after the last has landed. `showLeft` hears how many are still in the chest.
    Flow<> deal(Items items, Grid grid, Vec3 chestWorldPos, std::function<void(int)> showLeft);
    void tap();  // two in quick succession send all that still wait

private:
    struct FlyInfo {
        Ref<Object> view;
        Ref<CardItemGain> card;  // none for equipment
        Vec2 to{0};
        float scale = 1;
        Timer waiting;
    };

    void fit(const Grid& grid, int count);
    FlyInfo createView(const Shared<Item>& item, float cardScale);
    void flySingleCard(int index);
    void quickFlyCards();

    std::vector<FlyInfo> flyInfoList;
    std::function<void(int)> showLeft;
    Later<bool> lastLanded;
    Timer doubleTap;  // runs while a second tap would be one
};
