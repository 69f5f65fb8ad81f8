#pragma once

#include "game/activities/treasure_hunt/treasure_holders.h"

class TreasureMainController;

// One jar of the treasure hunt: it drops in, takes a tap, and breaks.
class TreasureJarItem : public Component {
public:
    // A whole one shows with `appearAnim`.
    static TreasureJarItem& createJar(Template& prefab, Object& parent, int jarIndex, Ref<Sprite> look,
                                      bool isBroken, TreasureMainController& controller);
    void appearAnim();
    void disable() { view->jarButton->interactable = false; }
    void setJarItems(bool holdsItems);  // it breaks
    Object& button() const { return view->jarButton->object(); }

private:
    Ref<TreasureJarHelper> view;
    int _jarIndex = 0;
    bool broken = false;
};
