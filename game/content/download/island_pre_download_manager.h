#pragma once

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

// Fetches the player's next island ahead, without a word, so that it is there when the player reaches it.
class IslandPreDownloadManager : public Singleton<IslandPreDownloadManager> {
public:
    void Init();  // from now on with every new island
    void CheckAfterLogin() { CheckAndDownload(); }

private:
    void CheckAndDownload();
    Flow<> Download(std::string island);
    bool _inited = false;
    Routine _download;
};
