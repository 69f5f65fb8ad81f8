#pragma once

#include <gmock/gmock.h>

#include <chrono>
#include <memory>
#include <thread>

#include "engine/base/log.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/content/screen_calls.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "tests/app_test.h"
#include "tests/content/site.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// A test with an empty cache, a content server, and a player in place of the screens who sees notices and the
// spinner.
class ContentTest : public AppTest {
protected:
    using Texts = std::vector<std::string>;

    ContentTest() {
        LocalStorage::DeleteAll();
        screenCalls = {[this](std::string text, WayOut, auto answer) {
                           notices.push_back({std::move(text), [answer] { answer(true); }});
                           return ScreenCalls::Close();
                       },
                       [this] { ++spinners, ++spinnersShown; }, [this] { --spinners; }};
    }
    ~ContentTest() override {
        ReleasedAtRestart::releaseAll();
        screenCalls = realScreens;
        captureLog(realLog);
    }

    void serve(const Files::Path& folder) { server = Site::serve(folder); }
    // The sub paths asked for since the last call
    Texts requests() {
        Texts paths;
        for (const auto all = server->requests(); seen < all.size(); ++seen)
            paths.push_back(all[seen].substr(Site::below.size()));
        return paths;
    }

    // Frames go by until the network has brought it about.
    template <class Condition>
    [[nodiscard]] static bool until(Condition holds) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!holds() && std::chrono::steady_clock::now() < end) {
            App::step(1.0 / 60);
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return holds();
    }

    // What a caller of the download manager hears.
    struct Download {
        std::vector<DownloadResult> ends;
        std::string error;
        std::vector<float> progress;

        void await(Later<DownloadEnd> end) { run(nobody, hear(*this, end)); }
        static Flow<> hear(Download& download, Later<DownloadEnd> ended) {
            const DownloadEnd end = co_await ended;
            download.onEnd()(end.succeeded() ? DownloadResult::Succeed : DownloadResult::Error, end.error);
        }
        DownloadHelper::OnFile onEnd() {
            return [this](DownloadResult result, const std::string& text) {
                ends.push_back(result), error = text;
            };
        }
        DownloadManager::OnProgress onProgress() {
            return [this](float done) { progress.push_back(done); };
        }
    };
    [[nodiscard]] static bool succeeds(const Download& download) {
        return until([&] { return !download.ends.empty(); }) &&
               download.ends == std::vector{DownloadResult::Succeed};
    }
    // With the text for the player; empty when it doesn't fail.
    static std::string errorOf(const Download& download) {
        return until([&] { return !download.ends.empty(); }) ? download.error : "";
    }

    // Waits for a notice and asks for another try; gives its text.
    std::string confirmNotice() {
        if (!until([&] { return !notices.empty(); })) return "(no notice)";
        const Notice notice = notices.front();
        notices.erase(notices.begin());
        notice.retry();
        return notice.text;
    }

    // None also when there is no answer.
    Ref<Template> loadIsland(std::string_view name, bool isSlot = false) {
        const auto answer = std::make_shared<std::optional<Ref<Template>>>();
        res().LoadIslandPrefab(name, isSlot, [answer](Ref<Template> view) { *answer = view; });
        EXPECT_TRUE(until([&] { return answer->has_value(); }));
        return answer->value_or(nullptr);
    }

    static ResManager& res() { return ResManager::Instance(); }
    static DownloadManager& downloads() { return DownloadManager::Instance(); }
    static std::string cached(std::string_view subPath) {
        const Files::Path file = ResUtil::CacheFile(subPath);
        return Files::exists(file) ? Files::read(file).value_or("") : "(missing)";
    }

    // As at a new start of the game, with the same cache
    void restart() {
        ReleasedAtRestart::releaseAll();
        notices.clear();
        if (server) requests();
    }

    struct Notice {
        std::string text;
        std::function<void()> retry;
    };
    std::vector<Notice> notices;
    int spinners = 0;       // now
    int spinnersShown = 0;  // ever: one may come and go within a frame
    Texts log;
    std::unique_ptr<ContentServer> server;

private:
    std::size_t seen = 0;
    ScreenCalls realScreens = screenCalls;
    std::function<void(LogLevel, std::string_view)> realLog =
        captureLog([this](LogLevel, std::string_view line) { log.emplace_back(line); });
};
