/*
 * Sends requests to a content server that runs in the test itself and can be told to misbehave.
 * Answers arrive only while frames are stepped, so the fixture's wait() alternates short real
 * pauses with steps until enough replies are kept. Files are served from one part of the data
 * folder and fetched into another, and after a failure a listing of the whole folder shows whether
 * a partial file was left.
 */
#include <dlfcn.h>
#include <netdb.h>

#include <chrono>
#include <thread>

#include "engine/assets/web.h"
#include "engine/world/object.h"
#include "server/link/content_server.h"
#include "tests/app_test.h"

// The system's name server is asked through here, and takes its time for one name.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    // This definition takes the place of the system's, and the lookup finds the next one behind
    // it. The result is kept, so it is asked for once.
    static const auto ask = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (name && std::string_view(name) == "slow.test") std::this_thread::sleep_for(std::chrono::seconds(3));
    return name && std::string_view(name) == "slow.test" ? EAI_NONAME : ask(name, service, hints, found);
}

namespace {

class Web : public AppTest {
protected:
    // Declared before the server, which needs it when it is built.
    Files::Path folder = Files::Path(App::options().data) / "served";
    Files::Path target = Files::Path(App::options().data) / "new/folder/file";
    ContentServer server{folder};
    Object& owner = Object::create("owner");
    std::vector<WebReply> replies;

    std::string url(std::string path) { return server.url() + "/" + path; }
    auto keep() {
        return [this](const WebReply& reply) { replies.push_back(reply); };
    }
    // Frames go on until so many answers are there.
    void wait(std::size_t count, int frames = 2000) {
        // The limit ends a test whose answer never comes: 2000 rounds of 2 ms are at least four
        // seconds.
        for (int i = 0; i < frames && replies.size() < count; ++i) {
            // The network needs real time, which stepping the app alone would not give it.
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            App::step(0.002);
        }
    }
    // Nothing of a file that didn't come whole.
    bool isClean() { return Files::list(App::options().data) == std::vector<Files::Path>{"served/a"}; }
};

TEST_F(Web, FetchesIntoMemoryAndFiles) {
    std::string content(300'000, 'x');
    Files::write(folder / "a", content);
    double progress = 0;
    webGet(owner, {.url = url("a"), .progress = [&](double share) { progress = share; }}, keep());
    // The callback must not run inside the call that starts the request.
    EXPECT_TRUE(replies.empty());
    wait(1);
    EXPECT_EQ(replies.at(0).body, content);
    EXPECT_EQ(progress, 1);

    webGet(owner, {.url = url("a"), .toFile = target}, keep());
    wait(2);
    EXPECT_TRUE(replies.at(1).ok());
    EXPECT_EQ(Files::read(target), content);
    // The missing folders were made, and no side file stands next to the result.
    EXPECT_EQ(Files::list(target.parent_path()).size(), 1u);
    webGet(owner, {.url = "file://" + target.string()}, keep());
    wait(3);
    EXPECT_EQ(replies.at(2).body, content);
}

TEST_F(Web, FailuresLeaveNothingBehind) {
    Files::write(folder / "a", std::string(10'000, 'x'));
    struct Case {
        ContentServer::Fault fault;
        WebError error;
        int status;
    };
    // When the content breaks off or stalls, the status 200 has already arrived, so only the error
    // tells that the request failed.
    for (auto [fault, error, status] : {Case{ContentServer::Fault::NotFound, WebError::Http, 404},
                                        Case{ContentServer::Fault::CutOff, WebError::Network, 200},
                                        Case{ContentServer::Fault::Silence, WebError::Network, 200}}) {
        server.misbehave(fault);
        replies.clear();
        // Short, so that the silent server costs the test little time.
        webGet(owner, {.url = url("a"), .toFile = target, .timeout = 0.2}, keep());
        wait(1);
        ASSERT_EQ(replies.size(), 1u);
        EXPECT_EQ(replies[0].error, error);
        EXPECT_EQ(replies[0].status, status);
        EXPECT_NE(replies[0].errorText, "");
        EXPECT_TRUE(isClean()) << replies[0].errorText;
    }
    // The file has 10,000 bytes, one more than the first request allows. The last one wants to
    // write below a plain file, so it is the only one to fail with a disk error.
    for (WebRequest request : {WebRequest{.url = url("a"), .toFile = target, .largest = 9'999},
                               WebRequest{.url = "file:///no/such/file", .toFile = target},
                               WebRequest{.url = "ftp://127.0.0.1/a", .toFile = target},
                               WebRequest{.url = url("a"), .toFile = folder / "a/below a file"}}) {
        replies.clear();
        webGet(owner, request, keep());
        wait(1);
        ASSERT_EQ(replies.size(), 1u) << request.url;
        EXPECT_EQ(replies[0].error, request.toFile == target ? WebError::Network : WebError::Disk);
        EXPECT_TRUE(isClean()) << replies[0].errorText;
    }
}

TEST_F(Web, AbortedAndOrphanedRequestsNeverAnswer) {
    Files::write(folder / "a", std::string(10'000, 'x'));
    server.misbehave(ContentServer::Fault::CutOff, "", 2);
    WebTask aborted = webGet(owner, {.url = url("a"), .toFile = target}, keep());
    webGet(owner, {.url = url("a"), .toFile = target}, keep());
    // One request is aborted by hand and the other loses its owner; neither may call back.
    aborted.abort();
    EXPECT_FALSE(aborted.isRunning());
    owner.destroy();
    // No answer is expected, so this only lets 50 frames pass in which a wrong one could come.
    wait(1, 50);
    EXPECT_TRUE(replies.empty());
    EXPECT_TRUE(isClean());
}

TEST_F(Web, AbortsWithoutWaitingForANameServer) {
    Files::write(folder / "a", "x");
    WebTask slow = webGet(owner, {.url = "http://slow.test/a"}, keep());
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // it asks now
    const auto start = std::chrono::steady_clock::now();
    slow.abort();
    webGet(owner, {.url = url("a")}, keep());
    wait(1);
    EXPECT_TRUE(replies.at(0).ok());
    // The lookup sleeps for three seconds, so finishing within two shows that neither the abort
    // nor the next request waited for it.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
}

TEST_F(Web, FetchesManyOneAfterTheOtherUntilOneFails) {
    std::vector<WebRequest> requests;
    for (int i = 0; i < 50; ++i) {
        Files::write(folder / std::to_string(i), std::to_string(i));
        requests.push_back({.url = url(std::to_string(i))});
    }
    webGetAll(owner, requests, keep());
    wait(50);
    ASSERT_EQ(replies.size(), 50u);
    // The order of the replies must be that of the requests.
    for (int i = 0; i < 50; ++i) EXPECT_EQ(replies[i].body, std::to_string(i));

    replies.clear();
    server.misbehave(ContentServer::Fault::NotFound, "3");
    WebTask task = webGetAll(owner, requests, keep());
    // The replies for 0, 1 and 2 and then the failure make four.
    wait(4);
    // Ten more frames give a fifth reply the chance to show up, which would mean that the list
    // went on.
    wait(5, 10);
    ASSERT_EQ(replies.size(), 4u);
    EXPECT_EQ(replies[3].status, 404);
    EXPECT_FALSE(task.isRunning());
}

}  // namespace
