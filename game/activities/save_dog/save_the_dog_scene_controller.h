#pragma once

#include <map>

#include "game/activities/activity_manager.h"
#include "game/activities/save_dog/save_the_dog_activity.h"
#include "game/app/scenes/event_scene.h"
#include "game/data/on_the_way.h"

class PlayController;
class SaveTheDogMainUIController;
struct Reward;

// The scene of save the dog: it switches between the path of stages and the level that is played.
class SaveTheDogSceneController : public EventSceneController {
public:
    bool OnShow(ActivityBase* event) override;
    void showOver() override;
    void startGame(int level);
    void endGame();
    void Release() override;

    // What a won level has paid, until its end shows it. The event may be over by then.
    void cacheLevelReward(Items items, List<Shared<Reward>> cardPackRewards);

    Ref<Template> getMapItemPrefab(std::string_view name) const;

private:
    void preLoadMapItems();

    Ref<SaveTheDogMainUIController> saveTheDogUIController;
    Ref<PlayController> playController;
    ActivityRef<SaveTheDogActivity> activity;
    std::map<std::string, Ref<Template>, std::less<>> mapItemPrefabDic;
    Items cacheItems;
    std::unique_ptr<OnTheWay> booked;
    List<Shared<Reward>> cacheCardPackReward;
};
