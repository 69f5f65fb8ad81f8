#include "game/app/patch/patcher.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <elf.h>
#include <ffi.h>
#include <link.h>
#include <sys/mman.h>
#include <unistd.h>
#include <lua.hpp>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstring>
#include <list>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/log.h"

// The compiler leaves 12 bytes of nothing at the entry of every method of the game (see CMakeLists.txt). A
// patched method jumps from there into a closure; its original starts right behind.
namespace {

constexpr std::size_t roomAtEntry = 12;
constexpr auto longestCall = std::chrono::seconds(1);
constexpr std::size_t mostMemory = 64 << 20;
const std::thread::id mainThread = std::this_thread::get_id();

// ---- Types: what a parameter or result is, and how it passes between the method and the script

enum class Kind {
    Void,
    Bool,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Text,
    View,
    CText,
    Handle,
    Unknown
};

union Value {
    ffi_arg result;  // libffi widens small results to this
    bool boolean;
    std::int32_t int32;
    std::uint32_t uint32;
    std::int64_t int64;
    std::uint64_t uint64;
    float single;
    double number;
    const void* pointer;
    std::string_view view;
    Value() : int64(0) {}
};

ffi_type* ffiType(Kind kind) {
    static ffi_type* viewParts[] = {&ffi_type_uint64, &ffi_type_pointer, nullptr};
    static ffi_type view{0, 0, FFI_TYPE_STRUCT, viewParts};
    switch (kind) {
        case Kind::Void: return &ffi_type_void;
        case Kind::Bool: return &ffi_type_uint8;
        case Kind::Int32: return &ffi_type_sint32;
        case Kind::UInt32: return &ffi_type_uint32;
        case Kind::Int64: return &ffi_type_sint64;
        case Kind::UInt64: return &ffi_type_uint64;
        case Kind::Float: return &ffi_type_float;
        case Kind::Double: return &ffi_type_double;
        case Kind::View: return &view;
        default: return &ffi_type_pointer;
    }
}

void replaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
}

// One spelling for a type, however the header or the symbol table writes it: const behind, no spaces.
std::string canonical(std::string type) {
    for (auto [shortName, full] : std::initializer_list<std::pair<std::string_view, std::string_view>>{
             {"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >",
              "std::string"},
             {"std::basic_string_view<char, std::char_traits<char> >", "std::string_view"},
             {"std::shared_ptr<", "Shared<"},
             {"std::int", "int"},
             {"std::uint", "uint"},
             {"uint32_t", "unsigned int"},
             {"uint64_t", "unsigned long"},
             {"int32_t", "int"},
             {"int64_t", "long"},
             {"int64", "long"},
             {"int32", "int"}})
        replaceAll(type, shortName, full);
    while (!type.empty() && type.front() == ' ') type.erase(0, 1);
    while (!type.empty() && type.back() == ' ') type.pop_back();
    for (auto word : {"enum ", "struct ", "class "})
        if (type.starts_with(word)) type.erase(0, std::strlen(word));
    std::string sigils;
    while (!type.empty() && (type.back() == '&' || type.back() == '*' || type.back() == ' ')) {
        if (type.back() != ' ') sigils.insert(0, 1, type.back());
        type.pop_back();
    }
    if (type.starts_with("const ")) type = type.substr(6) + " const";
    replaceAll(type, "unsigned int", "unsigned-int");
    replaceAll(type, " const", "-const");
    std::erase(type, ' ');
    return type + sigils;
}

Kind kindOf(const std::string& written) {
    if (written.find("enum ") != written.npos) return Kind::Int32;
    const std::string type = canonical(written);
    static const std::pair<std::string_view, Kind> known[] = {
        {"void", Kind::Void},
        {"bool", Kind::Bool},
        {"int", Kind::Int32},
        {"unsigned-int", Kind::UInt32},
        {"long", Kind::Int64},
        {"unsignedlong", Kind::UInt64},
        {"float", Kind::Float},
        {"double", Kind::Double},
        {"std::string", Kind::Text},
        {"std::string-const&", Kind::Text},
        {"std::string_view", Kind::View},
        {"char-const*", Kind::CText},
    };
    for (auto& [name, kind] : known)
        if (type == name) return kind;
    // These pass in registers of their own kind, which a handle can't stand for.
    for (auto plain : {"glm::vec", "Vec2", "Vec3", "Color", "Rect", "char", "short", "unsignedchar"})
        if (type.starts_with(plain) && type.back() != '&' && type.back() != '*') return Kind::Unknown;
    return Kind::Handle;
}

