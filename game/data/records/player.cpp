/*
 * Lists the JSON keys of a player and builds one from a full profile by copying the fields that
 * both have.
 */
#include "game/data/records/player.h"

#include "game/data/records/profile.h"

void KPlayer::keys(Keys& key) {
    // JSON gets a missing fbId as an empty text, so reading turns an empty one back into missing.
    Str facebook = fbId.missing() ? Str("") : fbId;
    key("_id", _id)("fbId", facebook)("name", name)("avatarId", avatarId)("platform", platform);
    key("islandId", islandId)("stars", stars)("socialType", socialType);
    if (key.reading()) fbId = facebook.empty() ? Str() : facebook;
}

Shared<KPlayer> KPlayer::getPlayerFromProfile(const KProfile& profile) {
    auto player = std::make_shared<KPlayer>();
    player->_id = profile._id;
    player->fbId = profile.fbId;
    player->name = profile.name;
    player->avatarId = profile.avatarId;
    player->platform = profile.platform;
    player->islandId = profile.island ? profile.island->id : 0;
    player->stars = profile.stars;
    return player;
}
