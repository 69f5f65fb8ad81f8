// pack ASSETS OUT: makes the content of the game from its sources: the app's package in OUT/package and the
// tree of the content server in OUT/content. Only what has changed is made again.

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>

#include "catalogue.h"
#include "files.h"
#include "parallel.h"
#include "plan.h"

namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

const std::string packVersion = "3";  // raise it when this program makes other bytes of the same sources

// Makes the parts side by side, each into its own slot, then joins their entries in the order of
// the parts, so the bytes don't depend on which thread ends first.
std::string make(const Output& output) {
    std::vector<std::vector<NamedBytes>> made(output.parts.size());
    inParallel(made.size(), [&](std::size_t i) { made[i] = output.parts[i].make(); });
    std::vector<NamedBytes> entries;
    for (auto& part : made)
        for (NamedBytes& entry : part) entries.push_back(std::move(entry));
    if (output.path.ends_with(".ab")) return makeArchive(std::move(entries));
    if (entries.size() != 1) throw std::runtime_error("a plain file is made of one part");
    return entries.front().second;
}

// Each part gives a digest of 32 digits and the set sorts them, so the same parts in another order
// count as unchanged.
std::string recipeOf(const Output& output) {
    std::set<std::string> parts;  // their order says nothing
    for (const Part& part : output.parts) parts.insert(Files::md5(part.recipe));
    std::string all = packVersion;
    for (const std::string& part : parts) all += part;
    return Files::md5(all);
}

// Names in lower case meet the same files everywhere, whatever the phone makes of letters.
void checkName(const std::string& path) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
    std::string file = path.substr(path.rfind('/') + 1);
    for (char c : file)
        if (!std::islower(c) && !std::isdigit(c) && c != '_' && c != '-' && c != '.' &&
            !path.starts_with("content/Config/"))
            throw std::runtime_error("a content file has a name in lower case: " + path);
}

}  // namespace

int main(int argc, char** argv) try {
    if (argc != 3) return std::fputs("usage: pack ASSETS OUT\n", stderr), 2;
    fs::path out = argv[2];
    fs::create_directories(out);
    // Taken before the record is read, so a second build waits and then finds what the first has
    // made. The end of the process releases it.
    int lock = open((out / ".lock").c_str(), O_CREAT | O_RDWR, 0644);
    flock(lock, LOCK_EX);  // two builds may share the folder

    Plan plan = readPlan(argv[1]);
    const fs::path record = out / ".made.json";
    // A damaged record parses to a discarded value instead of throwing; the check below turns it
    // into an empty one, and everything is made again.
    Json known =
        Files::exists(record) ? Json::parse(Files::read(record).value_or(""), nullptr, false) : Json();
    if (!known.is_object()) known = Json::object();

    std::vector<std::string> recipes(plan.outputs.size()), digests(plan.outputs.size());
    std::atomic<int> made = 0;
    // The threads share recipes and digests without a lock because each call writes only at its
    // own index.
    inParallel(plan.outputs.size(), [&](std::size_t i) {
        const Output& output = plan.outputs[i];
        checkName(output.path);
        recipes[i] = recipeOf(output);
        Json before = known.value(output.path, Json::array());
        // A new path has an empty array and fails the size test. For a known one the file need
        // only exist: its digest comes from the record, and its bytes aren't read.
        if (before.size() == 2 && before[0] == recipes[i] && fs::exists(out / output.path)) {
            digests[i] = before[1];
            return;
        }
        try {
            std::string bytes = make(output);
            writeFile(out / output.path, bytes);
            digests[i] = Files::md5(bytes);
            made++;
        } catch (const std::exception& e) {
            // After a failure the old record stays, so the next run makes the changed outputs
            // again.
            throw std::runtime_error(output.path + ": " + e.what());
        }
    });

    Json now = Json::object();
    Catalogue catalogue;
    for (std::size_t i = 0; i < plan.outputs.size(); i++) {
        const Output& output = plan.outputs[i];
        now[output.path] = {recipes[i], digests[i]};
        if (output.path.starts_with("content/"))
            catalogue.add(output.path.substr(8), digests[i], output.note);
    }
    // Must come before the record is replaced: once a path is gone from it, nothing here would
    // remove the file.
    for (const auto& [path, entry] : known.items())
        if (!now.contains(path)) fs::remove(out / path);
    writeFile(record, now.dump());
    catalogue.write(out / "content");
    catalogue.writeSeeds(out / "content", out / "package", plan.seeds);
    if (made) std::printf("packed %d of %zu files\n", made.load(), plan.outputs.size());
} catch (const std::exception& e) {
    std::fprintf(stderr, "assets: %s\n", e.what());
    return 1;
}
