#include "core/tools/utility.h"

#include <algorithm>
#include <stdexcept>

#include "engine/assets/asset_store.h"
#include "engine/assets/instantiate.h"
#include "engine/base/codecs.h"
#include "engine/base/text.h"
#include "engine/input/screen.h"

using engine::EmptyParts;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector2;

Ref<SceneObject> Utility::Instantiate(const Ref<SceneObject>& prefab, const Ref<Transform>& parent) {
    return engine::Instantiate(prefab, parent);
}

Ref<SceneObject> Utility::Instantiate(const Ref<SceneObject>& prefab, const Ref<Transform>& parent,
                                      const std::string& name) {
    auto object = Instantiate(prefab, parent);
    object->Name = name;
    return object;
}

Ref<SceneObject> Utility::Instantiate(const Ref<SceneObject>& prefab, const Ref<Transform>& parent, float x, float y,
                                      float z) {
    auto object = Instantiate(prefab, parent);
    object->Placement().SetLocalPosition({x, y, z});
    return object;
}

Ref<SceneObject> Utility::LoadTemplate(const std::string& path) {
    auto prefab = engine::LoadBuiltIn<SceneObject>(path);
    if (!prefab) throw std::invalid_argument(fmt::format("expected a template at \"{}\", found none", path));
    return prefab;
}

void Utility::ClearItem(const Ref<Transform>& transform) {
    for (int i = transform->ChildCount(); i-- > 0;) {
        SceneObject& child = transform->Child(i)->Host();
        if (child.Active()) engine::Destroy(&child);
    }
}

void Utility::MoveGameObject(const Ref<SceneObject>& object, const Ref<Transform>& parent) {
    object->Placement().SetParent(parent, engine::Attaching::KeepLocal);
}

static Vector2 HalfScreen() {
    const auto& screen = engine::Single<engine::Screen>();
    return {float(screen.Width / 2), float(screen.Height / 2)};
}

Vector2 Utility::ScreenToCamera(float x, float y) {
    return Vector2(x, y) - HalfScreen();
}

Vector2 Utility::CameraToScreen(float x, float y) {
    return Vector2(x, y) + HalfScreen();
}

engine::Vector3 Utility::str2Vector3(const std::string& text) {
    auto fields = str2StringList(text);
    if (fields.size() < 3) return {};
    auto x = engine::TryParse<float>(fields[0]), y = engine::TryParse<float>(fields[1]),
         z = engine::TryParse<float>(fields[2]);
    return x && y && z ? engine::Vector3(*x, *y, *z) : engine::Vector3();
}

std::vector<std::string> Utility::str2StringList(const std::string& text) {
    return engine::Split(text, ',', EmptyParts::Drop);
}

std::vector<int> Utility::str2IntList(const std::string& text) {
    std::vector<int> numbers;
    for (const std::string& field : str2StringList(text)) {
        if (auto number = engine::TryParse<int>(field)) numbers.push_back(*number);
    }
    return numbers;
}

std::string Utility::IntList2str(const std::vector<int>& list) {
    return engine::Join(list, ",");
}

bool Utility::Contains(const std::vector<int>& list, const std::string& text) {
    return std::ranges::all_of(str2IntList(text),
                               [&](int number) { return std::ranges::find(list, number) != list.end(); });
}

void Utility::Remove(std::vector<int>& list, const std::string& text) {
    for (int number : str2IntList(text)) {
        auto found = std::ranges::find(list, number);
        if (found != list.end()) list.erase(found);
    }
}

std::string Utility::GetMD5Hash(const std::string& text) {
    return engine::LowerHex(engine::Md5(text));
}

void* Utility::RoomIn(std::vector<uint8_t>& buffer, int startIndex, size_t size) {
    if (startIndex >= 0 && size_t(startIndex) + size <= buffer.size()) return buffer.data() + startIndex;
    throw std::out_of_range(
        fmt::format("expected room for {} bytes at {}, found {} bytes", size, startIndex, buffer.size()));
}
