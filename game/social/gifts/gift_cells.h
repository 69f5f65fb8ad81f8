#pragma once

#include "engine/widgets/widgets.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/gifts_manager.h"
#include "game/ui/locale/text_key.h"

// In what the tabs of spins and coins differ.
struct DailyGift {
    EnumTextKey collected, received, toGive;
    Color color;
    const char* icon;

    static const DailyGift& of(ItemType type);
};

// True, with a tip, for spins while the player has no room for them.
bool refusesWhenFull(ItemType type);

// A row of the spins or coins tab: a friend, the invitation at the end, or the coupon in front.
class GiftsCellController : public Component {
public:
    static constexpr Vec2 friendSize{494, 94}, couponSize{503, 138};

    void show(ItemType type, const GiftsManager::giftItem& row);
    void showCoupon();

private:
    Flow<> send();
    Flow<> collect();
    Flow<> waitFor(Later<bool> answer);
    static void invite();

    Field<AvatarNameController> player{this, "player"};
    Field<Text> contentLabel{this, "contentLabel"};
    Field<Image> giftIcon{this, "giftIcon"};
    Field<Object> collectButton{this, "collectButton"};
    Field<Button> sendButton{this, "sendButton"};
    Field<Text> spinLabel{this, "spinLabel"};
    Field<Object> normalNode{this, "normalNode"}, inviteNode{this, "inviteNode"},
        couponNode{this, "couponNode"};
    Action onSendGift{this, "onSendGift", [this] { run(*this, send()); }};
    Action onCollectGift{this, "onCollectGift", [this] { run(*this, collect()); }};
    Action onInvite{this, "onInvite", invite};

    GiftsManager::giftItem _giftItem;
    ItemType _tabType{};
    bool netFlag = false;
};

// A row of the cards tab: a card that waits, or the offer to send some.
class GiftsCardCellController : public Component {
public:
    void show(const GiftsManager::giftItem& row);

private:
    static void send();
    void collect();
    int lockedUntilIsland() const;  // 0 for a card that the player can take

    Field<AvatarNameController> player{this, "player"};
    Field<Object> sendNode{this, "sendNode"}, collectNode{this, "collectNode"}, lockImage{this, "lockImage"};
    Action onSend{this, "onSend", send};
    Action onCollect{this, "onCollect", [this] { collect(); }};

    GiftsManager::giftItem _giftItem;
};
