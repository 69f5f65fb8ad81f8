/*
 * Collects the MD5 of each content file by group or island, then writes the records that list
 * them. Files go in through add, write stores the records, and writeSeeds copies a chosen few into
 * the package; it comes after write if a seed is one of those records.
 */
#include "catalogue.h"

#include "files.h"

namespace {

std::string groupOf(const std::string& path) { return path.substr(0, path.find('/')); }

}  // namespace

void Catalogue::add(const std::string& path, const std::string& md5, const std::string& note) {
    std::string group = groupOf(path);
    if (group == "Island") {
        // 7 is the length of "Island/". In "Island/12/map.png" the next slash is at 9, so two
        // characters are taken: "12".
        std::string island = path.substr(7, path.find('/', 7) - 7);
        islands_[island][path] = md5;
    } else {
        groups_[group][path] = note.empty() ? md5 : md5 + "_" + note;
    }
}

void Catalogue::write(const std::filesystem::path& content) {
    // Island records come first, since their own MD5s belong in the project's list.
    for (const auto& [island, files] : islands_.items()) {
        std::string path = "Island/" + island + "/" + island + ".version", text = files.dump();
        writeFile(content / path, text);
        groups_["Island"][path] = Files::md5(text);
    }
    // The MD5 is that of the list's compact dump, not of the indented text in the file.
    Json project{{"app_version", 1}, {"md5", Files::md5(groups_.dump())}, {"fileList", groups_}};
    writeFile(content / "Version/project.version", project.dump(1));
}

void Catalogue::writeSeeds(const std::filesystem::path& content, const std::filesystem::path& package,
                           const std::vector<std::string>& seeds) {
    Json record = Json::object();
    for (const std::string& path : seeds) {
        std::string source = path;
        // Removes the six characters of "_local": "a_local.version" is read from "a.version" but
        // stored under its own name.
        if (std::size_t end = source.rfind("_local.version"); end != std::string::npos) source.erase(end, 6);
        if (!std::filesystem::exists(content / source))
            throw std::runtime_error("no content to bring along: " + path);
        const std::string bytes = Files::read(content / source).value_or("");
        writeFile(package / path, bytes);
        std::string group = groupOf(path);
        // Only paths in the project's list are recorded, here with the plain MD5 and no note.
        if (groups_.contains(group) && groups_[group].contains(path)) record[group][path] = Files::md5(bytes);
    }
    writeFile(package / "Version/inapp_local.version", record.dump(1));
}
