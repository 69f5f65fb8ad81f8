#pragma once

#include "game/core/event_manager.h"
#include "tests/content/content_test.h"

// A test against a server whose content the test makes up.
class DownloadTest : public ContentTest {
protected:
    using Fault = ContentServer::Fault;

    DownloadTest() { serve(site.folder); }

    void publish() { downloads().setRemoteVersionMd5(site.publish()); }

    // The group of each file is its folder.
    void fetch(Download& download, const Texts& paths, const std::string& taskName = "task") {
        ExternDownloadItem files;
        for (const std::string& path : paths) files.addDownloadItem(path.substr(0, path.find('/')), path);
        download.await(downloads().checkSpecificUpdate(files, taskName, download.onProgress()));
    }
    // What a whole download asks for beside the catalogue
    Texts fetched(const Texts& paths, const std::string& taskName = "task") {
        Download download;
        fetch(download, paths, taskName);
        return askedFor(download);
    }
    Texts askedFor(const Download& download) {
        EXPECT_TRUE(succeeds(download));
        Texts paths = requests();
        std::erase(paths, "Version/project.version");
        return paths;
    }

    [[nodiscard]] bool serverIsAskedFor(const std::string& path) {
        return until(
            [&] { return std::ranges::count(server->requests(), std::string(Site::below) + path) > 0; });
    }

    Site site{App::options().data + "/site"};
};
