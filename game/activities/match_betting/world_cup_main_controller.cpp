/*
 * Runs the betting screen: switches its tabs, builds their rows and keeps the gem count and the
 * red dot current. A tab's rows are built when it is first selected and noted in createdList; the
 * finished matches are requested before that. Taps on rows come in through onBet and onClaim,
 * which open popups, and the popups report back through updateBetInfo and updateClaimStatus once
 * the event holds the change. The event's reference can become empty while the screen is open, so
 * it is tested before rows or counts are read from it.
 */
#include "game/activities/match_betting/world_cup_main_controller.h"

#include "game/activities/activity_screens.h"
#include "game/activities/match_betting/world_cup_activity.h"
#include "game/activities/match_betting/world_cup_cells.h"
#include "game/activities/match_betting/world_cup_holders.h"
#include "game/activities/match_betting/world_cup_popups.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/widgets/counting_label.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(WorldCupRuleController);

Ref<WorldCupMainController> WorldCupMainController::createAndPopup(const WorldCupActivity& cup) {
    return openActivityScreen<WorldCupMainController>(cup.getIntroducePath(), cup);
}

void WorldCupMainController::Open(const WorldCupActivity& cup) {
    backAlpha = 200;
    logicCanCloseFlag = false;
    // Both this and the view have to be in place before selectTab below, which draws from them.
    _activity = cup;
    view = object().getOrAdd<WorldCupMainHelper>();
    view->tab1Event.listen(*this, [this] { selectTab(Upcoming); });
    view->tab2Event.listen(*this, [this] { selectTab(Finished); });
    view->tab3Event.listen(*this, [this] { selectTab(MyBets); });
    view->closeEvent.listen(*this, [this] { Close(); });
    // The path is worked out now and copied, so the handler doesn't depend on the event still
    // being there.
    view->infoEvent.listen(*this, [this, path = cup.getViewPath("WorldCupRulePopup")] {
        WorldCupRuleController::createAndPopup(path, view->infoNode->worldPosition(), 0.3f);
    });
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::WorldCupUpdate, {this, &WorldCupMainController::onWorldCupMatchsUpdate});
    events.AddListener(EventKeys::ItemChanged, {this, &WorldCupMainController::onItemChanged});

    CountingLabel::of(*view->gemLabel).show(KProfileManager::Instance().Gems());
    selectTab(Upcoming);
    UIPopupBase::Open();
}

void WorldCupMainController::DestroySelf() {
    // Only this screen's own guide is hidden; left alone, its tip would point at objects that are
    // being destroyed.
    if (guide.isRunning()) UIGuider::Instance().Hide();
    EventManager& events = EventManager::Instance();
    // These pairs have to match the ones added in Open, or an event would reach a screen that is
    // gone.
    events.RemoveListener(EventKeys::WorldCupUpdate, {this, &WorldCupMainController::onWorldCupMatchsUpdate});
    events.RemoveListener(EventKeys::ItemChanged, {this, &WorldCupMainController::onItemChanged});
    UIPopupBase::DestroySelf();
}

// Tabs

void WorldCupMainController::selectTab(Tab tab) {
    // Comes first, as refreshRedDot and refreshEmptyTab go by the current tab.
    _tabType = tab;
    for (int i = 0; i < TabCount; ++i) {
        view->viewList[i].object().setActive(i == tab);
        view->tabSelectList[i].setActive(i == tab);
    }
    refreshRedDot();
    refreshEmptyTab();
    // Rows built earlier are kept, so coming back to a tab costs no rebuild and no request.
    if (createdList[tab]) return;
    if (tab != Finished) createRows(tab);
    else if (!fetching.isRunning()) fetching = run(*this, createFinishedTab());
}

Flow<> WorldCupMainController::createFinishedTab() {
    // The player may change tabs during this wait. That does no harm: the rows go into the list of
    // their own tab, and createRows tests the event again.
    co_await WorldCupActivity::requestFinishMatches(_activity);
    createRows(Finished);
}

// Serves both the first build and a rebuild, since it clears the list before filling it.
void WorldCupMainController::createRows(Tab tab) {
    if (!_activity) return;
    const WorldCupActivity& cup = *_activity.get();
    // In the order of Tab, which indexes it.
    constexpr const char* rowViews[] = {"WorldCupCell", "WorldCupFinishCell", "WorldCupBetCell"};
    const Ref<Template> rowView =
        ResManager::Instance().LoadActivityPrefab(cup.getActivityName(), rowViews[tab]);
    // Leaving before the flag is set means that the next selection of the tab tries again.
    if (!rowView) return;
    createdList[tab] = true;
    Object& rows = *view->viewList[tab].content;
    rows.destroyChildren();

    if (tab == Upcoming)
        for (const auto& match : cup.getUpcomingMatches())
            addRow(rowView, rows).add<WorldCupCellController>().setMatchInfo(cup, *match, *this);
    if (tab == Finished)
        for (const auto& match : cup.getFinishMatches())
            addRow(rowView, rows).add<WorldCupFinishCellController>().setMatchInfo(cup, *match);
    if (tab == MyBets)
        for (const auto& bet : cup.getBetInfos())
            addRow(rowView, rows).add<WorldCupBetCellController>().setBetInfo(cup, *bet, *this);
    refreshEmptyTab();
}

