#pragma once

#include <memory>

#include "engine/widgets/widgets.h"

// A part of an island's view.
class IslandObjBase : public Component {
public:
    virtual void Release();  // with its object
};

// The picture of one level of a building, whole or damaged. It is a file of its own, which is read when it
// first shows: of an island's fifty pictures the player sees five. Until then, and when the file is missing
// or broken, the template's picture stands in.
class BuildingLevelProperty : public IslandObjBase {
public:
    Setting<std::string> ImageUrlSuffix{this, "ImageUrlSuffix"};  // of its path, after "Island"
    Setting<bool> DownloadTexture{this, "DownloadTexture", true};

    void UseDownloadedTexture();
    void shown() override { Load(); }

private:
    void Load();

    Setting<float> density{this, "density", 1.0f};  // pixels of the file for a unit
    bool wanted = false;
    std::unique_ptr<Texture> texture;
    std::unique_ptr<Sprite> sprite;
};

// One level of a building.
class BuildingLevelController : public IslandObjBase {
public:
    void Show(bool damaged);
    void Hide();
    void Smoke(const Ref<Template>& effect);  // over the damaged picture, once; none puts it out

    Setting<int> level{this, "level"};
    Field<Object> normalObj{this, "normalObj"};
    Field<Object> damagedObj{this, "damagedObj"};
};

// Marks the smoke of a damaged building.
class BuildingDamagedEffectController : public Component {};
