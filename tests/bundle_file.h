/*
 * Packs a map of names and contents into a new zip file for tests.
 */
#pragma once

#include <gtest/gtest.h>
#include <zip.h>

#include <map>
#include <string>

#include "engine/base/files.h"

// Writes a zip file with these entries.
inline void pack(const Files::Path& file, const std::map<std::string, std::string>& entries) {
    std::filesystem::create_directories(file.parent_path());
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    // libzip reads these buffers at zip_close, so the map must stay alive until that call.
    for (auto& [name, content] : entries)
        zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0),
                     ZIP_FL_OVERWRITE);
    ASSERT_EQ(zip_close(zip), 0);
}
