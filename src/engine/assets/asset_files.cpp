/*
 * Brings archives, folders and texts into one form: a list of names and a function that reads a
 * file by its index. Lookups go through two tables with lower-case keys. Names and reader must
 * keep the same order, since an index found by name is handed to the reader.
 */
#include "engine/assets/asset_files.h"

#include <filesystem>

#include "engine/base/text.h"
#include "engine/files/archive.h"
#include "engine/files/file.h"

namespace engine {

namespace {

std::string_view WithoutSuffix(std::string_view path) {
    size_t dot = path.rfind('.');
    size_t slash = path.rfind('/');
    // A dot in a folder's name starts no suffix: "maps.old/city" stays whole.
    return dot == path.npos || (slash != path.npos && dot < slash) ? path : path.substr(0, dot);
}

// The inner path is empty or ends with a slash, so names come out relative to the root.
void ListFolder(const std::string& root, const std::string& inside, std::vector<std::string>& names) {
    for (const Folder::Entry& entry : Folder::List(root + "/" + inside)) {
        if (entry.IsFolder)
            ListFolder(root, inside + entry.Name + "/", names);
        else
            names.push_back(inside + entry.Name);
    }
}

// The files of the archive whose names begin with the prefix, under what follows it.
AssetFiles FilesBelow(const Archive& archive, const std::string& prefix) {
    std::vector<std::string> names;
    std::vector<size_t> entries;
    for (size_t i = 0; i < archive.Entries().size(); ++i) {
        const ArchiveEntry& entry = archive.Entries()[i];
        if (entry.IsFolder || !entry.Name.starts_with(prefix)) continue;
        names.push_back(entry.Name.substr(prefix.size()));
        // Leads from the place among the kept names to that in the archive: if entry 0 is a
        // folder, index 0 reads entry 1.
        entries.push_back(i);
    }
    // The reader outlives this call and so holds its own copy of the archive.
    return {std::move(names), [archive, entries = std::move(entries)](size_t index) {
                return archive.Read(archive.Entries()[entries[index]]);
            }};
}

}  // namespace

std::string FileNameOf(std::string_view path) {
    size_t slash = path.rfind('/');
    return std::string(WithoutSuffix(slash == path.npos ? path : path.substr(slash + 1)));
}

std::string SuffixOf(std::string_view path) {
    return LowerCase(path.substr(WithoutSuffix(path).size()));
}

std::string PathBeside(const std::string& file, const std::string& reference) {
    // "maps/city.scene" and "../images/a.png" give "images/a.png"; an absolute reference replaces
    // the folder.
    return (std::filesystem::path(file).parent_path() / reference).lexically_normal();
}

AssetFiles::AssetFiles(std::vector<std::string> names, ReadFile read)
    : m_Names(std::move(names)), m_Read(std::move(read)) {
    for (size_t i = 0; i < m_Names.size(); ++i) {
        std::string path = LowerCase(m_Names[i]);
        m_ByPath[path].push_back(i);
        std::string_view plain = WithoutSuffix(path);
        // "Maps/City.scene" is found as "maps/city.scene" and "maps/city". Without a suffix both
        // are the same, and the check keeps the index from being listed twice.
        if (plain != path) m_ByPath[std::string(plain)].push_back(i);
        m_ByName[FileNameOf(path)].push_back(i);
    }
}

AssetFiles AssetFiles::OfArchive(const std::string& path) {
    return FilesBelow(Archive(path), "");
}

AssetFiles AssetFiles::OfFolder(const std::string& path) {
    // The slash keeps "content" from also matching "content2/a.txt".
    if (auto place = PackagePath::Parse(path)) return FilesBelow(place->Package, place->Name + "/");
    std::vector<std::string> names;
    if (Folder::Exists(path)) ListFolder(path, "", names);
    return {names, [path, names](size_t index) { return File::ReadBytes(path + "/" + names[index]); }};
}

AssetFiles AssetFiles::OfTexts(std::vector<std::pair<std::string, std::string>> files) {
    std::vector<std::string> names;
    for (const auto& [name, text] : files) names.push_back(name);
    return {std::move(names), [files = std::move(files)](size_t index) {
                const std::string& text = files[index].second;
                return std::vector<uint8_t>(text.begin(), text.end());
            }};
}

const std::vector<size_t>& AssetFiles::Find(const Index& index, std::string_view key) {
    // Outlives the call, so a failed lookup can return a reference too.
    static const std::vector<size_t> none;
    auto found = index.find(LowerCase(key));
    return found == index.end() ? none : found->second;
}

}  // namespace engine
