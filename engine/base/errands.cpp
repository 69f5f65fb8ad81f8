/*
 * Keeps one count of unfinished work, which errands change by their weight while they live and
 * connections by their packages. Both ends of a connection share a Line, found by its ports.
 */
#include "engine/base/errands.h"

#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <utility>

namespace {
std::atomic<int> underWay = 0;
std::mutex lineLock;
}  // namespace

Errand::Errand(int weight) : weight_(weight) { underWay += weight_; }
Errand::~Errand() { underWay -= weight_; }
bool Errand::anyUnderWay() { return underWay != 0; }

struct ConnectionEnd::Line {
    int ends = 0, packages = 0;
    bool closes = false;  // one end has, which counts as the last package

    void count(int more) {
        packages += more;
        underWay += more;
    }
};

ConnectionEnd::ConnectionEnd(int ownPort, int peerPort) {
    static auto& lines = *new std::map<std::pair<int, int>, std::weak_ptr<Line>>;
    std::lock_guard guard(lineLock);
    std::erase_if(lines, [](const auto& line) { return line.second.expired(); });
    // Sorted, so that 5000 to 80 and 80 to 5000 give the same key.
    auto& known = lines[std::minmax(ownPort, peerPort)];
    line_ = known.lock();
    if (!line_ || line_->closes) known = line_ = std::make_shared<Line>();
    ++line_->ends;
}

void ConnectionEnd::sent() {
    std::lock_guard guard(lineLock);
    if (line_ && !line_->closes) line_->count(1);
}

void ConnectionEnd::handled() {
    std::lock_guard guard(lineLock);
    if (line_ && !line_->closes && line_->packages > 0) line_->count(-1);
}

void ConnectionEnd::close() {
    std::lock_guard guard(lineLock);
    const auto line = std::exchange(line_, nullptr);
    if (!line) return;
    // With 3 packages open, the first of two ends to close leaves a count of 1, for the news; the
    // second takes that off too.
    line->closes = --line->ends > 0;
    line->count((line->closes ? 1 : 0) - line->packages);
}
