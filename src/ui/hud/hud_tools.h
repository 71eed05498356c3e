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

// Null while there is none.
engine::Ref<engine::Camera> MainCamera();

// A template may lack any widget: these do nothing then. The first switches the whole object of a component.
void SetShown(const engine::Ref<engine::Component>& part, bool shown);
void SetText(const engine::Ref<engine::Label>& label, const std::string& text);

void EndCountdown(const std::string& name);
// On the server's clock, in place of a countdown of that name that is running.
void RestartCountdown(const std::string& name, int seconds, const engine::Callback<>& atEnd);

}  // namespace hud
