/*
 * Helpers shared by the screens that list people: names made fit to display, the player ranked
 * among friends, and the reward for an invitation.
 */
#include "game/social/people.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/facebook_manager.h"

std::string shownName(const std::string& name) {
    constexpr int longestName = 16;  // in characters
    std::string_view rest = name;
    // Whole characters are taken off the front, so the cut can't split a multi-byte one. Of 20
    // plain letters, 4 stay in rest and the first 16 are shown.
    for (int taken = 0; taken < longestName && !rest.empty(); ++taken) takeCharacter(rest);

    std::string shown;
    for (const char c : std::string_view(name).substr(0, name.size() - rest.size())) {
        shown += c;
        if (c == '<') shown += "<color=#000000></color>";  // shows nothing, and parts it from what follows
    }
    return shown;
}

void showPlayer(AvatarNameController& view, const Shared<KPlayer>& player) {
    if (player) view.IniWithoutTrunc(shownName(player->name), player);
}

bool isSelf(const KPlayer& player) { return player._id == KProfileManager::Instance().UserId(); }

std::vector<Shared<KPlayer>> selfAndFriendsByStars() {
    std::vector<Shared<KPlayer>> players = FacebookManager::Instance().getFriends();
    players.push_back(KProfileManager::Instance().getSelfInfo());
    // The sort is stable and the player is appended last, so a friend with equal stars stands
    // before the player: friends with 30 and 50 and a player with 50 give friend 50, player 50,
    // friend 30.
    std::ranges::stable_sort(players, std::greater(), &KPlayer::stars);
    return players;
}

std::optional<std::int64_t> inviteRewardSpins() {
    const auto items =
        as<Items>(member(ConfigManager::Instance().getConfigByName("fbInviteFriendReward"), "items"));
    // Only the first item of the config counts; an empty list or a null first item means no
    // reward.
    if (items.empty() || !items[0]) return {};
    return items[0]->itemCount;
}

void showInviteReward(Text& label) {
    if (const auto spins = inviteRewardSpins()) label.setText("+" + std::to_string(*spins));
}
