#pragma once

#include <cstdint>

#include "game/net/net_error_code.h"
#include "game/ui/until_answered.h"

// How the store tells that something went wrong.

inline void showErrorCode(std::int32_t code) {
    NoticeController::Show("", NetErrorCode::getDescription(code));
}
