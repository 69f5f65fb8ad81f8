/*
 * Shows the reward that waits in another app and opens that app's store page. The page address
 * comes from the reward's data, and the player's ids are added to it as a referrer.
 */
#include "game/menu/popups/migration_controller.h"

#include <cctype>

#include "engine/base/log.h"
#include "game/data/profile_manager.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

REGISTER_COMPONENT(MigrationController);

void MigrationController::createAndPopup(Shared<Reward> reward, std::function<void()> closeCallback) {
    if (!UIManager::Instance().Open<MigrationController>(std::move(reward), closeCallback) && closeCallback)
        closeCallback();
}

void MigrationController::Open(Shared<Reward> reward, std::function<void()> closeCallback) {
    migrationReward = std::move(reward);
    if (closeCallback) onClosed.listen(nobody, std::move(closeCallback));
    UIPopupBase::Open();
    // With no reward there is nothing to show, so the popup closes itself again.
    if (!migrationReward) return delayClose();
    RewardGrid::showRow(*contentNode, migrationReward->items);
    // Without a text in the reward, the label keeps the one it has.
    if (const Str content = as<Str>(member(migrationReward->data, "content")); !content.empty())
        contentLabel->setText(content);
}

static std::string escapedForUrl(std::string_view text) {
    std::string escaped;
    // Unsigned, because isalnum is undefined for negative values. Bytes from 128 on are escaped
    // one by one: "é" in UTF-8 becomes %C3%A9.
    for (const unsigned char c : text) {
        if (c < 128 && (std::isalnum(c) || c == '_' || c == '-' || c == '.')) escaped += static_cast<char>(c);
        else escaped += fmt::format("%{:02X}", c);
    }
    return escaped;
}

// The referrer tells the other app whose game to take over.
void MigrationController::onGoStore() {
    const std::string url = migrationReward ? as<Str>(member(migrationReward->data, "url")) : Str();
    if (url.empty()) return Close();
    const KProfile& profile = *KProfileManager::Instance().Profile();
    std::string referrer = "uid=" + profile._id;
    if (!profile.fbId.empty()) referrer += "&fbid=" + profile.fbId;
    // The address must already contain a "?", since this adds a further parameter. Escaping keeps
    // the inner "=" and "&" within it: "uid=7&fbid=9" becomes "uid%3D7%26fbid%3D9".
    const std::string fullUrl = url + "&referrer=" + escapedForUrl(referrer);
    logInfo("fullUrl = {}", fullUrl);
    Phone::openUrl(fullUrl);
}
