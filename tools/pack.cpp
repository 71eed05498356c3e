// Makes resource bundles and their manifest out of a folder of assets.
#include <cstdio>
#include <map>
#include <set>

#include "engine/assets/asset_files.h"
#include "engine/base/codecs.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/files/archive_writer.h"
#include "engine/files/file.h"

using namespace engine;

static const char* const s_Usage = R"(Usage: pack INPUT OUTPUT [--version N] [--time N] [--web PATH[=PRIORITY]]...

Packs the files below INPUT into bundles, and writes these and their "manifest" into OUTPUT. The same input always
gives the same output.

- A bundle is named after its files: AllPrefabs/UI/Bag.prefab and AllPrefabs/UI/Bag.png go into allprefabs_ui_bag.
  Scenes are found by their name alone: Scenes/City.scene goes into scene_city.
- Where a JSON file holds the path of another file, from INPUT on or from its own folder on, and with its suffix, its
  bundle depends on the other's. Bundles must not depend on each other in a circle.
- Names that begin with a dot are left out.

  --version N            the manifest's build version; 1 unless given
  --time N               the manifest's build time; 0 unless given
  --web PATH[=PRIORITY]  bundles of the files whose path begins so are downloaded on demand: they are written to
                         WebBundles/ under their hash
)";

namespace {

struct Options {
    std::string Input, Output;
    int64_t Version = 1, Time = 0;
    std::vector<std::pair<std::string, int>> Web;  // beginnings of paths with their priority
};

struct PackedBundle {
    std::vector<size_t> Files;
    std::string Type = "Default", Hash;
    bool IsWeb = false;
    int Priority = 0;
    int64_t Length = 0;
    std::set<std::string> Dependencies;
};

using Bundles = std::map<std::string, PackedBundle>;

Options ReadOptions(const std::vector<std::string>& arguments) {
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (!name.starts_with("--")) {
            std::string& folder = options.Input.empty() ? options.Input : options.Output;
            if (!folder.empty()) throw std::invalid_argument("expected INPUT and OUTPUT only, found " + name);
            folder = name;
            continue;
        }
        if (++i == arguments.size()) throw std::invalid_argument("expected a value behind " + name);
        if (name == "--version") {
            options.Version = Parse<int64_t>(arguments[i]);
        } else if (name == "--time") {
            options.Time = Parse<int64_t>(arguments[i]);
        } else if (name == "--web") {
            size_t mark = arguments[i].rfind('=');
            options.Web.emplace_back(arguments[i].substr(0, mark),
                                     mark == std::string::npos ? 0 : Parse<int>(arguments[i].substr(mark + 1)));
        } else {
            throw std::invalid_argument("there is no option " + name);
        }
    }
    if (options.Output.empty()) throw std::invalid_argument("expected INPUT and OUTPUT");
    return options;
}

// The client derives the same names from the paths of assets and the names of scenes.
std::string BundleName(const std::string& path) {
    bool isScene = SuffixOf(path) == ".scene";
    std::string name = isScene ? "scene_" + FileNameOf(path) : path.substr(0, path.find('.'));
    std::erase(name, ' ');
    // A file in no folder keeps its capitals.
    if (path.find('/') == std::string::npos && !isScene) return name;
    for (char& c : name) c = c == '/' ? '_' : char(std::tolower(static_cast<unsigned char>(c)));
    return name;
}

std::string BundleType(const std::string& suffix) {
    static const std::map<std::string, std::string> types = {
        {".scene", "Scene"}, {".png", "Picture"}, {".jpg", "Picture"}, {".ttf", "Font"}, {".otf", "Font"}};
    auto found = types.find(suffix);
    return found == types.end() ? "Default" : found->second;
}

Bundles Sort(const AssetFiles& files, const Options& options) {
    Bundles bundles;
    for (size_t i = 0; i < files.Names().size(); ++i) {
        const std::string& path = files.Names()[i];
        if (path.starts_with('.') || path.find("/.") != std::string::npos) continue;
        PackedBundle& bundle = bundles[BundleName(path)];
        bundle.Files.push_back(i);
        bundle.Type = BundleType(SuffixOf(path));
        for (const auto& [beginning, priority] : options.Web) {
            if (path.starts_with(beginning)) bundle.IsWeb = true, bundle.Priority = priority;
        }
    }
    return bundles;
}

