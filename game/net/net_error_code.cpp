/*
 * Finds the text for a failure code among the locale texts.
 */
#include "game/net/net_error_code.h"

#include "game/ui/locale/locale_manager.h"

std::string NetErrorCode::getDescription(std::int32_t errorCode) {
    // Made before the code is looked at, since each lookup below takes it as its second argument.
    const std::string unknown = LocaleManager::LFormat(EnumTextKey::error_popup_unknown, errorCode);
    if (errorCode == TimeOut::TIMEOUT) return LocaleManager::L(EnumTextKey::error_popup_timeout, unknown);
    if (errorCode == TimeOut::NO_INTERNET)
        return LocaleManager::L(EnumTextKey::error_popup_no_internet, unknown);
    // The number completes the key: 30 gives "error_popup_30".
    return LocaleManager::L(ERROR_DESC_BASE + std::to_string(errorCode), unknown);
}
