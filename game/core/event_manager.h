#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "game/core/event_keys.h"
#include "game/core/event_listener.h"
#include "game/core/singleton.h"

// Who listens to one event, in the order of registration. A trigger works on the list as it stood when it
// began.
class EventChannel {
public:
    void add(const EventListener& listener);
    void remove(const EventListener& listener);  // every registration of it
    void call(const IEventParam* param) const;

private:
    using Listeners = std::vector<EventListener>;
    Listeners& ownList();  // a copy of its own while a trigger still walks the present one
    std::shared_ptr<Listeners> listeners_ = std::make_shared<Listeners>();
};

// The event bus: lets any part of the game announce that something happened without knowing who cares.
//   events.AddListener(EventManager::Keys::ItemChanged, {this, &TopUIController::OnItemChanged});
class EventManager : public Singleton<EventManager> {
public:
    using Keys = EventKeys;

    // A listener whose owner is gone is skipped; removing it is still good manners.
    void AddListener(std::string_view eventName, const EventListener& listener);
    void RemoveListener(std::string_view eventName, const EventListener& listener);

    // Calls every listener before it returns.
    void TriggerEvent(std::string_view eventName);
    void TriggerEvent(std::string_view eventName, const IEventParam& eventParam);

    static void Release();

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    void trigger(std::string_view eventName, const IEventParam* eventParam);

    std::unordered_map<std::string, EventChannel, Hash, std::equal_to<>> _eventDictionary;
};
