/*
 * Fills a board with what attacks, raids and spins bring an event, and hides the rows that pay
 * nothing. show writes the labels, joins lines that say the same, then goes through the rows to
 * find the height that it gives infoNode and returns. On request the last row is replaced by a
 * ThreeOfKindItem, which reads the payout from the activity again by itself.
 */
#include "game/activities/counting/payout_board.h"

#include "game/activities/activity_base.h"
#include "game/content/res_manager.h"
#include "game/data/records/collect_payout.h"

REGISTER_COMPONENT(CollectInfoBoardHelper);
REGISTER_COMPONENT(ThreeOfKindItem);

// What the event counts looks as it does on the reels.
static Ref<Sprite> symbolOf(const ActivityBase& activity) {
    // An event without a sprite of this name is shown by its icon.
    const Ref<Sprite> symbol = activity.getSpriteByName("symbol_activity");
    return symbol ? symbol : activity.getSpriteByName(ActivityBase::activityIconName);
}

// Two outcomes that both pay 1 need no line each.
static void joinLines(int pays, int otherPays, Object& line, Object& otherLine) {
    // With 1 and 1 the second line goes and the first moves to y 0, keeping its x. With 1 and 2
    // both stay where they are.
    if (pays != 1 || otherPays != 1) return;
    line.setPosition({line.position().x, 0, 0});
    otherLine.setActive(false);
}

float CollectInfoBoardHelper::show(const ActivityBase& activity, bool anyThree) {
    const CollectPayout pays(activity.getCollectPayout());
    for (const auto& [label, value] : {std::pair{&attackBetLabel, pays.attackBet},
                                       {&attackBlockBetLabel, pays.attackBlockBet},
                                       {&raidBetLabel, pays.raidBet},
                                       {&raidPerfectBetLabel, pays.raidPerfectBet},
                                       {&slot1SymbolLabel, pays.slot1Symbol},
                                       {&slot2SymbolLabel, pays.slot2Symbol},
                                       {&slot3SymbolLabel, pays.slot3Symbol}})
        (*label)->setText(std::to_string(value));
    joinLines(pays.attackBet, pays.attackBlockBet, *attackInfo, *attackBlockInfo);
    joinLines(pays.raidBet, pays.raidPerfectBet, *raidInfo, *raidPerfectInfo);
    // Without a sprite the images keep what they have.
    if (const Ref<Sprite> symbol = symbolOf(activity))
        for (const Ref<Image>& image : activityIconList) image->setSprite(symbol);

    // A row with two values goes by the smaller one: 3 and 2 show the row, 3 and 0 hide it.
    const std::pair<Object&, int> rows[] = {{*attackNode, std::min(pays.attackBet, pays.attackBlockBet)},
                                            {*raidNode, std::min(pays.raidBet, pays.raidPerfectBet)},
                                            {*hit1Node, pays.slot1Symbol},
                                            {*hit2Node, pays.slot2Symbol},
                                            {*hit3Node, pays.slot3Symbol}};
    constexpr float rowHeight = 90;
    float height = 0;
    // As an index this is past the end, so it stands for "no row shown" and the check after the
    // loop leaves the lines alone.
    std::size_t lastRow = lines.size();
    for (std::size_t i = 0; i < std::size(rows); ++i) {
        rows[i].first.setActive(rows[i].second >= 1);
        if (rows[i].second < 1) continue;
        height += rowHeight;
        lastRow = i;
    }
    // The line under the last visible row would part it from nothing. If only attacks and raids
    // pay, lastRow is 1 and lines[1] goes.
    if (lastRow < lines.size()) lines[lastRow].setActive(false);
    // The height stays as it was counted, with hit3Node's 90 now meant for the new item. If three
    // of a kind pay nothing, hit3Node is hidden already and no item is made.
    if (anyThree && hit3Node->isActive()) {
        hit3Node->setActive(false);
        ThreeOfKindItem::createItem(activity, *infoNode);
    }
    infoNode->setSize({infoNode->size().x, height});
    return height;
}

void ThreeOfKindItem::createItem(const ActivityBase& activity, Object& parent) {
    if (const Ref<Template> view =
            ResManager::Instance().LoadScenePrefab("ActivityCommon", "ThreeOfKindItem"))
        view->instantiate(&parent).getOrAdd<ThreeOfKindItem>().init(activity);
}

void ThreeOfKindItem::init(const ActivityBase& activity) {
    activityIcon->setSprite(symbolOf(activity));
    collectLabel->setText(std::to_string(CollectPayout(activity.getCollectPayout()).slot3Symbol));
}
