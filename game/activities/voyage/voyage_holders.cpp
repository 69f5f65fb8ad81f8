/*
 * Registers the voyage's view holders as components, one line for each struct, so a new holder in
 * the header needs its line here too.
 */
#include "game/activities/voyage/voyage_holders.h"

REGISTER_COMPONENT(VoyageMapItemHelper);
REGISTER_COMPONENT(VoyageMapHelper);
REGISTER_COMPONENT(VoyageDiceItemHelper);
REGISTER_COMPONENT(VoyageUIHelper);
REGISTER_COMPONENT(VoyageTreasureArchiveHelper);
REGISTER_COMPONENT(VoyageConfirmHelper);
REGISTER_COMPONENT(VoyageTreasureReviveHelper);
REGISTER_COMPONENT(VoyageGemReviveHelper);
REGISTER_COMPONENT(VoyageFinalHelper);
REGISTER_COMPONENT(VoyageInfoHelper);
REGISTER_COMPONENT(VoyageIntroduceHelper);
