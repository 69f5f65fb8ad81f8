#pragma once

#include "game/cards/season/season_holders.h"

// The running season's banner above the sets of the normal album.
class SeasonCardPanelController : public Component {
public:
    // Hidden until it gets its place; none without its template.
    static Ref<SeasonCardPanelController> createPanel(Object& parent, Shared<SeasonCardActivity> season);

    int cellCount() const { return view().cellCount; }
    int paddingTop() const { return view().paddingTop; }
    void resetParent(Object& parent, bool top);
    void hide() { object().setActive(false); }

private:
    SeasonCardPanelHelper& view() const { return object().getOrAdd<SeasonCardPanelHelper>(); }
    void init(Shared<SeasonCardActivity> season);
    void refresh();

    Shared<SeasonCardActivity> seasonCardActivity;
};

// The sets of a season, running or past, with its grand prize.
class SeasonCardPackPopController : public UIPopupBase {
public:
    static void createAndPopup(Shared<SeasonCardActivity> season, bool expired);
    void Open(Shared<SeasonCardActivity> season, bool expired);
};

// One of those sets.
class SeasonCardPackItemController : public CardPackItem {
public:
    void setSeason(Shared<SeasonCardActivity> season, bool expired);

private:
    bool hasCard(int cardId) const override;
    void openSet() const override;

    Shared<SeasonCardActivity> season_;
    bool expired_ = false;
};

// The cards of one of them.
class SeasonCardPopController : public CardPopupController {
public:
    static void createAndPopup(Shared<SeasonCardActivity> season, Shared<TableCardPack> set, bool expired);
    void Open(Shared<SeasonCardActivity> season, Shared<TableCardPack> set, bool expired);
};
