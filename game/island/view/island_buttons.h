#pragma once

#include "engine/widgets/widgets.h"

// Something on an island that can be tapped. A tap that belongs to a screen above it is dropped.
class IslandButton : public Button {
public:
    void pointerClick(const Pointer& pointer) override;

protected:
    virtual void Tapped() = 0;
};

// The building itself.
class BuildingButton : public IslandButton {
public:
    Signal<> OnClickEvent;

private:
    void Tapped() override { OnClickEvent(); }
};

// The sign that builds or repairs it.
class IslandQuickButton : public BuildingButton {};

// A building to shoot at, or a spot to dig.
class IslandTargetButton : public IslandButton {
public:
    Setting<int> Index{this, "Index"};  // the building's type, or the hole's number
    Signal<int> OnClickEvent;

private:
    void Tapped() override { OnClickEvent(Index); }
};

// One spot of a raid: a cross that gives way to the hole.
class RaidController : public Component {
public:
    int Index() const { return targetButton->Index; }
    void RegisterClickEvent(const Owner& owner, std::function<void(int)> onClick);  // one for each owner
    void UnregisterClickEvent(const Entity& owner) { targetButton->OnClickEvent.unlisten(owner); }

    void BeginProcess() { targetButton->object().setActive(false); }
    void EndProcess(bool succeed);  // one that failed can be dug again

    bool Raided = false;
    Field<IslandTargetButton> targetButton{this, "targetButton"};
};
