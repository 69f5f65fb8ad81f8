#pragma once

#include "server/routes/events/event.h"

// An event in which a token draws one of the prizes that are left, and an emptied board comes back a level
// higher. Its row lists the prizes of each level under "levels". What is won waits until it is claimed.
// "runTokenWheel" and "claimTokenWheel" serve every such event.
class PrizeDraw : public ServerEvent {
public:
    void describe(Json& entry) override;
    bool owes() const override { return !record().pendingRewards.empty(); }

    Json draw();

protected:
    virtual int32_t& tokens() const = 0;  // the player's counter that pays for a draw

private:
    int32_t levelCount() const { return static_cast<int32_t>(config("levels").size()); }
    Items board() const { return prizes(element(config("levels"), record().level)); }
    Json describeBoard() const;
};
