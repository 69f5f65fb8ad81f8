#pragma once

#include "engine/widgets/widgets.h"
#include "engine/world/fields.h"

// The widgets of a view and the taps on its buttons, by name, and nothing else: the logic stands in the
// screen, which takes the holder from its own object in `Open`, fills the widgets and listens to the events.
//
//   auto& view = *object().get<CardsBoomIntroduceHelper>();
//   view.buttonLabel->setText(LocaleManager::L(EnumTextKey::cards_boom_buy));
//   view.clickEvent.listen(*this, [this] { openShop(); });
struct ViewHolder : Component {};
