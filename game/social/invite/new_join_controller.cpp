/*
 * Fills the greeting for a joined friend from the reward: the name and picture come from its data,
 * the spins from its first item.
 */
#include "game/social/invite/new_join_controller.h"

#include "game/analytics/log_manager.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/social/people.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(NewJoinController);

bool NewJoinController::shows(const Reward& reward) {
    using enum Reward::RewardReason;
    // The first item must exist and not be null, because refreshUI() reads the spins from it.
    return (reward.reason == FriendJoined || reward.reason == NativeFriendJoined) && !reward.items.empty() &&
           reward.items[0];
}

void NewJoinController::refreshUI() {
    constexpr int pictureSize = 200;
    // A reward that shows() refuses counts as 0 spins, so no absent item is read.
    const std::int64_t spins = shows(*reward) ? reward->items[0]->itemCount : 0;
    const Str name = as<Str>(member(reward->data, "name")), fbId = as<Str>(member(reward->data, "fbId"));
    contentLabel->setText(LocaleManager::LFormat(EnumTextKey::join_popup_desc1, shownName(name), spins));
    spinLabel->setText("+" + std::to_string(spins));
    // One of the two heads is active at a time, depending on whether the data holds an fbId.
    fbHead->setActive(!fbId.empty());
    defaultHead->setActive(fbId.empty());
    AvatarAndNameHelper::Instance().GetFBAvatarSprite(
        *this, fbId, [this](const Ref<Sprite>& picture) { avatarImage->setSprite(picture); }, pictureSize);
    LogManager::Instance().logInviteReward(name, static_cast<int>(spins), static_cast<int>(reward->reason));
}
