#pragma once

#include <string>

#include "engine/assets/assets.h"
#include "engine/world/component.h"

// Hands out instances of one view template, placed below it. For patch scripts: nothing else of the game has one.
class ObjectPool : public Component {
public:
    static ObjectPool& Create(const Ref<Template>& view, int initSize, std::string poolName = {});
    void Init(const Ref<Template>& view, int initSize);

    Object* Obtain();  // a new one; none without a template
    void Recycle(Object& go);
    void Release();  // and every instance that is still below it

private:
    Ref<Template> _template;
    int _initSize = 0;
};
