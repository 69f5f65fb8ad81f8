#include "tests/drawing/drawing_test.h"

#include <zip.h>

std::unique_ptr<Texture> paint(int width, std::string_view pixels) {
    std::vector<std::uint32_t> argb;
    for (char c : pixels)
        argb.push_back(c == 'r'   ? 0xffff0000
                       : c == 'g' ? 0xff00ff00
                       : c == 'b' ? 0xff0000ff
                       : c == 'w' ? 0xffffffff
                                  : 0);
    return Texture::create(width, int(pixels.size()) / width, argb);
}

void pack(const Files::Path& file, const std::map<std::string, std::string>& entries) {
    std::filesystem::create_directories(file.parent_path());
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (auto& [name, content] : entries)
        zip_file_add(zip, name.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0),
                     ZIP_FL_OVERWRITE);
    ASSERT_EQ(zip_close(zip), 0);
}
