#pragma once

#include <functional>

#include "engine/widgets/widgets.h"
#include "game/data/records/item_type.h"

class GMPanel;

// A row of the testers' panel with a choice and a request of its own.
class GMDebugBase : public Component {
public:
    Ref<GMPanel> gmController;

protected:
    virtual void OnDebug() = 0;

    Field<Dropdown> dropdown{this, "dropdown"};

private:
    Action send{this, "OnDebug", [this] { OnDebug(); }};
};

// Sets how many of an item the player has, on the server and then here.
class GMDebugItemNum : public GMDebugBase {
    void OnDebug() override;
    static void OnDebugResponse(ItemType type, std::int64_t num);

    Field<TextInput> inputField{this, "numField"};
};

// Fixes the result of the next spin.
class GMDebugSpinResult : public GMDebugBase {
    void OnDebug() override;
};

// Has a building of the player attacked.
class GMDebugBeAttack : public GMDebugBase {
    void OnDebug() override;
};

// Notes which of the two test servers is wanted, and restarts.
class GMDebugSetServer : public GMDebugBase {
public:
    void created() override;

private:
    void OnDebug() override;

    Field<Text> currentServer{this, "currentServer"};
};
