#pragma once

#include <functional>
#include <string>

#include "game/ui/ui_popup_base.h"

// The screen of the store.
class StoreController : public UIPopupBase {
public:
    enum class OpenType { Top = 1, CardChests, EquipChests, Pets, Gems };  // what it is scrolled to
    static void createAndPopup(OpenType openType = OpenType::Top, std::function<void()> openCallback = {},
                               std::function<void()> closeCallback = {}, std::string guideStep = "");
};
