#pragma once

#include "game/ui/view_holder.h"

class ActivityBase;

// The board that tells what attacks, raids and spins bring an event: common/PayoutBoard, 480 wide.
struct CollectInfoBoardHelper : ViewHolder {
    // Shows the rows that pay, with the event's symbol, and answers how high they are. With `anyThree` the last
    // row is that of three of a kind. 0 for an event without a payout.
    float show(const ActivityBase& activity, bool anyThree = false);

    Field<Object> infoNode{this, "infoNode"};
    Field<Object> attackNode{this, "attackNode"}, raidNode{this, "raidNode"};
    Field<Object> hit1Node{this, "hit1Node"}, hit2Node{this, "hit2Node"}, hit3Node{this, "hit3Node"};
    Fields<Object> lines{this, "lines"};  // below each row but the last
    Field<Text> attackBetLabel{this, "attackBetLabel"}, attackBlockBetLabel{this, "attackBlockBetLabel"};
    Field<Text> raidBetLabel{this, "raidBetLabel"}, raidPerfectBetLabel{this, "raidPerfectBetLabel"};
    Field<Text> slot1SymbolLabel{this, "slot1SymbolLabel"}, slot2SymbolLabel{this, "slot2SymbolLabel"};
    Field<Text> slot3SymbolLabel{this, "slot3SymbolLabel"};
    Field<Object> attackInfo{this, "attackInfo"}, attackBlockInfo{this, "attackBlockInfo"};
    Field<Object> raidInfo{this, "raidInfo"}, raidPerfectInfo{this, "raidPerfectInfo"};
    Fields<Image> activityIconList{this, "activityIconList"};
};

// The board's row for an event that counts three of any kind.
class ThreeOfKindItem : public Component {
public:
    static void createItem(const ActivityBase& activity, Object& parent);
    void init(const ActivityBase& activity);

private:
    Field<Image> activityIcon{this, "activityIcon"};
    Field<Text> collectLabel{this, "collectLabel"};
};
