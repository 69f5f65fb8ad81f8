/*
 * Shows one of four chest nodes and plays its drop and its opening. `Open` chooses the node and
 * keeps it in `_currChest`, to which the later animations go, so it has to be called first.
 * `DropAndOpen` leads into `OpenChest`, which calls back half a second later.
 */
#include "game/pets/merge/equip_chest_controller.h"

#include <fmt/format.h>

#include "engine/widgets/animator.h"
#include "engine/world/timer.h"
#include "game/content/atlas_loader.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/data/records/item.h"

REGISTER_COMPONENT(EquipChestController);

void EquipChestController::Open(const Item& chest) {
    UIBase::Open();
    switch (chest.itemType) {
        case ItemType::EquipWoodenChest: _currChest = woodenChest.get(); break;
        case ItemType::EquipGoldenChest: _currChest = goldenChest.get(); break;
        case ItemType::EquipMagicalChest: _currChest = magicalChest.get(); break;
        case ItemType::Box:
            _currChest = randomBox.get();
            showPicturesOfBox(chest.itemId);
            break;
        // Another type chooses no node. On a fresh view the animations then do nothing, but the
        // callbacks still run.
        default: break;
    }
    if (_currChest) _currChest->setActive(true);
}

void EquipChestController::showPicturesOfBox(int boxId) {
    constexpr int boxOfTheTemplate = 10001;
    // This one box keeps the pictures that the template already has, so no atlas is fetched for
    // it.
    const Ref<Atlas> atlas =
        boxId == boxOfTheTemplate ? nullptr : AtlasLoader::Instance().getRandomBoxAtlas(boxId);
    const auto show = [&](Image& image, std::string_view state) {
        const Ref<Sprite> sprite = atlas ? atlas->sprite(fmt::format("box_{}_{}", boxId, state)) : nullptr;
        // A missing picture leaves the one in place. For box 10002 the names are "box_10002_open"
        // and "box_10002_close".
        if (!sprite) return;
        image.setSprite(sprite);
        image.setNativeSize();
    };
    show(*randomBoxOpen, "open");
    show(*randomBoxClose, "close");
}

void EquipChestController::DropAndOpen(Vec3 dropToWorldPos, std::function<void()> onFinished) {
    if (DeviceHelper::Instance().IsPad()) dropToWorldPos.y -= 1;
    worldMoveTo(object(), dropToWorldPos, 0.33).ease(Ease::InCubic);
    play("drop");
    // As long as the fall above, so the chest opens on landing, and `onFinished` comes 0.83
    // seconds after the call.
    after(*this, 0.33, [this, onFinished] { OpenChest(onFinished); });
}

void EquipChestController::OpenChest(std::function<void()> onFinished) {
    AudioManager::Instance().playEffectSound(AudioNames::CardChestOpen);
    play("open");
    if (onFinished) after(*this, 0.5, std::move(onFinished));
}

void EquipChestController::showCount(int count) {
    countLabel->setText(std::to_string(count));
    // The 0 can be read for 0.3 seconds before the badge shrinks away.
    if (count == 0) scaleTo(*countNode, 0.0f, 0.2).delay(0.3);
}

void EquipChestController::play(std::string_view clip) {
    if (Animator* animator = _currChest ? _currChest->get<Animator>() : nullptr) animator->setTrigger(clip);
}
