/*
 * Changes of the player's look and finds the pictures that show it. A change goes into the profile
 * first and then to the server, and a request without a reply sets a timer that starts the same
 * change again. Answers and pushes of the server end in the same method, which writes the server's
 * values over the local ones. Avatars and frames come from the avatar atlas, the frame by a badge
 * list that arrives with the login. A Facebook picture is looked for in memory, then in its file,
 * then downloaded, and what is found later is put into memory for the next one who asks.
 */
#include "game/data/avatar_and_name_helper.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app.h"
#include "engine/base/log.h"
#include "game/content/atlas_loader.h"
#include "game/content/download/download_helper.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/account.h"
#include "game/net/messages/login.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"

static const AtLogin badgesAtLogin{LoginStep::Badges, [](const S2CLogin& reply) {
                                       AvatarAndNameHelper::Instance().setBadgeList(reply.badgeList);
                                   }};
static const ReleasedAtRestart avatarsAtRestart{ReleaseStep::Avatars, AvatarAndNameHelper::Release};

namespace {

constexpr double secondsUntilRetry = 10;  // of a change that couldn't go out

void setLook(int32_t avatarId, const Str& name) {
    const auto& profile = KProfileManager::Instance().Profile();
    if (!profile) return;
    profile->avatarId = avatarId;
    profile->name = name;
}

Ref<Sprite> avatarSprite(std::string_view name) {
    const auto atlas = AtlasLoader::Instance().GetAtlas(AtlasLoader::AtlasName::Avatar);
    return atlas ? atlas->sprite(name) : nullptr;
}

// The key holds an id of another player: one that could lead anywhere else gets no file.
Files::Path pictureFile(const std::string& key) {
    // The cast to unsigned char matters: std::isalnum is undefined for negative values. The test
    // for c < 128 keeps out letters that a locale might add. Slashes and dots fail, so a key can't
    // leave the folder.
    const auto isPlain = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '_' || c == '-'); };
    if (key.size() > 128 || !std::ranges::all_of(key, isPlain)) return {};
    return Files::Path(App::options().data) / "cache" / "FB" / (key + ".png");
}

}  // namespace

AvatarAndNameHelper::AvatarAndNameHelper() {
    onPush<S2CSetAvatarName>(*this, [this](const S2CSetAvatarName& push) { ResponseSetAvatarAndName(push); });
}

Str AvatarAndNameHelper::GetSelfName() const {
    const auto& profile = KProfileManager::Instance().Profile();
    return profile ? profile->name : nullptr;
}

int32_t AvatarAndNameHelper::GetAvatarId() const {
    const auto& profile = KProfileManager::Instance().Profile();
    return profile ? profile->avatarId : 0;
}

void AvatarAndNameHelper::SetSelfAvatarAndName(int32_t avatarId, const std::string& name) {
    // An older change must end here: its late answer would overwrite the newer look, and its timer
    // would send the old one again.
    _setAvatarAndNameRequest.stop();
    _setAvatarAndNameTimer.cancel();
    setLook(avatarId, name);

    C2SSetAvatarName change;
    change.name = name;
    change.avatarId = avatarId;
    const auto onAnswer = [this, avatarId, name](const Answer<S2CSetAvatarName>& answer) {
        if (answer) return ResponseSetAvatarAndName(*answer.reply);
        // A timeout has already taken its time, so the change goes out again without a pause.
        // Other failures wait ten seconds, which keeps them from repeating in a tight loop.
        const double pause = answer.reason == NetManager::TimeoutReason::Timeout ? 0 : secondsUntilRetry;
        _setAvatarAndNameTimer = after(*this, pause, [=, this] { SetSelfAvatarAndName(avatarId, name); });
    };
    _setAvatarAndNameRequest = request<S2CSetAvatarName>(*this, change, onAnswer);
}

void AvatarAndNameHelper::ResponseSetAvatarAndName(const S2CSetAvatarName& response) {
    if (!response.Succeed())
        return logError("[AvatarAndNameHelper] ResponseSetAvatarAndName(): error code={}",
                        response.errorCode);
    setLook(response.avatarId, response.name);
    // A push can arrive while a retry is still waiting. Without this the retry would send the
    // older look over the one just received. After an error code the timer is left as it is.
    _setAvatarAndNameTimer.cancel();
}

