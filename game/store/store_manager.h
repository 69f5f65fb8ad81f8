#pragma once

#include <memory>
#include <vector>

#include "game/core/singleton.h"
#include "game/data/records/record.h"

struct Product;
struct TriggerProduct;

// The store. It knows where in the game the player stands, which every purchase reports.
class StoreManager : public Singleton<StoreManager> {
public:
    enum class LogicScene { spin, build, merge, shop, voyage, card, wheel, pet, quest, westrush };

    void pushLogicScene(LogicScene scene) { orderSceneStack.push_back(scene); }
    void popLogicScene();
    LogicScene getLogicScene() const { return orderSceneStack.back(); }

    // Those of the offers that open later
    void updateActivityProducts(const List<Shared<Product>>& superSale,
                                const List<Shared<Product>>& multiTiers);
    void updateTriggerStore(const List<Shared<TriggerProduct>>& products);  // that a spin has brought

    // The two offers with an icon in the top bar
    bool IsAchievementPackAvailable() const;
    std::shared_ptr<TriggerProduct> getTriggerProduct(bool needGenerate);  // none while none runs

private:
    std::vector<LogicScene> orderSceneStack{LogicScene::spin};
};