struct Signature {
    std::string name;  // "IslandShop::Price"
    std::vector<std::string> parameters;
    bool isConst = false;
    std::string result;
    bool isStatic = false;

    bool matches(const Signature& other) const {
        return name == other.name && isConst == other.isConst &&
               std::equal(parameters.begin(), parameters.end(), other.parameters.begin(),
                          other.parameters.end(),
                          [](auto& a, auto& b) { return canonical(a) == canonical(b); });
    }
};

std::vector<std::string> splitParameters(std::string_view list) {
    std::vector<std::string> parts;
    int depth = 0;
    std::string part;
    for (char c : list) {
        if (c == '<' || c == '(') ++depth;
        if (c == '>' || c == ')') --depth;
        if (c == ',' && depth == 0) parts.push_back(std::exchange(part, {}));
        else part += c;
    }
    if (part.find_first_not_of(' ') != part.npos) parts.push_back(part);
    return parts;
}

// Reads "static int64 IslandShop::Price(int, bool) const"; symbols have the same form without a result.
std::optional<Signature> parseSignature(std::string_view text, bool withResult) {
    const auto open = text.find('('), close = text.rfind(')');
    if (open == text.npos || close == text.npos || close < open) return {};
    Signature s;
    std::string_view head = text.substr(0, open);
    if (withResult) {
        if (head.starts_with("static ")) {
            s.isStatic = true;
            head.remove_prefix(7);
        }
        const auto space = head.rfind(' ');
        if (space == head.npos) return {};
        s.result = head.substr(0, space);
        head.remove_prefix(space + 1);
        while (!head.empty() && (head.front() == '&' || head.front() == '*')) {
            s.result += head.front();
            head.remove_prefix(1);
        }
    }
    s.name = head.substr(0, head.find("[abi:"));  // a tag of methods that give a text
    s.parameters = splitParameters(text.substr(open + 1, close - open - 1));
    s.isConst = text.substr(close).find("const") != text.npos;
    return s;
}

// ---- Methods: found by their signature among the game's own dynamic symbols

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
    dladdr1(&mainThread, &info, reinterpret_cast<void**>(&game), RTLD_DL_LINKMAP);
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

std::byte* findMethod(const Signature& wanted) {
    static const auto tables = ownSymbols();
    for (const SymbolTable& table : tables)
        if (std::byte* method = findMethodIn(table, wanted)) return method;
    return nullptr;
}

// What the compiler fills the room with, as this very function shows it.
std::array<std::byte, roomAtEntry> emptyRoom() {
    std::array<std::byte, roomAtEntry> room;
    std::memcpy(room.data(), reinterpret_cast<const void*>(&emptyRoom), roomAtEntry);
    return room;
}

// The room at the entry is either empty or holds a jump of ours.
bool hasRoom(const std::byte* entry) { return std::memcmp(entry, emptyRoom().data(), roomAtEntry) == 0; }

bool writeEntry(std::byte* entry, const std::array<std::byte, roomAtEntry>& bytes) {
    const auto page = static_cast<std::uintptr_t>(sysconf(_SC_PAGESIZE));
    const auto begin = reinterpret_cast<std::uintptr_t>(entry) & ~(page - 1);
    const auto length = reinterpret_cast<std::uintptr_t>(entry) + roomAtEntry - begin;
    if (mprotect(reinterpret_cast<void*>(begin), length, PROT_READ | PROT_WRITE | PROT_EXEC) != 0)
        return false;
    std::memcpy(entry, bytes.data(), bytes.size());
    mprotect(reinterpret_cast<void*>(begin), length, PROT_READ | PROT_EXEC);
    return true;
}

// A method that can be called with values of the script.
struct Method {
    Signature signature;
    std::byte* entry = nullptr;
    std::vector<Kind> parameters;  // with the object first, unless static
    Kind result = Kind::Void;
    std::vector<ffi_type*> types;
    ffi_cif cif;

