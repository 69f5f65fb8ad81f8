#pragma once

#include "engine/world/fields.h"

// Small components that fit a view, made for 640 x 1136, to the shape of the screen.

// On a camera: shows the whole design, and leaves bands at both ends of a screen that is longer than any
// phone's.
class CameraAdapter : public Component {
public:
    float GetScaleRatio() const { return _scaleRatio; }  // how much smaller the world shows than designed

    void created() override;

private:
    void Adapt();

    float _scaleRatio = 1;
};

// Makes a view as much smaller as the camera shows the world.
class SceneUIAdapter : public Component {
public:
    void started() override;

private:
    void Adapt();
};

// Moves a view out of the notch.
class SafeAreaAdapter : public Component {
public:
    void created() override;

private:
    Setting<int> direction{this, "direction", 1};  // 1: at the top, else at the bottom
};

// Shrinks a view on tablets.
class PadAdapter : public Component {
public:
    void created() override;

private:
    void Adapt();

    Setting<float> PadScale{this, "PadScale", 0.77f};
    Setting<bool> fills{this, "fills"};  // stays as high as it was: a smaller list shows more
    Layout _designed;
};
