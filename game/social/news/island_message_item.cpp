/*
 * Turns an island message into a row of icon, player, text and age, and adds a variant that offers
 * a raid's coins back for a rewarded video. The text key is chosen first and the icons follow from
 * it, so the two can't disagree. In the ad variant a rewarded view leads to a request through the
 * message manager, and onReturned fires once that has succeeded.
 */
#include "game/social/news/island_message_item.h"

#include <algorithm>

#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/records/island_message.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/island_message_manager.h"
#include "game/social/people.h"
#include "game/store/ad_manager.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(IslandMessageItem);
REGISTER_COMPONENT(IslandMessageAdItem);

// The type decides first, so attackResult counts only when the message is neither a join nor a
// raid. Without a result of 1, a pet whose skillUsed is 1 gives the turtle text; anything else, a
// missing pet result included, gives the shield text.
static EnumTextKey textOfMessage(const IslandMessage& msg) {
    if (msg.type == IslandMessage::MessageType::FriendJoined) return EnumTextKey::message_join;
    if (msg.type == IslandMessage::MessageType::Raid) return EnumTextKey::message_raid;
    if (msg.attackResult == 1) return EnumTextKey::message_attack;
    const bool byTurtle = msg.petSkillRet && msg.petSkillRet->skillUsed == 1;
    return byTurtle ? EnumTextKey::message_turtle : EnumTextKey::message_shield;
}

void IslandMessageItem::Init(const IslandMessage& msg) {
    const EnumTextKey text = textOfMessage(msg);
    friendIcon->setActive(text == EnumTextKey::message_join);
    raidIcon->setActive(text == EnumTextKey::message_raid);
    attackIcon->setActive(text == EnumTextKey::message_attack);
    petIcon->setActive(text == EnumTextKey::message_turtle);
    shieldIcon->setActive(text == EnumTextKey::message_shield);

    showPlayer(*player, msg.player);
    infoText->setText(
        LocaleManager::LFormat(text, shownName(msg.player->name), Util::toThreeParts(msg.raidCoins)));
    // A message stamped ahead of this clock counts as sent now: with now at 10000, a time of 12000
    // gives 0 elapsed, and 4000 gives 6000, or 6 seconds.
    const std::int64_t now = TimeUtil::getTimeStamp(),
                       elapsed = now - std::clamp<std::int64_t>(msg.time, 0, now);
    const std::string span = TimeUtil::GetFormattedTime(static_cast<double>(elapsed) / 1000);
    if (timeText) timeText->setText(LocaleManager::FillIn(LocaleManager::L("message_time_ago"), {span}));
}

void IslandMessageAdItem::Init(const IslandMessage& msg) {
    IslandMessageItem::Init(msg);
    // Kept as a member so that the label and the later request use the same rounded number.
    raidCoins = Util::getRoundNumber(msg.raidCoins);
    coinLabel->setText(Util::formatNumber(raidCoins));
}

// The coins come back also when the row is gone by then.
static Flow<> getCoinsBack(Ref<IslandMessageAdItem> row, std::int64_t raidCoins) {
    if (co_await IslandMessageManager::Instance().returnRaidCoins(raidCoins) && row) row->onReturned();
}

void IslandMessageAdItem::watchAd() {
    AdManager& ads = AdManager::Instance();
    if (!ads.isRVReady(AdManager::GIVE_BACK_RAID_COINS)) return;
    // The coins are copied and the flow runs on the manager, so the request doesn't depend on this
    // row outliving the ad.
    ads.showRewardVideo(AdManager::GIVE_BACK_RAID_COINS, [row = Ref(this), coins = raidCoins](bool rewarded) {
        if (rewarded) run(IslandMessageManager::Instance(), getCoinsBack(row, coins));
    });
}
