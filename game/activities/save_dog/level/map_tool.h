#pragma once

#include "engine/base/json.h"
#include "engine/world/object.h"

class BalloonController;
class LevelController;
class SaveTheDogActivity;
class Template;

// Builds a level from its file: a grid of cells, counted from the bottom left.
class MapTool {
public:
    static constexpr int row = 17, col = 15;
    static constexpr int offsetX = -310, offsetY = -400,
                         gridWidth = 44;   // the first centre and a cell, in hundredths
    static constexpr int offsetY2 = -354;  // where the file's hint has that centre
    static constexpr float plankWidth = 2.6f;

    // What is wrong with a cell is logged and skipped. None for a level without a dog.
    static LevelController* generateOneLevel(const SaveTheDogActivity& activity, const Json& root,
                                             const Template& levelTemplate, Object& parent);
    static Object* generateMapItemGo(const SaveTheDogActivity& activity, const std::string& mapItemName,
                                     Object& parent);

private:
    static void placeCells(const SaveTheDogActivity& activity, const Json& root, LevelController& level);
    static void placeDogs(const SaveTheDogActivity& activity, const Json& root, LevelController& level);
    static void fillBelow(const SaveTheDogActivity& activity, const Json& root, LevelController& level);
    static void updateDogPosOnPlank(Vec3 plank, LevelController& level);
    static void setBalloonTarget(BalloonController& balloon, LevelController& level);
};
