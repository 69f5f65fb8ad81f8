/*
 * Handles the links that open the game. A received link is split into an inviter's id or a fan
 * page code, kept in memory while there is no player, and otherwise written to local storage
 * before the server is asked. The stored value is cleared only once the server has answered, so an
 * unfinished invitation or code survives a restart. Invitations run side by side, one routine per
 * inviter, while only one fan page request runs at a time and a new one replaces it.
 */
#include "game/social/social_reward_manager.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <ranges>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_turn.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/net/messages/social.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/notice_controller.h"
#include "services/dynamic_links.h"

static const AtLogin linksAtLogin{
    LoginStep::CachedInvite, [](const S2CLogin&) { SocialRewardManager::Instance().handleCacheInvite(); }};
static const ReleasedAtRestart linksAtRestart{ReleaseStep::SocialRewards, SocialRewardManager::Release};

namespace {

constexpr std::string_view inviterNewIdKey = "InviterNewId", receivedCodeKey = "ReceivedCode";
constexpr double secondsUntilRetry = 1;

bool hasPlayer() { return KProfileManager::Instance().Profile() != nullptr; }

// What follows the start of a link, when that is its only parameter.
std::string linkValue(std::string_view link, const std::string& start) {
    // A further '=' means that more parameters follow, and then the whole link is ignored: after a
    // start ending in "id=", the rest "42" gives "42", but "42&x=1" gives nothing.
    if (!link.starts_with(start)) return {};
    link.remove_prefix(start.size());
    return link.find('=') != link.npos ? "" : std::string(link);
}

std::vector<std::string> getReceivedCodeList() {
    const std::string stored = LocalStorage::GetString(receivedCodeKey);
    std::vector<std::string> codes;
    // Empty parts are dropped, so an empty stored text gives an empty list.
    for (const auto code : std::views::split(stored, '|'))
        if (!code.empty()) codes.emplace_back(code.begin(), code.end());
    return codes;
}

void addReceivedCode(const std::string& code) {
    constexpr std::size_t codesKept = 2;
    std::vector<std::string> codes = getReceivedCodeList();
    codes.push_back(code);
    // The oldest goes first: "A|B" with C added becomes "B|C". A code that has dropped out is no
    // longer held back by RequestFanpageReward.
    if (codes.size() > codesKept) codes.erase(codes.begin());
    LocalStorage::SetString(receivedCodeKey, fmt::format("{}", fmt::join(codes, "|")));
}

// After any other error the code may still be good.
bool isLastWordOnCode(const S2C& reply) {
    // This relies on the numbering: every error from CODE_NOT_EXIST to REWARD_ALREADY_CLAIMED must
    // be final for the code.
    return reply.Succeed() || (reply.errorCode >= NetErrorCode::FanpageError::CODE_NOT_EXIST &&
                               reply.errorCode <= NetErrorCode::FanpageError::REWARD_ALREADY_CLAIMED);
}

}  // namespace

std::string SocialRewardManager::linksSite() { return Options::text("links.dynamicLinkDomain"); }

void SocialRewardManager::Init() {
    inited = true;
    DynamicLinks::subscribe(*this, [this](const std::string& link) { OnDynamicLinkReceived(link); });
}

void SocialRewardManager::OnDynamicLinkReceived(const std::string& link) {
    logInfo("[DynamicLinksManger] Received dynamic link {}", link);
    // The two prefixes differ, so a link reaches at most one of the handlers.
    if (std::string id = linkValue(link, inviteUrlPrefix() + "id="); !id.empty()) OnInviteLinkReceived(id);
    if (std::string code = linkValue(link, fanpageUrlPrefix() + "code="); !code.empty())
        OnFanpageLinkReceived(code);
}

// Invitations

Flow<std::string> SocialRewardManager::GetInviteLink(bool isShort) {
    if (!inited) {
        logError("[DynamicLinksManger] the links service is not initialised");
        co_return "";
    }
    const DynamicLinks::Components components{
        inviteUrlPrefix() + "id=" + KProfileManager::Instance().UserId(), linksSite(), "in_app_invite",
        Options::text("packageName")};
    if (!isShort) {
        const std::string link = DynamicLinks::longLink(components);
        logInfo("Long dynamic link {}", link);
        co_return link;
    }
    const Later<std::string> made;
    DynamicLinks::shortLink(components, [made](std::optional<std::string> link) {
        if (link) logInfo("Generated short link {}", *link);
        else logError("Short link creation failed");
        // A failure sets an empty text, as otherwise whoever awaits the link would never be
        // resumed.
        made.set(link.value_or(""));
    });
    co_return co_await made;
}

void SocialRewardManager::OnInviteLinkReceived(std::string inviterId) {
    logInfo("[DynamicLinksManger]: invite's id={}", inviterId);
    if (!hasPlayer()) {
        // A second link before login replaces the first; handleCacheInvite takes over whichever is
        // left.
        cacheInviterId = std::move(inviterId);
        return;
    }
    // Stored before the server is asked, so that the next login can try again if the game closes
    // first. tellInviter clears it.
    LocalStorage::SetString(LocalStorage::Key::Invite, inviterId);
    ResolveInvite(std::move(inviterId), true);
}

