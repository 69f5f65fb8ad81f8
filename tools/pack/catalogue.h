#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

// The records by which the client keeps its copy of the content server's files current: each file with its
// MD5. Files of an island stand in that island's own record, all others and those records in the project's.
class Catalogue {
public:
    void add(const std::string& path, const std::string& md5, const std::string& note);
    void write(const std::filesystem::path& content);
    // Copies the files that a first start finds in the app's package, with the record that lists them.
    void writeSeeds(const std::filesystem::path& content, const std::filesystem::path& package,
                    const std::vector<std::string>& seeds);

private:
    using Json = nlohmann::ordered_json;
    Json groups_ = Json::object();   // group -> path -> MD5
    Json islands_ = Json::object();  // island -> path -> MD5
};
