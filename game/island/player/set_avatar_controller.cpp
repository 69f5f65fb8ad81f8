/*
 * Lets the newcomer pick a face and a name, stores both and finishes that step of the guide.
 * Open() copies the template once for each face; a tap on a copy signals its index to Choose(),
 * which changes the big picture and the marks. OnSave() either refuses the name and leaves the
 * popup open, or stores the choice and lets Close() follow after a short delay.
 */
#include "game/island/player/set_avatar_controller.h"

#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/core/util.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/hud/top_ui_controller.h"
#include "game/menu/typed_text.h"
#include "game/net/net_error_code.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(SetAvatarController);
REGISTER_COMPONENT(SetAvatarItem);

void SetAvatarItem::Init(int idx) {
    _idx = idx;
    object().setName("avatar" + std::to_string(idx));
    avatar->setSprite(AvatarAndNameHelper::Instance().GetGameAvatarSprite(idx));
}

void SetAvatarController::Open() {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    const AvatarAndNameHelper& self = AvatarAndNameHelper::Instance();
    // The present name is only the placeholder. The field stays empty, which OnSave() takes as
    // keeping that name.
    nameInput->placeholder = self.GetSelfName();
    nameInput->setText("");
    for (int idx = 0; idx < AvatarNum; ++idx) {
        auto& item = itemTemplate->copy(itemTemplate->parent()).getOrAdd<SetAvatarItem>();
        item.Init(idx);
        item.onChosen.listen(*this, [this](int chosen) { Choose(chosen); });
        UIManager::AddButtonClickSound(item.object());
        _items.push_back(item);
    }
    itemTemplate->setActive(false);
    // Has to follow the loop, since Choose() marks the items collected there.
    Choose(self.GetAvatarId());
}

void SetAvatarController::Choose(int idx) {
    _currAvatarIdx = idx;
    avatar->setSprite(AvatarAndNameHelper::Instance().GetGameAvatarSprite(idx));
    // Goes through all items, so the former mark is cleared; an index outside the list leaves none
    // marked.
    for (int i = 0; i < std::ssize(_items); ++i) _items[i]->Select(i == idx);
}

void SetAvatarController::OnSave() {
    // Taps during the 0.3 seconds before Close() would otherwise save and log the name again.
    if (_closing) return;
    const std::string current = AvatarAndNameHelper::Instance().GetSelfName();
    std::string name = typedText(*nameInput);
    if (name.empty()) {
        name = current;
    } else if (!Util::isValidName(name)) {
        nameInput->setText("");  // so that closing once more keeps the name they have
        NoticeController::Show(
            "", NetErrorCode::getDescription(NetErrorCode::ClientErrorCode::INVALID_CHARACTERS));
        return;
    }
    _closing = true;
    nameInput->setText(name);
    AvatarAndNameHelper::Instance().SetSelfAvatarAndName(_currAvatarIdx, name);
    GuideUtil::SetGuideFinished(GuideStep::AvatarAndName);
    after(*this, 0.3, [this] { Close(); });
    // A name equal to the present one is logged as random, even if the player typed it in.
    LogManager::Instance().LogNewGuideName(std::to_string(_currAvatarIdx), name,
                                           name == current ? "random" : "customize");
    LogManager::Instance().LogNewbie("name");
}

void SetAvatarController::Close() {
    if (IsClosing()) return;
    UIPopupBase::Close();
    UIGuider::Instance().Hide();
    if (auto* bar = TopUIController::Current()) bar->GuideSwipeDown();
}
