#pragma once

#include <string>

#include "game/flow/popup_order.h"
#include "game/net/net_error_code.h"
#include "game/ui/notice_controller.h"

// How the store tells that something went wrong.

inline void showErrorCode(std::int32_t code) {
    NoticeController::Show("", NetErrorCode::getDescription(code));
}

// Goes on when the notice has closed, by its button or by the back key.
inline Later<bool> noticeRead(std::string text) {
    return closed(NoticeController::Show("", std::move(text)));
}
