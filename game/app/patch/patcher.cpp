#include "game/app/patch/patcher.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <thread>
#include <utility>

#include "engine/base/log.h"
#include "game/app/patch/method_entry.h"
#include "game/app/patch/script_call.h"

namespace {

using Patching::Kind, Patching::Method;

constexpr auto longestCall = std::chrono::seconds(1);
constexpr std::size_t mostMemory = 64 << 20;
const std::thread::id mainThread = std::this_thread::get_id();

}  // namespace

struct Patch;

// The script's world: its interpreter, its limits, and the methods that it has replaced.
struct Patcher::Environment : std::enable_shared_from_this<Patcher::Environment> {
    lua_State* lua = nullptr;
    std::list<Patch> patches;
    std::list<Method> called;  // methods that the script calls, by signature
    Patching::Flows flows;
    std::size_t memory = 0;
    int depth = 0;
    std::chrono::steady_clock::time_point deadline;

    Environment();
    ~Environment();
    bool protectedCall(int arguments, int results, std::string_view what);
    std::string install(std::string_view signature, int function);
    void putBack();
    Flow<> take(const void* flow);  // an empty one when the script has given none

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

    void (*originalCode() const)() {
        return reinterpret_cast<void (*)()>(method.entry + Patching::roomAtEntry);
    }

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
            Patching::push(lua, method.parameters[i], arguments[i + inMemory]);
        const bool done = environment->protectedCall(static_cast<int>(method.parameters.size()) + 1, 1,
                                                     method.signature.name);

        if (!done) lua_getupvalue(lua, top + 1, 2);
        if (done || originalCalled) giveBack(lua, result, arguments);
        else ffi_call(cif, originalCode(), result, arguments);
        originalCalled = before;
        lua_settop(lua, top);
        if (environment->depth == 0) environment->flows.clear();
    }

private:
    void giveBack(lua_State* lua, void* result, void** arguments) {
        std::list<std::string> texts;
        if (method.resultInMemory()) {
            void* place = *static_cast<void**>(arguments[0]);
            if (method.result == Kind::Flow) new (place) Flow<>(environment->take(lua_touserdata(lua, -1)));
            else
                new (place)
                    std::string(lua_isnil(lua, -1) ? std::string()
                                                   : *static_cast<const std::string*>(
                                                         Patching::read(lua, Kind::Text, -1, texts).pointer));
            *static_cast<void**>(result) = place;
            return;
        }
        const Patching::Value value = Patching::read(lua, method.result, -1, texts);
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
    for (Patch& p : patches) Patching::clearRoom(p.method.entry);
}

Flow<> Patcher::Environment::take(const void* flow) {
    const auto found = std::ranges::find(flows, flow, [](const Flow<>& one) { return &one; });
    return found == flows.end() ? Flow<>() : std::move(*found);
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
        LUA_MASKCALL | LUA_MASKCOUNT, 10000);  // with every call too: one into the library may take long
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

    if (!Patching::hasRoom(patch.method.entry)) return "can't be patched";
    patch.closure = static_cast<ffi_closure*>(ffi_closure_alloc(sizeof(ffi_closure), &patch.closureCode));
    if (!patch.closure ||
        ffi_prep_closure_loc(patch.closure, &patch.method.cif, Patch::run, &patch, patch.closureCode) !=
            FFI_OK ||
        !Patching::writeJump(patch.method.entry, patch.closureCode))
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
    return Patching::callMethod(lua, *method, reinterpret_cast<void (*)()>(method->entry), 2, self.flows);
}

int Patcher::Environment::original(lua_State* lua) {
    auto* patch = static_cast<Patch*>(lua_touserdata(lua, lua_upvalueindex(1)));
    patch->originalCalled = true;
    Patching::callMethod(lua, patch->method, patch->originalCode(), 1, of(lua).flows);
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
