#include "engine/assets/bundle.h"

#include "engine/assets/asset_store.h"
#include "engine/base/text.h"
#include "engine/files/file_stream.h"
#include "engine/log/log.h"

namespace engine {

Ref<Bundle> Bundle::Open(const std::string& path) {
    try {
        return new Bundle(path, AssetFiles::OfArchive(path));
    } catch (const FileError& error) {
        LogError(std::string("Cannot open a bundle: ") + error.what());
        Single<AssetStore>().BundleDamaged.Raise(path);
        return nullptr;
    }
}

std::shared_ptr<Loading<Bundle>> Bundle::OpenAsync(const std::string& path, Loading<Bundle>::Answer answer) {
    auto loading = std::make_shared<Loading<Bundle>>(
        path, [path] { return Open(path); }, std::move(answer));
    Single<LoadQueue>().Enter(loading);
    return loading;
}

Bundle::Bundle(const std::string& name, AssetFiles files) : m_Files(std::move(files)) {
    Name = name;
    Single<AssetStore>().Enter(this);
}

Ref<Object> Bundle::Load(const std::string& name, const AssetType& wanted) {
    Ref<Object> asset = LoadPath(name, wanted);
    return asset ? asset : LoadFirst(m_Files.FindName(name), wanted);
}

std::shared_ptr<Loading<Object>> Bundle::LoadAsync(const std::string& name, const AssetType& wanted) {
    auto load = [self = Ref<Bundle>(this), name, wanted] { return self ? self->Load(name, wanted) : nullptr; };
    auto loading = std::make_shared<Loading<Object>>(name, load, nullptr);
    Single<LoadQueue>().Enter(loading);
    return loading;
}

Ref<Object> Bundle::LoadPath(const std::string& path, const AssetType& wanted) {
    const std::vector<size_t>& files = m_Files.FindPath(path);
    size_t mark = path.rfind('#');
    if (files.empty() && mark != path.npos) return LoadMember(path.substr(0, mark), path.substr(mark + 1), wanted);
    return LoadFirst(files, wanted);
}

Ref<Object> Bundle::LoadMember(const std::string& path, const std::string& name, const AssetType& wanted) {
    Ref<AssetGroup> group = As<AssetGroup>(LoadFirst(m_Files.FindPath(path), AssetType::Of<AssetGroup>()));
    if (!group) return nullptr;
    for (const Ref<Asset>& member : group->Members) {
        if (member && member->Name == name) return wanted.Take(*member);
    }
    return nullptr;
}

Ref<Object> Bundle::LoadFirst(std::vector<size_t> files, const AssetType& wanted) {
    auto kindOf = [&](size_t file) -> const AssetKinds::Kind& {
        return Single<AssetKinds>().For(SuffixOf(AssetNames()[file]), *wanted.Type);
    };
    // A template, the model that it shows and its picture may share their name. The file that is made for the class
    // goes first, and a template before a model. A file that is still being read means one of the others.
    std::ranges::stable_sort(files, {}, [&](size_t file) {
        const AssetKinds::Kind& kind = kindOf(file);
        return std::tuple(m_Loaded[{file, &kind}].UnderWay, *kind.Type != *wanted.Type, kind.Suffix != ".prefab");
    });
    for (size_t file : files) {
        Ref<Object> loaded = LoadFile(file, kindOf(file));
        if (Object* asset = loaded ? wanted.Take(*loaded) : nullptr) return asset;
    }
    return nullptr;
}

AssetFile Bundle::ReadFile(size_t file) {
    const std::string& path = AssetNames()[file];
    try {
        AssetFile source{path, FileNameOf(path), m_Files.Read(file), *this};
        Single<LoadQueue>().CountBytes(source.Bytes.size());
        return source;
    } catch (const FileError&) {
        if (!std::exchange(m_IsDamaged, true)) Single<AssetStore>().BundleDamaged.Raise(Name);
        throw;
    }
}

std::optional<AssetFile> Bundle::FindFile(const std::string& name, const std::string& suffix) {
    for (size_t file : m_Files.FindName(name)) {
        if (SuffixOf(AssetNames()[file]) == suffix) return ReadFile(file);
    }
    return {};
}

Ref<Object> Bundle::LoadFile(size_t file, const AssetKinds::Kind& kind) {
    const std::string& path = AssetNames()[file];
    Loaded& loaded = m_Loaded[{file, &kind}];
    if (loaded.Asset) return loaded.Asset;
    if (loaded.FailedWith == Single<AssetStore>().Opened()) return nullptr;
    if (loaded.UnderWay) {
        LogError(path + ": expected no circle of references, found one that leads back to this file");
        return nullptr;
    }

    loaded.UnderWay = true;
    const auto& assets = App::Get().Assets();
    size_t before = assets.size();
    try {
        AssetFile source = ReadFile(file);
        loaded.Asset = kind.Load(source);
    } catch (const std::exception& error) {
        // Some errors quote all that was read last.
        constexpr size_t LongestFault = 300;
        const std::string fault = ValidText(std::string(error.what()).substr(0, LongestFault));
        if (std::exchange(m_Faults[file], fault) != fault) LogError(path + ": " + fault);
    }
    loaded.UnderWay = false;
    if (!loaded.Asset) loaded.FailedWith = Single<AssetStore>().Opened();
    // Whatever the loader made beside the asset goes with it.
    for (size_t i = before; i < assets.size(); ++i) {
        bool isBundle = dynamic_cast<Bundle*>(assets[i].get());
        if (!isBundle && assets[i]->Owner.Identity() == 0) assets[i]->Owner = this;
    }
    if (auto* asset = dynamic_cast<Asset*>(loaded.Asset.get()); asset && asset->Name.empty()) {
        asset->Name = FileNameOf(path);
    }
    if (auto* root = dynamic_cast<SceneObject*>(loaded.Asset.get())) Single<AssetStore>().OwnTemplate(root, this);
    return loaded.Asset;
}

void Bundle::Unload(bool withAssets) {
    for (const Ref<Object>& loaded : Single<AssetStore>().LoadedFrom(*this)) {
        if (withAssets)
            DestroyNow(loaded);
        else if (Ref<Asset> asset = As<Asset>(loaded))
            asset->Owner = nullptr;
    }
    DestroyNow(this);
}

}  // namespace engine
