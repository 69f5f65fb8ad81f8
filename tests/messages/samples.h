/*
 * Loads the message samples from a text file and offers the round trip that replies are tested
 * with. A line holds a name, a route if it is a request, and a JSON body; records that begin with
 * "@" are pieces of text for use in later lines. The file is read once, at the first call of
 * samples(), and the tests then share the same list.
 */
#pragma once

#include <fstream>
#include <sstream>

#include "game/net/messages/message.h"

struct MessageSample {
    std::string name;
    std::string route;  // of a request
    Json body;
};

// The samples of messages.txt, with "@name" replaced by that record.
inline const std::vector<MessageSample>& samples() {
    // The path is relative, so the tests must be started from the directory that holds tests/. A
    // file that can't be opened gives an empty list.
    static const std::vector<MessageSample> all = [] {
        std::vector<MessageSample> samples;
        std::vector<std::pair<std::string, std::string>> records;
        std::ifstream file("tests/messages/messages.txt");
        for (std::string line; std::getline(file, line);) {
            if (line.empty() || line[0] == '#') continue;
            // Later records are tried first, so "@ab" is replaced whole if it was defined after
            // "@a". A record's own line passes through here too, so it must come after the records
            // it uses.
            for (auto record = records.rbegin(); record != records.rend(); ++record) {
                // Starts at 1 to leave the name at the front of a record's own line alone.
                for (std::size_t at; (at = line.find(record->first, 1)) != line.npos;) {
                    line.replace(at, record->first.size(), record->second);
                }
            }
            std::istringstream words(line);
            MessageSample sample;
            words >> sample.name;
            if (sample.name.starts_with("C2S")) words >> sample.route;
            std::string body;
            // The rest of the line is the body, spaces included.
            std::getline(words >> std::ws, body);
            if (sample.name[0] == '@') records.emplace_back(sample.name, body);
            else samples.push_back({sample.name, sample.route, parseJson(body)});
        }
        return samples;
    }();
    return all;
}

// What is left of a body once it has been read as that reply.
inline Json reread(const std::string& reply, const Json& body) {
    // S2C::Create must know the name. Parse() may also change state outside the reply.
    auto message = S2C::Create(reply);
    message->Parse(body);
    return message->toBody();
}