    // A text result is written to a place that the caller passes in front of everything else.
    bool resultInMemory() const { return result == Kind::Text; }

    // Empty on success, else what is wrong with the signature.
    std::string resolve(std::string_view written) {
        auto parsed = parseSignature(written, true);
        if (!parsed) return "is no signature";
        signature = std::move(*parsed);
        entry = findMethod(signature);
        if (!entry) return "is no method of this game";
        if (!signature.isStatic) parameters.push_back(Kind::Handle);
        for (auto& p : signature.parameters) parameters.push_back(kindOf(p));
        result = kindOf(signature.result);
        const bool object =
            result == Kind::Handle && signature.result.find_first_of("*&") == std::string::npos;
        if (object || result == Kind::Unknown || result == Kind::View ||
            std::count(parameters.begin(), parameters.end(), Kind::Unknown))
            return "takes or gives an object by value";
        if (resultInMemory()) types.push_back(&ffi_type_pointer);
        for (Kind p : parameters) types.push_back(ffiType(p));
        ffi_type* type = resultInMemory() ? &ffi_type_pointer : ffiType(result);
        return ffi_prep_cif(&cif, FFI_DEFAULT_ABI, types.size(), type, types.data()) == FFI_OK
                   ? ""
                   : "can't be called here";
    }
};

void push(lua_State* lua, Kind kind, const void* at) {
    switch (kind) {
        case Kind::Void: lua_pushnil(lua); break;
        case Kind::Bool: lua_pushboolean(lua, *static_cast<const std::uint8_t*>(at)); break;
        case Kind::Int32: lua_pushinteger(lua, *static_cast<const std::int32_t*>(at)); break;
        case Kind::UInt32: lua_pushinteger(lua, *static_cast<const std::uint32_t*>(at)); break;
        case Kind::Int64:
        case Kind::UInt64: lua_pushinteger(lua, *static_cast<const std::int64_t*>(at)); break;
        case Kind::Float: lua_pushnumber(lua, *static_cast<const float*>(at)); break;
        case Kind::Double: lua_pushnumber(lua, *static_cast<const double*>(at)); break;
        case Kind::Text: {
            auto* text = *static_cast<const std::string* const*>(at);
            lua_pushlstring(lua, text->data(), text->size());
            break;
        }
        case Kind::View: {
            auto* view = static_cast<const std::string_view*>(at);
            lua_pushlstring(lua, view->data(), view->size());
            break;
        }
        case Kind::CText: lua_pushstring(lua, *static_cast<const char* const*>(at)); break;
        default:
            if (void* object = *static_cast<void* const*>(at)) lua_pushlightuserdata(lua, object);
            else lua_pushnil(lua);
    }
}

// Texts live in `texts` for as long as the call needs them.
Value read(lua_State* lua, Kind kind, int index, std::list<std::string>& texts) {
    Value v;
    auto text = [&]() -> const std::string& {
        std::size_t size = 0;
        const char* data = luaL_tolstring(lua, index, &size);
        texts.emplace_back(data, size);
        lua_pop(lua, 1);
        return texts.back();
    };
    switch (kind) {
        case Kind::Void: break;
        case Kind::Bool: v.boolean = lua_toboolean(lua, index); break;
        case Kind::Int32: v.int32 = static_cast<std::int32_t>(lua_tonumber(lua, index)); break;
        case Kind::UInt32: v.uint32 = static_cast<std::uint32_t>(lua_tonumber(lua, index)); break;
        case Kind::Int64:
        case Kind::UInt64:
            v.int64 = lua_isinteger(lua, index) ? lua_tointeger(lua, index)
                                                : static_cast<std::int64_t>(lua_tonumber(lua, index));
            break;
        case Kind::Float: v.single = static_cast<float>(lua_tonumber(lua, index)); break;
        case Kind::Double: v.number = lua_tonumber(lua, index); break;
        case Kind::Text: v.pointer = &text(); break;
        case Kind::View: v.view = text(); break;
        case Kind::CText: v.pointer = text().c_str(); break;
        default: v.pointer = lua_touserdata(lua, index);
    }
    return v;
}

