#pragma once

#include <string>
#include <string_view>

#include "game/content/res_util.h"

// A family of bundles: where they lie and how their files are called.
struct BundleKind {
    std::string_view folder;
    std::string_view prefix, ending;  // around the name that callers know
    bool inCache;                     // downloaded, else brought along by the app

    std::string subPath(std::string_view name) const {
        return ResUtil::ContentPath(folder, std::string(prefix) + std::string(name) + std::string(ending));
    }
};

constexpr BundleKind screenBundle{"UI/", "", "", false};
constexpr BundleKind shareAnimBundle{"ShareAnimation/", "", "", false};
constexpr BundleKind audioBundle{"Audios/", "", "", false};
constexpr BundleKind configBundle{"Config/", "", "", false};
constexpr BundleKind atlasBundle{"", "", "", false};
constexpr BundleKind activityBundle{"Activity/", "", "", true};
constexpr BundleKind offerBundle{"SpecialOffer/", "", "", true};
constexpr BundleKind itemToActivityBundle{"Extra/", "", "_item", true};
constexpr BundleKind boxBundle{"Box/", "box_", "", true};
constexpr BundleKind cardBundle{"Card/", "card_pack_", "", true};
