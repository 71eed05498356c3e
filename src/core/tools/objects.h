// Small steps for objects that a template, or a script, may lack. Scripts know these under the same names.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/scene_object.h"

namespace engine {
class Widget;
}

// Missing objects are skipped.
void SetObjectState(const std::vector<engine::Ref<engine::SceneObject>>& objects, bool state);
void SetObjectState(const std::vector<engine::Ref<engine::Transform>>& transforms, bool state);
void SetObjectState(const engine::Ref<engine::SceneObject>& obj, bool state);
// Off leaves its object active.
void SetObjectState(const engine::Ref<engine::Widget>& widget, bool state);
void SetObjectPos(const std::vector<engine::Ref<engine::Transform>>& transforms, float x, float y, float z);
// Moves the object and all below it to the layer.
void SetLayer(const engine::Ref<engine::SceneObject>& obj, const std::string& layerName);
// Whether the object is on the layer that no camera draws.
bool IsOutOfSight(const engine::SceneObject& object);
void SetGameObjectGreyWithValue(const engine::Ref<engine::SceneObject>& obj, bool isGrey, float spriteBrightness,
                                float spriteSaturation, float labelBrightness, float labelSaturation);
