/*
 * Compares before it writes, so an unchanged file keeps its modification time.
 */
#include "files.h"

#include <stdexcept>

void writeFile(const Files::Path& file, const std::string& bytes) {
    if (Files::exists(file) && Files::read(file) == bytes) return;
    if (!Files::write(file, bytes)) throw std::runtime_error("cannot write " + file.string());
}
