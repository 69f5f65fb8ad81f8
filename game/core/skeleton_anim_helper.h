#pragma once

#include <functional>
#include <string_view>

class Object;
class Skeleton;

// Plays, queues and stops the animations of a character, and tells once when one is through.
class SkeletonAnimHelper {
public:
    using Callback = std::function<void()>;

    // Calls back at the first end of any animation of the view; a loop ends with its first round.
    static void playAnim(Skeleton* view, int trackIndex, std::string_view animName, bool loop,
                         Callback callback = {}, float timeScale = 1);
    static void playAnim(Skeleton* view, std::string_view animName, Callback callback = {});
    static void playAnim(Object& object, int trackIndex, std::string_view animName, bool loop,
                         Callback callback = {});
    static void playAnim(Object& object, std::string_view animName, Callback callback = {});

    // Starts so many seconds after the one that plays.
    static void addAnim(Skeleton* view, int trackIndex, std::string_view animName, bool loop, float delay);

    static void stopAnim(Skeleton* view, int trackIndex, float mixDuration);
    static void stopAnim(Object& object, int trackIndex, float mixDuration);
};
