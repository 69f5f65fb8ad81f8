#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

// Serves the files below a folder over HTTP, over connections that stay open. Tests can make it misbehave.
class ContentServer {
public:
    // Port 0 is any free one. `below` is the path at which the folder appears.
    explicit ContentServer(std::filesystem::path folder, int port = 0, std::string below = "/");
    ~ContentServer();

    int port() const;
    std::string url() const { return "http://127.0.0.1:" + std::to_string(port()); }

    enum class Fault {
        NotFound,
        CutOff,      // half of the body, then the connection closes
        WrongBytes,  // a body of the right length that is not the file
        Silence,     // no answer, while the connection stays open
    };
    // The next so many requests for paths that end like this go wrong.
    void misbehave(Fault fault, std::string ending = {}, int times = 1);
    void hangUp();  // ends the connections that are silent

    std::vector<std::string> requests() const;  // the paths asked for since the start

private:
    struct Running;
    std::unique_ptr<Running> running_;
};
