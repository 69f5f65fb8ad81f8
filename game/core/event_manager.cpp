/*
 * Delivers named events: a name finds its channel in the dictionary, and the channel calls its
 * listeners in order before the trigger returns. Adding creates a missing channel, while removing
 * and triggering do nothing for an unknown name. Listener lists are copied on write, so a listener
 * may add or remove listeners while its own event is running.
 */
#include "game/core/event_manager.h"

#include "game/core/release_order.h"

static const ReleasedAtRestart eventsAtRestart{ReleaseStep::Events, EventManager::Release};

EventChannel::Listeners& EventChannel::ownList() {
    // A running call() holds a second reference, so the change goes to a copy; otherwise the
    // vector being walked could shift or reallocate.
    if (listeners_.use_count() > 1) listeners_ = std::make_shared<Listeners>(*listeners_);
    return *listeners_;
}

void EventChannel::add(const EventListener& listener) {
    // Screens come and go: what they left behind goes here.
    std::erase_if(ownList(), [](const EventListener& l) { return !l.isAlive(); });
    listeners_->push_back(listener);
}

void EventChannel::remove(const EventListener& listener) { std::erase(ownList(), listener); }

void EventChannel::call(const IEventParam* param) const {
    // A listener removed during the walk is still called this time if its owner lives; one added
    // waits for the next trigger.
    const auto current = listeners_;
    for (const EventListener& listener : *current) listener(param);
}

void EventManager::AddListener(std::string_view eventName, const EventListener& listener) {
    auto channel = _eventDictionary.find(eventName);
    if (channel == _eventDictionary.end())
        channel = _eventDictionary.try_emplace(std::string(eventName)).first;
    channel->second.add(listener);
}

void EventManager::RemoveListener(std::string_view eventName, const EventListener& listener) {
    auto channel = _eventDictionary.find(eventName);
    if (channel != _eventDictionary.end()) channel->second.remove(listener);
}

void EventManager::TriggerEvent(std::string_view eventName) { trigger(eventName, nullptr); }

void EventManager::TriggerEvent(std::string_view eventName, const IEventParam& eventParam) {
    trigger(eventName, &eventParam);
}

void EventManager::trigger(std::string_view eventName, const IEventParam* eventParam) {
    auto channel = _eventDictionary.find(eventName);
    if (channel != _eventDictionary.end()) channel->second.call(eventParam);
}

void EventManager::Release() {
    if (InstanceExists()) Instance()._eventDictionary.clear();
    Singleton::Release();
}
