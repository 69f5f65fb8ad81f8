#pragma once

#include "game/activities/voyage/voyage_popups.h"

struct Product;
struct VoyageGemReviveHelper;
struct VoyageTreasureReviveHelper;

// The clown's price: shows what the player would lose, and lets them pay, watch an ad, shop or give up. It answers
// true when the run goes on.
class VoyageTreasureReviveController : public VoyagePopup {
public:
    static void createAndPopup(const std::string& path, Voyage voyage, int shownStage, Items items,
                               Callback callback);
    void Open(Voyage voyage, int shownStage, Items items, Callback callback);

    // The first that makes up what is missing, else the last.
    static Shared<Product> recommend(const List<Shared<Product>>& products, std::int64_t missing);

private:
    static int getItemPriority(ItemType type);
    void refreshItems(Items items);
    void refreshHoldings();
    void initGemOffers(VoyageGemReviveHelper& offers);

    Flow<> onPlayOn();
    Flow<> shop();
    void onClickAd();
    Flow<> revive(bool byAd);
    Flow<> onGiveUp();

    Ref<VoyageTreasureReviveHelper> view;
    int stage = 0;
    std::string _purchaseItem = "none";
};
