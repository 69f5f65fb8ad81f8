/*
 * Keeps what is scheduled in memory, in the order of the calls; registering a channel has no
 * effect.
 */
#include "services/notifications.h"

static std::vector<Notifications::Notification> waiting;

void Notifications::registerChannel(const Channel&) {}
void Notifications::schedule(const Notification& notification) { waiting.push_back(notification); }
void Notifications::cancelAll() { waiting.clear(); }
const std::vector<Notifications::Notification>& Notifications::scheduled() { return waiting; }
