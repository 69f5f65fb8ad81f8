/*
 * Books the equipment of a chest into the profile at once and then queues the chest to be shown.
 * The chest on the screen stays at the head of the queue until its popup closes, which starts the
 * next one.
 */
#include "game/pets/merge/equip_chest_manager.h"

#include "game/analytics/log_manager.h"
#include "game/data/profile_manager.h"
#include "game/pets/merge/merge_manager.h"
#include "game/pets/merge/views/equip_get_popup_controller.h"
#include "game/ui/ui_manager.h"

void EquipChestManager::OnGetEquipChest(const Shared<Item>& chest, Vec3 position, std::string_view origin,
                                        std::function<void()> finish) {
    if (!chest) return;
    Json counts = Json::object();
    for (const auto& piece : chest->items) {
        if (!piece || piece->itemType != ItemType::Equip) continue;
        const auto count = static_cast<int32_t>(piece->itemCount);
        Json& logged = counts[std::to_string(piece->itemId)];
        logged = logged.is_null() ? count : logged.get<int64_t>() + 1;
        KProfileManager::Instance().AddEquip(piece->itemId, count);
    }
    MergeManager::Instance().handleInGameObtain();
    LogManager::Instance().LogEquipChestGet(static_cast<int>(chest->itemType), origin, counts);

    _getEquipQueue.push_back({chest, position, std::move(finish)});
    // A size of 1 means that no other chest is showing. Otherwise `onChestShown` gets to this one
    // in its turn.
    if (_getEquipQueue.size() == 1) ProcessEquipQueue();
}

void EquipChestManager::ProcessEquipQueue() {
    const GetEquipParams& head = _getEquipQueue.front();
    const auto popup = UIManager::Instance().Open<EquipGetPopupController>(head.ChestData, head.FromPos);
    // A popup that doesn't open counts as shown, or the queue would stand still.
    if (popup) popup->onClosed.listen(*this, [this] { onChestShown(); });
    else onChestShown();
}

void EquipChestManager::onChestShown() {
    // Taken out first, since the entry goes with `pop_front`.
    const auto finish = std::move(_getEquipQueue.front().OnFinish);
    _getEquipQueue.pop_front();
    if (_getEquipQueue.empty()) OnProcessGetEquipEndEvent();
    else ProcessEquipQueue();
    // Runs last, when the queue is already up to date, so it may add another chest.
    if (finish) finish();
}
