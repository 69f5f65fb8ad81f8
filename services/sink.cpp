#include "services/sink.h"

#include <fstream>

#include "engine/base/files.h"
#include "engine/world/app.h"

void writeServiceCall(std::string_view service, std::string_view call, Json arguments) {
    const auto folder = Files::Path(App::options().data) / "services";
    std::error_code failed;
    std::filesystem::create_directories(folder, failed);
    Json line = {{"call", call}};
    line.update(arguments);
    std::ofstream(folder / (std::string(service) + ".jsonl"), std::ios::app) << writeJson(line) << '\n';
}
