#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/motion/flow.h"
#include "game/data/tables/island_tables.h"
#include "game/island/map/map_scroll_view.h"
#include "game/ui/hold.h"
#include "game/ui/ui_popup_base.h"

// The sea chart of all islands. From the menu the player drags it; after a finished island it shows the ship
// sailing on, and closes by itself.
class MapController : public UIPopupBase {
public:
    static constexpr int ShowingItemNum = 7;

    // In the background, so that the map has them when it opens.
    static void DownloadIslandMapIconsNearBy();

    void Open(bool isFromMenu, std::function<void()> onShowOver = {});
    bool IsFromMenu() const { return _isFromMenu; }

    // Its entries: the islands, and last the one that is coming soon
    int GetCurrIslandIdx() const;
    Shared<TableIslandExtra> GetData(int idx) const;
    bool IsLast(int idx) const { return idx + 1 == std::ssize(_islandExtras); }

    // Decoded once for each opening. None for an icon that neither the cache nor the server has.
    Flow<Ref<Sprite>> GetIcon(std::string islandName);

    void ShowOver() override;
    void lateUpdate(float seconds) override;

private:
    Flow<> AnimateGoToNextIsland();
    void setMapItemTexture(const std::string& path, std::unique_ptr<Texture> texture);

    struct Icon {
        std::unique_ptr<Texture> texture;
        std::unique_ptr<Sprite> sprite;
    };

    Field<MapScrollView> scrollView{this, "scrollView"};
    Field<Object> cellTemplate{this, "cellTemplate"};
    Field<Object> bg{this, "bg"};  // as high as the sea's picture, of which it holds copies
    Field<Object> btnClose{this, "btnClose"};

    bool _isFromMenu = true;
    std::function<void()> _onShowOver;
    Hold sailing;
    std::vector<Shared<TableIslandExtra>> _islandExtras;
    std::map<std::string, Icon> mapTextureDic;
    float _prevScrollContentPosY = 0;
};
