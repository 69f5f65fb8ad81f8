#pragma once

#include <filesystem>
#include <string>
#include <string_view>

std::string md5(std::string_view bytes);                  // 32 lower-case hexadecimal digits
std::string readFile(const std::filesystem::path& file);  // empty when missing
// Leaves a file that holds these bytes already as it is. Throws std::runtime_error.
void writeFile(const std::filesystem::path& file, const std::string& bytes);
