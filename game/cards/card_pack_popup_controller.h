#pragma once

// The card album.
class CardPackPopupController {
public:
    static void createAndPopup();
};
