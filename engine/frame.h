#pragma once

struct AppOptions;

// The parts of a frame beside the components, in the order in which App::step calls them.
namespace Frame {

void open(const AppOptions& options);  // the window, the picture and the sound; once, before the first frame
void input();                          // reads what the player did and tells the components
void scenes();                         // loaded and unloaded ones take over
void requests();                       // progress, and an end for those whose owner is gone
void timers();
void tweens();
void flows();
void layout();       // places what layout groups hold
void draw();         // shows the picture
void endOfFrame();   // flows that wait for it
void saveSettings();
void close();

void endOrphanedFlows();  // before the memory of their owners is freed
void stopFlows();
void stopRequests();
void stopTweens();
void forgetScenes();

}  // namespace Frame
