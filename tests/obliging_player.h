#pragma once

#include <map>

#include "game/store/buy_button.h"
#include "game/ui/guide/guide_util.h"
#include "tests/onlooker.h"

// Does what the screen asks for: follows the tutorial, fires and digs, collects what is given and closes what is
// only shown or for sale. It goes by what a finger would reach, so it also gets past a popup that it has never seen.
class ObligingPlayer {
public:
    // A command of engine/platform/drive.h; empty while nothing asks.
    std::string nextMove() {
        if (!UIManager::InstanceExists() || UIManager::Instance().interactMask->IsHeld()) return "";
        if (UIManager::Instance().PopupCount() == 0) {
            if (Object::findShown("guideSwipeDown")) return swipeToSlot;
            if (Object::findShown("guideSwipeUp")) return swipeToIsland;
        }
        if (Object::findShown("dragMask")) return guidedMerge();
        if (Onlooker::isAtHome()) {
            tries_.clear();
            return "";
        }

        std::vector<TouchSpot> spots = findTouchSpots();
        std::erase_if(spots, [](const TouchSpot& spot) { return !spot.takesTaps || isForSale(spot); });
        if (spots.empty() || showsTheBar(spots)) return "";
        const TouchSpot& spot = *std::ranges::min_element(
            spots, {}, [&](const TouchSpot& one) { return reluctance(one) + tries_[nameOf(one)]; });
        ++tries_[nameOf(spot)];
        return Onlooker::tapCommand(spot.at);
    }

    static constexpr auto swipeToSlot = "drag 320 400 320 800 0.2",
                          swipeToIsland = "drag 320 800 320 400 0.2";

private:
    // After so many taps in vain on what is more inviting, it gets its turn.
    static int reluctance(const TouchSpot& spot) {
        if (Onlooker::soundsLike(
                spot, {"okbutton", "btnok", "save", "collect", "claim", "next", "attack_", "target"}))
            return 0;
        return Onlooker::soundsLikeAWayOut(spot) ? 4 : 20;
    }
    static bool isForSale(const TouchSpot& spot) { return spot.object->get<BuyButton>(); }
    static std::string nameOf(const TouchSpot& spot) { return nameWithScreen(*spot.object); }

    // Then nothing covers the game, though a step of the tutorial may be waiting.
    static bool showsTheBar(const std::vector<TouchSpot>& spots) {
        return std::ranges::any_of(spots,
                                   [](auto& spot) { return spot.object->name() == "currencyController"; });
    }

    // The board's tutorial shows a merge of three, then one of five.
    static std::string guidedMerge() {
        const auto tile = [](const char* name) { return Onlooker::placeOf(*Object::findShown(name)); };
        return GuideUtil::IsGuideFinished(GuideStep::EquipMerge5)
                   ? Onlooker::dragCommand(tile("grid_1_0"), tile("grid_0_3"), 0.4)
                   : Onlooker::dragCommand(tile("grid_0_0"), tile("grid_0_1"), 0.4);
    }

    std::map<std::string, int> tries_;  // since the player was last at home
};
