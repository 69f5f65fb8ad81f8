/*
 * Keeps the state of a jigsaw event, works out which pieces are new, and opens its picture at
 * login, from the entrance and when the event is over. The config gives the piece count, the token
 * and the reward, while the owned pieces come from the activity data. Each record is compared with
 * the one before it, and the difference waits in newPieces until the picture popup has revealed it
 * and clears it.
 */
#include "game/activities/jigsaw/jigsaw_activity.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/jigsaw/jigsaw_screens.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"
#include "game/ui/when_closed.h"

static const ActivityClass<JigsawActivity> jigsawClass{ActivityType::Jigsaw};

// Raw pointers may not outlive a wait, so the events are first turned into references, and each is
// tested again when its turn comes. The pictures are shown one after another.
Flow<Then> checkJigsaw(CheckRun&) {
    std::vector<ActivityRef<JigsawActivity>> due;
    for (const JigsawActivity* jigsaw : JigsawActivity::getAvaliableJigsaw()) due.emplace_back(*jigsaw);
    for (const auto& jigsaw : due) {
        if (!jigsaw) continue;
        const Later<bool> seen;
        jigsaw->showMainUI([seen] { seen.set(true); }, JigsawActivity::ShowPicture);
        co_await seen;
    }
    co_return Then::GoOn;
}
static const PopupCheck jigsawAtLogin{LoginCheck::Jigsaw, checkJigsaw};

JigsawActivity* JigsawActivity::getJigsawActivityByToken(int tokenId) {
    for (JigsawActivity* jigsaw : ActivityManager::getAll<JigsawActivity>())
        if (jigsaw->collectTokenId == tokenId) return jigsaw;
    return nullptr;
}

std::vector<JigsawActivity*> JigsawActivity::getAvaliableJigsaw() {
    auto all = ActivityManager::getAll<JigsawActivity>();
    std::erase_if(all, [](const JigsawActivity* one) {
        return !one->isMeetVersion() || !(one->isOpen() || one->isComplete());
    });
    return all;
}

Flow<> JigsawActivity::onOver() {
    if (!isComplete()) co_return;
    const Later<bool> seen;
    showMainUI([seen] { seen.set(true); }, ShowPicture);
    co_await seen;
}

void JigsawActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    updateActivityConfig(config);
}

void JigsawActivity::updateActivityConfig(const Json& config) {
    Keys key{Source(config)};
    key("pieceCount", pieceCount)("collectTokenId", collectTokenId)("reward", rewardItems);
    key("outputActivityIds", outputActivityIds)("jigsawCount", jigsawCount);
}

// The old pieces must be read before the base call takes the new record. With 1 and 2 before and
// 1, 2 and 5 after, newPieces holds just 5.
void JigsawActivity::updateActivityData(Shared<ActivityData> data) {
    const List<int32_t> before = getPieces();
    ActivityBase::updateActivityData(std::move(data));
    newPieces = getPieces();
    std::erase_if(newPieces, [&](int piece) { return std::ranges::count(before, piece) > 0; });
}

// Pieces not yet revealed must be handed over here, since a later comparison of records would no
// longer find them new.
void JigsawActivity::takeOver(const ActivityBase& old) {
    if (const auto* jigsaw = dynamic_cast<const JigsawActivity*>(&old)) newPieces = jigsaw->newPieces;
}

void JigsawActivity::onEntranceClicked() {
    if (checkAppVersion()) showMainUI({}, ShowPicture);
}

void JigsawActivity::showMainUI(std::function<void()> callback, int openType) {
    whenClosed(openActivityScreen<PieceIntroduceController>(getIntroducePath(), *this, openType),
               std::move(callback));
}

// The id is compared as well as the type, so that the token of another jigsaw doesn't get this
// event's icon.
Ref<Sprite> JigsawActivity::getRewardIcon(ItemType type, bool isBig, int itemId) const {
    if (type != ItemType::JIGSAW_TOKEN || itemId != collectTokenId) return nullptr;
    return getSpriteByName(isBig ? "puzzle_token_big" : "puzzle_token");
}

List<int32_t> JigsawActivity::getPieces() const { return activityData ? activityData->pieces : nullptr; }

// A piece count of 0 is never full; without that test an empty list would pass as 0 >= 0.
bool JigsawActivity::isComplete() const { return pieceCount > 0 && std::ssize(getPieces()) >= pieceCount; }

int JigsawActivity::getJigsawIndex() const { return activityData ? activityData->jigsawIndex : 0; }
