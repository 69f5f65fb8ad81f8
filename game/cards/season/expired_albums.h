#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/data/records/card_data.h"
#include "game/ui/ui_popup_base.h"

class SeasonCardActivity;

// A past season in the list: it fetches what it lacks, then shows its banner, which opens its album.
class SeasonCardAlbumItem : public Component {
public:
    void init(const Json& seasonalConfig, const Map<std::string, Shared<SeasonCardData>>& collections);

private:
    void startLoading() { run(*this, load()); }
    Flow<> load();
    void showAlbum();

    Field<Object> loadingNode{this, "loadingNode"};
    Field<Object> failedNode{this, "failedNode"};
    Field<Object> bannerNode{this, "bannerNode"};
    Action retry{this, "onRetry", [this] { startLoading(); }};

    Shared<SeasonCardActivity> seasonCardActivity;
};

// The list of past seasons.
class SeasonCardAlbumController : public UIPopupBase {
public:
    static void createAndPopup();
    void Open();

private:
    Flow<> requestExpriredSeason();

    Field<ScrollView> scrollView{this, "scrollView"};
    Field<Object> emptyNode{this, "emptyNode"};
    Setting<Ref<Template>> seasonAlbumItemPrefab{this, "seasonAlbumItemPrefab"};
};
