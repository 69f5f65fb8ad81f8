/*
 * Decides whether a step is finished from two sources, the server's list from the login and flags
 * in LocalStorage. SetGuideFinished reports a key and sets its flag, but the list in memory stays
 * as it was, so for the rest of the session the flag gives the answer. At the next login
 * InitFinishedGuides reports again the steps whose flags the server's list still lacks.
 */
#include "game/ui/guide/guide_util.h"

#include <algorithm>
#include <utility>

#include "game/core/login_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/account.h"
#include "game/net/messages/login.h"
#include "game/net/net_manager.h"
#include "game/net/protocol_sequencer.h"

namespace {

const AtLogin finishedGuidesAtLogin{
    LoginStep::FinishedGuides, [](const S2CLogin& reply) {
        GuideUtil::InitFinishedGuides({reply.finishedGuides.begin(), reply.finishedGuides.end()});
    }};

constexpr int SERVER_SPIN_GUIDE_COUNT = 18;

constexpr std::pair<GuideStep, std::string_view> steps[] = {
#define STEP(name, value) {GuideStep::name, #name},
    GUIDE_STEPS(STEP)
#undef STEP
};

std::vector<std::string> _finishedGuides;  // as the server knew them at the login

// "Spin" becomes "guide_Spin". Free names get the same prefix, so one that equals a step's name
// shares its entry.
std::string keyOf(std::string_view name) { return "guide_" + std::string(name); }

std::string_view nameOf(GuideStep step) {
    for (auto [known, name] : steps)
        if (known == step) return name;
    return "Invalid";
}

void report(std::vector<std::string> keys) {
    C2SSetGuideFinish message;
    message.guideKeys.assign(keys.begin(), keys.end());
    NetManager::Instance().Notify(message);
}

}  // namespace

bool GuideUtil::IsGuideFinished(GuideStep step) {
    // Past the first island these steps count as finished even if no key was ever stored for them.
    if (IsNewbieGuide(step) && KProfileManager::Instance().IslandId() > 1) return true;
    return IsGuideFinished(nameOf(step));
}

bool GuideUtil::IsGuideFinished(std::string_view name) {
    std::string key = keyOf(name);
    return ExistInServerGuides(key) || LocalStorage::GetBool(key);
}

void GuideUtil::SetGuideFinished(GuideStep step) { SetGuideFinished(nameOf(step)); }

void GuideUtil::SetGuideFinished(std::string_view name) {
    std::string key = keyOf(name);
    if (ExistInServerGuides(key)) return;
    report({key});
    LocalStorage::SetBool(key, true);
}

void GuideUtil::InitFinishedGuides(std::vector<std::string> guides) {
    // Must be stored before the loop, since ExistInServerGuides searches this list.
    _finishedGuides = std::move(guides);
    std::vector<std::string> unreported;
    for (auto [step, name] : steps)
        if (std::string key = keyOf(name); LocalStorage::GetBool(key) && !ExistInServerGuides(key))
            unreported.push_back(std::move(key));
    if (!unreported.empty()) report(std::move(unreported));
}

bool GuideUtil::ExistInServerGuides(std::string_view guideKey) {
    return std::ranges::find(_finishedGuides, guideKey) != _finishedGuides.end();
}

bool GuideUtil::IsNewbieGuide(GuideStep step) {
    return step >= GuideStep::IslandShop && step < GuideStep::NewbieEnd;
}

bool GuideUtil::IsNewbieGuideFinished() {
    // NewbieEnd lies just outside the range of IsNewbieGuide, so IsGuideFinished doesn't look at
    // the island for it; that is why it is asked here.
    return KProfileManager::Instance().IslandId() > 1 || IsGuideFinished(GuideStep::NewbieEnd);
}

int GuideUtil::GetSpinCount() {
    if (!KProfileManager::InstanceExists()) return 0;
    auto& profile = KProfileManager::Instance().Profile();
    // A sequence number of 1 adds nothing: with spinCount 10 and SpinSeq 3 the result is 12.
    // Without a profile it is 0, so IsServerGuideFinish is false until one is there.
    return profile ? profile->spinCount + ProtocolSequencer::SpinSeq() - 1 : 0;
}

bool GuideUtil::IsServerGuideFinish() { return GetSpinCount() >= SERVER_SPIN_GUIDE_COUNT; }
