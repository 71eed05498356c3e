#include "combat/skills/skill_change_dir.h"

#include <algorithm>

#include "actors/agent_player.h"
#include "combat/cone.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "world/scene_manager.h"

namespace {

// Sweeps in degrees.
constexpr float LeastSweep = 5;
constexpr float LeastReportedSweep = 0.01f;

// Brings an angle into 0 to 360 that is at most one turn outside.
void UpdateAngle(float& degrees) {
    if (degrees < 0)
        degrees += 360;
    else if (degrees >= 360)
        degrees -= 360;
}

}  // namespace

void CCTOSSkillChangeDir::InitDir(const engine::Quaternion& rotation) {
    CurrentDir = MinDir = MaxDir = rotation.EulerAngles().y;
}

void CCTOSSkillChangeDir::UpdateDir(float deltaDegrees) {
    CurrentDir += deltaDegrees;
    MaxDir = std::max(MaxDir, CurrentDir);
    MinDir = std::min(MinDir, CurrentDir);
}

std::vector<engine::Ref<Agent>> CCTOSSkillChangeDir::GetAllCollideAgent(CSceneManager& sceneMng, float fDistance) {
    float centre = (MaxDir + MinDir) * 0.5f;
    float width = std::abs(MaxDir - MinDir);
    if (width < LeastSweep) {
        width = LeastSweep;
        MinDir = centre - LeastSweep / 2;
        MaxDir = centre + LeastSweep / 2;
    }

    engine::Vector3 tip = sceneMng.AgentMainPlayer()->Position();
    engine::Vector3 axis = engine::Quaternion::Euler(0, centre, 0) * engine::Vector3::Forward;
    std::vector<engine::Ref<Agent>> swept;
    for (const auto& [crid, object] : *sceneMng.Objects.CreateSceneObjs) {
        auto monster = engine::As<Agent>(object);
        if (!monster || !monster->IsMonster() || monster->IsHidden()) continue;
        engine::Vector3 offset = monster->Position() - tip;
        if (offset.Length() <= fDistance && IsInCone(offset, axis, width)) swept.push_back(monster);
    }
    return swept;
}

std::shared_ptr<ByteBuffer> CCTOSSkillChangeDir::DirCmd() {
    for (float* yaw : {&CurrentDir, &MinDir, &MaxDir}) UpdateAngle(*yaw);
    if (std::abs(MaxDir - MinDir) < LeastReportedSweep) return nullptr;
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_GS_SKILL_CHANGE_DIR);
    for (float yaw : {CurrentDir, MinDir, MaxDir}) message->WriteFloat(yaw / 180 * engine::Pi);
    return message;
}
