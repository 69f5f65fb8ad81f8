/*
 * Shows a player's picture, shortened name and frame. Init puts up the game's own avatar first and
 * replaces it when the requested picture arrives. For a computer player, the picture's id is first
 * worked out from the player's id.
 */
#include "game/hud/widgets/avatar_name_controller.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/data/table_manager.h"
#include "game/hud/widgets/atlas_sprite.h"

REGISTER_COMPONENT(AvatarNameController);

namespace {

constexpr int longestName = 12;  // in characters

std::string shortName(const std::string& name) {
    std::string_view rest = name;
    for (int taken = 0; taken < longestName && !rest.empty(); ++taken) takeCharacter(rest);
    // Keeps what was taken, so no character is cut in half: of 14 characters with two bytes each,
    // 4 bytes are left over and 24 stay.
    return name.substr(0, name.size() - rest.size());
}

// A computer player, "robot_3_10", borrows a picture: seven groups have fifty each. None for other players.
std::optional<std::string> robotFbId(std::string_view id) {
    const std::size_t first = id.find('_'), second = id.rfind('_');
    // Equal positions mean a single underscore, or none at all.
    if (id.find("robot") == id.npos || first == second) return {};
    const auto read = [](std::string_view text, int& number) {
        const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
        // The number must fill the whole part: "3x" is refused.
        return error == std::errc() && end == text.end();
    };
    int group = 0, member = 0;
    if (!read(id.substr(first + 1, second - first - 1), group) || !read(id.substr(second + 1), member))
        return {};

    const auto table = TableManager::getFBIDCfg();
    // Empty but present: still a computer player, whose fbId gets overwritten.
    if (!table || table->fbIds.empty()) return "";
    // "robot_3_10" gives 10 + 2 * 50 = 110, and group 8 shares the pictures of group 1. Group 0
    // gives a negative offset, so member 10 lands at -40 and is clamped to 0.
    const std::int64_t index = member + (group - std::int64_t{1}) % 7 * 50;
    return table->fbIds[std::clamp<std::int64_t>(index, 0, std::ssize(table->fbIds) - 1)];
}

}  // namespace

void AvatarNameController::Init(const std::string& fbId, int avatarId, const std::string& name) {
    AvatarAndNameHelper& looks = AvatarAndNameHelper::Instance();
    RefreshAvatar(looks.GetGameAvatarSprite(avatarId));
    // Set before the request, as the callback compares against it: a picture arriving late for an
    // earlier player is dropped.
    fbId_ = fbId;
    looks.GetFBAvatarSprite(*this, fbId, [this, fbId](const Ref<Sprite>& picture) {
        if (fbId == fbId_) RefreshAvatar(picture);
    });
    SetName(shortName(name));
}

void AvatarNameController::Init(const std::shared_ptr<KPlayer>& player) {
    if (!player) return;
    if (const auto borrowed = robotFbId(player->_id)) {
        // Written into the shared player, so its other holders see the borrowed id too.
        player->fbId = *borrowed;
        logInfo("robot fbId : {}", *borrowed);
    }
    Init(player->fbId, player->avatarId, player->name);
    setAvatarFrame(player->islandId);
}

void AvatarNameController::IniWithoutTrunc(const std::string& name, const std::shared_ptr<KPlayer>& player) {
    // Init sets the shortened name, so the full one has to come after it.
    Init(player);
    SetName(name);
}

void AvatarNameController::setAvatarFrame(int islandId) {
    setNativeSprite(*avatarFront, AvatarAndNameHelper::Instance().getAvatarFrame(islandId));
}

void AvatarNameController::SetName(const std::string& name) { nameText->setText(name); }

void AvatarNameController::RefreshAvatar(const Ref<Sprite>& sprite) {
    if (sprite) avatarImage->setSprite(sprite);
}
