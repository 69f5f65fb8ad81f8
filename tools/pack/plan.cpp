/*
 * Runs pack.lua in a Lua state of its own and collects what it asks for. The script looks at its
 * sources through list, read and json, and a call of write turns a table of parts into an Output.
 * A Part gets its recipe at once, while its picture, sound or atlas is made only when make is
 * called; these functions keep copies of their data, so they work after the Lua state is closed.
 * The callbacks share root and plan, so only one plan can be read at a time.
 */
#include "plan.h"

#include <algorithm>
#include <fstream>
#include <lua.hpp>
#include <memory>
#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>

#include "atlas.h"
#include "files.h"
#include "game/core/constants.h"
#include "picture.h"
#include "sound.h"

namespace {

namespace fs = std::filesystem;

// Set while the plan is read; Lua calls back into functions without a state of their own.
fs::path root;
// Points at a local variable of readPlan and is meant for use only while the script runs.
Plan* plan;

std::string readSource(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("no file " + file.string());
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

// Leaves exactly one value on the stack. A child is pushed on top of its table, which is then at
// -2, and setting it pops it again. A null in an object leaves its key absent, as Lua tables store
// no nil.
void push(lua_State* lua, const nlohmann::ordered_json& json) {
    if (json.is_object()) {
        lua_newtable(lua);
        for (const auto& [key, value] : json.items()) {
            push(lua, value);
            lua_setfield(lua, -2, key.c_str());
        }
    } else if (json.is_array()) {
        lua_newtable(lua);
        for (std::size_t i = 0; i < json.size(); i++) {
            push(lua, json[i]);
            // Arrays of Lua start at 1.
            lua_rawseti(lua, -2, lua_Integer(i + 1));
        }
    } else if (json.is_number_integer()) {
        lua_pushinteger(lua, json.get<lua_Integer>());
    } else if (json.is_number()) {
        lua_pushnumber(lua, json.get<double>());
    } else if (json.is_boolean()) {
        lua_pushboolean(lua, json.get<bool>());
    } else if (json.is_string()) {
        lua_pushstring(lua, json.get<std::string>().c_str());
    } else {
        lua_pushnil(lua);
    }
}

// Reads from the table on top of the stack and leaves the stack as it was. A missing field gives
// an empty text.
std::string textField(lua_State* lua, const char* name) {
    lua_getfield(lua, -1, name);
    std::size_t length = 0;
    const char* text = lua_tolstring(lua, -1, &length);
    // Copied before the pop, after which Lua may free the text.
    std::string value(text ? text : "", length);
    lua_pop(lua, 1);
    return value;
}

double numberField(lua_State* lua, const char* name, double fallback) {
    lua_getfield(lua, -1, name);
    double value = lua_isnumber(lua, -1) ? lua_tonumber(lua, -1) : fallback;
    lua_pop(lua, 1);
    return value;
}

// Calls read with each element on top of the stack, up to the first nil. The array itself stays
// for the caller to pop.
template <class Read>
void eachOf(lua_State* lua, Read read) {  // the array on top of the stack
    for (lua_Integer i = 1; lua_rawgeti(lua, -1, i) != LUA_TNIL; i++) {
        read();
        lua_pop(lua, 1);
    }
    lua_pop(lua, 1);
}

Part readAtlas(lua_State* lua, const std::string& name) {
    std::vector<SpriteSource> sprites;
    lua_getfield(lua, -1, "sprites");
    eachOf(lua, [&] {
        SpriteSource s{textField(lua, "name"),         textField(lua, "svg"),
                       numberField(lua, "w", 0),       numberField(lua, "h", 0),
                       numberField(lua, "density", 2), numberField(lua, "border", 0),
                       numberField(lua, "px", 0.5),    numberField(lua, "py", 0.5)};
        sprites.push_back(std::move(s));
    });
    lua_pop(lua, 1);
    // Sorted by name, so that moving sprites about in the script doesn't count as a change.
    std::sort(sprites.begin(), sprites.end(), [](auto& a, auto& b) { return a.name < b.name; });
    std::ostringstream recipe;
    recipe << "atlas " << name;
    for (const SpriteSource& s : sprites)
        recipe << '\n'
               << s.name << s.svg << s.width << ' ' << s.height << ' ' << s.density << ' ' << s.border << ' '
               << s.pivotX << ' ' << s.pivotY;
    return {recipe.str(), [name, sprites = std::move(sprites)]() -> std::vector<NamedBytes> {
                PackedAtlas atlas = packAtlas(sprites);
                return {{name + ".spriteatlas", std::move(atlas.json)},
                        {name + ".pictures", std::move(atlas.pictures)}};
            }};
}

// The first of file, text, svg and sound that isn't empty decides the kind; with none of them the
// table is read as an atlas.
Part readPart(lua_State* lua) {  // the table on top of the stack
    std::string name = textField(lua, "name");
    if (std::string file = textField(lua, "file"); !file.empty()) {
        // Read while planning, since the bytes belong to the recipe: an edited source gives
        // another recipe.
        std::string bytes = readSource(root / file);
        return {"file " + name + bytes, [name, bytes] { return std::vector<NamedBytes>{{name, bytes}}; }};
    }
    if (std::string text = textField(lua, "text"); !text.empty())
        return {"text " + name + text, [name, text] { return std::vector<NamedBytes>{{name, text}}; }};
    if (std::string svg = textField(lua, "svg"); !svg.empty()) {
        double density = numberField(lua, "density", 2);
        // Cut to whole pixels: a width of 33.3 at density 2 is 66.6 and becomes 66.
        int width = int(numberField(lua, "w", 0) * density), height = int(numberField(lua, "h", 0) * density);
        return {"picture " + name + svg + std::to_string(density), [name, svg, width, height] {
                    return std::vector<NamedBytes>{{name, encodePng(drawSvg(svg, width, height))}};
                }};
    }
    if (std::string sound = textField(lua, "sound"); !sound.empty())
        return {"sound " + name + sound, [name, sound] {
                    return std::vector<NamedBytes>{{name, playScore(sound)}};
                }};
    return readAtlas(lua, name);
}

// What pack.lua can call. Each may throw; `guarded` turns that into an error of Lua with its place.

int listFiles(lua_State* lua) {  // list("ui/popup") -> names of all files below, sorted
    std::vector<std::string> names;
    fs::path folder = root / luaL_checkstring(lua, 1);
    // A folder that doesn't exist gives an empty table, not an error.
    if (fs::exists(folder))
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file())
                names.push_back(entry.path().lexically_relative(folder).generic_string());
    // The file system lists in no fixed order.
    std::sort(names.begin(), names.end());
    push(lua, names);
    return 1;
}

int readText(lua_State* lua) {  // read("pictures/button.svg") -> its text
    std::string text = readSource(root / luaL_checkstring(lua, 1));
    // Passed with its length, so zero bytes in the file survive.
    lua_pushlstring(lua, text.data(), text.size());
    return 1;
}

int readJson(lua_State* lua) {  // json("tables/pets.json") -> a Lua table
    push(lua, nlohmann::ordered_json::parse(readSource(root / luaL_checkstring(lua, 1))));
    return 1;
}

int digest(lua_State* lua) {  // md5("text") -> 32 hexadecimal digits
    std::size_t length = 0;
    const char* text = luaL_checklstring(lua, 1, &length);
    lua_pushstring(lua, Files::md5({text, length}).c_str());
    return 1;
}

int write(lua_State* lua) {  // write("package/UI/popup.ab", {part, part ...}, note)
    Output output{luaL_checkstring(lua, 1), {}, luaL_optstring(lua, 3, "")};
    // Drops the note, already copied, so that the parts are on top, where eachOf looks for them.
    lua_settop(lua, 2);
    eachOf(lua, [&] { output.parts.push_back(readPart(lua)); });
    if (!output.parts.empty()) plan->outputs.push_back(std::move(output));
    return 0;
}

int seed(lua_State* lua) {  // seed("Config/game_config.json"): also comes with the app's package
    plan->seeds.push_back(luaL_checkstring(lua, 1));
    return 0;
}

// C++ exceptions must not pass through the C frames of Lua, so the message becomes a Lua error,
// led by the place in the script that made the call. lua_error jumps away and never returns; it
// stands after the catch block so that the exception is destroyed first.
template <lua_CFunction Function>
int guarded(lua_State* lua) {
    try {
        return Function(lua);
    } catch (const std::exception& e) {
        luaL_where(lua, 1);
        lua_pushstring(lua, e.what());
        lua_concat(lua, 2);
    }
    return lua_error(lua);
}

}  // namespace

