// The base of everything that bundles hold and that code makes beside scenes: textures, materials, meshes, texts ...
#pragma once

#include <string>

#include "engine/objects/object.h"

namespace engine {

// Made with new and owned by the run: it lives until it is destroyed or the run ends.
class Asset : public Object {
 public:
    std::string Name;
    // The bundle that the asset came from, or the component that it was made for, see UnloadUnusedAssets.
    Ref<Object> Owner;

    std::string Describe() const override;

 protected:
    Asset();

 private:
    friend class App;
    void Dismantle() override;

    size_t m_Index;  // among all assets of the run
};

}  // namespace engine
