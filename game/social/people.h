#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class AvatarNameController;
class Text;
struct KPlayer;

// What the screens that list people have in common.

std::string shownName(const std::string& name);  // cut short, and with its colour tags as letters
void showPlayer(AvatarNameController& view, const std::shared_ptr<KPlayer>& player);
bool isSelf(const KPlayer& player);

std::vector<std::shared_ptr<KPlayer>> selfAndFriendsByStars();  // the most first

std::optional<std::int64_t> inviteRewardSpins();  // for each friend who joins
void showInviteReward(Text& label);               // "+25"; without a reward it keeps its text
