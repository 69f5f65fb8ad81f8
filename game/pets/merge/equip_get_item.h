#pragma once

#include <string>

#include "engine/widgets/widgets.h"

struct Item;

// A piece of equipment that comes out of a chest.
class EquipGetItem : public Component {
public:
    static EquipGetItem& create(Object& parent, const Item& data);

    void Init(const Item& data);  // anything but a known piece of equipment shows nothing

    void destroyed() override;

private:
    Field<Image> image{this, "image"};
    std::string bundle;  // of its template, released with it
};
