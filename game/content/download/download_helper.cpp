/*
 * Turns download calls into requests of the web layer, and its replies into a result and a text
 * for the player. Downloads to a file share the list call, a single file being a list of one,
 * while buffers and pictures arrive in memory by webGet. A failed reply is logged first and then
 * handed to the callback. Pictures take one more step, since they must be decoded before the
 * result is known.
 */
#include "game/content/download/download_helper.h"

#include <fmt/format.h>

#include "engine/assets/texture.h"
#include "engine/base/log.h"
#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/net/http_constants.h"
#include "game/net/net_error_code.h"
#include "game/ui/locale/locale_manager.h"

namespace {

void reportFailure(const std::string& url, const WebReply& reply, bool toMakers = true) {
    const std::string message = fmt::format("Download file {} with error: {}", url, reply.errorText);
    logError("{}", message);
    if (toMakers) LogManager::Instance().logDownloadError(message, url);
}

// What the player reads.
std::string errorText(const std::string& url, const WebReply& reply) {
    if (reply.ok()) return "";
    if (reply.error == WebError::Disk) return DownloadHelper::failedText();
    if (reply.error == WebError::Network) return LocaleManager::L(EnumTextKey::error_timeout);
    return fmt::format("Download {} with error : {}", HttpConstants::PathOf(url), reply.errorText);
}

}  // namespace

std::string DownloadHelper::failedText() {
    return NetErrorCode::getDescription(NetErrorCode::ClientErrorCode::DOWNLOAD_ERROR);
}

WebTask DownloadHelper::DownloadFiles(const Owner& owner, const std::vector<File>& files, OnEach onEach) {
    std::vector<WebRequest> requests;
    for (const File& file : files) {
        logInfo("[DownloadHelper] DownloadFile(): url={}", file.url);
        // A url that ends in ".version" gets the 16 MB limit of content held in memory, though it
        // goes to a file too; other files may have up to 256 MB.
        const std::int64_t largest = file.url.ends_with(".version") ? largestInMemory : largestFile;
        requests.push_back(
            {.url = file.url, .toFile = file.destPath, .timeout = timeout, .largest = largest});
    }
    // The url for a reply is found by counting, so replies must come in the order of the requests.
    // The list is copied into the callback because the caller's own may be gone by then.
    return webGetAll(owner, std::move(requests), [files, onEach, next = 0](const WebReply& reply) mutable {
        const std::string& url = files[next++].url;
        if (!reply.ok()) reportFailure(url, reply);
        onEach(reply, errorText(url, reply));
    });
}

WebTask DownloadHelper::DownloadFile(const Owner& owner, std::string url, Files::Path destPath,
                                     OnFile onFinished) {
    // No request is made without a path. The error goes out by a timer of zero seconds, and the
    // caller gets an empty task.
    if (destPath.empty()) {  // of a name that is no content path
        if (onFinished) after(owner, 0, [onFinished] { onFinished(DownloadResult::Error, failedText()); });
        return {};
    }
    return DownloadFiles(
        owner, {{url, destPath}}, [onFinished](const WebReply& reply, const std::string& error) {
            if (onFinished) onFinished(reply.ok() ? DownloadResult::Succeed : DownloadResult::Error, error);
        });
}

WebTask DownloadHelper::DownloadBuffer(const Owner& owner, std::string url, OnBuffer onDownloadOver) {
    logInfo("[DownloadHelper] DownloadBufferData(): url={}", url);
    return webGet(owner, {.url = url, .timeout = timeout, .largest = largestInMemory},
                  [url, onDownloadOver](const WebReply& reply) {
                      if (!reply.ok()) reportFailure(url, reply);
                      if (!onDownloadOver) return;
                      onDownloadOver(reply.ok() ? DownloadResult::Succeed : DownloadResult::Error,
                                     reply.ok() ? reply.body : "", errorText(url, reply));
                  });
}

// Taken by value: the coroutine waits for the decoder, and references to the reply's data could
// dangle by then.
static Flow<> keepImage(std::string bytes, Files::Path savePath, DownloadHelper::OnImage onDownloadOver) {
    auto picture = co_await decodeForeign(bytes);
    // Decided before the callback, because the move leaves picture null.
    const bool keep = picture && !savePath.empty();
    if (onDownloadOver)
        onDownloadOver(picture ? DownloadResult::Succeed : DownloadResult::Error, std::move(picture));
    // The bytes are kept as they came, and only once they have proved to be a picture.
    if (keep) Files::write(savePath, bytes);
}

WebTask DownloadHelper::DownloadImage(const Owner& owner, std::string url, Files::Path savePath,
                                      OnImage onDownloadOver, bool needLogError) {
    logInfo("[DownloadHelper] DownloadImage() url={}", url);
    return webGet(owner, {.url = url, .timeout = 0, .largest = largestInMemory}, [=](const WebReply& reply) {
        // needLogError governs the report to LogManager alone; the local log gets the failure
        // either way.
        if (!reply.ok()) reportFailure(url, reply, needLogError);
        run(owner, keepImage(reply.ok() ? reply.body : "", savePath, onDownloadOver));
    });
}
