#pragma once

struct AppOptions;

// What App calls beside the components. Each part stands in the file of its subject.
namespace Frame {

bool open(const AppOptions& options);  // the window and the picture, before the first frame

// In the order of a frame
void scenes();                   // loaded and unloaded ones take over
void input();                    // reads what the player did and tells the components
void requests();                 // progress, and an end for those whose owner is gone
void physics();                  // one step of it
void betweenSteps(float share);  // how far the frame lies behind the last step
void timers();
void tweens();
void flows();
void layout();      // places what layout groups hold
void draw();        // shows the picture
void endOfFrame();  // flows that wait for it
void ticks();       // flows that go on while the game is paused
void saveSettings();
void endOrphanedFlows();  // before the memory of their owners is freed

void skipInput();  // while paused: only what happens to the window counts
void pauseSound(bool paused);

// At the end of the program
void forgetScenes();
void stopRequests();
void stopFlows();
void stopTweens();
void close();

}  // namespace Frame
