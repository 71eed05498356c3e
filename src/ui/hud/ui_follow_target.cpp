#include "ui/hud/ui_follow_target.h"

#include "actors/dynamic_object.h"
#include "engine/base/text.h"
#include "engine/cameras/camera.h"
#include "ui/hud/hud_tools.h"

using engine::Vector3;

namespace {

// Smaller steps are not followed, so that the letters do not tremble.
constexpr float SmallestStep = 3;

// Children with one of these in their name are switched by their own setters.
constexpr const char* OwnSwitches[] = {"zidongxunlu",           "BattleMode",        "LiaoTianPrompt",
                                       "Label_GuildName",       "TitleIcon",         "Label_GuildWarTeamID",
                                       "Sprite_GuildWarWeapon", "Sprite_FightState", "Sprite_BorderWarLetter",
                                       "Label_PKModle",         "Label_VipLv"};

}  // namespace

void UIFollowTarget::Start() {
    if (!target) return SetEnabled(false);
    if (!gameCamera) gameCamera = hud::MainCamera();
    if (!uiCamera) uiCamera = engine::Camera::ForLayer(Host().Layer());
    SetVisible(false);
}

void UIFollowTarget::SetVisible(bool val) {
    mIsVisible = val;
    for (const auto& child : Placement().Children()) {
        auto isInName = [&](const char* part) { return engine::Contains(child->Name(), part); };
        if (child && std::ranges::none_of(OwnSwitches, isInName)) child->Host().SetActive(val);
    }
}

void UIFollowTarget::LateUpdate() {
    if (!m_CurrentTarget || !target) return;
    // A pooled actor's display outlives the camera of its first scene.
    if (!gameCamera) gameCamera = hud::MainCamera();
    if (!gameCamera) return;

    Vector3 followed = m_CurrentTarget->Placement().Position();
    followed.y = target->Position().y + offsetPosition.y;
    Vector3 viewportPoint = gameCamera->WorldToViewport(followed);
    if (!IsInView(viewportPoint)) return MoveOutOfSight();
    if (!mIsVisible) SetVisible(true);
    MoveTo(viewportPoint);
    OnUpdate(true);
}

bool UIFollowTarget::IsInView(const Vector3& point) const {
    if (!gameCamera->Orthographic && !(point.z > 0)) return false;
    return !disableIfInvisible || (point.x > 0 && point.x < 1 && point.y > 0 && point.y < 1);
}

void UIFollowTarget::MoveOutOfSight() {
    Placement().SetLocalPosition({10000, 10000, 0});
}

void UIFollowTarget::MoveTo(const Vector3& viewportPoint) {
    auto parent = Placement().Parent();
    if (!uiCamera || !parent) return;
    Vector3 local = parent->ToLocal(uiCamera->ViewportToWorld(viewportPoint));
    Vector3 place{std::floor(local.x), std::floor(local.y), 0};
    if (Distance(place, Placement().LocalPosition()) > SmallestStep) Placement().SetLocalPosition(place);
}