// Calls the method's own code with the arguments from `first` on; leaves the result on the stack.
int callMethod(lua_State* lua, Method& method, void (*code)(), int first) {
    std::list<std::string> texts;
    std::vector<Value> values;
    values.reserve(method.types.size());
    std::string textResult;
    if (method.resultInMemory()) values.emplace_back().pointer = nullptr;
    for (std::size_t i = 0; i < method.parameters.size(); ++i)
        values.push_back(read(lua, method.parameters[i], first + static_cast<int>(i), texts));
    if (!method.signature.isStatic && !values[method.resultInMemory()].pointer) {
        lua_pushnil(lua);  // a method of no object: nothing to call
        return 1;
    }

    alignas(std::string) std::byte place[sizeof(std::string)];
    if (method.resultInMemory()) values.front().pointer = place;
    std::vector<void*> arguments;
    for (Value& v : values) arguments.push_back(&v);
    Value result;
    ffi_call(&method.cif, code, &result, arguments.data());
    if (method.resultInMemory()) {
        auto* text = std::launder(reinterpret_cast<std::string*>(place));
        textResult = std::move(*text);
        std::destroy_at(text);
        result.pointer = &textResult;
    }
    push(lua, method.result, &result);
    return 1;
}

}  // namespace

// ---- The script's world

struct Patch;

struct Patcher::Environment : std::enable_shared_from_this<Patcher::Environment> {
    lua_State* lua = nullptr;
    std::list<Patch> patches;
    std::list<Method> called;  // methods that the script calls, by signature
    std::size_t memory = 0;
    int depth = 0;
    std::chrono::steady_clock::time_point deadline;

    Environment();
    ~Environment();
    bool protectedCall(int arguments, int results, std::string_view what);
    std::string install(std::string_view signature, int function);
    void putBack();

    static void* allocate(void* self, void* block, std::size_t before, std::size_t after);
    static int patch(lua_State* lua);
    static int call(lua_State* lua);
    static int print(lua_State* lua);
    static int original(lua_State* lua);
    static Environment& of(lua_State* lua) { return **static_cast<Environment**>(lua_getextraspace(lua)); }
};

// One replaced method.
struct Patch {
    Patcher::Environment* environment;
    Method method;
    int function = LUA_NOREF;  // the script's
    ffi_closure* closure = nullptr;
    void* closureCode = nullptr;
    bool originalCalled = false;

    void (*originalCode() const)() { return reinterpret_cast<void (*)()>(method.entry + roomAtEntry); }

    ~Patch() {
        if (closure) ffi_closure_free(closure);
    }

    static void run(ffi_cif* cif, void* result, void** arguments, void* self) {
        static_cast<Patch*>(self)->run(cif, result, arguments);
    }

    // The script works on the main thread alone. Where it can't, or fails, the original runs once and its
    // result counts, so that a broken patch costs nothing but itself.
    void run(ffi_cif* cif, void* result, void** arguments) {
        if (std::this_thread::get_id() != mainThread) return ffi_call(cif, originalCode(), result, arguments);
        auto keep = environment->shared_from_this();  // the script may be released by what it calls
        lua_State* lua = environment->lua;
        const int top = lua_gettop(lua);
        const bool before = std::exchange(originalCalled, false);
        const bool inMemory = method.resultInMemory();

        lua_pushlightuserdata(lua, this);
        lua_pushnil(lua);  // what the original gave last
        lua_pushcclosure(lua, Patcher::Environment::original, 2);
        lua_rawgeti(lua, LUA_REGISTRYINDEX, function);
        lua_pushvalue(lua, top + 1);
        for (std::size_t i = 0; i < method.parameters.size(); ++i)
            push(lua, method.parameters[i], arguments[i + inMemory]);
        const bool done = environment->protectedCall(static_cast<int>(method.parameters.size()) + 1, 1,
                                                     method.signature.name);

        if (!done) lua_getupvalue(lua, top + 1, 2);
        if (done || originalCalled) giveBack(lua, result, arguments);
        else ffi_call(cif, originalCode(), result, arguments);
        originalCalled = before;
        lua_settop(lua, top);
    }

private:
    void giveBack(lua_State* lua, void* result, void** arguments) {
        std::list<std::string> texts;
        if (method.resultInMemory()) {
            void* place = *static_cast<void**>(arguments[0]);
            new (place)
                std::string(lua_isnil(lua, -1)
                                ? std::string()
                                : *static_cast<const std::string*>(read(lua, Kind::Text, -1, texts).pointer));
            *static_cast<void**>(result) = place;
            return;
        }
        const Value value = read(lua, method.result, -1, texts);
        switch (method.result) {
            case Kind::Void: break;
            case Kind::Bool: *static_cast<ffi_arg*>(result) = value.boolean; break;
            case Kind::Int32: *static_cast<ffi_sarg*>(result) = value.int32; break;
            case Kind::UInt32: *static_cast<ffi_arg*>(result) = value.uint32; break;
            case Kind::Float: *static_cast<float*>(result) = value.single; break;
            case Kind::CText:
                *static_cast<const void**>(result) = nullptr;
                break;  // nobody would own the text
            default: std::memcpy(result, &value, 8);
        }
    }
};

