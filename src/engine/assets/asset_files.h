// A set of files that assets are made of, and how they are found by name.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// Names are full paths; looking one up minds neither the case of its letters nor whether it has its suffix.
class AssetFiles {
 public:
    using ReadFile = std::function<std::vector<uint8_t>(size_t index)>;

    AssetFiles(std::vector<std::string> names, ReadFile read);

    // The files of an archive, in its order. Throws a FileError.
    static AssetFiles OfArchive(const std::string& path);
    // The loose files below a folder, which may also lie in the package: "package.zip!content". A folder that is not
    // there has none.
    static AssetFiles OfFolder(const std::string& path);
    // For tests: names and texts.
    static AssetFiles OfTexts(std::vector<std::pair<std::string, std::string>> files);

    const std::vector<std::string>& Names() const { return m_Names; }
    std::vector<uint8_t> Read(size_t index) const { return m_Read(index); }

    // The indices of the files with this path, in order.
    const std::vector<size_t>& FindPath(std::string_view path) const { return Find(m_ByPath, path); }
    // The indices of the files with this name, without folder and suffix.
    const std::vector<size_t>& FindName(std::string_view name) const { return Find(m_ByName, name); }

 private:
    using Index = std::unordered_map<std::string, std::vector<size_t>>;
    static const std::vector<size_t>& Find(const Index& index, std::string_view key);

    std::vector<std::string> m_Names;
    ReadFile m_Read;
    Index m_ByPath, m_ByName;
};

// The last part of a path, without its suffix.
std::string FileNameOf(std::string_view path);
// "maps/city.scene" has the suffix ".scene", in lower case.
std::string SuffixOf(std::string_view path);
// The full path of a reference that starts from the file's folder.
std::string PathBeside(const std::string& file, const std::string& reference);

}  // namespace engine
