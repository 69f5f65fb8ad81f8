/*
 * Registers the season's view holders as components; they have no logic here, as their bindings
 * stand in the header.
 */
#include "game/cards/season/season_holders.h"

REGISTER_COMPONENT(SeasonCardPanelHelper);
REGISTER_COMPONENT(SeasonCardPackPopHelper);
REGISTER_COMPONENT(SeasonCardPackItemHelper);
REGISTER_COMPONENT(SeasonCardPopHelper);
REGISTER_COMPONENT(SeasonCardDesPopHelper);
REGISTER_COMPONENT(SeasonCardIntroduceHelper);
REGISTER_COMPONENT(SeasonExpiredPopHelper);
REGISTER_COMPONENT(SeasonExpiredBannerHelper);
