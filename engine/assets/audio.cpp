#include "engine/assets/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cstdlib>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"

// Music is decoded while it plays, a sound as a whole, when it is first heard at the latest.
struct SoundClip::Sound {
    std::string bytes;

    Mix_Music* music() {
        std::call_once(opened_, [this] {
            music_ = Mix_LoadMUS_RW(file(), 1);
            length_ = music_ ? std::max(0.0, Mix_MusicDuration(music_)) : 0;
        });
        return music_;
    }
    double length() { return music() ? length_ : 0; }
    Mix_Chunk* whole() {
        std::call_once(decoded_, [this] { chunk_ = Mix_LoadWAV_RW(file(), 1); });
        return chunk_;
    }
    ~Sound() {
        if (music_) Mix_FreeMusic(music_);
        if (chunk_) Mix_FreeChunk(chunk_);
    }

private:
    SDL_RWops* file() const { return SDL_RWFromConstMem(bytes.data(), int(bytes.size())); }

    std::once_flag opened_, decoded_;
    Mix_Music* music_ = nullptr;
    Mix_Chunk* chunk_ = nullptr;
    double length_ = 0;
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
    Mix_Init(MIX_INIT_OGG);  // before other threads need it
    if (Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0) return Mix_AllocateChannels(32) > 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

// Without a device the sounds play into nothing, and take their time all the same.
bool openMixer() {
    static bool open = [] {
        std::atexit([] {
            Mix_CloseAudio();
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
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
double SoundClip::length() const { return sound_->length(); }

std::unique_ptr<SoundClip> SoundClip::decode(std::string bytes) {
    auto clip = std::make_unique<SoundClip>();
    Sound& sound = clip->sound();
    sound.bytes = std::move(bytes);
    return !openMixer() || sound.music() ? std::move(clip) : nullptr;  // a game without sound still runs
}

int Audio::playMusic(const Ref<SoundClip>& clip, float volume, bool loop) {
    stopMusic();
    if (!clip || !clip->sound().music()) return 0;
    if (heard) {
        Mix_VolumeMusic(volumeOf(volume));
        if (Mix_PlayMusic(clip->sound().music(), loop ? -1 : 0) != 0) return 0;
    }
    return start(clip, music, loop);
}

int Audio::playSound(const Ref<SoundClip>& clip, float volume, bool loop) {
    forgetEnded();
    if (!clip || !clip->sound().music()) return 0;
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

std::jthread Audio::decodeAside(std::vector<Undecoded> sounds) {
    constexpr double longestSound = 14;  // what takes more seconds is music
    if (!openMixer()) return {};
    std::vector<SoundClip::Sound*> all;
    for (Undecoded& one : sounds) all.emplace_back(&one.clip->sound())->bytes = std::move(one.bytes);
    return std::jthread([all = std::move(all)](const std::stop_token& stop) {
        for (SoundClip::Sound* sound : all)
            if (!stop.stop_requested() && sound->length() <= longestSound) sound->whole();
        SDL_TLSCleanup();  // what the decoders kept for this thread
    });
}

bool Audio::isHeard() { return heard; }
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