Plan readPlan(const fs::path& assets) {
    Plan result;
    root = assets;
    plan = &result;
    std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
    luaL_openlibs(lua.get());
    lua_register(lua.get(), "list", guarded<listFiles>);
    lua_register(lua.get(), "read", guarded<readText>);
    lua_register(lua.get(), "json", guarded<readJson>);
    lua_register(lua.get(), "md5", guarded<digest>);
    lua_register(lua.get(), "write", guarded<write>);
    lua_register(lua.get(), "seed", guarded<seed>);
    lua_pushlstring(lua.get(), Constants::displayName.data(), Constants::displayName.size());
    lua_setglobal(lua.get(), "gameName");
    // Lets the script split itself into modules: require("x") looks for x.lua in the assets
    // folder.
    lua_getglobal(lua.get(), "package");
    lua_pushstring(lua.get(), (assets / "?.lua").c_str());
    lua_setfield(lua.get(), -2, "path");
    lua_pop(lua.get(), 1);
    // The message is copied into the exception before the state that owns it is closed.
    if (luaL_dofile(lua.get(), (assets / "pack.lua").c_str()) != LUA_OK)
        throw std::runtime_error(lua_tostring(lua.get(), -1));
    // Tables of Lua have no order.
    std::sort(result.outputs.begin(), result.outputs.end(), [](auto& a, auto& b) { return a.path < b.path; });
    return result;
}
