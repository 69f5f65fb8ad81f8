#pragma once

#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "server/listener.h"

// Serves the files below a folder over HTTP, over connections that stay open. Tests can make it misbehave.
class ContentServer {
public:
    explicit ContentServer(std::filesystem::path folder, int port = 0);  // 0: any free one

    int port() const { return listener_.port(); }
    std::string url() const { return "http://127.0.0.1:" + std::to_string(port()); }

    enum class Fault {
        NotFound,
        CutOff,      // half of the body, then the connection closes
        WrongBytes,  // a body of the right length that is not the file
        Silence,     // no answer, while the connection stays open
    };
    // The next so many requests for paths that end like this go wrong.
    void misbehave(Fault fault, std::string pathEnd = {}, int times = 1);
    void behave();

    std::vector<std::string> requests() const;  // the paths asked for since the start

private:
    struct Planned {
        Fault fault;
        std::string pathEnd;
        int times;
    };
    asio::awaitable<void> serve(asio::ip::tcp::socket socket);
    std::optional<Fault> note(const std::string& path);
    std::optional<std::string> read(std::string_view path) const;

    std::filesystem::path folder_;
    mutable std::mutex lock_;
    std::vector<Planned> planned_;
    std::vector<std::string> requests_;
    Listener listener_;
};
