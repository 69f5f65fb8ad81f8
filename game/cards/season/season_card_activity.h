#pragma once

#include <memory>

#include "game/activities/activity_manager.h"
#include "game/data/records/card_data.h"
#include "game/data/tables/card_tables.h"

// The album of a season, whose sets, cards and screens come with its bundle. Screens share the object, so that
// they outlast a relogin and the season's end.
class SeasonCardActivity : public ActivityBase, public std::enable_shared_from_this<SeasonCardActivity> {
public:
    static SeasonCardActivity* getCurSeasonCardActivity();  // none between two seasons
    // Of that season; after its end those of a season that this game has seen, and such a card is an expired one.
    static Shared<TableCard> getCardById(int32_t cardId);
    static Shared<TableCardPack> getCardPackById(int32_t cardPackId);
    static Shared<SeasonCardActivity> called(const std::string& activityName);  // running or not, for its looks

    // What it holds. A table that can't be loaded is missing, and is tried again by the next call.
    const Rows<TableCardPack>& getCardPacks();
    const Rows<TableCard>& getCards();
    Shared<TableCardPack> _getCardPackById(int32_t id);
    Shared<TableCard> _getCardById(int32_t id);
    std::string getCardColor(int32_t cardId);
    const Items& getCompletedRewards() const { return completedRewards; }

    // What the player holds of it: by the profile, or of a past season by that collection.
    void setSeasonCardData(Shared<SeasonCardData> collection) { seasonCardData = std::move(collection); }
    int32_t getCardCount(int32_t id) const;
    bool hasCard(int32_t id) const { return getCardCount(id) > 0; }
    int countHeldCards();

    std::string getPackPopPrefab() const { return getViewPath("PackPopup"); }
    std::string getCardPopPrefab() const { return getViewPath("CardPopup"); }
    std::string getInfoPopPrefab() const { return getViewPath("InfoPopup"); }

    void onInit(const Json& config) override;
    void onJoinActivity() override;
    std::string getLeftTimeInStr() const override { return expiresIn(getLeftTime()); }
    List<Str> getCardPaths() const override;
    bool showRedDot() const override { return true; }
    Ref<ActivityEntranceBase> createEntrance(bool) override { return nullptr; }  // the album is its way in

    static std::string expiresIn(int64_t milliseconds);

private:
    Items getAllRewards() const override { return completedRewards; }

    Items completedRewards;
    List<int32_t> cardSetIds;
    Rows<TableCardPack> cardPacks;
    Rows<TableCard> cards;
    Shared<SeasonCardData> seasonCardData;
};
