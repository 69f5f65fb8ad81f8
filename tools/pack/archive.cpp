/*
 * Builds a zip file in memory with libzip, written to a buffer source that is read back once the
 * archive is closed. Sorted entries and a fixed time stamp make the result depend on nothing but
 * names and bytes.
 */
#include "archive.h"

#include <zip.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace {

bool isPacked(const std::string& name) {
    return name.ends_with(".png") || name.ends_with(".pictures") || name.ends_with(".ogg");
}

}  // namespace

std::string makeArchive(std::vector<NamedBytes> entries) {
    // Also brings equal names together, so comparing with the previous one finds every duplicate.
    std::sort(entries.begin(), entries.end());
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
    zip_t* archive = target ? zip_open_from_source(target, ZIP_TRUNCATE, &error) : nullptr;
    auto check = [&](bool ok) {
        if (!ok) throw std::runtime_error(archive ? zip_strerror(archive) : zip_error_strerror(&error));
    };
    check(archive);
    // zip_close gives up the archive's hold on the source; this extra one keeps the buffer
    // readable afterwards.
    zip_source_keep(target);
    std::string last;
    for (const auto& [name, bytes] : entries) {
        if (name == last) throw std::runtime_error("two entries are called " + name);
        last = name;
        // The bytes are not copied and are read only in zip_close, so entries must stay unchanged
        // until then.
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        check(index >= 0);
        check(!zip_set_file_compression(archive, index, isPacked(name) ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0));
        check(!zip_file_set_dostime(archive, index, 0, 0x21, 0));  // 1980-01-01
    }
    check(!zip_close(archive));

    check(!zip_source_open(target));
    zip_source_seek(target, 0, SEEK_END);
    std::string out(std::size_t(zip_source_tell(target)), '\0');
    zip_source_seek(target, 0, SEEK_SET);
    check(zip_source_read(target, out.data(), out.size()) == zip_int64_t(out.size()));
    zip_source_close(target);
    zip_source_free(target);
    return out;
}
