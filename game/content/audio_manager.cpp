/*
 * Plays music and sounds as long as the matching switch is on. A play by name loads the clip and
 * passes it to the overload that takes a clip; both test the switch, so with it off nothing is
 * loaded and the id is 0. Music that should end with its scene leaves its id in sceneMusicId,
 * where the scene listener finds it.
 */
#include "game/content/audio_manager.h"

#include "engine/assets/audio.h"
#include "engine/assets/scenes.h"
#include "engine/base/log.h"
#include "game/analytics/log_manager.h"
#include "game/content/res_manager.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"

namespace {

const ReleasedAtRestart audioAtRestart{ReleaseStep::Audio, AudioManager::Release};

constexpr std::string_view soundKey = "sound", musicKey = "music";

Ref<SoundClip> clip(std::string_view name) { return ResManager::Instance().LoadAudioClip("audios", name); }

void flip(bool& on, std::string_view key) {
    // This changes the manager's own field, so the value stored and logged below is the new one.
    on = !on;
    LocalStorage::SetBool(key, on, false);
    LogManager::Instance().logSettingSwitch(std::string(key), on ? "on" : "off");
}

}  // namespace

AudioManager::AudioManager()
    : _isSoundOn(LocalStorage::GetBool(soundKey, true, false)),
      _isMusicOn(LocalStorage::GetBool(musicKey, true, false)) {
    // Scenes loaded in another mode leave the music running. For persistent music the id is 0,
    // which no play ever has.
    Scenes::onLoaded.listen(*this, [this](const std::string&, Scenes::Mode mode) {
        if (mode == Scenes::Mode::Replace) stopAudio(sceneMusicId);
    });
}

void AudioManager::init() {
    logInfo("_isSoundOn == {}", _isSoundOn ? "True" : "False");
    logInfo("_isMusicOn == {}", _isMusicOn ? "True" : "False");
    playMusic(AudioNames::BgmIsland);
}

void AudioManager::Release() {
    if (InstanceExists()) Instance().stopAll();
    Singleton::Release();
}

int AudioManager::playMusic(std::string_view name, bool loop, bool persist) {
    if (!_isMusicOn) return 0;
    // The old music stops before the clip is loaded, so if none is found there is silence.
    stopMusic();
    return playMusic(clip(name), loop, persist);
}

int AudioManager::playMusic(const Ref<SoundClip>& music, bool loop, bool persist) {
    if (!_isMusicOn || !music) return 0;
    const int id = Audio::playMusic(music, 1, loop);
    // Persistent music also clears the id of earlier scene music.
    sceneMusicId = persist ? 0 : id;
    return id;
}

void AudioManager::pauseMusic() { Audio::pauseMusic(); }
void AudioManager::resumeMusic() { Audio::resumeMusic(); }
void AudioManager::stopMusic() { Audio::stopMusic(); }

int AudioManager::playSound(std::string_view name) { return playEffectSound(name); }
int AudioManager::playSound(const Ref<SoundClip>& sound) { return playEffectSound(sound); }

int AudioManager::playEffectSound(std::string_view name, bool loop) {
    return _isSoundOn ? playEffectSound(clip(name), loop) : 0;
}

int AudioManager::playEffectSound(const Ref<SoundClip>& sound, bool loop) {
    return _isSoundOn ? Audio::playSound(sound, 1, loop) : 0;
}

void AudioManager::stopAudio(int audioId) { Audio::stop(audioId); }
bool AudioManager::isPlaying(int audioId) const { return Audio::isPlaying(audioId); }
void AudioManager::stopAll() { Audio::stopAll(); }

// Sounds that are already playing run on; the switch holds for new ones.
void AudioManager::switchSound() { flip(_isSoundOn, soundKey); }

void AudioManager::switchMusic() {
    flip(_isMusicOn, musicKey);
    // Must come after flip, since playMusic reads the flag. The island's tune starts, whatever
    // played before.
    if (_isMusicOn) playMusic(AudioNames::BgmIsland);
    else stopMusic();
}
