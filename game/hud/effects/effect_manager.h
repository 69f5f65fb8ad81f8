#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/singleton.h"
#include "game/data/records/item.h"
#include "game/hud/effects/finish.h"

class Template;
class Text;
struct Reward;

// What a few callers add to a reward.
struct RewardOptions {
    Ref<Object> coinHolder, gemHolder, spinHolder;  // in place of the fly targets
    List<Shared<Reward>> cardPackRewards;           // of completed card sets, shown last
    bool needShowDynamicCard = false;
};

// Plays every effect over the game: rewards that fly into their counters, showers of coins, the signs of attack
// and raid. An effect belongs to it, not to its caller: a popup may close while its items fly.
// Effects stand still with the screens. Their positions are world units from the middle of the screen.
class EffectManager : public SingletonPersistent<EffectManager> {
public:
    // Where a node shows: on a screen that is its world position, in the world it depends on the camera.
    static Vec3 placeOf(const Object& node, Vec2 localPoint = Vec2(0));

    // Shows the items in their order and credits each as it lands. The items themselves stay as they are.
    Finish showRewardAnim(const Items& items, std::string_view reason);
    Finish showRewardAnim(const Items& items, std::string_view reason, const RewardOptions& options);
    // All at once, each from its place; credits them when the last has landed.
    Finish showMultiRewardAnim(const Items& items, const std::vector<Vec3>& posList, std::string_view reason);
    // The two halves of a box: it opens and gives its cards and equipment; the rest is listed, flies and is credited.
    Finish ShowBoxEffect(const Shared<Item>& item, std::string_view reason);
    Finish showBoxSubItemAnim(const Items& items, std::string_view reason);

    // Where bursts land, set by the screen that wants them; else on the top bar and the slot.
    Ref<Object> coinCustomeNode, spinCustomNode, gemCustomNode, petExpCustomNode, petFoodCustomNode,
        tokenCustomNode;

    // One item flies, and nothing is credited.
    Finish DoPlayFlyEffect(const Shared<Item>& item, Object* customTransform = nullptr,
                           Vec3 position = Vec3(0));
    Finish PlayFlyStarEffect(const Shared<Item>& item, Object* customTransform = nullptr);
    Finish showEggGetAnim(const Shared<Item>& item);
    Finish showTokenEffect(const Shared<Item>& item,
                           std::string_view reason);  // of any event, to its entrance
    // A trail of icons: one pops up, sends the others ahead along a path of `Util::getAverageBezierPath`, and follows.
    using Dress = std::function<void(Object& icon, bool leads)>;
    Finish _tokenFlyAnim(int count, const Ref<Template>& animPrefab, Vec3 startPos,
                         const std::vector<Vec3>& paths, Dress dress = {});

    // What a spin brings
    void showSlotWinCoin(int level);  // 1 to 3
    void showCoinBoomEffect(const std::string& particleName, Vec3 pos);
    Finish showAttackAnim();
    Finish showRaidAnim();

    // A new instance of a built-in template, which the caller destroys; none when there is no such.
    Object* getEffectObject(std::string_view path, Object* parent = nullptr);
    // Counts for a second; an empty tween when the numbers are equal.
    static Tween showNumChangeAnim(Text& label, int64_t originNum, int64_t currentNum);
    void enableScreenSwiper(bool enable);

    void created() override;

private:
    Finish play(Flow<> effect);

    std::array<std::vector<Ref<Object>>, 3> slotWinCoinArr;  // the showers of each level, used again
    std::map<std::string, Ref<Object>> dontDestroyParticleDic;
};
