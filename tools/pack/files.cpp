#include "files.h"

#include <openssl/evp.h>

#include <cstdio>
#include <fstream>
#include <iterator>
#include <stdexcept>

std::string md5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr);
    std::string text;
    char pair[3];
    for (unsigned int i = 0; i < size; i++) std::snprintf(pair, sizeof pair, "%02x", digest[i]), text += pair;
    return text;
}

std::string readFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

void writeFile(const std::filesystem::path& file, const std::string& bytes) {
    if (std::filesystem::exists(file) && readFile(file) == bytes) return;
    std::filesystem::create_directories(file.parent_path());
    std::filesystem::path side = file;
    side += ".new";
    std::ofstream(side, std::ios::binary).write(bytes.data(), std::streamsize(bytes.size())).flush();
    if (std::filesystem::file_size(side) != bytes.size())
        throw std::runtime_error("cannot write " + file.string());
    std::filesystem::rename(side, file);
}
