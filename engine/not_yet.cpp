// Bodies that give way to the real ones as soon as these are there.
#include "engine/widgets.h"

#define NOT_YET __attribute__((weak))

NOT_YET bool readSetting(std::string_view, Ref<Sprite>&) { return false; }
NOT_YET void Image::setFill(float amount) { fill = amount; }
template <>
NOT_YET Ref<Template> Resources::load(std::string_view) {
    return {};
}
