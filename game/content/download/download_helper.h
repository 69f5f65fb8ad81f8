#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/assets/web.h"

enum class DownloadResult { Succeed, Error };

// Fetches content over the web. A file is there whole or not at all. Each call answers once, on the main
// thread, and ends with its owner; an error comes with a text for the player.
class DownloadHelper {
public:
    using OnFile = std::function<void(DownloadResult, const std::string& error)>;
    using OnBuffer = std::function<void(DownloadResult, const std::string& bytes, const std::string& error)>;
    using OnImage = std::function<void(DownloadResult, std::unique_ptr<Texture>)>;

    static constexpr double timeout = 60;  // seconds for each file
    static constexpr std::int64_t largestInMemory = 16 << 20, largestFile = 256 << 20;  // bytes
    static std::string failedText();  // for failures without a text of their own

    static WebTask DownloadFile(const Owner& owner, std::string url, Files::Path destPath,
                                OnFile onFinished = {});
    static WebTask DownloadBuffer(const Owner& owner, std::string url, OnBuffer onDownloadOver);
    // The picture is also kept as a file when there is a path for it.
    static WebTask DownloadImage(const Owner& owner, std::string url, Files::Path savePath,
                                 OnImage onDownloadOver, bool needLogError = true);

    // Many files over one connection, which answers for each until one fails.
    struct File {
        std::string url;
        Files::Path destPath;
    };
    using OnEach = std::function<void(const WebReply&, const std::string& error)>;
    static WebTask DownloadFiles(const Owner& owner, const std::vector<File>& files, OnEach onEach);
};