template <class Visit>
void ForEachText(const Json& json, const Visit& visit) {
    if (json.is_string()) visit(json.get_ref<const std::string&>());
    if (json.is_structured()) {
        for (const Json& inner : json) ForEachText(inner, visit);
    }
}

// The JSON that a file is, or that a binary model file begins with.
Json JsonIn(std::span<const uint8_t> bytes) {
    constexpr size_t lengthAt = 12, textAt = 20;
    if (bytes.size() >= textAt && std::memcmp(bytes.data(), "glTF", 4) == 0) {
        uint32_t length;
        std::memcpy(&length, &bytes[lengthAt], sizeof length);
        bytes = bytes.subspan(textAt, std::min<size_t>(length, bytes.size() - textAt));
    }
    return Json::parse(bytes.begin(), bytes.end(), nullptr, false);
}

void FindDependencies(const AssetFiles& files, Bundles& bundles) {
    std::set<std::string> paths(files.Names().begin(), files.Names().end());
    for (auto& [name, bundle] : bundles) {
        for (size_t file : bundle.Files) {
            ForEachText(JsonIn(files.Read(file)), [&, &name = name, &bundle = bundle](const std::string& reference) {
                // A clip is named after its model file: "Hero.gltf#run".
                std::string text = paths.contains(reference) ? reference : reference.substr(0, reference.rfind('#'));
                // Models write a blank as "%20".
                const std::string& from = files.Names()[file];
                for (const std::string& path : {text, PathBeside(from, text), PathBeside(from, DecodeAddress(text))}) {
                    if (paths.contains(path) && BundleName(path) != name) bundle.Dependencies.insert(BundleName(path));
                }
            });
        }
    }
}

void RefuseCircles(const Bundles& bundles, const std::string& name, std::vector<std::string>& way,
                   std::set<std::string>& cleared) {
    bool seen = std::find(way.begin(), way.end(), name) != way.end();
    way.push_back(name);
    if (seen) {
        throw std::runtime_error("these bundles depend on each other in a circle: " + Join(way, " -> "));
    }
    if (cleared.insert(name).second) {
        for (const std::string& next : bundles.at(name).Dependencies) RefuseCircles(bundles, next, way, cleared);
    }
    way.pop_back();
}

void WriteBundle(const AssetFiles& files, const std::string& folder, const std::string& name, PackedBundle& bundle) {
    std::string path = folder + "/" + name;
    ArchiveWriter archive(path, 6);
    archive.Dated = false;
    for (size_t file : bundle.Files) {
        archive.BeginEntry(files.Names()[file]);
        archive.Write(files.Read(file));
    }
    archive.Close();
    bundle.Hash = LowerHex(Md5OfFile(path));
    bundle.Length = File::Length(path);
    if (bundle.IsWeb) File::Rename(path, folder + "/WebBundles/" + bundle.Hash);
}

std::string Manifest(const Options& options, const Bundles& bundles) {
    std::string text =
        fmt::format("ManifestFormat:1\nBuildVersion:{}\nBuildTime:{}\nBundleInfos:\n", options.Version, options.Time);
    for (const auto& [name, bundle] : bundles) {
        text += fmt::format(
            "  AssetInfo:\n    Name:{}\n    Hash:{}\n    Type:{}\n    DownMode:{}\n    Priority:{}\n    Length:{}\n"
            "    Dependencies:{{{}}}\n",
            name, bundle.Hash, bundle.Type, bundle.IsWeb ? "Web" : "Normal", bundle.Priority, bundle.Length,
            Join(bundle.Dependencies, ","));
    }
    return text + "EndOfFile\n";
}

void Pack(const Options& options) {
    if (!Folder::Exists(options.Input)) throw std::runtime_error("there is no folder " + options.Input);
    AssetFiles files = AssetFiles::OfFolder(options.Input);
    Bundles bundles = Sort(files, options);
    FindDependencies(files, bundles);
    std::vector<std::string> way;
    std::set<std::string> cleared;
    for (const auto& [name, bundle] : bundles) RefuseCircles(bundles, name, way, cleared);

    Folder::Create(options.Output + "/WebBundles");
    for (auto& [name, bundle] : bundles) WriteBundle(files, options.Output, name, bundle);
    File::WriteText(options.Output + "/manifest", Manifest(options, bundles));
}

}  // namespace

int main(int count, char** arguments) {
    try {
        if (count == 1) return std::fputs(s_Usage, stderr), 2;
        Pack(ReadOptions({arguments + 1, arguments + count}));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "pack: %s\n", error.what());
        return 1;
    }
}
