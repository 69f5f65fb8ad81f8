#include "tools/soaker/referee.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/base/clock.h"
#include "engine/platform/input.h"
#include "engine/widgets/widgets.h"
#include "game/app/inspection.h"
#include "game/ui/guide/guide_mask.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"
#include "tests/onlooker.h"

namespace {

constexpr double longestStandstill = 60, longestWayHome = 300;
constexpr double countEvery = 20, longestRest = 30;
constexpr double longestWait = 30;  // for an answer: what it has booked may show as a difference only then
constexpr double longestAnimation = 1.5;

bool isLocked() { return UIManager::InstanceExists() && UIManager::Instance().interactMask->IsHeld(); }
bool showsSpinner() {
    return UIManager::InstanceExists() && UIManager::Instance().netWaitController->IsHeld();
}
bool isGuided() { return UIGuider::InstanceExists() && UIGuider::Instance().inGuide; }

// From the top. Notices lie on layers of their own.
std::vector<UIPopupBase*> openPopups() {
    std::vector<UIPopupBase*> open;
    if (!UIManager::InstanceExists()) return open;
    for (Object* root : std::views::reverse(UIManager::Instance().Layer(UILayer::Popup).children()))
        if (auto* popup = root->get<UIPopupBase>(); popup && popup->IsOpen()) open.push_back(popup);
    return open;
}

// What has been built brings its chest at once, as what has been paid for comes at once; the album, the board and
// the jigsaw open theirs over themselves; a card that was chosen shows its set; a chest opens when it has flown; and an island that
// loads for long says so.
bool comesOverOthers(const UIPopupBase& popup) {
    constexpr std::string_view onPurpose[] = {
        "EquipGetPopupController", "CardGetPopupController",   "StoreRewardController",
        "WildCardController",      "MergeUseEquipController",  "SeasonCardPopController",
        "CardPopupController",     "PieceRewardPopController", "TargetIslandLoadingController"};
    return std::ranges::any_of(onPurpose, [&](auto name) { return popup.object().name().starts_with(name); });
}

bool isSeen(const UIPopupBase& popup) {
    const Group* group = popup.object().get<Group>();
    return !group || group->touchable;
}

}  // namespace

// The tutorial may take long while it gets on, and where it wants a certain drag only luck finds that.
void Referee::afterFrame() {
    const bool answered = std::exchange(answers_, mischief_.answers()) != mischief_.answers();
    const bool excused = isGuided() && (answered || Object::findFirst<GuideDragMask>());
    if (Onlooker::isAtHome() || excused) lastAtHome_ = Clock::time();
    if (!isLocked() && !showsSpinner()) lastUnlocked_ = Clock::time();
    watchPopups();
}

// What opens below the tutorial was not asked for, nor what opens over popups of which the player has touched none.
void Referee::watchPopups() {
    const std::vector<UIPopupBase*> open = openPopups();
    if (Input::pointerWentDown() || Input::backWentDown()) touched_.push_back(topPopup_);
    if (Input::pointerWentDown() && topPopup_ && topPopup_->IsClosing())  // the next below may take the tap
        touched_.insert(touched_.end(), open.begin(), open.end());
    const Ref<UIPopupBase> before = std::exchange(topPopup_, open.empty() ? nullptr : open.front());
    const auto hasClosed = [](const auto& popup) { return !popup || !popup->IsOpen(); };
    std::erase_if(shown_, hasClosed);
    if (!topPopup_ || std::ranges::count(shown_, topPopup_)) return;  // uncovered at most
    shown_.push_back(topPopup_);
    const std::string opened = nameWithScreen(topPopup_->object());
    const bool asked = Input::pointerWentUp();  // by the tap that opens it, which may begin a tutorial too
    if (isGuided() && Object::findFirst<GuideMask>() && !asked)
        intrusion_ = opened + " opens below the tutorial";
    const bool covers = before && !before->IsClosing() && isSeen(*before) &&
                        before->object().siblingIndex() < topPopup_->object().siblingIndex();
    std::erase_if(touched_, hasClosed);
    if (covers && touched_.empty() && !comesOverOthers(*topPopup_))
        intrusion_ = fmt::format("{} opens over {}", opened, nameWithScreen(before->object()));
}

std::string Referee::takeIntrusion() { return std::exchange(intrusion_, {}); }

double Referee::since(double moment) const {
    return Clock::time() - std::max(moment, mischief_.lastTrouble());
}
double Referee::timeAway() const { return Clock::time() - lastAtHome_; }

std::string Referee::deadEnd(bool anythingToTouch) {
    if (anythingToTouch || Onlooker::isAtHome()) lastTouchable_ = Clock::time();
    if (since(lastUnlocked_) > longestStandstill)
        return isLocked() ? "the touch lock stays" : "the spinner stays";
    if (since(lastTouchable_) > longestStandstill) return "nothing can be tapped";
    if (since(lastAtHome_) < longestWayHome) return "";
    return isGuided() ? "the tutorial doesn't go on" : "closing and going back don't lead to slot or island";
}

std::string Referee::wrongCounts() {
    const Shared<KProfile>& profile = KProfileManager::Instance().Profile();
    if (profile != profile_.lock()) {
        profile_ = profile;
        isCounted_ = false;
        agreedAt_ = Clock::time();
    }
    if (!rest_ && Clock::time() - lastCounted_ < countEvery) return "";
    lastCounted_ = Clock::time();
    const bool disturbed = rest_ && rest_->answers != mischief_.answers();
    const std::string wrong = disturbed ? "" : Onlooker::differences(server_);
    if (wrong.empty() || mischief_.lastLoss() + longestWait > agreedAt_) rest_.reset();
    else if (!rest_) rest_ = Rest{Clock::time(), mischief_.answers()};
    if (wrong.empty() && !disturbed) agreedAt_ = Clock::time();
    if (!rest_ && !disturbed) isCounted_ = true;
    return rest_ && Clock::time() - rest_->began > longestRest ? wrong : "";
}

std::vector<std::string> Referee::lastingBlemishes() {
    std::map<std::string, double> now;
    std::vector<std::string> lasting;
    for (const std::string& blemish : findBlemishes()) {
        const double first = blemishedSince_.try_emplace(blemish, Clock::time()).first->second;
        now[blemish] = first;
        if (Clock::time() - first >= longestAnimation) lasting.push_back(blemish);
    }
    blemishedSince_ = std::move(now);
    return lasting;
}

void Referee::beginAnew() {
    lastAtHome_ = lastUnlocked_ = lastTouchable_ = lastCounted_ = Clock::time();
    rest_.reset();
}
