#pragma once

#include <string>
#include <string_view>

#include "game/core/singleton.h"

// Tells the attribution service of a few milestones: the first login, the return on the days after,
// purchases, finished islands and watched ads.
class AdjustManager : public Singleton<AdjustManager> {
public:
    void init();                // starts the service, once in the life of the process
    std::string getAdjustId();  // of this phone; may be empty

    void logRegistration();
    void checkRetentionEvent();  // the second to fourth day, each at most once
    void LogPurchase(float price, std::string_view currency, std::string_view receiptId);
    void logFirstPurchase(float price, std::string_view receiptId, std::string_view currency);
    void logLevelUp(int islandId);
    void logAdStart();
    void logAdCompleted();

private:
    bool inited = false;
    std::string adid;
};
