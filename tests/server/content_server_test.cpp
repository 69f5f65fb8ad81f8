/*
 * Talks plain HTTP over a raw socket to a content server, so that its answers can be compared byte
 * by byte. The constructor writes one file inside the served folder and one beside it, starts the
 * server and connects. Every get() of a test uses that one connection, so each must read exactly
 * its own answer, or the rest would stand before the next one.
 */
#include "server/link/content_server.h"

#include <gmock/gmock.h>

#include <fstream>

#include <asio.hpp>  // after the standard headers: it adapts to what they define

using asio::ip::tcp;
using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;

namespace {

class ContentServerTest : public testing::Test {
protected:
    // The process id in the folder's name keeps test runs apart that go on at the same time.
    ContentServerTest()
        : folder(std::filesystem::temp_directory_path() / ("content" + std::to_string(getpid()))) {
        std::filesystem::create_directories(folder / "www/v77");
        std::ofstream(folder / "www/v77/a b.txt") << "island";
        std::ofstream(folder / "secret.txt") << "secret";
        server.emplace(folder / "www");
        socket.connect({asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(server->port())});
    }
    ~ContentServerTest() override { std::filesystem::remove_all(folder); }

    // Sends the request over the one open connection and reads `size` bytes, or what comes until the server
    // closes.
    std::string get(const std::string& path, std::size_t size = SIZE_MAX) {
        asio::write(socket, asio::buffer("GET " + path + " HTTP/1.1\r\nHost: x\r\n\r\n"));
        std::string reply;
        asio::error_code closed;
        // Ends when the buffer holds `size` bytes. With the error code passed, a closed connection
        // ends the read too, instead of throwing.
        asio::read(socket, asio::dynamic_buffer(reply, size), closed);
        return reply;
    }

    std::filesystem::path folder;
    std::optional<ContentServer> server;
    // Declared before the socket, which is built on it and has to be destroyed first.
    asio::io_context io;
    tcp::socket socket{io};
};

const std::string found = "HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\n";
const std::string missing = "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n";

}  // namespace

TEST_F(ContentServerTest, ServesTheFilesOfItsFolderOverOneConnection) {
    EXPECT_EQ(get("/v77/a%20b.txt?v=1", found.size() + 6), found + "island");
    // A file that isn't there, two ways out of the folder, one of them percent-encoded, and
    // folders instead of files: all get the same answer.
    for (std::string outside :
         {"/v77/none.txt", "/../secret.txt", "/v77/..%2F..%2Fsecret.txt", "/v77", "/", "//"})
        EXPECT_EQ(get(outside, missing.size()), missing) << outside;
    // Six refusals later the connection must still serve; with them the server has counted 1 + 6 +
    // 1 = 8 requests.
    EXPECT_EQ(get("/v77/a%20b.txt", found.size() + 6), found + "island");
    EXPECT_THAT(server->requests(), testing::SizeIs(8));
}

TEST_F(ContentServerTest, MisbehavesAsTold) {
    // The faults are used up in the order they were told, one for each request below.
    server->misbehave(ContentServer::Fault::NotFound, "b.txt");
    server->misbehave(ContentServer::Fault::WrongBytes);
    server->misbehave(ContentServer::Fault::CutOff);
    EXPECT_EQ(get("/v77/a%20b.txt", missing.size()), missing);
    // Status and length are right and only the bytes differ, so a client can't tell from the
    // header.
    std::string wrong = get("/v77/a%20b.txt", found.size() + 6);
    EXPECT_THAT(wrong, StartsWith(found));
    EXPECT_THAT(wrong, Not(EndsWith("island")));
    // Six bytes are announced and three come before the server closes. It is last because the
    // connection is gone afterwards.
    EXPECT_EQ(get("/v77/a%20b.txt"), found + "isl");
}
