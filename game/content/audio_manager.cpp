#include "game/content/audio_manager.h"

void AudioManager::init() {}
void AudioManager::Release() { Singleton::Release(); }
int AudioManager::playMusic(std::string_view, bool, bool) { return 0; }
int AudioManager::playMusic(const Ref<SoundClip>&, bool, bool) { return 0; }
void AudioManager::pauseMusic() {}
void AudioManager::resumeMusic() {}
void AudioManager::stopMusic() {}
int AudioManager::playSound(std::string_view) { return 0; }
int AudioManager::playSound(const Ref<SoundClip>&) { return 0; }
int AudioManager::playEffectSound(std::string_view, bool) { return 0; }
int AudioManager::playEffectSound(const Ref<SoundClip>&, bool) { return 0; }
void AudioManager::stopAudio(int) {}
void AudioManager::stopAll() {}
void AudioManager::switchSound() {}
void AudioManager::switchMusic() {}
