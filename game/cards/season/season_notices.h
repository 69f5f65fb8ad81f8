#pragma once

#include <functional>
#include <string>

#include "game/ui/ui_popup_base.h"

struct SeasonCardDesPopHelper;

// The pages that explain a season.
class SeasonCardDesPopController : public UIPopupBase {
public:
    static void createAndPopup(const std::string& path);
    void Open();

private:
    SeasonCardDesPopHelper& view() const;
    void turnTo(int page);
    void refreshUI(int page);

    int index = 0;
};

// A new season has begun; its button leads to the album.
class SeasonIntroducePopController : public UIPopupBase {
public:
    static void createAndPopup(const std::string& path);
    void Open();
};

// The last season is over.
class SeasonExpiredPopController : public UIPopupBase {
public:
    static void createAndPopup(const std::string& path, std::function<void()> callback);
    void Open();
};
