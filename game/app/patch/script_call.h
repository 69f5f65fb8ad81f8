#pragma once

#include <ffi.h>
#include <lua.hpp>

#include <cstdint>
#include <list>

#include "engine/motion/flow.h"
#include "game/app/patch/signature.h"

namespace [[gnu::visibility("hidden")]] Patching {

// A method that can be called with values of the script.
struct Method {
    Signature signature;
    std::byte* entry = nullptr;
    std::vector<Kind> parameters;  // with the object first, unless static
    Kind result = Kind::Void;
    std::vector<ffi_type*> types;
    ffi_cif cif;

    // A text or a flow is written to a place that the caller passes in front of everything else.
    bool resultInMemory() const { return result == Kind::Text || result == Kind::Flow; }

    std::string resolve(std::string_view written);  // empty on success, else what is wrong with the signature
};

// A parameter or result, as the method has it.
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

void push(lua_State* lua, Kind kind, const void* at);
// Texts live in `texts` for as long as the call needs them.
Value read(lua_State* lua, Kind kind, int index, std::list<std::string>& texts);

// Flows that the script has been given and hasn't passed on. They haven't begun, and whatever their result, they
// look alike.
using Flows = std::list<Flow<>>;

// Calls the method's own code with the arguments from `first` on; leaves the result on the stack.
int callMethod(lua_State* lua, Method& method, void (*code)(), int first, Flows& flows);

}  // namespace gnu::visibility("hidden")]]Patching
