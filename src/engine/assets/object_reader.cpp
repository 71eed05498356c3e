#include "engine/assets/object_reader.h"

#include <nlohmann/json.hpp>

#include "engine/assets/template_builder.h"
#include "engine/objects/app.h"

namespace engine {

namespace {

// An empty list when there is none of this name.
const Json& ListIn(const Json& json, const char* name) {
    static const Json none = Json::array();
    auto found = json.find(name);
    return found == json.end() || !found->is_array() ? none : *found;
}

}  // namespace

std::vector<Ref<SceneObject>> ObjectReader::Read(const Json& roots) {
    Begin(roots);
    while (ReadNext()) {
    }
    return m_Roots;
}

bool ObjectReader::ReadNext() {
    if (!m_Awaited.empty()) {
        const Awaited next = std::move(m_Awaited.back());
        m_Awaited.pop_back();
        ReadObject(*next.Object, next.Parent, next.ParentPath);
        return true;
    }
    // References may lead to objects that stand later in the file.
    if (m_Filled == m_Authored.size()) return false;
    const Authored& authored = m_Authored[m_Filled++];
    m_Place = authored.Path + ": ";
    ReadFields(*authored.Class, Identify(*authored.Target).Pointer, *authored.Members);
    return true;
}

void ObjectReader::Await(const Json& objects, SceneObject* parent, const std::string& parentPath) {
    size_t before = m_Awaited.size();
    for (const Json& object : objects) m_Awaited.push_back({&object, parent, parentPath});
    std::reverse(m_Awaited.begin() + std::ptrdiff_t(before), m_Awaited.end());
}

void ObjectReader::ReadObject(const Json& json, SceneObject* parent, const std::string& parentPath) {
    if (!json.is_object()) {
        m_Place = parent ? parentPath + "children" : "root";
        return Complain("an object {...}, found " + json.dump());
    }
    auto given = json.find("name");
    std::string name = given != json.end() && given->is_string() ? given->get<std::string>() : m_File.Name;
    std::string path = parentPath + name;
    m_Place = path + ": model";
    SceneObject& object = MakeObject(json, parent);
    object.Name = name;
    if (parent)
        object.SetLayer(parent->Layer());
    else
        m_Roots.push_back(&object);

    for (const auto& [member, value] : json.items()) {
        m_Place = path + ": " + member;
        ReadMember(object, member, value);
    }
    Enter(object, path);
    for (const Json& component : ListIn(json, "components")) {
        m_Place = path;
        ReadComponent(object, component);
    }
    Await(ListIn(json, "children"), &object, path + "/");
}

SceneObject& ObjectReader::MakeObject(const Json& json, SceneObject* parent) {
    auto path = json.find("model");
    if (path == json.end()) return TemplateBuilder::Make(parent);
    Ref<Object> found = path->is_string() ? AuthoredFile::Resolve(*path, typeid(SceneObject)) : nullptr;
    if (Ref<SceneObject> model = As<SceneObject>(found))
        return *TemplateBuilder::Copy(*model, TemplateBuilder::Extent::All, parent);
    Complain("the path of a model file, found " + path->dump());
    return TemplateBuilder::Make(parent);
}

void ObjectReader::Enter(SceneObject& object, const std::string& path) {
    m_Objects.emplace(path, &object);
    for (const Ref<Transform>& child : object.Placement().Children()) {
        child->Host().SetLayer(object.Layer());
        Enter(child->Host(), path + "/" + child->Name());
    }
}

void ObjectReader::ReadMember(SceneObject& object, const std::string& name, const Json& value) {
    Transform& placement = object.Placement();
    auto isText = [&] { return value.is_string() || (Complain("a text, found " + value.dump()), false); };
    auto isBool = [&] { return value.is_boolean() || (Complain("true or false, found " + value.dump()), false); };

    if (name == "name") {
        isText();
    } else if (name == "layer") {
        if (!isText()) return;
        int layer = App::Get().LayerNumber(value.get<std::string>());
        layer < 0 ? Complain("the name of a layer, found " + value.dump()) : object.SetLayer(layer);
    } else if (name == "tag") {
        if (isText()) object.Tag = value;
    } else if (name == "active") {
        if (isBool()) object.SetActive(value);
    } else if (name == "survives") {
        if (isBool() && value) object.Survive();
    } else if (name == "position") {
        placement.SetLocalPosition(ReadVector(value, placement.LocalPosition()));
    } else if (name == "rotation") {
        placement.SetLocalEulerAngles(ReadVector(value, placement.LocalEulerAngles()));
    } else if (name == "scale") {
        placement.SetLocalScale(ReadVector(value, placement.LocalScale()));
    } else if (name == "components" || name == "children") {
        if (!value.is_array()) Complain("a list [...], found " + value.dump());
    } else if (name != "model") {
        Complain("name, layer, tag, active, survives, position, rotation, scale, model, components or children");
    }
}

Vector3 ObjectReader::ReadVector(const Json& value, const Vector3& otherwise) {
    bool fits = value.is_array() && value.size() == 3 &&
                std::all_of(value.begin(), value.end(), [](const Json& number) { return number.is_number(); });
    if (fits) return {value[0], value[1], value[2]};
    Complain("three numbers [x, y, z], found " + value.dump());
    return otherwise;
}

void ObjectReader::ReadComponent(SceneObject& object, const Json& json) {
    const Json name = json.is_object() ? json.value("class", Json()) : Json();
    const ClassInfo* info = name.is_string() ? ClassInfo::Find(name.get<std::string>()) : nullptr;
    bool known = info && info->Component && info->Component != &ComponentClassOf<Transform>();
    Component* component = known ? object.Attach(*info->Component).get() : nullptr;
    if (!component) return Complain("the class of a component, found " + name.dump());
    auto enabled = json.find("enabled");
    if (enabled != json.end() && *enabled == false) component->SetEnabled(false);
    m_Authored.push_back({component, info, &json, m_Place});
}

Ref<Object> ObjectReader::Resolve(const std::string& reference, const std::type_info& wanted) {
    size_t mark = reference.find('#');
    auto found = m_Objects.find(reference.substr(0, mark));
    if (found == m_Objects.end()) return AuthoredFile::Resolve(reference, wanted);
    SceneObject& object = *found->second;
    if (wanted == typeid(SceneObject)) return &object;

    const ClassInfo* type =
        mark == reference.npos ? ClassInfo::Find(wanted) : ClassInfo::Find(reference.substr(mark + 1));
    for (const auto& component : object.Components()) {
        const ClassInfo* info = ClassInfo::Find(typeid(*component));
        // Every object has a placement, so a reference means the placement only where it names its class.
        bool unasked = component.get() == &object.Placement() && type != info;
        if (type && info->IsA(*type) && !unasked) return component.get();
    }
    return nullptr;
}

}  // namespace engine
