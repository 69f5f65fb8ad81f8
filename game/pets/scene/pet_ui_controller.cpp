/*
 * Runs the pet screen: it decides which pet is in front, creates a cell for each pet and fills the
 * panels around them. petShowId names the pet in front, petInfo holds its record as last shown,
 * and hatchPetId is above 0 while an egg waits to be opened, which keeps the player at that egg.
 * refreshPetInfo renews all that depends on the pet, while refreshTime runs every second for the
 * clocks, the hunger and the free food. What Open registers with the store is taken back in
 * destroyed.
 */
#include "game/pets/scene/pet_ui_controller.h"

#include "engine/drawing/screen.h"
#include "engine/platform/input.h"
#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/cards/album/card_pack_item.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/release_order.h"
#include "game/core/saturate.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/config_manager.h"
#include "game/data/table_manager.h"
#include "game/hud/counters/star_controller.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/widgets/countdown.h"
#include "game/pets/experience_bar.h"
#include "game/pets/level_up_show.h"
#include "game/pets/pet_manager.h"
#include "game/pets/scene/pet_cell_item_controller.h"
#include "game/rewards/cells/place_view.h"
#include "game/store/ad_manager.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(PetUIController);

void PetUIController::Open() {
    UISceneBase::Open();
    EventManager::Instance().AddListener(EventKeys::PetSceneSwiped, {this, &PetUIController::onSwiped});
    EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &PetUIController::onItemChanged});

    const PetManager& pets = PetManager::Instance();
    // Counts down, so that the lowest id wins: with eggs 2 and 3 ready, hatchPetId ends as 2.
    for (int id = PetManager::petMax; id >= 1; --id)
        if (pets.getPetInfo(id)->status == PetManager::Egg) hatchPetId = id;
    // A ready egg goes before the chosen pet. If no pet is chosen and the id is 0, the first one
    // stands in front.
    petShowId = hatchPetId > 0 ? hatchPetId : std::max(pets.getPetInBattle(), 1);

    Screen::fit(*this, [this] { fitToScreen(); });
    // The cells must exist before refreshPetInfo, which passes the hunger on to the cell in front.
    initPetList();
    refreshPetInfo();
    refreshBtns();
    starCtrl->Refresh();
    // Stays hidden while an egg waits; onClickCollect shows it again.
    topRightNode->setActive(hatchPetId == 0);
    every(*this, 1, [this] { refreshTime(); });

    LogManager::Instance().logPetEnter();
    EffectManager::Instance().petFoodCustomNode = foodImage.get();
    EffectManager::Instance().petExpCustomNode = expImage.get();
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::pet);
}

void PetUIController::destroyed() {
    // petInfo is set during Open. Without it the screen has pushed no logic scene, and a pop would
    // take away that of another screen.
    if (ReleasedAtRestart::isReleasing() || !petInfo) return;
    StoreManager::Instance().popLogicScene();
    UIGuider::Instance().Hide();  // the hand on the egg has no mask that would have kept the player here
}

void PetUIController::update(float) {
    if (Input::backWentDown() && ConfigManager::Instance().escapeEnabled &&
        UIManager::Instance().canTouchPanel())
        onClickBack();
}

// On a tablet the pets are as much smaller as the beach behind them.
void PetUIController::fitToScreen() {
    const Vec2 screen = DeviceHelper::Instance().getUIScreenSize();
    // Shrinks but never enlarges. With a design height of 1000, a screen height of 800 gives 0.8;
    // the stage is then 800 / 0.8 = 1000 high, and scaled by 0.8 it still covers the whole screen.
    const float scale = std::min(1.0f, screen.y / Constants::DesignHeight);
    stage->setSize(screen / scale);
    stage->setScale(scale);
}

void PetUIController::initPetList() {
    for (int id = 1; id <= PetManager::petMax; ++id) {
        auto& cell = placeView<PetCellItemController>(petCellPrefab.get(), *petNode);
        cell.init(id, *this);
        cell.object().setPosition(placeOfCell(id));
        cell.object().setScale(scaleOfCell(id));
        // Filled in the order of the ids, as petChangeAnim finds the cell of a pet at its id minus
        // 1.
        petCells.push_back(cell);
    }
}

void PetUIController::refreshArrows() {
    // The same limits as in changePet, so that no arrow is shown for a step that would be refused.
    leftNode->setActive(hatchPetId == 0 && petShowId > 1);
    rightNode->setActive(hatchPetId == 0 && petShowId < PetManager::petMax);
}

void PetUIController::refreshPetInfo() {
    const PetManager& pets = PetManager::Instance();
    petInfo = pets.getPetInfo(petShowId);
    const bool hatched = PetManager::isHatched(*petInfo), inBattle = pets.getPetInBattle() == petShowId;
    refreshArrows();
    topLeftNode->setActive(hatched);
    bottomNode->setActive(hatched);
    lockNode->setActive(!hatched);
    selectedNode->setActive(hatched && inBattle);
    selectNode->setActive(hatched && !inBattle);
    // Off for a pet in its egg; for a hatched one refreshTime decides below.
    hungryNode->setActive(false);
    if (!hatched) return showHowToHatch();

    expBar->show(*petInfo);
    showSkill();
    // Has to come after the panels are switched, because it does nothing while bottomNode is
    // hidden.
    refreshTime();
    // petChangeAnim and feeding scale some of these down to 0, so they have to grow back even if
    // they are active.
    for (Object* mark : {&*hungryNode, &*selectNode, &*selectedNode}) scaleTo(*mark, 1.0f, 0.2);
}

