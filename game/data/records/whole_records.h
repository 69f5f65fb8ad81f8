#pragma once

// While one of these lives, the records that its thread writes also have the keys that the game only reads
// (`When::ReadOnly`), unless they hold nothing. So the server stores them and sends them.
class WholeRecords {
public:
    WholeRecords() { ++living_; }
    ~WholeRecords() { --living_; }
    WholeRecords(const WholeRecords&) = delete;

    static bool wanted() { return living_ > 0; }

private:
    static inline thread_local int living_ = 0;
};
