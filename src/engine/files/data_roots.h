// Where the run's files lie.
#pragma once

#include <optional>
#include <string>

#include "engine/files/temporary_folder.h"

namespace engine {

// `Single<DataRoots>()`, set before the game starts. FileAddress() gives the address of any path. Main thread only:
// workers are handed their paths.
class DataRoots {
    std::optional<TemporaryFolder> m_Fresh{std::in_place};

 public:
    // The application package, an archive: "{package}!name" leads to a file in it.
    std::string Package = "package.zip";
    // Downloads, settings and logs. A run that is not told where to keep them starts afresh and leaves nothing.
    std::string Writable = m_Fresh->Path;
    // What the application was shipped with; a folder, or a place in the package.
    std::string Shipped = "package.zip!assets";
    // Assets that the application was built with; a folder, or a place in the package.
    std::string Content = "content";

    void KeepDataIn(const std::string& folder) {
        Writable = folder;
        // A run that is killed could not delete it any more.
        m_Fresh.reset();
    }
};

}  // namespace engine
