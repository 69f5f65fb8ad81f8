#include "game/app/patch/script_call.h"

#include <algorithm>
#include <memory>

#include "game/app/patch/method_entry.h"

namespace Patching {

static ffi_type* ffiType(Kind kind) {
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

std::string Method::resolve(std::string_view written) {
    auto parsed = parseSignature(written, true);
    if (!parsed) return "is no signature";
    signature = std::move(*parsed);
    entry = findMethod(signature);
    if (!entry) return "is no method of this game";
    if (!signature.isStatic) parameters.push_back(Kind::Handle);
    for (auto& p : signature.parameters) parameters.push_back(kindOf(p));
    result = kindOf(signature.result);
    const bool object = result == Kind::Handle && signature.result.find_first_of("*&") == std::string::npos;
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

int callMethod(lua_State* lua, Method& method, void (*code)(), int first, Flows& flows) {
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

    alignas(std::string) std::byte place[std::max(sizeof(std::string), sizeof(Flow<>))];
    if (method.resultInMemory()) values.front().pointer = place;
    std::vector<void*> arguments;
    for (Value& v : values) arguments.push_back(&v);
    Value result;
    ffi_call(&method.cif, code, &result, arguments.data());
    if (method.result == Kind::Flow) {
        auto* flow = std::launder(reinterpret_cast<Flow<>*>(place));
        flows.push_back(std::move(*flow));
        std::destroy_at(flow);
        result.pointer = &flows.back();
    } else if (method.result == Kind::Text) {
        auto* text = std::launder(reinterpret_cast<std::string*>(place));
        textResult = std::move(*text);
        std::destroy_at(text);
        result.pointer = &textResult;
    }
    push(lua, method.result, &result);
    return 1;
}

}  // namespace Patching
