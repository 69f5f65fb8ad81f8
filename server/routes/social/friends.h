#pragma once

#include "server/realm.h"

// Whom a player knows, by id.
struct Friends {
    static constexpr auto name = "friends";
    static constexpr std::size_t most = 180;

    List<Str> native, facebook;
    List<Str> requests;  // who have asked, the oldest first

    List<Str> all() const;
    bool has(const Str& id) const;
    void keys(Keys& key) { key("native", native)("facebook", facebook)("requests", requests); }
};

// To look at, without their being stored again; none when their account is gone.
const Player* lookUp(const Realm& realm, std::string_view id);

Shared<KPlayer> asKnown(const Player& player, SocialType kind = SocialType::NativeFriend);
