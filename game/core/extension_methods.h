#pragma once

#include <algorithm>

#include "engine/assets/assets.h"
#include "engine/world/object.h"
#include "game/data/records/record.h"

class Button;
class Graphic;
class Text;

// Sets one part of an object's place or look. Colours and alphas go from 0 to 255.
// For patch scripts: nothing else of the game calls these.
namespace EngineExtensionMethods {

void Reset(Object& t);
void SetScale2d(Object& t, float s);
void setLocalScale(Object& t, float s);
void setLocalScaleX(Object& t, float x);

void SetLocalPosition(Object& t, Vec3 v);
void SetLocalPosition(Object& t, float x, float y, float z);
void SetLocalPositionX(Object& t, float x);
void SetLocalPositionY(Object& t, float y);
void SetLocalPositionZ(Object& t, float z);
void SetPositionY(Object& t, float y);  // in the world
void SetPositionZ(Object& t, float z);

void setLocalRotationY(Object& t, float y);
void setLocalRotationZ(Object& t, float z);
void setRotationZ(Object& t, float z);  // in the world
float getRotationZ(const Object& t);

void setAlpha(Graphic& graphic, int alpha);
void setColor(Graphic& graphic, int r, int g, int b);
void setOutlineAlpha(Text& text, int alpha);  // of a text that has an outline
void setShadowAlpha(Text& text, int alpha);

void ChangeButtonSprite(Button& btn, const Atlas& atlas,
                        std::string_view spriteName);  // keeps an unknown one
void removeAllChildren(Object& t);

}  // namespace EngineExtensionMethods

// What lists and JSON are asked again and again. Nothing of the game calls these.
namespace CoreExtensionMethods {

// Nothing there counts as empty: a missing list or text, an absent key, null.
template <class Container>
bool IsNullOrEmpty(const Container& container) {
    return container.empty();
}
inline bool isNullOrEmpty(const Json& json) { return !json.is_structured() || json.empty(); }
inline bool existKey(const Json& jsonNode, std::string_view key) {
    return jsonNode.is_object() && jsonNode.contains(key);
}

// The first element that fits, else an empty one.
template <class T, class Predicate>
T ToFind(const std::vector<T>& list, Predicate predicate) {
    const auto found = std::ranges::find_if(list, predicate);
    return found == list.end() ? T() : *found;
}
template <class T, class Predicate>
List<T> ToFindAll(const std::vector<T>& list, Predicate predicate) {
    List<T> found = std::vector<T>();
    std::ranges::copy_if(list, std::back_inserter(found), predicate);
    return found;
}

// Numbers, texts, records (ToArray<Shared<Item>>) or lists of them.
template <class T>
List<T> ToArray(Source jsonArray) {
    return as<List<T>>(jsonArray);
}
template <class T>
List<T> ToList(Source jsonArray) {
    return ToArray<T>(jsonArray);
}

}  // namespace CoreExtensionMethods
