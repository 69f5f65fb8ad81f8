/*
 * Runs animators, skeletons, particles and sounds through simulated time and checks what they show
 * and which events they raise. A test starts a clip or sets a trigger, lets some seconds pass with
 * play() and then looks at pixels, poses or a string to which the listeners append. That string
 * shows the order of the events as well as their number. Most clips are written as short XML in
 * the test that needs them, with lengths chosen so that a check falls clearly before or after an
 * end.
 */
#include "engine/widgets/animator.h"

#include <cstring>

#include "engine/assets/audio.h"
#include "engine/widgets/clips.h"
#include "tests/drawing/drawing_test.h"

namespace {

// Gives the popup clips the actions they call by name at their ends. All write to one string, so a
// call too many or in the wrong order is seen.
struct Popup : Component {
    std::string heard;
    Action showOver{this, "ShowOver", [this] { heard += "shown "; }};
    Action hideOver{this, "HideOver", [this] { heard += "hidden "; }};
    Action fakeHideOver{this, "FakeHideOver", [this] { heard += "put away "; }};
};

class Animations : public DrawingTest {
protected:
    static void write(const std::string& name, std::string_view xml) { Clips::add(name, xml); }
};

TEST_F(Animations, OfPopupsTellWhenTheyAreOver) {
    Object& popup = rectangle({0, 0}, {200, 200}, red).object();
    auto& screen = popup.add<Popup>();
    auto& animator = popup.add<Animator>();
    animator.load("popup");
    animator.setTrigger("open");
    EXPECT_EQ(seen({0, 0}), black);  // no flash before its first frame
    play(0.1);
    EXPECT_EQ(screen.heard, "");
    animator.setTrigger("close");  // waits until it is open
    // 0.5 seconds after the opening began it is over, and the trigger that was kept has started
    // the closing.
    play(0.4);
    EXPECT_EQ(screen.heard, "shown ");
    EXPECT_EQ(animator.stateName(), "close");
    play(0.3);
    EXPECT_EQ(screen.heard, "shown hidden ");
    EXPECT_EQ(seen({0, 0}), black);

    animator.setTrigger("open");
    play(0.5);
    // The square reaches 100 from the middle, so red this close to its corner means that it has
    // grown to full size.
    EXPECT_EQ(seen({98, 98}), red);
    EXPECT_EQ(popup.scale(), Vec3(1));  // only the picture moves
    animator.setTrigger("fake_close");
    animator.setTrigger("open");
    // Takes back the trigger before it is used. Otherwise the popup would open again after it was
    // put away, and a third "shown" would be heard.
    animator.resetTrigger("open");
    play(1);
    EXPECT_EQ(screen.heard, "shown hidden shown put away ");
}

TEST_F(Animations, FollowNumbersAndRoundTheirLoops) {
    write("door", R"(<Clips>
        <Clip name="turn" start="true" loop="true" seconds="1" speed="pace"><Part node="leaf" turn="0, 90" ease="Linear"/></Clip>
    </Clips>)");
    Object& door = box({0, 0}, {10, 10});
    Object& leaf = Object::create("leaf", &door);
    auto& animator = door.add<Animator>();
    animator.load("door");
    animator.shown();
    // One and a half rounds of one second: the loop has started over and is halfway from 0 to 90,
    // at 45.
    play(1.5);
    EXPECT_NEAR(leaf.get<Pose>()->turn, 45, 0.1);
    // The clip names "pace" as its speed, so 0 holds it where it is without ending it.
    animator.setFloat("pace", 0);
    play(1);
    EXPECT_NEAR(leaf.get<Pose>()->turn, 45, 0.1);
}

TEST_F(Animations, OfCharactersReportEveryEnd) {
    write("dog", R"(<Clips><Clip name="idle" seconds="0.5"/><Clip name="eat" seconds="1"/></Clips>)");
    auto& dog = box({0, 0}, {10, 10}).add<Skeleton>();
    dog.load("dog");
    std::string heard;
    dog.onComplete.listen(dog, [&](const std::string& name) { heard += name + " "; });
    // play returns the length of the clip, and 0 for a name it doesn't know.
    EXPECT_EQ(dog.play("fly"), 0);
    EXPECT_EQ(dog.play("eat"), 1);
    EXPECT_EQ(dog.play("idle", true), 0.5f);  // takes the place of the other, which doesn't end
    play(1.1);
    EXPECT_EQ(heard, "idle idle ");
    dog.play("eat");
    // Eat ends after 1 second; with the delay of 0.25 and its own 0.5, idle is due at 1.75. That
    // lies between the looks at 1.1 and 1.9.
    dog.queue("idle", false, 0.25);
    play(1.1);
    EXPECT_EQ(heard, "idle idle eat ");
    play(0.8);
    EXPECT_EQ(heard, "idle idle eat idle ");
    // At double speed the one second of eat is over after 0.5.
    dog.timeScale = 2;
    dog.play("eat");
    play(0.55);
    EXPECT_EQ(heard, "idle idle eat idle eat ");
}

TEST_F(Animations, OfSparksEndWithTheLast) {
    auto& sparks = box({0, 0}, {10, 10}).add<Particles>();
    int stops = 0;
    sparks.onStop.listen(sparks, [&] { stops++; });
    play(0.5);
    EXPECT_TRUE(sparks.isPlaying());
    play(0.6);
    EXPECT_FALSE(sparks.isPlaying());
    EXPECT_EQ(stops, 1);
    // In a loop no round raises onStop, however long it runs. The second stop is only counted
    // after stop(), once the last sparks are gone.
    sparks.loop = true;
    sparks.play();
    play(3);
    EXPECT_TRUE(sparks.isPlaying());
    sparks.stop();
    play(1.1);
    EXPECT_EQ(stops, 2);
}

// One second of silence.
std::string silence() {
    // The length is given because the text contains zero bytes, at which it would otherwise end.
    std::string wav("RIFF\0\0\0\0WAVEfmt \20\0\0\0\1\0\1\0\x40\x1f\0\0\x80\x3e\0\0\2\0\20\0data", 40);
    // The outer size leaves out its own first 8 bytes: a header of 44 less 8 is 36. Both sizes are
    // copied in the byte order of the machine, which must be little endian as in the format.
    std::uint32_t size = 16000, whole = size + 36;
    std::memcpy(&wav[4], &whole, 4);
    wav.append(reinterpret_cast<char*>(&size), 4);
    return wav + std::string(size, '\0');
}

TEST_F(Animations, HaveSoundsThatTakeTheirTime) {
    auto clip = SoundClip::decode(silence());
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->length(), 1, 0.01);
    int once = Audio::playSound(*clip), loop = Audio::playSound(*clip, 1, true),
        music = Audio::playMusic(*clip);
    EXPECT_GE(once, 1);
    EXPECT_NE(once, loop);
    play(0.5);
    EXPECT_TRUE(Audio::isPlaying(once));
    play(0.6);
    EXPECT_FALSE(Audio::isPlaying(once));
    EXPECT_TRUE(Audio::isPlaying(loop) && Audio::isPlaying(music));
    // There is one music at a time: the new one ends the old. It doesn't loop, so its end can be
    // seen below.
    int next = Audio::playMusic(*clip, 1, false);
    EXPECT_FALSE(Audio::isPlaying(music));
    Audio::pauseMusic();
    // Longer than the clip, so the music would be over if a pause, of the music or of the whole
    // app, used up its time.
    play(2);
    EXPECT_TRUE(Audio::isPlaying(next));
    Audio::resumeMusic();
    App::setPaused(true);
    play(2);
    App::setPaused(false);
    EXPECT_TRUE(Audio::isPlaying(next));
    play(1.1);
    EXPECT_FALSE(Audio::isPlaying(next));
    // Freeing a clip also ends the sounds that still play it, even a loop.
    clip.reset();
    EXPECT_FALSE(Audio::isPlaying(loop));
    EXPECT_EQ(Audio::playSound(nullptr), 0);
}

