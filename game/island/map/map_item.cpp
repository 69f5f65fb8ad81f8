/*
 * Fills a cell of the map, and fills it anew whenever scrolling gives it another entry. Refresh
 * therefore sets every part both ways instead of relying on a fresh cell. It reads from the
 * MapController above it and starts the icon as a routine, because that may have to be downloaded
 * first.
 */
#include "game/island/map/map_item.h"

#include <fmt/format.h>

#include "game/content/audio_manager.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/data/profile_manager.h"
#include "game/island/map/map_controller.h"

REGISTER_COMPONENT(MapItem);

void MapItem::Refresh(int index) {
    _index = index;
    object().setName(fmt::format("Cell{}", index));
    const MapController* map = object().inParents<MapController>();
    if (!map) return;
    const auto island = map->GetData(index);
    const bool isMax = map->IsLast(index);
    const KProfileManager& player = KProfileManager::Instance();
    // On island 5, entry 5 is open and 6 is locked.
    const bool locked = island && !isMax && player.IslandId() < island->id;

    const float side = index % 2 == 0 ? 1 : -1;
    // Even entries stand on the right, odd ones on the left. The sign is removed first because a
    // reused cell may already be mirrored: an x of -120 stays -120 for an odd entry.
    islandNode->setPosition({std::abs(islandNode->position().x) * side, islandNode->position().y, 0});
    routeNode->setScale({side, 1, 1});
    pathImage->setActive(index > 0);
    // After a finished island the ship waits where AnimateGoToNextIsland will start it.
    shipImage->setPosition((map->IsFromMenu() ? shipNormal : shipFrom)->position());
    shipImage->setActive(index == map->GetCurrIslandIdx());

    nameText->setText(island ? fmt::format("{}. {}", island->id, std::string(island->displayName))
                             : "unknown");
    ShowBadge(island ? island->id : 0);
    lockImage->setActive(locked);
    comingSoonImage->object().setActive(isMax);
    comingSoonImage->gray = !player.ReachedMaxIsland();
    iconImage->object().setActive(!isMax);
    iconImage->setSprite(Ref<Sprite>());
    // Stops the load for the former entry, whose icon could otherwise arrive late and replace the
    // new one.
    loading.stop();
    if (island && !isMax) loading = run(*this, RefreshIcon(island->name, locked));
}

void MapItem::ShowBadge(int islandId) {
    const int badge = AvatarAndNameHelper::Instance().getIslandBadge(islandId);
    const Ref<Atlas>& atlas = mapAtlas;
    const Ref<Sprite> sprite =
        badge > 0 && atlas ? atlas->sprite(fmt::format("map_badge{}", badge)) : nullptr;
    Object& name = nameText->object();
    name.setPosition({sprite ? 13 : 0, name.position().y, 0});
    badgeImage->object().setActive(static_cast<bool>(sprite));
    badgeImage->setSprite(sprite);
    // The badge goes to the left of the centred text, whose width is limited to its box. A text
    // 100 wide at x 13 puts it at 13 - 50 - 23 = -60.
    const float width = std::min(nameText->preferredSize().x, name.size().x);
    badgeImage->object().setPosition({name.position().x - width / 2 - 23, name.position().y, 0});
}

Flow<> MapItem::RefreshIcon(std::string islandName, bool locked) {
    // Refresh has found the controller before it starts this flow. A null icon leaves the image
    // empty.
    const Ref<Sprite> icon = co_await object().inParents<MapController>()->GetIcon(islandName);
    iconImage->setSprite(icon);
    iconImage->gray = locked;
}

Tween MapItem::AnimateGoToNextIsland() {
    AudioManager::Instance().playEffectSound("sea_sound");
    shipImage->setPosition(shipFrom->position());
    return moveTo(*shipImage, shipTo->position(), 3).ease(Ease::InOutSine);
}
