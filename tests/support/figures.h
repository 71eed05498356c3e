// The figures of the sample world, without the game's components.
#pragma once

#include "engine/assets/instantiate.h"
#include "tests/support/content.h"

// The template of a figure, with a state machine that has all its clips. Needs the repository as the working folder.
inline engine::Ref<engine::SceneObject> SampleFigure(const std::string& name) {
    new engine::Bundle("sample", engine::AssetFiles::OfFolder("sample/resources"));
    std::string path = "AllPrefabs/Figures/" + name;
    return MakeTemplate(R"({"model": ")" + path + R"(.glb", "components": [{"class": "StateMachine", "Asset": ")" +
                            path + R"(.asset"}]})",
                        name);
}
