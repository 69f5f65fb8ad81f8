#pragma once

#include <string>
#include <string_view>

// Where content is fetched from: below the option "content.url". Only this machine is asked over plain http.
struct HttpConstants {
    static std::string ResServerUrlBase();                 // ends in "/"; the sub path of a file follows
    static std::string ShareResUrlBase();                  // pictures for shared posts
    static std::string_view PathOf(std::string_view url);  // on the content server; others stay whole
};
