#include "game/content/res_manager.h"

void ResManager::Init(std::function<void()> initOK) { initOK(); }
void ResManager::Release() {}

ResLoader ResManager::LoadUI(std::string_view) { return {}; }
void ResManager::UnloadAssetBundle(std::string_view, bool) {}

Ref<Template> ResManager::LoadScenePrefab(std::string_view, std::string_view) { return {}; }
Ref<Template> ResManager::LoadActivityPrefab(std::string_view, std::string_view) { return {}; }
Ref<Template> ResManager::LoadItemToActivityPrefab(std::string_view, std::string_view) { return {}; }
Ref<Template> ResManager::LoadSpecialOfferPrefab(std::string_view, std::string_view) { return {}; }
Ref<Template> ResManager::loadShareAnimPrefab(std::string_view, std::string_view) { return {}; }
Ref<Template> ResManager::LoadPrefab(std::string_view, std::string_view, std::string_view, bool, bool) { return {}; }

void ResManager::LoadIslandPrefab(std::string_view, bool, std::function<void(Ref<Template>)>) {}
void ResManager::UnloadIslandBundle(std::string_view) {}
void ResManager::UnloadSlotBundle(std::string_view) {}

Ref<Template> ResManager::RewardItemPrefab() { return {}; }
Ref<Template> ResManager::RewardsBoomItemPrefab() { return {}; }
Ref<Template> ResManager::RewardBoxItemPrefab() { return {}; }
Ref<Template> ResManager::RewardLoadingPrefab() { return {}; }
Ref<Template> ResManager::RewardItemBigPrefab() { return {}; }
Ref<Template> ResManager::RewardItemFinalPrefab() { return {}; }
Ref<Template> ResManager::CardGainPrefab() { return {}; }

Ref<Atlas> ResManager::LoadAtlas(std::string_view, std::string_view) { return {}; }
Ref<Atlas> ResManager::LoadActivitySpriteAtlas(std::string_view, std::string_view) { return {}; }
Ref<Atlas> ResManager::LoadRandomBoxSpriteAtlas(int) { return {}; }
Ref<Atlas> ResManager::LoadItemToActivitySpriteAtlas(std::string_view) { return {}; }
Ref<Atlas> ResManager::LoadIslandIconAtlas(std::string_view, std::string_view) { return {}; }
Ref<Sprite> ResManager::loadCardSprite(int) { return {}; }
void ResManager::unloadCardSprite(int) {}
Ref<SoundClip> ResManager::LoadAudioClip(std::string_view, std::string_view) { return {}; }
Ref<Font> ResManager::LoadFont(std::string_view, std::string_view) { return {}; }

Json ResManager::LoadJsonConfig(std::string_view) { return {}; }
Json ResManager::LoadActivityConfig(std::string_view, std::string_view) { return {}; }
void ResManager::unloadVotRes(std::string_view) {}

bool ResManager::IsIslandPrefabExists(std::string_view, bool) { return false; }
bool ResManager::IsDownloadResExist(std::string_view) { return false; }
bool ResManager::IsSpecialOfferResExists(std::string_view) { return false; }
