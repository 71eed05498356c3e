#include "engine/files/temporary_folder.h"

#include <cstdlib>
#include <filesystem>

#include "engine/files/file_stream.h"

namespace engine {

TemporaryFolder::TemporaryFolder() : Path(std::filesystem::temp_directory_path() / "client-XXXXXX") {
    if (!mkdtemp(Path.data())) throw FileError(Path, "no temporary folder can be made there");
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code error;
    std::filesystem::remove_all(Path, error);
}

}  // namespace engine
