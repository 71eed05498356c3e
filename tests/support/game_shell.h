// A run with the game shell's managers, and with resources of a test's own.
#pragma once

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "core/ioo.h"
#include "engine/base/text.h"
#include "tests/support/bare_shell.h"
#include "tests/support/bundles.h"
#include "world/scene_manager.h"

struct GameShell {
    GameShell() {
        Assets = engine::SceneObject::Create("AssetManager")->Add<CAssetManager>();
        Ioo::SetAssetBundleManager(Assets);
        auto shell = engine::SceneObject::Create("Shell");
        Ioo::SetManager(shell->Add<BareShell>());
        shell->Add<CMusicManage>();
        shell->Add<ResourceManager>();
        Scene = shell->Add<CSceneManager>();
        App.Step();
    }

    // Installs templates of one empty object each, named like the last part of their path: "AllPrefabs/Effect/Fire".
    void Install(const std::vector<std::string>& templates) {
        std::vector<std::pair<std::string, std::string>> files;
        for (const std::string& path : templates) {
            files.emplace_back(path + ".prefab", R"({"name": ")" + path.substr(path.rfind('/') + 1) + R"("})");
        }
        InstallFiles(files);
    }

    // Installs files by their path with its suffix, each in a bundle of its own.
    void InstallFiles(const std::vector<std::pair<std::string, std::string>>& files) {
        auto manifest = std::make_shared<CAssetManifest>();
        for (const auto& [path, content] : files) {
            std::string bundle = AssetPath::GetAssetBundleName(path.substr(0, path.find('.')));
            WriteBundle(bundle, path.substr(path.rfind('/') + 1), content);
            AddEntry(*manifest, bundle);
        }
        Assets->SaveAssetData(manifest, nullptr);
    }

    engine::App App;
    engine::Ref<CAssetManager> Assets;
    engine::Ref<CSceneManager> Scene;
};