void SocialRewardManager::handleCacheInvite() {
    // The code is only moved to storage here; asking for its reward is left to
    // ResolveFanpageReward.
    if (!cacheFanpageCode.empty())
        LocalStorage::SetString(LocalStorage::Key::FanpageCode, std::exchange(cacheFanpageCode, {}));

    const std::string inviterId = std::exchange(cacheInviterId, {});
    // The newcomer key keeps the inviter past the return below, until handleInviteLinkAfterGuide
    // reads it.
    if (!inviterId.empty() && GuideUtil::GetSpinCount() == 0)
        LocalStorage::SetString(inviterNewIdKey, inviterId);
    if (!GuideUtil::IsServerGuideFinish()) return;
    if (!inviterId.empty()) LocalStorage::SetString(LocalStorage::Key::Invite, inviterId);
    // The newcomer's inviter goes first. If both keys hold the same id, the second call finds the
    // first still running and is dropped, so the server is told isOldUser = false.
    handleInviteLinkAfterGuide();
    ResolveInvite(LocalStorage::GetString(LocalStorage::Key::Invite), true);
}

void SocialRewardManager::handleInviteLinkAfterGuide() {
    ResolveInvite(LocalStorage::GetString(inviterNewIdKey), false);
}

void SocialRewardManager::ResolveInvite(std::string inviterId, bool isOldUser) {
    if (inviterId.empty() || !hasPlayer() || inviterId == KProfileManager::Instance().UserId() ||
        FacebookManager::Instance().isFriend(inviterId))
        return;
    // An unknown inviter gets an idle routine here. One still running is left alone, so repeated
    // links don't send the same invitation twice at once.
    Routine& telling = invites_[inviterId];
    if (!telling.isRunning()) telling = run(*this, tellInviter(inviterId, isOldUser));
}

Flow<> SocialRewardManager::tellInviter(std::string inviterId, bool isOldUser) {
    C2SRewardNativeInviter invite;
    invite.inviterId = inviterId;
    invite.inviteeName = KProfileManager::Instance().Profile()->name;
    invite.isOldUser = isOldUser;
    // An empty answer means that no reply came, and the request is repeated each second without
    // limit. A reply with an error also ends the loop.
    Answer<S2CRewardNativeInviter> answer;
    while (!(answer = co_await request<S2CRewardNativeInviter>(invite))) co_await seconds(secondsUntilRetry);

    // Another link may have replaced the stored id during the wait, so a key is emptied only if it
    // still holds this inviter.
    for (const std::string_view key : {LocalStorage::Key::Invite, inviterNewIdKey})
        if (LocalStorage::GetString(key) == inviterId) LocalStorage::SetString(key, "");
    if (answer.succeeded()) FacebookManager::Instance().addFriendRequest(answer->nativeFriendRequest);
}

// Codes

void SocialRewardManager::OnFanpageLinkReceived(std::string code) {
    logInfo("[DynamicLinksManger]: received fanpage code={}", code);
    if (!hasPlayer()) {
        cacheFanpageCode = std::move(code);
        return;
    }
    LocalStorage::SetString(LocalStorage::Key::FanpageCode, code);
    // While there is no scene or the loading one, the code stays in storage for a later
    // ResolveFanpageReward.
    const SceneType scene = SceneManager::Instance().CurrSceneType();
    if (scene != SceneType::None && scene != SceneType::Loading) RequestFanpageReward(std::move(code));
}

Later<bool> SocialRewardManager::ResolveFanpageReward() {
    return RequestFanpageReward(LocalStorage::GetString(LocalStorage::Key::FanpageCode));
}

Later<bool> SocialRewardManager::RequestFanpageReward(std::string code) {
    const Later<bool> finished;
    // Nothing to ask for, or a code already settled: the caller gets its answer at once and a
    // running request isn't disturbed.
    if (code.empty() || std::ranges::count(getReceivedCodeList(), code) > 0) {
        finished.set(false);
        return finished;
    }
    // A stopped redeem can't answer any more, so its waiter is released here with false before the
    // new request takes its place.
    if (fanpage_.isRunning()) {
        fanpage_.stop();
        fanpageFinished_.set(false);
    }
    fanpageFinished_ = finished;
    fanpage_ = run(*this, redeem(std::move(code), finished));
    return finished;
}

Flow<> SocialRewardManager::redeem(std::string code, Later<bool> finished) {
    C2SGetFanpageReward ask;
    ask.code = code;
    auto answer = co_await request<S2CGetFanpageReward>(ask, {.spinner = Spinner::WhenSlow});
    const bool isLate = !answer;
    while (!answer) {  // it goes on unseen, and holds nobody up
        finished.set(false);
        co_await seconds(secondsUntilRetry);
        answer = co_await request<S2CGetFanpageReward>(ask);
    }

    // If a newer code was stored during the wait, it stays. Errors that aren't final keep this
    // code too, so that it can be tried again.
    if (isLastWordOnCode(*answer.reply) && LocalStorage::GetString(LocalStorage::Key::FanpageCode) == code) {
        LocalStorage::SetString(LocalStorage::Key::FanpageCode, "");
        addReceivedCode(code);
    }
    std::optional<Turn> turn;
    // After a late answer the caller has already been let go, so the popup must wait for its turn
    // among the others. A prompt answer is still being waited for and shows directly.
    if (isLate) turn = co_await nextTurn(*this);
    if (answer.succeeded()) {
        // True is set from the popup's callback and not when it opens, so that a queue waiting on
        // this request doesn't move on too soon.
        SystemRewardController::createAndPopup(answer->reward, [finished] { finished.set(true); });
    } else {
        finished.set(false);
        NoticeController::Show("", answer.errorText());
    }
}
