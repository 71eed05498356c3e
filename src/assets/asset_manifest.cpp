#include "assets/asset_manifest.h"

#include <sstream>

#include "core/logger.h"
#include "engine/base/guard.h"
#include "engine/base/text.h"
#include "engine/files/file.h"
#include "engine/log/log.h"

using engine::EmptyParts;

static constexpr const char* s_Terminator = "EndOfFile";

CAssetManifest::Pointer CAssetManifest::ParseOrNull(const std::string& text) {
    auto manifest = std::make_shared<CAssetManifest>();
    bool complete = false;
    for (size_t start = 0, end = 0; start < text.size(); start = end + 1) {
        end = std::min(text.find_first_of(LineSplit, start), text.size());
        std::string line = text.substr(start, end - start);
        std::erase(line, ' ');
        if (line == s_Terminator) complete = true;
        manifest->ReadLine(line);
    }
    if (!complete) return nullptr;
    manifest->RefreshFileLists();
    return manifest;
}

CAssetManifest::Pointer CAssetManifest::ReadOrNull(const std::string& path) {
    Pointer manifest;
    engine::Guarded([&] {
        if (auto text = engine::File::TryReadText(path)) manifest = ParseOrNull(*text);
    });
    return manifest;
}

template <class E>
static E ReadEnum(const std::string& key, const std::string& value) {
    if (auto found = engine::ParseEnum<E>(value)) return *found;
    throw std::runtime_error("Expected a known value for " + key + " in the manifest, found \"" + value + "\"");
}

void CAssetManifest::ReadLine(const std::string& line) {
    std::vector<std::string> parts = engine::Split(line, BundleInfoTokenSplit, EmptyParts::Drop);
    if (parts.empty()) return;
    const std::string& key = parts[0];
    std::string value = parts.size() > 1 ? engine::Trim(parts[1]) : "";

    if (key == "Name") {
        LastBundle(key).Name = value;
    } else if (key == "Hash") {
        LastBundle(key).Hash = value;
    } else if (key == "Type") {
        LastBundle(key).Type = ReadEnum<BundleType>(key, value);
    } else if (key == "DownMode") {
        LastBundle(key).DownloadMode = ReadEnum<BundleDownloadMode>(key, value);
    } else if (key == "Priority") {
        LastBundle(key).Priority = engine::TryParse<int>(value).value_or(0);
    } else if (key == "Length") {
        LastBundle(key).Length = Int64OrDefault(value);
    } else if (key == "Dependencies") {
        BundleInfo& bundle = LastBundle(key);
        if (value.size() < 2 || value.front() != '{' || value.back() != '}') return;
        std::string names = value.substr(1, value.size() - 2);
        bundle.Dependencies = engine::Split(names, DependencieTokenSplit, EmptyParts::Drop);
    } else if (key == "AssetInfo") {
        AllFiles.push_back(std::make_shared<BundleInfo>());
        ++AssetIndex;
    } else if (key == "BuildVersion") {
        BuildVersion = Int64OrDefault(value);
    } else if (key == "BuildTime") {
        BuildTime = Int64OrDefault(value);
    } else if (key != "ManifestFormat" && key != "BundleInfos") {
        std::string text = "Unhandled manifest line: '" + line + "'";
        key == s_Terminator ? Logger::LogStep(text, engine::LogKind::Warning) : engine::LogWarning(text);
    }
}

BundleInfo& CAssetManifest::LastBundle(const std::string& key) const {
    if (AssetIndex > 0) return *AllFiles[size_t(AssetIndex) - 1];
    throw std::runtime_error("Expected AssetInfo before the first " + key + " in the manifest");
}

void CAssetManifest::RefreshFileLists() {
    AllAssetBundles.Clear();
    for (const auto& bundle : AllFiles) {
        if (bundle->Name.empty()) throw std::runtime_error("Expected a Name for every AssetInfo in the manifest");
        if (!AllAssetBundles.Add(bundle->Name, bundle)) {
            throw std::runtime_error("Expected each bundle once in the manifest, found two of " + bundle->Name);
        }
    }
}

void CAssetManifest::SaveToTextWriter(std::ostream& writer) const {
    writer << "ManifestFormat:" << ManifestFormat << "\nBuildVersion:" << BuildVersion << "\nBuildTime:" << BuildTime
           << "\nBundleInfos:\n";
    for (const auto& [name, bundle] : AllAssetBundles) {
        std::string dependencies = engine::Join(bundle->Dependencies.value_or(std::vector<std::string>()), ",");
        writer << "  AssetInfo:\n"
               << "    Name:" << bundle->Name << "\n    Hash:" << bundle->Hash
               << "\n    Type:" << engine::EnumName(bundle->Type)
               << "\n    DownMode:" << engine::EnumName(bundle->DownloadMode) << "\n    Priority:" << bundle->Priority
               << "\n    Length:" << bundle->Length << "\n    Dependencies:{" << dependencies << "}\n";
    }
    writer << s_Terminator << "\n";
}

void CAssetManifest::SaveToFile(const std::string& path) const {
    std::ostringstream text;
    SaveToTextWriter(text);
    engine::File::ReplaceText(path, text.str());
}

int64_t CAssetManifest::Int64OrDefault(const std::string& text) {
    return engine::TryParse<int64_t>(text).value_or(0);
}

bool CAssetManifest::IsCounterpart(const BundleInfo& a, const BundleInfo& b) {
    return a.Name == b.Name && a.DownloadMode == b.DownloadMode && a.Hash == b.Hash;
}

bool CAssetManifest::HasCounterpart(const BundleInfo& bundle) const {
    const auto* found = AllAssetBundles.TryGet(bundle.Name);
    return found && IsCounterpart(**found, bundle);
}

CAssetManifest::Pointer CAssetManifest::MergePair(const Pointer& m1, const Pointer& m2) {
    if (!m1) return m2;
    if (!m2) return m1;
    if (m1->BuildVersion < m2->BuildVersion) return m2;
    if (m1->BuildVersion == m2->BuildVersion && m1->BuildTime < m2->BuildTime) return MergePair(m2, m1);

    auto merged = std::make_shared<CAssetManifest>();
    merged->BuildVersion = m1->BuildVersion;
    merged->BuildTime = m1->BuildTime;
    merged->AllAssetBundles = m1->AllAssetBundles;
    for (const auto& [name, bundle] : m2->AllAssetBundles) {
        if (!m1->HasCounterpart(*bundle)) merged->AllAssetBundles.Set(name, bundle);
    }
    return merged;
}

CAssetManifest::Pointer CAssetManifest::Merge(const std::vector<Pointer>& manifests) {
    Pointer merged;
    for (const Pointer& manifest : manifests) merged = MergePair(merged, manifest);
    return merged;
}

CAssetManifest::Pointer CAssetManifest::MergeDifference(const Pointer& m1, const Pointer& m2) {
    if (!m1) return m2;
    if (!m2) return m1;
    auto difference = std::make_shared<CAssetManifest>();
    difference->BuildVersion = m2->BuildVersion;
    difference->BuildTime = m2->BuildTime;
    for (const auto& [name, bundle] : m2->AllAssetBundles) {
        bool isNew = bundle->DownloadMode == BundleDownloadMode::Normal && !m1->HasCounterpart(*bundle);
        if (isNew) difference->AllAssetBundles.Set(name, bundle);
    }
    return difference;
}

CAssetManifest::Pointer CAssetManifest::Difference(const std::vector<Pointer>& manifests) {
    Pointer difference;
    for (const Pointer& manifest : manifests) difference = MergeDifference(difference, manifest);
    return difference;
}
