/*
 * Makes the view of one piece of equipment from a loaded template and gives the template's bundle
 * back when the view is destroyed.
 */
#include "game/pets/merge/equip_get_item.h"

#include "game/content/atlas_loader.h"
#include "game/content/res_manager.h"
#include "game/data/records/item.h"
#include "game/pets/merge/merge_manager.h"
#include "game/rewards/cells/place_view.h"

REGISTER_COMPONENT(EquipGetItem);

EquipGetItem& EquipGetItem::create(Object& parent, const Item& data) {
    const ResLoader loader = ResManager::Instance().LoadUI("UI/EquipGet/EquipGetItem");
    auto& view = placeView<EquipGetItem>(loader.PrefabObj, parent);
    // Remembered for `destroyed`. A view that wasn't made here has no name and releases nothing.
    view.bundle = loader.AssetName;
    view.Init(data);
    return view;
}

void EquipGetItem::Init(const Item& data) {
    const Ref<Atlas> atlas = AtlasLoader::Instance().GetAtlas(AtlasLoader::AtlasName::Equip);
    const bool isEquipment = atlas && data.itemType == ItemType::Equip;
    image->setSprite(isEquipment ? atlas->sprite(MergeManager::getWeaponBigIconName(data.itemId)) : nullptr);
    image->setNativeSize();
}

void EquipGetItem::destroyed() {
    // The manager may already be gone when the game shuts down, and it mustn't be created again
    // for this.
    if (!bundle.empty() && ResManager::InstanceExists()) ResManager::Instance().UnloadAssetBundle(bundle);
}
