#pragma once

#include "engine/widgets/stroke.h"
#include "game/activities/activity_manager.h"
#include "game/activities/save_dog/level/map_item_type.h"
#include "game/activities/save_dog/save_the_dog_activity.h"

class MapPiece;
class PlayController;

// One attempt at a level. It starts the pieces in their order, and is what they know of the game.
class LevelController : public Component {
public:
    // None when the index or the file can't be played.
    static LevelController* loadLevelByLevelIndex(SaveTheDogActivity& activity, int levelIndex,
                                                  Object& parent);

    void init(PlayController& playController);
    void prepareForGame();
    void startGame();
    bool isEatBoneDone();  // when the time is up; if not, the level is lost

    // What there is before the player draws: the moving hand of a level that explains itself, or the hint that is paid
    // for. False when no line shows.
    bool showLineToDraw(bool isPaid);
    void showTip(bool show);
    void hideGuide();

    // For the pieces. One that is gone stays in its list, as an empty reference.
    std::vector<Ref<MapPiece>>& list(PieceList which) { return lists[static_cast<std::size_t>(which)]; }
    Object& getNearDog(Vec2 from);
    bool isLevelOver() const;  // won
    void setIsEatBone() { _isEatBone = true; }
    void gameOver();
    Object* showParticleEffect(std::string_view name, const Object& inPlaceOf) const;
    Ref<Sprite> getSprite(std::string_view name) const;

    Field<Object> mapNode{this, "mapNode"};
    Field<Stroke> tipLine{this, "tipLine"};
    ActivityRef<SaveTheDogActivity> activity;

private:
    void showGuide();
    void hideTouchForbid();

    std::array<std::vector<Ref<MapPiece>>, static_cast<std::size_t>(PieceList::None)> lists;
    Ref<PlayController> _playController;
    Ref<Object> _guideHand;
    bool _isEatBone = false;
    bool _isGameing = false;
    bool guideFlag = false;
    std::string guideTips;
};
