/*
 * Supplies the catalogue from the cache when its MD5 is the one the login named, and otherwise
 * from the server. A fetched text is parsed first and stored only if it is a catalogue, so that
 * the next readFromLocal can find it. Failures reach the caller as a null catalogue with a text.
 */
#include "game/content/download/project_version.h"

#include "game/content/download/download_helper.h"
#include "game/content/res_util.h"
#include "game/login/login_manager.h"
#include "game/net/http_constants.h"

namespace {
constexpr std::string_view versionPath = "Version/project.version";
}  // namespace

std::shared_ptr<const ProjectVersion> ProjectVersion::readFromLocal() {
    const Files::Path stored = ResUtil::CacheFile(versionPath);
    const auto known = Files::exists(stored) ? parse(Files::read(stored).value_or("")) : nullptr;
    return known && known->isNewestProjectVersion() ? known : nullptr;
}

void ProjectVersion::init(const Owner& owner, Answer answer) {
    // Here the answer comes before init returns, so callers must be ready for it by then.
    if (const auto known = readFromLocal()) return answer(known, "");
    const Files::Path stored = ResUtil::CacheFile(versionPath);
    Files::remove(stored);
    // Copies of the path and the answer are captured, since the reply can come after init has
    // returned.
    auto onFetched = [stored, answer](DownloadResult result, const std::string& json,
                                      const std::string& error) {
        if (result != DownloadResult::Succeed) return answer(nullptr, error);
        const auto fetched = parse(json);
        if (!fetched) return answer(nullptr, DownloadHelper::failedText());
        Files::write(stored, json);
        answer(fetched, "");
    };
    DownloadHelper::DownloadBuffer(owner, HttpConstants::ResServerUrlBase() + std::string(versionPath),
                                   onFetched);
}

std::shared_ptr<const ProjectVersion> ProjectVersion::parse(std::string_view json) {
    auto fileList = VersionRecord::parse(json);
    // Valid JSON is not enough: an object without a fileList member is refused, while an empty
    // fileList passes.
    if (!fileList || !fileList->hasGroup("fileList")) return nullptr;
    auto version = std::make_shared<ProjectVersion>();
    version->md5_ = fileList->md5(VersionRecord::noGroup, "md5");
    version->fileList_ = std::move(*fileList);
    return version;
}

bool ProjectVersion::isNewestProjectVersion() const {
    // Without the first test an empty MD5 on both sides would count as a match.
    return !md5_.empty() && md5_ == LoginManager::Instance().projectVersionMd5;
}
