/*
 * Shows the extra cards of a boom in turn: the title fades in, the number pops up, then it shrinks
 * on its way to the chest's count.
 */
#include "game/rewards/boxes/cards_boom_show.h"

#include <fmt/format.h>

#include "game/content/audio_manager.h"

REGISTER_COMPONENT(CardsBoomShow);

Flow<> popBadge(Object& badge) {
    badge.setActive(true);
    badge.setScale(0.0f);
    co_await scaleTo(badge, 1.2f, 0.2);
    co_await scaleTo(badge, 1, 0.1);
}

Flow<> CardsBoomShow::play(int moreCards, Vec3 countWorldPos) {
    cardsBoomTitle->object().setActive(true);
    co_await fadeTo(*cardsBoomTitle, 1, 0.3);
    AudioManager::Instance().playEffectSound(AudioNames::CardsBoomAppear);
    moreCardsLabel->setText(fmt::format("+{}", moreCards));
    co_await popBadge(*moreCardsNode);
    co_await seconds(0.3);

    AudioManager::Instance().playEffectSound(AudioNames::CardsBoomFly);
    // Not awaited: it runs beside the scaling below, and as both take 0.4 seconds, waiting for
    // that one covers both.
    pathTo(*moreCardsNode, {countWorldPos, Vec3(3.1f, -3, 0), Vec3(3, -3.6f, 0)}, 0.4);
    co_await scaleTo(*moreCardsNode, 0, 0.4);
}
