#pragma once

#include "game/core/singleton.h"

// The gifts that friends have sent.
class GiftsManager : public Singleton<GiftsManager> {
public:
    void initGiftsRedCount();  // asks the server for them
    int GiftsCount() const;    // that wait
};
