#include "ui/hud/hud_tools.h"

#include "core/ioo.h"
#include "core/time_base_info.h"
#include "core/time_manager.h"
#include "engine/cameras/camera.h"
#include "engine/widgets/label.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace hud {

Ref<engine::Camera> MainCamera() {
    return Ioo::SceneManager()->GetMainCamera();
}

void SetShown(const Ref<engine::Component>& part, bool shown) {
    if (part) part->Host().SetActive(shown);
}

void SetText(const Ref<engine::Label>& label, const std::string& text) {
    if (label) label->SetText(text);
}

void EndCountdown(const std::string& name) {
    if (auto clock = Ioo::TimerManager()) clock->RemoveTimeTask(name);
}

void RestartCountdown(const std::string& name, int seconds, const engine::Callback<>& atEnd) {
    EndCountdown(name);
    auto countdown = std::make_shared<CTimeBaseInfo>();
    countdown->EventName = name;
    countdown->SetOverTimeBySecond(seconds);
    countdown->OverTime = atEnd;
    Ioo::TimerManager()->AddTimeTask(countdown);
}

}  // namespace hud