Ref<Sprite> AvatarAndNameHelper::GetGameAvatarSprite(int32_t avatarId) const {
    const auto sprite = avatarSprite(fmt::format("avatar_{}", avatarId));
    return sprite ? sprite : avatarSprite("avatar_0");
}

Ref<Sprite> AvatarAndNameHelper::getAvatarFrame(int32_t islandId) const {
    const int32_t badge = getIslandBadge(islandId);
    // Badge 0 uses the frame without a number; badge 2 gives "avatar_frame_2".
    return avatarSprite(badge == 0 ? "avatar_frame" : fmt::format("avatar_frame_{}", badge));
}

int32_t AvatarAndNameHelper::getIslandBadge(int32_t islandId) const {
    // The list must ascend. With {1, 5, 10, 20}, island 7 stops at 10, which has index 2, so the
    // badge is 1. An island before the first entry, or an empty list, gives -1, which the clamp
    // raises to 0.
    const auto next = std::ranges::find_if(_badgeList, [&](int32_t first) { return first > islandId; });
    return std::clamp(static_cast<int32_t>(next - _badgeList.begin()) - 1, 0, 3);
}

void AvatarAndNameHelper::GetSelfFBAvatarSprite(const Owner& owner, OnSprite onComplete) {
    if (const auto& profile = KProfileManager::Instance().Profile())
        GetFBAvatarSprite(owner, profile->fbId, std::move(onComplete));
}

void AvatarAndNameHelper::GetFBAvatarSprite(const Owner& owner, const KPlayer& player, OnSprite onComplete) {
    GetFBAvatarSprite(owner, player.fbId, std::move(onComplete));
}

void AvatarAndNameHelper::GetFBAvatarSprite(const Owner& owner, const std::string& fbId, OnSprite onComplete,
                                            int size) {
    if (fbId.empty()) return;
    const auto hand = [asker = Lifeline(owner),
                       onComplete = std::move(onComplete)](const Ref<Sprite>& sprite) {
        if (onComplete && asker.holds()) onComplete(sprite);
    };
    // The size is part of the key, so one player's picture in two sizes makes two entries and two
    // files: "fb_123_80" and "fb_123_200".
    const std::string key = fmt::format("fb_{}_{}", fbId, size);
    if (const auto sprite = cachedPicture(key)) return hand(sprite);

    // The download is the helper's: the next one who asks has it, even when this one is gone by then.
    const auto onDownloaded = [this, key, hand](DownloadResult, std::unique_ptr<Texture> texture) {
        if (texture && texture->width() == texture->height()) hand(AddToCache(key, std::move(texture)));
    };
    if (const std::string url = FacebookManager::getFacebookAvatarUrl(fbId, size, size); !url.empty())
        DownloadHelper::DownloadImage(*this, url, pictureFile(key), onDownloaded, false);
}

Ref<Sprite> AvatarAndNameHelper::cachedPicture(const std::string& key) {
    if (Ref<Sprite> sprite; _cache.TryGet(key, sprite)) return sprite;

    const Files::Path file = pictureFile(key);
    if (file.empty() || !Files::exists(file)) return nullptr;
    if (auto texture = Texture::decode(Files::read(file).value_or("")))
        return AddToCache(key, std::move(texture));
    Files::remove(file);  // no picture: it is fetched again
    return nullptr;
}

Ref<Sprite> AvatarAndNameHelper::AddToCache(const std::string& key, std::unique_ptr<Texture> texture) {
    auto owned = Sprite::of(*texture);
    const Ref<Sprite> sprite = *owned;
    // The vector owns texture and sprite, while the cache and the callers only hold references.
    // Moving the pointers leaves both objects where they are, so the sprite's link to its texture
    // stays good.
    _pictures.push_back({std::move(texture), std::move(owned)});
    _cache.Set(key, sprite);
    // This comes after Set(), which may push the oldest entry out of the cache: a picture that
    // nobody else holds is then freed at once. The new one survives because `sprite` and the cache
    // hold it.
    std::erase_if(_pictures, [](const Picture& picture) { return !picture.sprite->isHeld(); });
    return sprite;
}
