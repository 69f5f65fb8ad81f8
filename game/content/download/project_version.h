#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/entity.h"
#include "game/content/download/version_record.h"

// The content server's catalogue: every content file with its MD5. The cache keeps the last one, so that it
// is fetched only when the login names another state of the content.
class ProjectVersion {
public:
    // Answers with the newest catalogue, perhaps at once, or with none and a text for the player.
    using Answer = std::function<void(std::shared_ptr<const ProjectVersion>, const std::string& error)>;
    static void init(const Owner& owner, Answer answer);
    static std::shared_ptr<const ProjectVersion> readFromLocal();  // none when it is not the newest

    const std::string& md5() const { return md5_; }  // of the catalogue as a whole
    const VersionRecord& getFileList() const { return fileList_; }
    bool isNewestProjectVersion() const;

private:
    static std::shared_ptr<const ProjectVersion> parse(
        std::string_view json);  // none when it is no catalogue

    std::string md5_;
    VersionRecord fileList_;
};
