#include "core/tools/update_controller.h"

#include <limits>

#include "engine/base/format.h"
#include "engine/log/log.h"
#include "engine/objects/app.h"

UpdateController::UpdateController(float fps) {
    if (!(fps >= std::numeric_limits<float>::denorm_min())) {
        engine::LogError(engine::Format("Invalid update controller fps {0}.", fps));
        fps = 1;
    }
    m_WaitTime = 1 / fps;
}

bool UpdateController::Update() {
    float now = engine::App::Get().Clock.Now();
    if (m_NextTime > now) return false;
    m_NextTime = now + m_WaitTime;
    return true;
}

void UpdateController::Reset() {
    m_NextTime = engine::App::Get().Clock.Now();
}
