#pragma once

#include "engine/assets/assets.h"

// Sounds and music. Every play gives an id of 1 or more, or 0 when nothing plays.
namespace Audio {

int playMusic(const Ref<SoundClip>& clip, float volume = 1, bool loop = true);  // replaces other music
int playSound(const Ref<SoundClip>& clip, float volume = 1, bool loop = false);
void stop(int id);
bool isPlaying(int id);
void stopMusic();
void pauseMusic();
void resumeMusic();
void stopAll();

// For App
void setHeard(bool heard);  // otherwise sounds play into nothing, and take their time all the same
void setPaused(bool paused);

}  // namespace Audio
