/*
 * Turns a service call into one JSON line, with the call's name before its arguments, and makes
 * the folder if needed.
 */
#include "services/sink.h"

#include <fstream>
#include <set>

#include "engine/app.h"
#include "engine/base/files.h"

void writeServiceCall(std::string_view service, std::string_view call, Json arguments) {
    const auto folder = Files::Path(App::options().data) / "services";
    std::error_code failed;
    std::filesystem::create_directories(folder, failed);
    Json line = {{"call", call}};
    line.update(arguments);

    static std::set<Files::Path> begun;  // since the program's start
    const Files::Path file = folder / (std::string(service) + ".jsonl");
    // insert() reports true only for a path's first use, which empties the file; later calls
    // append.
    std::ofstream(file, begun.insert(file).second ? std::ios::trunc : std::ios::app)
        << writeJson(line) << '\n';
}
