/*
 * Both steps share one helper, which records the step and posts the answer, so done never runs
 * inside the call: "requestFails" makes request() answer "the request has failed" and launch()
 * succeed.
 */
#include "services/store_review.h"

#include "engine/app.h"
#include "engine/base/settings.h"
#include "services/sink.h"

static void answerReviewStep(const std::string& step, StoreReview::Done done) {
    writeServiceCall("review", step);
    const bool fails = Options::text("phone.review") == step + "Fails";
    App::post([done = std::move(done), error = fails ? "the " + step + " has failed" : ""] { done(error); });
}

void StoreReview::request(Done done) { answerReviewStep("request", std::move(done)); }
void StoreReview::launch(Done done) { answerReviewStep("launch", std::move(done)); }
