// Reads the trees of scene objects that template and scene files hold.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/authored_file.h"

namespace engine {

// An object of a file, with what may be left out:
//     {"name": "Bag", "layer": "UI(2D)", "tag": "Player", "active": false, "survives": true,
//      "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1], "model": "Bag.gltf",
//      "components": [{"class": "Toggle", "enabled": false, "Value": true, "Mark": "Bag/Title"}],
//      "children": [...]}
// A root's name is that of its file unless it says another; a child is in its parent's layer likewise. Rotations are
// Euler angles. A component's other members are its fields. A reference is the path of an object in the same file, from
// its root's name on; "Bag/Title#Label" picks one of its components where the field's type does not say it. Any
// other reference is the path of an asset. The nodes of the model file, with their skins and renderers, come before the
// other children and can be referred to like them.
class ObjectReader final : public AuthoredFile {
 public:
    using AuthoredFile::AuthoredFile;

    // The trees are complete and in no scene.
    std::vector<Ref<SceneObject>> Read(const Json& roots);

    // The same in steps: each makes one object or fills one component, until there is no more. The JSON must stay.
    void Begin(const Json& roots) { Await(roots, nullptr, ""); }
    bool ReadNext();
    const std::vector<Ref<SceneObject>>& Roots() const { return m_Roots; }

    Ref<Object> Resolve(const std::string& reference, const std::type_info& wanted) override;

 private:
    struct Awaited {
        const Json* Object;
        SceneObject* Parent;
        std::string ParentPath;
    };
    struct Authored {
        Component* Target;
        const ClassInfo* Class;
        const Json* Members;
        std::string Path;
    };

    void Await(const Json& objects, SceneObject* parent, const std::string& parentPath);
    void ReadObject(const Json& json, SceneObject* parent, const std::string& parentPath);
    SceneObject& MakeObject(const Json& json, SceneObject* parent);
    // Makes the object and all below it known by their paths, and puts them into its layer.
    void Enter(SceneObject& object, const std::string& path);
    void ReadMember(SceneObject& object, const std::string& name, const Json& value);
    void ReadComponent(SceneObject& object, const Json& json);
    Vector3 ReadVector(const Json& value, const Vector3& otherwise);

    std::vector<Ref<SceneObject>> m_Roots;
    std::vector<Awaited> m_Awaited;  // the next one last
    std::unordered_map<std::string, SceneObject*> m_Objects;
    std::vector<Authored> m_Authored;
    size_t m_Filled = 0;
};

}  // namespace engine
