#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/motion/flow.h"
#include "engine/world/timer.h"
#include "game/core/lru_cache.h"
#include "game/core/singleton.h"
#include "game/data/records/player.h"

struct S2CSetAvatarName;

// Knows how a player looks: name, avatar, the frame that their island has earned, and their Facebook picture.
class AvatarAndNameHelper : public Singleton<AvatarAndNameHelper> {
public:
    AvatarAndNameHelper();

    Str GetSelfName() const;
    int32_t GetAvatarId() const;
    // Shows at once, and is sent until the server answers or a newer change takes its place.
    void SetSelfAvatarAndName(int32_t avatarId, const std::string& name);

    // None while the atlas of the avatars isn't loaded.
    Ref<Sprite> GetGameAvatarSprite(int32_t avatarId) const;  // the first avatar for an unknown id
    Ref<Sprite> getAvatarFrame(int32_t islandId) const;
    int32_t getIslandBadge(int32_t islandId) const;  // 0 to 3
    void setBadgeList(List<int32_t> badgeList) { _badgeList = std::move(badgeList); }

    // A Facebook picture comes at once from memory or from its file, else later and only while `owner` lives.
    // Without an id, or when no square picture arrives, nothing comes.
    static constexpr int FB_AVATAR_SIZE = 80;
    using OnSprite = std::function<void(const Ref<Sprite>&)>;
    void GetSelfFBAvatarSprite(const Owner& owner, OnSprite onComplete);
    void GetFBAvatarSprite(const Owner& owner, const KPlayer& player, OnSprite onComplete);
    void GetFBAvatarSprite(const Owner& owner, const std::string& fbId, OnSprite onComplete,
                           int size = FB_AVATAR_SIZE);

private:
    void ResponseSetAvatarAndName(const S2CSetAvatarName& response);
    Ref<Sprite> cachedPicture(const std::string& key);
    Ref<Sprite> AddToCache(const std::string& key, std::unique_ptr<Texture> texture);

    struct Picture {
        std::unique_ptr<Texture> texture;
        std::unique_ptr<Sprite> sprite;
    };
    Routine _setAvatarAndNameRequest;
    Timer _setAvatarAndNameTimer;    // until the next attempt
    std::vector<Picture> _pictures;  // for as long as the cache or a widget holds them
    LRUCache<std::string, Ref<Sprite>> _cache{25};
    List<int32_t> _badgeList;  // the islands with which the badges begin
};
