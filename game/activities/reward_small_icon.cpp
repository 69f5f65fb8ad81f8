#include "engine/widgets/widgets.h"
#include "game/activities/activity_base.h"
#include "game/ui/ui_util.h"

void ActivityBase::showRewardSmallIcon(const Shared<Item>& item, Image* rewardIcon, Text& rewardLabel,
                                       int itemRect, bool) {
    rewardLabel.setText("");
    if (!item || !rewardIcon) return;
    rewardIcon->setSprite(UIUtil::getItemSprite(item->itemType, false, item->itemId));
    rewardLabel.setText(UIUtil::getActivityItemCountValue(item->itemType, item->itemCount, item->itemId));
    if (itemRect > 0) rewardIcon->object().setSize(Vec2(static_cast<float>(itemRect)));
}
