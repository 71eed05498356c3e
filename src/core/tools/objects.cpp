#include "core/tools/objects.h"

#include "core/logger.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Widget;

void SetObjectState(const std::vector<Ref<SceneObject>>& objects, bool state) {
    // A copy: what is switched may change the scripts' list.
    for (const auto& object : std::vector(objects)) SetObjectState(object, state);
}

void SetObjectState(const std::vector<Ref<Transform>>& transforms, bool state) {
    for (const auto& transform : std::vector(transforms)) {
        if (transform) transform->Host().SetActive(state);
    }
}

void SetObjectState(const Ref<SceneObject>& obj, bool state) {
    if (obj) obj->SetActive(state);
}

void SetObjectState(const Ref<Widget>& widget, bool state) {
    if (!widget) return;
    widget->SetEnabled(state);
    if (state) widget->Host().SetActive(true);
}

void SetObjectPos(const std::vector<Ref<Transform>>& transforms, float x, float y, float z) {
    for (const auto& transform : transforms) {
        if (transform) transform->SetLocalPosition({x, y, z});
    }
}

void SetLayer(const Ref<SceneObject>& obj, const std::string& layerName) {
    if (!obj) return Logger::LogError("function name:::SetLayer::obj is null");
    int layer = engine::App::Get().LayerNumber(layerName);
    if (layer < 0)
        return Logger::LogError("function name:::SetLayer::this layer name::::" + layerName + "does not exist");
    obj->SetLayerOfAll(layer);
}

bool IsOutOfSight(const SceneObject& object) {
    return object.Layer() == engine::App::Get().LayerNumber("NotRender");
}

void SetGameObjectGreyWithValue(const Ref<SceneObject>& obj, bool isGrey, float spriteBrightness,
                                float spriteSaturation, float labelBrightness, float labelSaturation) {
    auto fade = [isGrey](const Ref<Widget>& widget, float brightness, float saturation) {
        if (!widget) return;
        widget->SetBrightnessAmount(isGrey ? brightness : 1);
        widget->SetSaturationAmount(isGrey ? saturation : 1);
    };
    obj->Walk(true, [&](const SceneObject& object) {
        fade(object.Get<engine::BasicSprite>(), spriteBrightness, spriteSaturation);
        fade(object.Get<engine::Label>(), labelBrightness, labelSaturation);
        return false;
    });
}
