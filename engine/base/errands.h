#pragma once

#include <memory>

// What other threads do for the game, and what is on its way to it. A test waits for all of it before each frame, and so
// plays the same on a busy machine as on an idle one.

// One such piece of work, which ends with this object and its copies.
class Errand {
public:
    Errand() : Errand(1) {}
    Errand(const Errand& other) : Errand(other.weight_) {}
    Errand& operator=(const Errand&) = delete;
    ~Errand();

    static Errand neverDone() { return Errand(-1); }  // held by whoever leaves one of the others without an answer
    static bool anyUnderWay();

private:
    explicit Errand(int weight);
    int weight_;
};

// One end of a connection within this program, as between a test's game and its server: what one end has sent is under
// way until the other has handled it, and so is the news that it has closed. Any thread.
class ConnectionEnd {
public:
    ConnectionEnd(int ownPort, int peerPort);
    ~ConnectionEnd() { close(); }
    ConnectionEnd(const ConnectionEnd&) = delete;

    void sent();     // a package
    void handled();  // one of the other end's
    void close();

private:
    struct Line;
    std::shared_ptr<Line> line_;
};
