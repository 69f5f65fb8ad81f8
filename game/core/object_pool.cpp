/*
 * Puts the pool on an object of its own and creates instances as children of it. Nothing is kept
 * for reuse: Recycle destroys the instance, and the next Obtain instantiates the template again.
 */
#include "game/core/object_pool.h"

#include "engine/world/object.h"

ObjectPool& ObjectPool::Create(const Ref<Template>& view, int initSize, std::string poolName) {
    auto& pool = Object::create(poolName.empty() ? "ObjectPool" : std::move(poolName)).add<ObjectPool>();
    pool.Init(view, initSize);
    return pool;
}

void ObjectPool::Init(const Ref<Template>& view, int initSize) {
    _template = view;
    _initSize = initSize;
}

Object* ObjectPool::Obtain() { return _template ? &_template->instantiate(&object()) : nullptr; }
void ObjectPool::Recycle(Object& go) { go.destroy(); }
void ObjectPool::Release() { object().destroy(); }
