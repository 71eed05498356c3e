// Resource bundles of a test's own, written where downloads lie.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "assets/asset_manifest.h"
#include "assets/asset_path.h"
#include "engine/files/archive_writer.h"
#include "engine/files/file.h"

inline void WriteBundle(const std::string& bundle, const std::string& file, const std::string& text) {
    std::string path = AssetPath::GetLocalFilePath(bundle);
    engine::Folder::Create(path.substr(0, path.rfind('/')));
    engine::ArchiveWriter archive(path, 0);
    archive.BeginEntry(file);
    archive.Write({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    archive.Close();
}

// Adds an entry without a file.
inline std::shared_ptr<BundleInfo> AddEntry(CAssetManifest& manifest, const std::string& name,
                                            const std::vector<std::string>& dependencies = {}) {
    auto entry = std::make_shared<BundleInfo>();
    entry->Name = name;
    entry->Dependencies = dependencies;
    manifest.AllFiles.push_back(entry);
    manifest.RefreshFileLists();
    return entry;
}

// Adds a bundle with one text, which is found under the bundle's name.
inline void AddTextBundle(CAssetManifest& manifest, const std::string& name, const std::string& text,
                          const std::vector<std::string>& dependencies = {}) {
    WriteBundle(name, "assets/" + name + ".txt", text);
    AddEntry(manifest, name, dependencies);
}
