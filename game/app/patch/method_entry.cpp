#include "game/app/patch/method_entry.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <elf.h>
#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <memory>

namespace Patching {
namespace {

using Room = std::array<std::byte, roomAtEntry>;

struct SymbolTable {
    const ElfW(Sym) * symbols = nullptr;
    const char* names = nullptr;
    std::size_t count = 0;
    std::uintptr_t base = 0;
};

std::size_t countSymbols(const std::uint32_t* gnuHash) {
    const auto buckets = gnuHash[0], first = gnuHash[1], blooms = gnuHash[2];
    const auto* bucket =
        reinterpret_cast<const std::uint32_t*>(reinterpret_cast<const std::uint64_t*>(gnuHash + 4) + blooms);
    const auto* chain = bucket + buckets;
    std::uint32_t last = *std::max_element(bucket, bucket + buckets);
    if (last < first) return first;
    while (!(chain[last - first] & 1)) ++last;
    return last + 1;
}

SymbolTable symbolsOf(const link_map& object) {
    SymbolTable table{.base = object.l_addr};
    for (const ElfW(Dyn)* d = object.l_ld; d->d_tag; ++d) {
        if (d->d_tag == DT_SYMTAB) table.symbols = reinterpret_cast<const ElfW(Sym)*>(d->d_un.d_ptr);
        if (d->d_tag == DT_STRTAB) table.names = reinterpret_cast<const char*>(d->d_un.d_ptr);
        if (d->d_tag == DT_GNU_HASH)
            table.count = countSymbols(reinterpret_cast<const std::uint32_t*>(d->d_un.d_ptr));
    }
    return table;
}

// Those of the game's library, in which this code lies, and those of the program.
std::array<SymbolTable, 2> ownSymbols() {
    Dl_info info;
    link_map* game = nullptr;
    dladdr1(reinterpret_cast<void*>(&ownSymbols), &info, reinterpret_cast<void**>(&game), RTLD_DL_LINKMAP);
    const link_map* program = game;
    while (program->l_prev) program = program->l_prev;
    return {symbolsOf(*game), symbolsOf(*program)};
}

std::byte* findMethodIn(const SymbolTable& table, const Signature& wanted) {
    const auto colon = wanted.name.rfind(':');
    const std::string lastName = colon == wanted.name.npos ? wanted.name : wanted.name.substr(colon + 1);
    for (std::size_t i = 0; i < table.count; ++i) {
        const ElfW(Sym)& symbol = table.symbols[i];
        const char* mangled = table.names + symbol.st_name;
        if (ELF64_ST_TYPE(symbol.st_info) != STT_FUNC || !symbol.st_value ||
            !std::strstr(mangled, lastName.c_str()))
            continue;
        std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr),
                                                     std::free);
        if (!plain) continue;
        auto found = parseSignature(plain.get(), false);
        if (found && found->matches(wanted))
            return reinterpret_cast<std::byte*>(table.base + symbol.st_value);
    }
    return nullptr;
}

// What the compiler fills the room with, as this very function shows it.
Room emptyRoom() {
    Room room;
    std::memcpy(room.data(), reinterpret_cast<const void*>(&emptyRoom), roomAtEntry);
    return room;
}

bool writeEntry(std::byte* entry, const Room& bytes) {
    const auto page = static_cast<std::uintptr_t>(sysconf(_SC_PAGESIZE));
    const auto begin = reinterpret_cast<std::uintptr_t>(entry) & ~(page - 1);
    const auto length = reinterpret_cast<std::uintptr_t>(entry) + roomAtEntry - begin;
    if (mprotect(reinterpret_cast<void*>(begin), length, PROT_READ | PROT_WRITE | PROT_EXEC) != 0)
        return false;
    std::memcpy(entry, bytes.data(), bytes.size());
    mprotect(reinterpret_cast<void*>(begin), length, PROT_READ | PROT_EXEC);
    return true;
}

}  // namespace

std::byte* findMethod(const Signature& wanted) {
    static const auto tables = ownSymbols();
    for (const SymbolTable& table : tables)
        if (std::byte* method = findMethodIn(table, wanted)) return method;
    return nullptr;
}

bool hasRoom(const std::byte* entry) { return std::memcmp(entry, emptyRoom().data(), roomAtEntry) == 0; }

bool writeJump(std::byte* entry, const void* target) {
    Room jump{std::byte{0x48}, std::byte{0xB8}};  // mov rax, target; jmp rax
    std::memcpy(&jump[2], &target, 8);
    jump[10] = std::byte{0xFF};
    jump[11] = std::byte{0xE0};
    return writeEntry(entry, jump);
}

void clearRoom(std::byte* entry) { writeEntry(entry, emptyRoom()); }

}  // namespace Patching
