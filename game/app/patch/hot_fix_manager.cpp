#include "game/app/patch/hot_fix_manager.h"

#include "engine/base/log.h"
#include "game/content/download/download_helper.h"
#include "game/content/res_util.h"
#include "game/content/screen_calls.h"
#include "game/core/release_order.h"
#include "game/net/http_constants.h"
#include "game/net/net_manager.h"

namespace {

const ReleasedAtRestart hotFixAtRestart{ReleaseStep::HotFix, HotFixManager::Release};

std::string_view claimedMd5(std::string_view script) {
    const auto end = script.find('\n');
    return script.starts_with("--") && end != script.npos ? script.substr(2, end - 2) : "";
}

// The first line alone proves nothing: what follows it is what runs.
bool isScriptOf(std::string_view script, std::string_view md5) {
    return claimedMd5(script) == md5 && Files::md5(script.substr(script.find('\n') + 1)) == md5;
}

}  // namespace

void HotFixManager::startHotFix(std::function<void()> callback) {
    _download.stop();
    const std::string md5 = NetManager::Instance().scriptMd5;
    if (md5.empty()) return callback();

    logInfo("[HotFixManager] hotFix start");
    const Files::Path file = ResUtil::CacheFile(luaSubPath);
    const std::string cached = Files::exists(file) ? Files::read(file).value_or("") : "";
    if (!cached.empty()) logInfo("[HotFixManager] local md5 = {}", claimedMd5(cached));
    if (isScriptOf(cached, md5)) {
        callback();
        hotFixInject(cached);
    } else {
        _download = run(*this, downloadLuaScript(md5, std::move(callback)));
    }
}

Flow<> HotFixManager::downloadLuaScript(std::string md5, std::function<void()> callback) {
    struct Fetched {
        DownloadResult result;
        std::string script, error;
    } fetched;
    while (true) {
        Later<Fetched> answer;
        DownloadHelper::DownloadBuffer(
            *this, HttpConstants::ResServerUrlBase() + std::string(luaSubPath),
            [answer](DownloadResult result, const std::string& bytes, const std::string& error) {
                answer.set({result, bytes, error});
            });
        fetched = co_await answer;
        if (fetched.result == DownloadResult::Succeed) break;
        co_await askRetry(fetched.error);
    }

    callback();
    if (!isScriptOf(fetched.script, md5))
        co_return logError("[HotFixManager] the script is not the expected one");
    Files::write(ResUtil::CacheFile(luaSubPath), fetched.script);
    hotFixInject(fetched.script);
}

void HotFixManager::hotFixInject(std::string_view script) {
    if (!luaEnv) luaEnv.emplace();
    if (luaEnv->run(script)) logInfo("[HotFixManager] hotFixInject success !");
}

void HotFixManager::Release() {
    if (InstanceExists()) Instance().luaEnv.reset();
    Singleton::Release();
}
