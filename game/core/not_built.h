#pragma once

#include <source_location>
#include <string>
#include <vector>

// A feature that others already call and that doesn't exist yet. Whoever builds one deletes its member, and the
// compiler names every place to fill. The blank lines keep those changes from meeting.
enum class Feature {
    Offers,
};

// The body of such a call, beside the least that keeps the caller going: a question answers "none", a callback runs
// once. Each place is logged once.
void notBuilt(Feature feature, std::source_location place = std::source_location::current());

// The same for a tap that would open a missing screen: the player reads "Coming soon".
void comingSoon(Feature feature, std::source_location place = std::source_location::current());

const std::vector<std::string>& placesNotBuilt();  // those that were reached