static int setMetatableWithoutGc(lua_State* lua) {
    lua_settop(lua, 2);
    lua_pushliteral(lua, "__gc");
    if (lua_istable(lua, 2) && lua_rawget(lua, 2) != LUA_TNIL) return luaL_error(lua, "__gc is not offered");
    lua_settop(lua, 2);
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, 2, 1);
    return 1;
}

Patcher::Environment::Environment() {
    lua = lua_newstate(allocate, this);
    *static_cast<Environment**>(lua_getextraspace(lua)) = this;
    luaL_requiref(lua, "_G", luaopen_base, 1);
    luaL_requiref(lua, LUA_TABLIBNAME, luaopen_table, 1);
    luaL_requiref(lua, LUA_STRLIBNAME, luaopen_string, 1);
    luaL_requiref(lua, LUA_MATHLIBNAME, luaopen_math, 1);
    luaL_requiref(lua, LUA_UTF8LIBNAME, luaopen_utf8, 1);
    lua_settop(lua, 0);
    // Nothing could stop a loop in the handler of an `xpcall` or in a `__gc`: hooks are off in there.
    for (auto name : {"dofile", "loadfile", "load", "require", "collectgarbage", "xpcall"}) {
        lua_pushnil(lua);
        lua_setglobal(lua, name);
    }
    lua_getglobal(lua, "setmetatable");
    lua_pushcclosure(lua, setMetatableWithoutGc, 1);
    lua_setglobal(lua, "setmetatable");
    lua_register(lua, "patch", patch);
    lua_register(lua, "call", call);
    lua_register(lua, "print", print);
}

Patcher::Environment::~Environment() {
    putBack();
    lua_close(lua);
}

void Patcher::Environment::putBack() {
    const auto room = emptyRoom();
    for (Patch& p : patches) writeEntry(p.method.entry, room);
}

void* Patcher::Environment::allocate(void* self, void* block, std::size_t before, std::size_t after) {
    auto& memory = static_cast<Environment*>(self)->memory;
    if (!block) before = 0;
    if (after == 0) {
        std::free(block);
        memory -= before;
        return nullptr;
    }
    if (after > before && memory + after - before > mostMemory) return nullptr;
    void* grown = std::realloc(block, after);
    if (grown) memory += after - before;
    return grown;
}

bool Patcher::Environment::protectedCall(int arguments, int results, std::string_view what) {
    if (depth++ == 0) deadline = std::chrono::steady_clock::now() + longestCall;
    lua_sethook(
        lua,
        [](lua_State* l, lua_Debug*) {
            if (std::chrono::steady_clock::now() <= of(l).deadline) return;
            // From now on with every instruction, so that a script that catches the error is stopped too.
            lua_sethook(l, lua_gethook(l), LUA_MASKCOUNT, 1);
            luaL_error(l, "ran for too long and was stopped");
        },
        LUA_MASKCOUNT, 10000);
    const bool done = lua_pcall(lua, arguments, results, 0) == LUA_OK;
    --depth;
    if (!done) {
        const char* error = lua_tostring(lua, -1);
        logError("[Patcher] {}: {}", what, error ? error : "unknown error");
        lua_pop(lua, 1);
    }
    return done;
}

