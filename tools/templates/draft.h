#pragma once

#include <string>

// Prints a first template of a component class, with a node for every field and a button for every action, to
// be arranged by eye. 1 when there is no such class.
int draftTemplate(const std::string& className);
