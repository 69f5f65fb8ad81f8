/*
 * Connects the game to the phone's dialogs, app list and notifications, and writes out the call
 * stack. Both dialogs stay up by showing themselves again from within a button's handler, which
 * therefore holds copies of all texts and callbacks.
 */
#include <execinfo.h>

#include <cstdlib>

#include "engine/base/log.h"
#include "game/core/util.h"
#include "services/alert.h"
#include "services/notifications.h"
#include "services/phone.h"

void Util::ShowSystemDialog(std::string title, std::string message, std::string btnTitle,
                            std::function<void()> btnCallback) {
    Alert::show(title, message, {{btnTitle, [=] {
                                      // Up again before the callback runs, so the player still
                                      // faces the dialog whatever the callback does.
                                      ShowSystemDialog(title, message, btnTitle, btnCallback);
                                      if (btnCallback) btnCallback();
                                  }}});
}

void Util::showSystemGdpr(std::string title, std::string message, std::string linkTitle,
                          std::string agreeTitle, std::string linkUrl, std::function<void()> agreeCallback) {
    // Reading the link is no answer: the dialog is put back before the page opens and awaits the
    // player on return. Only the other button, whose handler doesn't show it again, ends it.
    const auto readFirst = [=] {
        showSystemGdpr(title, message, linkTitle, agreeTitle, linkUrl, agreeCallback);
        Phone::openUrl(linkUrl);
    };
    Alert::show(title, message, {{linkTitle, readFirst}, {agreeTitle, agreeCallback}});
}

bool Util::androidInstalledApp(std::string_view appName) { return Phone::isInstalled(appName); }
bool Util::iosInstanlledApp(std::string_view) { return false; }
bool Util::isAppInstalled(std::string_view androidPackageName, std::string_view) {
    return androidInstalledApp(androidPackageName);
}

void Util::scheduleLocalNotification(std::string_view, std::int32_t notifySeconds, std::string_view title,
                                     std::string_view content) {
    Notifications::schedule({"AndroidChannel", std::string(title), std::string(content), notifySeconds});
}
void Util::unscheduleAllLocalNotification() { Notifications::cancelAll(); }

void Util::LongStrLog(std::string_view) {}

std::string Util::stackInfo() {
    // Callers beyond the 64 innermost frames are left out.
    void* frames[64];
    const int count = backtrace(frames, 64);
    char** names = backtrace_symbols(frames, count);
    std::string trace = "Stack Trace:";
    // backtrace_symbols gives null when it gets no memory; the trace is then the heading alone.
    for (int i = 0; names && i < count; ++i) trace.append("\n").append(names[i]);
    // One call frees everything, as the strings lie in the same block as the array.
    free(names);
    return trace;
}

void Util::printStackInfo() { logInfo("{}", stackInfo()); }
