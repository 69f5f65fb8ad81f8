#pragma once

#include <string_view>

#include "engine/base/json.h"

// What the outside services are on this machine: each call is one line of JSON in the data folder, in
// services/NAME.jsonl, which begins anew with each start of the program.
void writeServiceCall(std::string_view service, std::string_view call, Json arguments = Json::object());
