/*
 * Runs the server as a child process and talks with it over a socket pair, one line for each
 * question and answer. The constructor sends the settings, reads the ports and writes them into
 * the options, so whatever reads those options has to come later. shiftClock uses the same
 * connection, and the destructor closes it before it ends the process.
 */
#include "services/local_server.h"

#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/settings.h"

namespace {

// 0 when it can't be started.
pid_t spawn(std::vector<std::string> command, int inputAndOutput) {
    // These pointers lead into `command`, which is a copy of its own and lives until the process
    // is started.
    std::vector<char*> argv;
    for (std::string& word : command) argv.push_back(word.data());
    argv.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The socket itself closes when the program starts, but copies made by dup2 don't: the child
    // keeps it as its input and output.
    posix_spawn_file_actions_adddup2(&actions, inputAndOutput, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, inputAndOutput, STDOUT_FILENO);
    pid_t process = 0;
    const int failure = posix_spawn(&process, argv[0], &actions, nullptr, argv.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    return failure ? 0 : process;
}

std::string readLine(int from) {
    constexpr int patienceMs = 30'000;
    pollfd readable{from, POLLIN};
    std::string line;
    // The 30 seconds count for each byte, not for the line. Reading single bytes takes nothing
    // beyond the line's end; a timeout or a closed connection returns what has come so far.
    for (char next; poll(&readable, 1, patienceMs) == 1 && read(from, &next, 1) == 1 && next != '\n';)
        line += next;
    return line;
}

std::string exchangeLines(int peer, std::string line) {
    line += '\n';
    // With MSG_NOSIGNAL a server that has gone makes send fail, where SIGPIPE would end the game.
    return send(peer, line.data(), line.size(), MSG_NOSIGNAL) == std::ssize(line) ? readLine(peer) : "";
}

}  // namespace

Files::Path LocalServer::besideThisProgram() {
    std::error_code unknown;
    return std::filesystem::read_symlink("/proc/self/exe", unknown).parent_path() / "morwick-server";
}

LocalServer::LocalServer(const Files::Path& program) {
    const bool forGame = Options::text("server.host").empty();
    const bool forContent = Options::text("content.url").empty();
    int ends[2];
    if (!(forGame || forContent) || socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return;

    process_ = spawn({program, "--attached"}, ends[1]);
    line_ = ends[0];
    // If the game kept this end open, it would never see the connection close when the server
    // dies, and would wait for the timeout.
    close(ends[1]);

    Json settings = Options::get("");
    settings["port"] = settings["contentPort"] = 0;
    const Json ports = parseJson(exchangeLines(line_, writeJson(settings)));
    // Also reached when the process couldn't be started, as the exchange then gives an empty line.
    if (!ports.is_object()) {
        logError("[LocalServer] {} did not start", program.string());
        return;
    }
    if (forGame) {
        Options::set("server.host", "127.0.0.1");
        Options::set("server.port", member(ports, "port"));
        Options::set("server.alternate.host", "");  // whichever the player used last, this is the only one
    }
    if (!forContent) return;
    const std::string content = "http://127.0.0.1:" + writeJson(member(ports, "contentPort"));
    Options::set("content.url", content);
    if (Options::text("facebook.graphUrl").empty())
        Options::set("facebook.graphUrl", content + ports.value("contentPath", "/") + "Facebook/");
}

void LocalServer::shiftClock(double seconds) const {
    // Sent as whole milliseconds: 1.5 seconds become "1500". Waiting for the answer is what
    // matters; its text is ignored.
    if (process_ != 0) exchangeLines(line_, std::to_string(std::llround(seconds * 1000)));
}

// The server saves before it answers, so there is nothing that it would have to finish.
LocalServer::~LocalServer() {
    if (line_ >= 0) close(line_);
    if (process_ == 0) return;
    kill(process_, SIGTERM);
    // Collects the ended process, which would otherwise remain as a zombie while the game runs.
    waitpid(process_, nullptr, 0);
}
