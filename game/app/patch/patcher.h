#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

// Runs a script that replaces methods of the running game. The script writes a method as its header does, the
// result first ("static" too), and gives a function that gets the original and the method's own arguments:
//
//   patch("int64 IslandShop::Price(int, bool)", function(original, self, level, repair)
//       return original(self, level, repair) // 2
//   end)
//   call("void SlotManager::Show()", slot)
//   function release() ... end      -- called before the script goes
//
// Numbers, booleans and texts arrive as such; every other object is a handle that can be passed on. Enums are
// written "enum ItemType", functions as static methods. A method that takes its time, a `Flow`, is replaced by what
// the function gives back: the original's flow or another, or nothing, which ends at once. A script has no files, processes or code to load, and one second for each call.
class Patcher {
public:
    Patcher();
    ~Patcher();  // calls the script's `release` and puts every method back

    // Runs a script text as one chunk. False, with a log line, when it fails; what it has patched by then
    // stays.
    bool run(std::string_view script, const char* chunkName = "chunk");

    struct Environment;

private:
    std::shared_ptr<Environment> environment_;
};