// The empty sign needs a list that has been built and holds no row. Without the first condition, a
// tab still waiting for its matches would claim to have none.
void WorldCupMainController::refreshEmptyTab() {
    for (int i = 0; i < TabCount; ++i)
        view->emptyList[i].setActive(i == _tabType && createdList[i] &&
                                     !view->viewList[i].content->inChildren<ViewHolder>());
}

void WorldCupMainController::refreshRedDot() {
    if (!_activity) return;
    // Showing the player's bets counts as seeing them: new bets are reset and losses are marked as
    // seen.
    if (_tabType == MyBets) {
        betRedDotNum = 0;
        _activity->updateRedDotInfo();
    }
    // Elsewhere the two counts add up: two unclaimed wins and one new bet show 3. Wins that stay
    // unclaimed are counted again once the player leaves the tab.
    const int count = _tabType == MyBets ? 0 : _activity->getRedDotCount() + betRedDotNum;
    view->redDotCountLabel->setText(std::to_string(count));
    view->redDot->setActive(count > 0);
}

// What changes while it is open

void WorldCupMainController::onBet(int matchId, int result) {
    if (_activity) WorldCupBetController::createAndPopup(*_activity.get(), *this, matchId, result);
}

void WorldCupMainController::onClaim(int matchId, int result, int returnGems) {
    if (_activity)
        WorldCupClaimController::createAndPopup(*_activity.get(), *this, matchId, result, returnGems);
}

// Expects the event to hold the new bet already. Tickets of coming matches are updated in place,
// but the list of bets needs a new row and is rebuilt; if it was never built, its first selection
// will include the bet.
void WorldCupMainController::updateBetInfo() {
    if (!_activity) return;
    for (auto* row : object().allInChildren<WorldCupCellController>()) row->refreshBetInfo(*_activity.get());
    if (createdList[MyBets]) createRows(MyBets);
    // Raised before the refresh, which sets it back to 0 if the player's bets are on show.
    ++betRedDotNum;
    refreshRedDot();
}

void WorldCupMainController::updateClaimStatus() {
    if (!_activity) return;
    // Only the status has changed, so the rows stay, and a claimed win keeps its place until the
    // next rebuild.
    for (auto* row : object().allInChildren<WorldCupBetCellController>())
        row->refreshStatus(*_activity.get());
}

// After a relogin the event has to fetch its finished matches again.
void WorldCupMainController::onWorldCupMatchsUpdate() {
    // Tabs that were never built are left out, as they will read the new data when they are
    // selected.
    for (const Tab tab : {Upcoming, MyBets})
        if (createdList[tab]) createRows(tab);
    // A fetch under way builds the rows itself when it ends, so a second one isn't started.
    if (createdList[Finished] && !fetching.isRunning()) fetching = run(*this, createFinishedTab());
    refreshRedDot();
}

void WorldCupMainController::onItemChanged(const ItemChangeEventParam& param) {
    if (param.ItemType == ItemType::Gem)
        CountingLabel::of(*view->gemLabel).countTo(KProfileManager::Instance().Gems());
}

// The first time

void WorldCupMainController::ShowOver() {
    UIPopupBase::ShowOver();
    if (!GuideUtil::IsGuideFinished(GuideStep::WorldCupStart)) guide = run(*this, guideWorldCup());
}

Flow<> WorldCupMainController::guideWorldCup() {
    // Shows one tip and returns at once with a result to wait for, which the tap sets. The
    // callback holds a copy of it, so copies have to share one result.
    const auto explain = [](std::string text, Object& target, float tipAbove,
                            GuideHole hole = GuideHole::Rect) {
        const Later<bool> tapped;
        const GuideTip tip{std::move(text), tipAbove, true, true};
        UIGuider::Instance().GuideWithTip(
            target, tip, {}, [tapped] { tapped.set(true); }, hole);
        return tapped;
    };
    // Waits until no other popup has the turn, and keeps it in a local for as long as the guide
    // runs.
    const Turn turn = co_await nextTurn(*this);
    // Noted before the first tip, so a guide broken off halfway doesn't start again, while one
    // still waiting for its turn does.
    GuideUtil::SetGuideFinished(GuideStep::WorldCupStart);
    const auto& tabs = view->tabSelectList;
    co_await explain(LocaleManager::L(EnumTextKey::worldcup_guide_desc1), tabs[Upcoming], -2);
    // With no coming match there is no ticket to point at, and this step is left out.
    if (auto* first = object().inChildren<WorldCupCellController>())
        co_await explain(LocaleManager::L(EnumTextKey::worldcup_guide_desc2), first->object(), -2.4f);
    co_await explain(LocaleManager::L(EnumTextKey::worldcup_guide_desc3), tabs[Finished], -1.7f);
    co_await explain(LocaleManager::L(EnumTextKey::worldcup_guide_desc4), tabs[MyBets], -1.7f);
    co_await explain(LocaleManager::L(EnumTextKey::worldcup_guide_desc5), *view->infoNode, 1.7f,
                     GuideHole::Circle);
    UIGuider::Instance().Hide();
}

void WorldCupRuleController::createAndPopup(const std::string& path, Vec3 worldPos, float heightOffset) {
    // A second tap does nothing while the rules are showing.
    if (!UIManager::Instance().ExistsUI<WorldCupRuleController>())
        openActivityScreen<WorldCupRuleController>(path, worldPos, heightOffset);
}
