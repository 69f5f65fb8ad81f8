#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/base/entity.h"

class UIBase;

// Notes every screen and scene that has stood open for a second. With SCREENSHOTS=FOLDER in the environment it
// writes CLASS.png there, unless that exists.
class ScreenAlbum : public Entity {
public:
    void look();  // several times a second
    void lookByItselfIfWanted();
    const std::set<std::string>& seen() const { return seen_; }

    static std::string nameOf(const UIBase& screen);

private:
    std::map<std::string, double> openSince_;
    std::set<std::string> seen_;
};
