#include "game/cards/views/card_item_gain.h"

#include "game/content/res_manager.h"
#include "game/core/not_built.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/rewards/cells/place_view.h"

REGISTER_COMPONENT(CardItemGain);

CardItemGain& CardItemGain::createCardItemGain(Object& parent, int cardId) {
    auto& card = placeView<CardItemGain>(ResManager::Instance().CardGainPrefab(), parent);
    card.Init(cardId);
    return card;
}

void CardItemGain::Init(int id) {
    constexpr int goldenGrade = 5, lastWildCard = 100;
    cardId = id;
    const Shared<TableCard> card = TableManager::GetCardById(id);
    nameLabel->setText(card ? card->name : Str());
    frame->setSprite(card && card->grade >= goldenGrade ? "card_frame_gold" : "card_frame");
    for (std::size_t i = 0; i < stars.size(); ++i)
        stars[i].setActive(card && static_cast<int>(i) < card->starLevel);

    if (id <= lastWildCard) return cardImage->setSprite("wild_card");
    const Ref<Sprite> picture = ResManager::Instance().loadCardSprite(id);
    holdsPicture = static_cast<bool>(picture);
    if (picture) cardImage->setSprite(picture);
}

bool CardItemGain::IsNew() const { return KProfileManager::Instance().GetCardCount(cardId) == 1; }

void CardItemGain::setScale(float scale) {
    targetScale = scale;
    contentNode->setScale(scale);
}

void CardItemGain::ShowBack() {
    face->setActive(false);
    back->setActive(true);
}

void CardItemGain::TurnToFront() {
    Sequence(*this)
        .append(scaleTo(*contentNode, {0, targetScale, targetScale}, 0.15))
        .call([this] {
            face->setActive(true);
            back->setActive(false);
        })
        .append(scaleTo(*contentNode, targetScale, 0.15))
        .call([this] { FlyStars(); });
}

void CardItemGain::FlyStars() { notBuilt(Feature::Cards); }

void CardItemGain::destroyed() {
    if (holdsPicture && ResManager::InstanceExists()) ResManager::Instance().unloadCardSprite(cardId);
}
