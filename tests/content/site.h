#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/files.h"
#include "engine/base/settings.h"
#include "game/data/profile_manager.h"
#include "server/link/content_server.h"

// Content made up by a test, in the folder of a content server.
struct Site {
    static constexpr std::string_view below = "/mor_wick_res/android/v77/";

    Files::Path folder;
    nlohmann::json groups = nlohmann::json::object(), islands = nlohmann::json::object();

    // Listed in the group of its folder, or by its island. The note follows the MD5: "_3" for a set of cards.
    void put(const std::string& path, std::string_view bytes, const std::string& note = "") {
        Files::write(folder / path, bytes);
        auto part = Files::Path(path);
        const std::string group = *part.begin();
        auto& list = group == "Island" ? islands[std::next(part.begin())->string()] : groups[group];
        list[path] = Files::md5(bytes) + note;
    }

    // Writes the version files; gives the MD5 that a login would name.
    std::string publish() {
        for (const auto& [name, files] : islands.items()) {
            const std::string path = "Island/" + name + "/" + name + ".version";
            Files::write(folder / path, files.dump());
            groups["Island"][path] = Files::md5(files.dump());
        }
        const std::string md5 = Files::md5(groups.dump());
        Files::write(folder / "Version/project.version",
                     nlohmann::json{{"md5", md5}, {"fileList", groups}}.dump());
        return md5;
    }

    // From now on the game takes its content from there.
    static std::unique_ptr<ContentServer> serve(const Files::Path& folder) {
        auto server = std::make_unique<ContentServer>(folder, 0, std::string(below));
        Options::set("content.url", server->url() + "/");
        return server;
    }
};

// A player who is through the tutorial, unless they have made few spins.
inline void login(int islandId, std::string_view islandName, int spinCount = 999) {
    const Json island{{"id", islandId}, {"name", islandName}};
    const Json profile{{"_id", "abc"}, {"spinCount", spinCount}, {"island", island}};
    KProfileManager::Instance().SetProfile(KProfile::Parse(profile));
}
