#pragma once

#include <memory>
#include <string>

#include "engine/base/callback.h"
#include "engine/objects/component.h"

namespace engine {
class Camera;
class Label;
}  // namespace engine

// What the head-up displays and the battle screen have in common.
namespace hud {

// Null while the world has no camera.
engine::Ref<engine::Camera> MainCamera();

// These do nothing where a template lacks the widget. The first one switches the component's whole object.
void SetShown(const engine::Ref<engine::Component>& part, bool shown);
void SetText(const engine::Ref<engine::Label>& label, const std::string& text);

void EndCountdown(const std::string& name);
// Starts a countdown on the server's clock, in place of a running one of that name.
void RestartCountdown(const std::string& name, int seconds, const engine::Callback<>& atEnd);

}  // namespace hud
