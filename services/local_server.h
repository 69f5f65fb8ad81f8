#pragma once

#include <sys/types.h>

#include "engine/base/files.h"

// Stands in for the servers that nobody has named. While "server.host" or "content.url" is empty, it runs
// morwick-server on free ports with the game's own settings, and points the empty options at it. The server ends
// with this object, and with the game however that ends.
class LocalServer {
public:
    explicit LocalServer(const Files::Path& program = besideThisProgram());  // returns once it listens
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;

    void shiftClock(double seconds) const;  // returns once the server has done it

private:
    static Files::Path besideThisProgram();

    pid_t process_ = 0;
    int line_ = -1;  // its input and output
};
