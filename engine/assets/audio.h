#pragma once

#include <thread>
#include <vector>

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

// Decodes sounds by a thread of its own, so that none holds the game up when it is first heard. It has to end before the
// clips do.
struct Undecoded {
    SoundClip* clip;  // fresh
    std::string bytes;
};
std::jthread decodeAside(std::vector<Undecoded> sounds);

// For App
bool isHeard();
void setHeard(bool heard);  // otherwise sounds play into nothing, and take their time all the same
void setPaused(bool paused);

}  // namespace Audio
