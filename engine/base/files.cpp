/*
 * Reads, writes and hashes whole files and wraps the calls of std::filesystem, whose error codes
 * done turns into a log line and false. Both ways of writing go through replace, which fills a
 * side file and renames it over the old one.
 */
#include "engine/base/files.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <sstream>

#include "engine/base/clock.h"
#include "engine/base/log.h"

namespace fs = std::filesystem;

namespace {

bool failed(std::string_view what, const Files::Path& file, const std::string& why) {
    logError("Can't {} {}: {}", what, file.string(), why);
    return false;
}

bool done(std::string_view what, const Files::Path& file, const std::error_code& error) {
    return !error || failed(what, file, error.message());
}

// One call may take only part: of 10 bytes it may write 4, and the loop goes on with the other 6.
// An interrupted call is repeated, while a result of 0 counts as failure, so that the loop can't
// spin.
bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(written);
    }
    return true;
}

// The order matters: the content is complete, and if `safely` on the disk, before the rename gives
// it the real name. On failure the old file stays as it was and the side file is removed.
bool replace(const Files::Path& file, std::string_view content, bool safely) {
    if (!Files::createFolders(file.parent_path())) return false;
    static std::atomic<unsigned> number = 0;
    Files::Path side = file;
    // The process id and a running number keep two writers of one file apart: "a.json" gets a side
    // file like "a.json.4711-1.new".
    side += fmt::format(".{}-{}.new", ::getpid(), ++number);
    // The renamed file brings these permissions with it; those of the file it replaces are lost.
    int out = ::open(side.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, safely ? 0600 : 0644);
    bool written = out >= 0 && writeAll(out, content) && (!safely || ::fsync(out) == 0);
    // Closes after a failed write too, or the descriptor would leak. An error that shows only on
    // closing also stops the rename.
    if (out >= 0) written = ::close(out) == 0 && written;
    if (written && ::rename(side.c_str(), file.c_str()) == 0) return true;

    // Taken before unlink, which may set errno itself.
    std::string why = std::strerror(errno);
    ::unlink(side.c_str());
    return failed("write", file, why);
}

std::string digest(const EVP_MD* kind, std::string_view content) {
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(content.data(), content.size(), bytes, &size, kind, nullptr);
    std::string text;
    for (unsigned i = 0; i < size; ++i) fmt::format_to(std::back_inserter(text), "{:02x}", bytes[i]);
    return text;
}

}  // namespace

std::optional<std::string> Files::read(const Path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string content;
    if (in && !fs::is_directory(file)) {
        in.seekg(0, std::ios::end);
        // A failed tellg gives -1, which must not turn into a size; the check after reading then
        // catches the failure.
        content.resize(std::max<std::streamoff>(in.tellg(), 0));
        in.seekg(0);
        in.read(content.data(), content.size());
        if (in) return content;
    }
    failed("read", file, std::strerror(errno ? errno : EISDIR));
    return {};
}

bool Files::write(const Path& file, std::string_view content) { return replace(file, content, false); }
bool Files::writeSafely(const Path& file, std::string_view content) { return replace(file, content, true); }

bool Files::putAside(const Path& file) {
    logWarning("{} is damaged and is put aside", file.string());
    // At wall clock 5000, "a.json" becomes "a.json.5000.broken", so damaged files of different
    // times don't replace each other.
    return move(file, fmt::format("{}.{}.broken", file.string(), Clock::utcMs()));
}

bool Files::exists(const Path& path) {
    std::error_code error;
    return fs::exists(path, error);
}

bool Files::createFolders(const Path& folder) {
    std::error_code error;
    // The parent path of a bare "a.txt" is empty: there is nothing to create.
    if (!folder.empty()) fs::create_directories(folder, error);
    return done("create the folder", folder, error);
}

bool Files::remove(const Path& path) {
    std::error_code error;
    // A path that doesn't exist is no error here, so removing it twice succeeds.
    fs::remove_all(path, error);
    return done("remove", path, error);
}

bool Files::move(const Path& from, const Path& to) {
    if (!createFolders(to.parent_path())) return false;
    std::error_code error;
    fs::rename(from, to, error);
    return done("move", from, error);
}

bool Files::copyFolder(const Path& from, const Path& to) {
    if (!createFolders(to)) return false;
    std::error_code error;
    fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::overwrite_existing, error);
    return done("copy", from, error);
}

std::vector<Files::Path> Files::list(const Path& folder) {
    std::vector<Path> files;
    std::error_code error;
    for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error))
        if (at->is_regular_file(error)) files.push_back(at->path().lexically_relative(folder));
    // The system lists a folder in no fixed order.
    std::sort(files.begin(), files.end());
    return files;
}

std::string Files::md5(std::string_view content) { return digest(EVP_md5(), content); }
std::string Files::sha256(std::string_view content) { return digest(EVP_sha256(), content); }
