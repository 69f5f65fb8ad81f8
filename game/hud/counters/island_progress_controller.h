#pragma once

#include "engine/widgets/widgets.h"

class TopUIController;

// How far the island is built, with the chest that waits at the end.
class IslandProgressController : public Component {
public:
    void Init(TopUIController& controller);
    void Show();  // not after the last island
    void Hide() { object().setActive(false); }

    Field<Image> boxIcon{this, "boxIcon"};

    void started() override;

private:
    void refreshBuilding();
    void refreshBox();

    Field<Image> progressBar{this, "progressBar"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Text> islandLabel{this, "islandLabel"};
    Ref<TopUIController> _controller;
};
