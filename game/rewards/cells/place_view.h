#pragma once

#include "engine/assets/assets.h"
#include "engine/world/object.h"
#include "game/core/type_name.h"

// Places a template below a parent and gives the component T of its root. Without the template that component
// stands on a bare node and shows nothing, so that no caller has to ask.
template <class T>
T& placeView(const Ref<Template>& view, Object& parent) {
    Object& root = view ? view->instantiate(&parent) : Object::create(typeName<T>(), &parent);
    root.setScale(1.0f);
    return root.getOrAdd<T>();
}
