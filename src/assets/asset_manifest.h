#pragma once

#include <cstdint>
#include <iosfwd>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"

NAMED_ENUM(BundleType, Default, Atlase, Font, Picture, UI, Proto, Plot, Movie, Scene);
// Normal bundles come with the package or with an update, those of the web when they are needed.
NAMED_ENUM(BundleDownloadMode, Normal, Web);
// How the build tools divide files into bundles.
NAMED_ENUM(BuildType, AllFileSingle, AllFolderSingle, FolderSingle);

// One bundle of the manifest. AllDependencies and the fields after it are the client's own notes.
struct BundleInfo {
    std::string Name;
    // The hash of the content. On-demand bundles are stored under it.
    std::string Hash;
    int64_t Length = 0;
    // On-demand bundles with a higher priority are fetched first.
    int Priority = 0;
    BundleDownloadMode DownloadMode = BundleDownloadMode::Normal;
    BundleType Type = BundleType::Default;
    ::BuildType BuildType = ::BuildType::AllFileSingle;
    // The bundles that this one needs. Nothing when the manifest has no proper list.
    std::optional<std::vector<std::string>> Dependencies;

    // The direct and indirect dependencies that are being loaded for it.
    std::vector<std::string> AllDependencies;
    bool LoadAssetBundleSuccess = false;
    // Requests that came while it was being loaded.
    int DependentNum = 0;

    // Meant to be fetched on demand, but the package holds this very content.
    bool IsInPackage = false;
    void TakeFromPackage() {
        IsInPackage = true;
        DownloadMode = BundleDownloadMode::Normal;
    }
};

// The table of contents of the resources: a text file with one block for each bundle.
class CAssetManifest {
 public:
    using Bundles = engine::OrderedMap<std::string, std::shared_ptr<BundleInfo>>;
    using Pointer = std::shared_ptr<CAssetManifest>;

    static constexpr int ManifestFormat = 1;
    static constexpr const char* LineSplit = "\n\r";
    static constexpr char BundleInfoTokenSplit = ':';
    static constexpr char DependencieTokenSplit = ',';

    int64_t BuildTime = 0;
    int64_t BuildVersion = 0;
    Bundles AllAssetBundles;
    // How many blocks were read. The lines that follow belong to the last one.
    int AssetIndex = 0;
    // All bundles in the order of the file.
    std::vector<std::shared_ptr<BundleInfo>> AllFiles;

    // Null when the text is cut short. Throws for blocks without a name, for two of one name, for an unknown type or
    // download mode, and for what stands before the first block.
    static Pointer ParseOrNull(const std::string& text);
    // Reads a manifest file. Null when it is missing, cut short or wrong; only the last is logged.
    static Pointer ReadOrNull(const std::string& path);
    void SaveToTextWriter(std::ostream& writer) const;
    void SaveToFile(const std::string& path) const;
    // Names the bundles of AllFiles.
    void RefreshFileLists();

    static int64_t Int64OrDefault(const std::string& text);
    // Whether both are the same content in the same place.
    static bool IsCounterpart(const BundleInfo& a, const BundleInfo& b);

    // The second manifest if its version is higher. Else the newer one, with the other's bundles that have no
    // counterpart in it; they replace those of the same name. Null stands for no manifest.
    static Pointer MergePair(const Pointer& m1, const Pointer& m2);
    static Pointer Merge(const std::vector<Pointer>& manifests);
    // The bundles that only the second manifest has, without on-demand bundles.
    static Pointer MergeDifference(const Pointer& m1, const Pointer& m2);
    static Pointer Difference(const std::vector<Pointer>& manifests);

 private:
    void ReadLine(const std::string& line);
    BundleInfo& LastBundle(const std::string& key) const;
    bool HasCounterpart(const BundleInfo& bundle) const;
};