void PetUIController::showSkill() {
    const auto texts = TableManager::getPetDesCfg(petShowId);
    const auto row = TableManager::getPetData(petShowId, petInfo->level, true);
    const auto next = TableManager::getPetData(petShowId, saturatedSum(petInfo->level, 1));
    const auto withValue = [](const Str& key, const ServerTablePetData& of) {
        return LocaleManager::FillIn(LocaleManager::L(key), {LocaleManager::Percent(of.skillValue)});
    };
    // The star belongs to the next level, so it is hidden at the highest one, where that row is
    // missing.
    starNode->setActive(texts && next);
    if (!texts) return;
    nameLabel->setText(LocaleManager::L(texts->petName));
    skillInfoLabel->setText(LocaleManager::L(texts->contentReward));
    currentSkillLabel->setText(row ? withValue(texts->contentPercent, *row) : "");
    nextSkillLabel->setText(next ? withValue(texts->contentNext, *next) + " + "
                                 : LocaleManager::L(EnumTextKey::pet_common_maxlevel));
    // Without a row the percentage is emptied, but the icon stays as it was.
    if (row) skillIcon->setSprite("pet_skill_" + row->type);
    if (!next) return;
    starLabel->setText(std::to_string(next->stars));
    const Object& line = nextSkillLabel->object();
    starNode->setPosition(line.position() +
                          Vec3(std::min(nextSkillLabel->preferredSize().x, line.size().x) + 20, 0, 0));
}

void PetUIController::showHowToHatch() {
    cardPackItem->object().setActive(false);
    // This egg is ready and only needs a tap, so the guide points at it; the rest below is for
    // pets that still have to be unlocked.
    if (petInfo->status == PetManager::Egg) {
        lockLabel->setText(LocaleManager::L(EnumTextKey::pet_guide_hatch));
        return guideEgg();
    }
    const auto rules = TableManager::getPetFunCfg();
    // Emptied, so that the hint for the pet that was in front before does not stay.
    if (!rules || !rules->petUnlockDic.contains(petShowId)) return lockLabel->setText("");
    const auto& unlock = rules->petUnlockDic[petShowId];
    if (unlock->unlockType != "cardPack")
        return lockLabel->setText(LocaleManager::LFormat(EnumTextKey::pet_unlock, unlock->unlockParam));

    lockLabel->setText(LocaleManager::L(EnumTextKey::pet_hatch_des));
    cardPackItem->object().setActive(true);
    // For this kind the parameter is the id of a card pack. The pack only serves as a picture
    // here, so its clicks and its progress are turned off.
    cardPackItem->Init(TableManager::GetCardPackById(unlock->unlockParam));
    cardPackItem->SetCanClick(false);
    cardPackItem->HideProgress();
}

void PetUIController::refreshBtns() {
    expEnergyLabel->setText(Util::toThreeParts(PetManager::Instance().getPetExp()));
    petFoodLabel->setText(std::to_string(PetManager::Instance().getPetFoodComm()));
}

void PetUIController::onItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType == ItemType::PetFoodComm || change.ItemType == ItemType::PetExp) refreshBtns();
}

void PetUIController::refreshTime() {
    // The panel is hidden for a pet in its egg and during the show after hatching, so the timer
    // leaves it alone then.
    if (!bottomNode->isActive()) return;
    refreshFreeFood();
    skillCDLabel->setText(clockText(timeUntil(petInfo->activeExpireTime)));
    hungryNode->setActive(PetManager::isHungry(*petInfo));
    // A pet that gets hungry while the screen is open droops from its next idle on.
    frontCell().refreshPetInfo();
}

int64_t PetUIController::secondsToFreeFood() const {
    // From milliseconds to whole seconds, rounded down: 999 left give 0, and the food counts as
    // free.
    return timeUntil(PetManager::Instance().getFreeFeedCD()) / 1000;
}

// While the free food is away a video brings it, as often as the day allows.
void PetUIController::refreshFreeFood() {
    AdManager& ads = AdManager::Instance();
    const int64_t wait = secondsToFreeFood(), restOfDay = TimeUtil::getSecondsLeftOfToday();
    // Looked up only during the wait. Once the food is free the slot is null, which makes both
    // video flags below false.
    const AdSlot* slot = wait > 0 ? ads.getRewardAdSlot(AdManager::FREE_PET_FOOD) : nullptr;
    // True if videos are used up and come back before the food does. With 3600 seconds left today
    // and a wait of 7200 the label counts down the 3600; with the two swapped it counts down to
    // the food itself.
    const bool videoTomorrow = slot && slot->isReachLimit() && restOfDay < wait;
    // A slot below its limit is not enough: until a video is ready the button stays gray and shows
    // the wait.
    const bool videoNow = slot && !slot->isReachLimit() && ads.isRVReady(AdManager::FREE_PET_FOOD);
    const bool available = wait < 1 || videoNow;

    petFoodFreeLabel->setText(available ? LocaleManager::L(EnumTextKey::common_free)
                                        : clockText((videoTomorrow ? restOfDay : wait) * 1000));
    iconAd->setActive(videoNow || videoTomorrow);
    btnFoodFree->interactable = available;
    btnFoodFree->object().getOrAdd<Image>().setSprite(available ? "pet_btn_green" : "pet_btn_gray");
    freeFoodImg->setSprite(available ? "pet_icon_free_food" : "pet_icon_free_food_gray");
}
