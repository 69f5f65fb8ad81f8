/*
 * Registers the component and looks a sound up by name, skipping empty entries; without a match
 * the result is empty.
 */
#include "game/activities/activity_audio.h"

REGISTER_COMPONENT(ActivityAudio);

Ref<SoundClip> ActivityAudio::find(const Fields<ActivityAudio>& sounds, std::string_view name) {
    for (const Ref<ActivityAudio>& sound : sounds)
        if (sound && sound->audioName.get() == name) return sound->audioClip.get();
    return nullptr;
}
