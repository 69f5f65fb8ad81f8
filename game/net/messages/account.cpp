/*
 * Ties the fields of the account messages to the names they travel under. Replies with an empty
 * keys() add no fields of their own.
 */
#include "game/net/messages/account.h"

void C2SDeleteAccount::keys(Keys& key) { key("platform", platform)("appleToken", appleToken); }

void S2CDeleteAccount::keys(Keys&) {}

void C2SSetAvatarName::keys(Keys& key) { key("name", name)("avatarId", avatarId); }

// Uses the same two names as the request, so the reply states the name and avatar by itself.
void S2CSetAvatarName::keys(Keys& key) { key.always()("name", name)("avatarId", avatarId); }

void C2SGiveFeedback::keys(Keys& key) {
    key("content", content)("email", email)("reason", reason)("productId", productId);
}

void S2CGiveFeedback::keys(Keys&) {}

void C2SSetGuideFinish::keys(Keys& key) { key("guideKeys", guideKeys, When::Given); }

void C2SUploadNotification::keys(Keys& key) { key("token", token)("playerFlag", playerFlag); }

void S2CUploadNotification::keys(Keys&) {}
