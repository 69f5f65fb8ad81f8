/*
 * Builds the view of a card from its table row and the count the player holds: stars, name, frames
 * and either face or back. The base Init finds the card, in the past season when one is set,
 * stores its state, and only then decides by showsFace whether to load a picture. CardPicture
 * holds that picture and has to give its loads back to ResManager. The derived cards add the spare
 * count or the new mark after the base Init.
 */
#include "game/cards/views/card_item_base.h"

#include <fmt/format.h>

#include "game/cards/season/season_card_activity.h"
#include "game/content/atlas_loader.h"
#include "game/content/res_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/rewards/cells/place_view.h"

REGISTER_COMPONENT(CardItemStar);
REGISTER_COMPONENT(CardItemBig);
REGISTER_COMPONENT(CardItemShow);

static constexpr int firstCollectable = 100;  // those below are wild cards

Ref<Sprite> CardPicture::load(int cardId) {
    // A picture that was missing is asked for again, as no sprite is held for it.
    if (cardId == cardId_ && sprite_) return sprite_;
    // The new one first: two cards of a set then keep their bundle open.
    const Ref<Sprite> next = ResManager::Instance().loadCardSprite(cardId);
    // A failed load is given back at once, since release only does so for a sprite it holds.
    if (!next) ResManager::Instance().unloadCardSprite(cardId);
    // Has to come before the new id is stored, because it unloads by the old one.
    release();
    cardId_ = cardId;
    return sprite_ = next;
}

void CardPicture::release() {
    // The sprite is cleared first, so a second release unloads nothing. The manager may already be
    // gone when a card is destroyed.
    if (std::exchange(sprite_, nullptr) && ResManager::InstanceExists())
        ResManager::Instance().unloadCardSprite(cardId_);
}

void CardItemStar::Init(bool isLight) {
    light->object().setActive(isLight);
    dark->object().setActive(!isLight);
}

void CardItemBase::setExpired(bool expired, Shared<SeasonCardActivity> season) {
    pastSeason = expired ? std::move(season) : nullptr;
}

void CardItemBase::Init(int cardId) {
    const Shared<TableCard> card =
        pastSeason ? pastSeason->_getCardById(cardId) : TableManager::GetCardById(cardId);
    if (!card) return;
    const KProfileManager& profile = KProfileManager::Instance();
    // Set before showsFace is asked, which reads the id from it.
    data = card;
    unlocked = profile.IslandId() >= card->unlockIslandId;
    ownCount = pastSeason ? pastSeason->getCardCount(cardId) : profile.GetCardCount(cardId);

    for (int i = 0; i < std::ssize(stars); ++i) stars[i].object().setActive(i < card->starLevel);
    setCardStarLight(showsFace());
    nameText->setText(card->name);
    refreshFrames();
    if (showsFace()) InitCardImage();
    else releaseTexture();
    turnUp(showsFace());
}

bool CardItemBase::showsFace() const {
    // A wild card shows its face even when none is held.
    return Owned() || data->id < firstCollectable || (showFlag && unlocked);
}

void CardItemBase::InitCardImage() {
    Ref<Sprite> sprite;
    if (data->id >= firstCollectable) sprite = picture.load(data->id);
    else if (const auto atlas = AtlasLoader::Instance().RequestAtlas(AtlasLoader::AtlasName::WildCard))
        sprite = atlas->sprite(fmt::format("card_{}", data->id));
    noCardRes = !sprite;
    iconImage->setSprite(sprite);
}

void CardItemBase::refreshFrames() {
    const bool season = isSeasonCard(), gem = season && data->isGem();
    frame->setSprite(gem ? "card_face_gem" : data->isGolden() ? "card_face_gold" : "card_face");
    gleam->setActive(data->isGolden());
    cardBack->setSprite(season ? "season_card_back" : "card_back");
    backGoldenFrame->object().setActive(data->isGolden());
    // Gem is tested before season, as a gem card is also a season card.
    backGoldenFrame->setSprite(gem ? "season_gem_frame" : season ? "season_gold_frame" : "golden_frame");
    nameText->object().setPosition({0, season ? -149 : -157, 0});

    SeasonCardActivity* album =
        pastSeason ? pastSeason.get() : SeasonCardActivity::getCurSeasonCardActivity();
    seasonCardBanner->object().setActive(season && album);
    if (season && album) seasonCardBanner->setSprite("season_card_banner_" + album->getCardColor(data->id));
}

void CardItemBase::turnUp(bool face) {
    // Also guards the later turn of a gained card: without data or picture the back stays.
    face = face && data && !noCardRes;
    faceNode->setActive(face);
    cardBack->object().setActive(!face);
}

int CardItemBase::getCardId() const { return data ? data->id : 0; }
std::string CardItemBase::getCardName() const { return data ? data->name : Str(); }
bool CardItemBase::isSeasonCard() const { return TableCard::isOfSeason(getCardId()); }

void CardItemBase::setCardStarLight(bool light) {
    for (const auto& star : stars) star->Init(light);
}

void CardItemBig::Init(int cardId) {
    CardItemBase::Init(cardId);
    RefreshExtraCount();
}

void CardItemBig::RefreshExtraCount() {
    extraQuantityObj->setActive(ownCount > 1);
    // Three held give +2, as one is not spare.
    extraQuantityText->setText(fmt::format("+{}", ownCount - 1));
}

CardItemShow& CardItemShow::createCardItem(int cardId, Object& parent) {
    auto& card = placeView<CardItemShow>(Resources::load<Template>("common/CardItemShow"), parent);
    card.Init(cardId);
    return card;
}

void CardItemShow::Init(int cardId) {
    CardItemBase::Init(cardId);
    newObj->setActive(data && !Owned());
}