int Patcher::Environment::patch(lua_State* lua) {
    Environment& self = of(lua);
    const char* written = luaL_checkstring(lua, 1);
    luaL_checktype(lua, 2, LUA_TFUNCTION);

    lua_settop(lua, 2);
    const std::string problem = self.install(written, luaL_ref(lua, LUA_REGISTRYINDEX));
    if (!problem.empty()) logError("[Patcher] \"{}\" {}", written, problem);
    lua_pushboolean(lua, problem.empty());
    return 1;
}

// Empty on success, else why not.
std::string Patcher::Environment::install(std::string_view signature, int function) {
    std::list<Patch> fresh(1);
    Patch& patch = fresh.front();
    patch.environment = this;
    patch.function = function;
    if (std::string wrong = patch.method.resolve(signature); !wrong.empty()) return wrong;

    // Every login runs the script again, and perhaps a newer one.
    for (Patch& earlier : patches) {
        if (earlier.method.entry != patch.method.entry) continue;
        luaL_unref(lua, LUA_REGISTRYINDEX, std::exchange(earlier.function, function));
        return "";
    }

    if (!hasRoom(patch.method.entry)) return "can't be patched";
    patch.closure = static_cast<ffi_closure*>(ffi_closure_alloc(sizeof(ffi_closure), &patch.closureCode));
    std::array<std::byte, roomAtEntry> jump{std::byte{0x48}, std::byte{0xB8}};  // mov rax, closure; jmp rax
    std::memcpy(&jump[2], &patch.closureCode, 8);
    jump[10] = std::byte{0xFF};
    jump[11] = std::byte{0xE0};
    if (!patch.closure ||
        ffi_prep_closure_loc(patch.closure, &patch.method.cif, Patch::run, &patch, patch.closureCode) !=
            FFI_OK ||
        !writeEntry(patch.method.entry, jump))
        return "this phone allows no patches";
    patches.splice(patches.end(), fresh);
    return "";
}

int Patcher::Environment::call(lua_State* lua) {
    Environment& self = of(lua);
    const char* written = luaL_checkstring(lua, 1);
    lua_getfield(lua, LUA_REGISTRYINDEX, written);
    auto* method = static_cast<Method*>(lua_touserdata(lua, -1));
    lua_pop(lua, 1);
    if (!method) {
        method = &self.called.emplace_back();
        const std::string wrong = method->resolve(written);
        if (!wrong.empty()) {
            self.called.pop_back();
            lua_pushfstring(lua, "\"%s\" %s", written, wrong.c_str());
        } else {
            lua_pushlightuserdata(lua, method);
            lua_setfield(lua, LUA_REGISTRYINDEX, written);
        }
        if (!wrong.empty()) method = nullptr;
    }
    if (!method) return lua_error(lua);
    return callMethod(lua, *method, reinterpret_cast<void (*)()>(method->entry), 2);
}

int Patcher::Environment::original(lua_State* lua) {
    auto* patch = static_cast<Patch*>(lua_touserdata(lua, lua_upvalueindex(1)));
    patch->originalCalled = true;
    callMethod(lua, patch->method, patch->originalCode(), 1);
    lua_copy(lua, -1, lua_upvalueindex(2));
    return 1;
}

int Patcher::Environment::print(lua_State* lua) {
    std::string line;
    for (int i = 1; i <= lua_gettop(lua); ++i) {
        if (i > 1) line += ' ';
        line += luaL_tolstring(lua, i, nullptr);
        lua_pop(lua, 1);
    }
    logInfo("[Patcher] {}", line);
    return 0;
}

Patcher::Patcher() : environment_(std::make_shared<Environment>()) {}

Patcher::~Patcher() {
    lua_State* lua = environment_->lua;
    if (lua_getglobal(lua, "release") == LUA_TFUNCTION) environment_->protectedCall(0, 0, "release");
    else lua_pop(lua, 1);
    environment_->putBack();
}

bool Patcher::run(std::string_view script, const char* chunkName) {
    lua_State* lua = environment_->lua;
    if (luaL_loadbufferx(lua, script.data(), script.size(), chunkName, "t") != LUA_OK) {
        logError("[Patcher] {}", lua_tostring(lua, -1));
        lua_pop(lua, 1);
        return false;
    }
    return environment_->protectedCall(0, 0, chunkName);
}
