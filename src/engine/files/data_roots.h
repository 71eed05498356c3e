// Where the run's files lie.
#pragma once

#include <string>

namespace engine {

// `Single<DataRoots>()`, set before the game starts; the defaults suit a run in the build's folder. FileAddress()
// gives the address of any path. Main thread only: workers are handed their paths.
struct DataRoots {
    // The application package, an archive: "{package}!name" leads to a file in it.
    std::string Package = "package.zip";
    // Downloads, settings and logs.
    std::string Writable = "data";
    // What the application was shipped with; a folder, or a place in the package.
    std::string Shipped = "package.zip!assets";
    // Assets that the application was built with; a folder, or a place in the package.
    std::string Content = "content";
};

}  // namespace engine
