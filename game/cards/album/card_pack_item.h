#pragma once

#include <map>
#include <memory>

#include "game/cards/views/card_item.h"
#include "game/hud/widgets/red_point_controller.h"
#include "game/ui/view_holder.h"

struct TableCardPack;

// The covers of the sets, each read once. They go with the last screen or cell that holds this.
class CardSetPictures {
public:
    Ref<Sprite> of(int setId);  // none while it isn't downloaded

private:
    struct Picture {
        std::unique_ptr<Texture> texture;
        std::unique_ptr<Sprite> sprite;
    };
    std::map<int, Picture> pictures_;
};

// The widgets of a set's cell, normal or of a season: common/CardSetCell.
struct CardSetCellHelper : ViewHolder {
    Field<Image> iconImage{this, "cover"};
    Field<Text> nameText{this, "setName"};
    Field<Object> lockObj{this, "setLock"};
    Field<Text> lockText{this, "setLockText"};
    Field<Object> progressObj{this, "progressObj"};
    Field<Image> progressFg{this, "fill"};
    Field<Text> progressText{this, "progress"};
    Field<Object> completeObj{this, "completeObj"};
    Field<GoldenTradeMark> tradeMark{this, "goldenTradeBack"};
    Field<RedPointController> redPoint{this, "redPoint"};
    Event<> clickEvent{this, "onClick"};
};

// A set in an album: its cover and name, and its progress, its padlock or its seal. A tap opens it.
class CardPackItem : public Component {
public:
    void setDataSource(std::shared_ptr<CardSetPictures> pictures, Shared<TableCardPack> set);
    void Init(Shared<TableCardPack> set);  // outside an album; none leaves it blank

    void SetCanClick(bool value) { canClick = value; }
    void HideProgress();

    void created() override;

protected:
    virtual bool hasCard(int cardId) const;
    virtual void openSet() const;

    Shared<TableCardPack> data;

private:
    CardSetCellHelper& view() const { return object().getOrAdd<CardSetCellHelper>(); }
    bool unlocked() const;
    void RefreshIcon();
    void RefreshProgress();
    void refreshNewCount();
    void OnClick();

    std::shared_ptr<CardSetPictures> pictures_;
    bool canClick = true;
    bool showsProgress = true;
};
