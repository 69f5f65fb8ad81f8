#include "engine/assets/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"

// Music is decoded while it plays, a sound as a whole when it is first heard.
struct SoundClip::Sound {
    std::string bytes;
    Mix_Music* music = nullptr;
    Mix_Chunk* chunk = nullptr;
    double length = 0;

    SDL_RWops* file() const { return SDL_RWFromConstMem(bytes.data(), int(bytes.size())); }
    Mix_Chunk* whole() { return chunk ? chunk : chunk = Mix_LoadWAV_RW(file(), 1); }
    ~Sound() {
        if (music) Mix_FreeMusic(music);
        if (chunk) Mix_FreeChunk(chunk);
    }
};

namespace {

// What plays, by its id. Time is that of the game's steps; without a window nothing is heard, yet a sound
// takes as long.
struct Playing {
    int id;
    int channel;  // of the mixer
    double ends;  // never for a loop
    Ref<SoundClip> clip;
};
std::vector<Playing> playing;
bool heard = false;
int lastId = 0;
double musicPausedAt = -1, allPausedAt = -1;
double timeAway = 0;  // all that the game has been paused

const int music = -1, silent = -2;  // instead of a channel
const double never = 1e18;

bool openDevice() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0) return Mix_AllocateChannels(32) > 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

// Without a device the sounds play into nothing, and take their time all the same.
bool openMixer() {
    static bool open = [] {
        std::atexit([] {
            Mix_CloseAudio();
            SDL_Quit();
        });
        if (heard) {
            if (openDevice()) return true;
            logWarning("There is no sound: {}", SDL_GetError());
        }
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // without a window nobody reads the event they make
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        return openDevice();
    }();
    return open;
}

double now() { return allPausedAt >= 0 ? allPausedAt : Clock::realTime() - timeAway; }

int start(const Ref<SoundClip>& clip, int channel, bool loop) {
    playing.push_back({++lastId, channel, loop ? never : now() + clip->length(), clip});
    return lastId;
}

void end(const Playing& ended) {
    if (ended.channel == music) Mix_HaltMusic();
    else if (ended.channel != silent) Mix_HaltChannel(ended.channel);
}

void forgetEnded() {
    std::erase_if(playing, [](auto& p) {
        bool waits = p.channel == music && musicPausedAt >= 0;
        return !p.clip || (!waits && p.ends <= now());
    });
}

template <class Which>
void stopWhere(Which which) {
    std::erase_if(playing, [&](auto& p) { return which(p) && (end(p), true); });
}

int volumeOf(float volume) { return int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME); }

}  // namespace

SoundClip::SoundClip() : sound_(std::make_unique<Sound>()) {}
SoundClip::~SoundClip() = default;
double SoundClip::length() const { return sound_->length; }

std::unique_ptr<SoundClip> SoundClip::decode(std::string bytes) {
    auto clip = std::make_unique<SoundClip>();
    Sound& sound = clip->sound();
    sound.bytes = std::move(bytes);
    if (!openMixer()) return clip;  // a game without sound still runs
    sound.music = Mix_LoadMUS_RW(sound.file(), 1);
    if (!sound.music) return nullptr;
    sound.length = std::max(0.0, Mix_MusicDuration(sound.music));
    return clip;
}

int Audio::playMusic(const Ref<SoundClip>& clip, float volume, bool loop) {
    stopMusic();
    if (!clip || !clip->sound().music) return 0;
    if (heard) {
        Mix_VolumeMusic(volumeOf(volume));
        if (Mix_PlayMusic(clip->sound().music, loop ? -1 : 0) != 0) return 0;
    }
    return start(clip, music, loop);
}

int Audio::playSound(const Ref<SoundClip>& clip, float volume, bool loop) {
    forgetEnded();
    if (!clip || !clip->sound().music) return 0;
    if (!heard) return start(clip, silent, loop);
    Mix_Chunk* chunk = clip->sound().whole();
    int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;                                              // more at once than anybody hears
    std::erase_if(playing, [=](auto& p) { return p.channel == channel; });  // the mixer saw its end first
    Mix_Volume(channel, volumeOf(volume));
    return start(clip, channel, loop);
}

void Audio::stop(int id) {
    stopWhere([=](auto& p) { return p.id == id; });
}

bool Audio::isPlaying(int id) {
    forgetEnded();
    return std::any_of(playing.begin(), playing.end(), [=](auto& p) { return p.id == id; });
}

void Audio::stopMusic() {
    resumeMusic();
    stopWhere([](auto& p) { return p.channel == music; });
}

void Audio::pauseMusic() {
    if (musicPausedAt >= 0) return;
    musicPausedAt = now();
    Mix_PauseMusic();
}

void Audio::resumeMusic() {
    if (musicPausedAt < 0) return;
    for (auto& p : playing)
        if (p.channel == music) p.ends += now() - musicPausedAt;
    musicPausedAt = -1;
    if (allPausedAt < 0) Mix_ResumeMusic();
}

void Audio::stopAll() {
    stopMusic();
    stopWhere([](auto&) { return true; });
}

void Audio::setHeard(bool on) { heard = on; }

void Audio::setPaused(bool paused) {
    if (paused == (allPausedAt >= 0)) return;
    if (paused) {
        allPausedAt = now();
        Mix_Pause(-1);
        return Mix_PauseMusic();
    }
    timeAway = Clock::realTime() - std::exchange(allPausedAt, -1);
    Mix_Resume(-1);
    if (musicPausedAt < 0) Mix_ResumeMusic();
}
