#pragma once

#include <string>
#include <string_view>

#include "engine/base/files.h"

// Where content lies: a read-only folder in the app's package, and the cache that downloads keep current. A
// sub path such as "UI/common.ab" names a file below either of them, and below the address of the content
// server.
class ResUtil {
public:
    static std::string DataPath();         // the package folder, ending in "/"
    static std::string PersistDataPath();  // the content cache, ending in "/"

    // The one way to make a sub path. Names come from server tables: they are turned into lower case, and a
    // name that is not made of letters, digits, "_", "-" and single dots gives an empty path, which no file
    // has.
    static std::string ContentPath(std::string_view folder, std::string_view name,
                                   std::string_view suffix = ".ab");
    static std::string IslandPath(std::string_view island,
                                  std::string_view ending);  // "_island.ab", ".version"
    static std::string ConfigPath(std::string_view name);    // tables alone keep their case: "locale_in_ID"
    // Whether a whole sub path, as a server lists it, is made of such names and so stays in its folder.
    static bool IsContentPath(std::string_view subPath);

    // The file of a sub path, below the cache or in the package; an empty path for one that leads elsewhere.
    static Files::Path CacheFile(std::string_view subPath);
    static Files::Path PackageFile(std::string_view subPath);

    static std::string Md5file(const Files::Path& file);  // empty when there is none to read
};
