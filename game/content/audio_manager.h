#pragma once

#include <string_view>

#include "engine/assets/assets.h"
#include "game/content/audio_names.h"
#include "game/core/singleton.h"

// Music, sounds of the screens and effect sounds, by clip name, as far as the player's two switches allow.
// Every play gives an id of 1 or more, or 0 when nothing plays.
class AudioManager : public Singleton<AudioManager> {
public:
    AudioManager();
    void init();  // starts the island's music
    static void Release();

    int playMusic(std::string_view name, bool loop = true, bool persist = true);  // in place of other music
    int playMusic(const Ref<SoundClip>& music, bool loop = true, bool persist = true);
    void pauseMusic();
    void resumeMusic();
    void stopMusic();

    int playSound(std::string_view name);
    int playSound(const Ref<SoundClip>& sound);
    int playButtonSound() { return playSound(AudioNames::Button); }
    int playEffectSound(std::string_view name, bool loop = false);
    int playEffectSound(const Ref<SoundClip>& sound, bool loop = false);
    void stopAudio(int audioId);
    bool isPlaying(int audioId) const;
    void stopAll();

    bool getSoundSwitch() const { return _isSoundOn; }
    bool getMusicSwitch() const { return _isMusicOn; }
    void switchSound();
    void switchMusic();
    void disableAudio() { _isSoundOn = _isMusicOn = false; }  // until the next restart

private:
    bool _isSoundOn;
    bool _isMusicOn;
    int sceneMusicId = 0;  // of music that ends with its scene
};
