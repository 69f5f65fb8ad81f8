#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/world/fields.h"

// A sound of an event's screen, by the name under which the screen asks for it. A node of its template each:
//   <ActivityAudio name="audioList" audioName="westrush_bgm" audioClip="music.ogg"/>
struct ActivityAudio : Component {
    Setting<std::string> audioName{this, "audioName"};
    Setting<Ref<SoundClip>> audioClip{this, "audioClip"};

    static Ref<SoundClip> find(const Fields<ActivityAudio>& sounds, std::string_view name);  // the first such
};