// Stands before Animator and Skeleton in the class list of the template, so this works only if all
// components of the node exist before created() is called.
struct Impatient : Component {
    void created() override {
        object().get<Animator>()->setTrigger("down");
        object().get<Skeleton>()->play("down");
    }
};
REGISTER_COMPONENT(Impatient);

TEST_F(Animations, StartInCreatedAndAreCutOffWhereTheyAllowIt) {
    write("button", R"(<Clips>
        <Clip name="down" state="pressed" cut="true" seconds="1"><Part node="hand" move="0 0, 100 0" ease="Linear"/></Clip>
        <Clip name="up" seconds="1"/></Clips>)");
    Object& node = Template::parse("View", R"(
        <Node class="Impatient Animator Skeleton" clips="button" at="5 0"><Node name="hand" at="0 7"/></Node>)")
                       ->instantiate();
    auto& animator = *node.get<Animator>();
    App::step(0.5);
    EXPECT_EQ(animator.stateName(), "pressed");
    // Halfway through the second the hand has moved 50 of 100. With the node at 5 and the hand at
    // height 7 that makes (55, 7).
    EXPECT_EQ(node.get<Skeleton>()->bonePosition("hand"), Vec3(55, 7, 0));
    // "down" allows the cut, so the trigger works at once. "up" doesn't, so the next trigger has
    // to wait, while play() switches regardless.
    animator.setTrigger("up");
    EXPECT_EQ(animator.stateName(), "up");
    animator.setTrigger("down");
    EXPECT_EQ(animator.stateName(), "up");
    animator.play("down");
    EXPECT_EQ(animator.stateName(), "pressed");
}

}  // namespace
