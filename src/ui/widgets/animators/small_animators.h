// Small things that templates let their objects do.
#pragma once

#include <vector>

#include "engine/objects/scene_object.h"

namespace engine {
class BasicSprite;
class PositionTween;
class ProgressBar;
}  // namespace engine

// Bobs its object around the height at which it starts, each swing with another amplitude. The object stays in its
// window, however that moves or grows.
class AniTranPosY final : public engine::Component {
 public:
    // The amplitude now, the greatest one, and the speed.
    float JuLi = 0.5f, BianShu = 0.1f, PinLv = 1;

    void Start() override;
    void Update() override;
    void RandomValue();

 private:
    // The distance from the object's place of rest, in the world and in the space of its parent.
    engine::Vector3 m_Way, m_LocalWay;
    // The object has been up, and is on its way down.
    bool IsUp = false;
};

// Keeps its object facing another one.
class LookAt final : public engine::Component {
 public:
    // The object to face; the main camera when there is none.
    engine::Ref<engine::Transform> target;
    // Turns about the vertical axis alone.
    bool lockY = false;

    void Update() override;
};

// Shows one object of a group, picked at random, and plays a tween again.
class CUIRandAnimate final : public engine::Component {
 public:
    std::vector<engine::Ref<engine::SceneObject>> m_RandShowGroup;
    engine::Ref<engine::PositionTween> tp;

    void Awake() override { ShowOne(); }
    void ShowOne();
};

// Spreads the value of a bar over filled sprites, which fill one after another.
class CUIMultiBar final : public engine::Component {
 public:
    std::vector<engine::Ref<engine::BasicSprite>> m_sprites;

    void SetValue(const engine::Ref<engine::ProgressBar>& bar);
};

// Hides its object some time after each showing.
class CUIEffectShowState final : public engine::Component {
 public:
    bool m_bStateHide = false;
    float m_fHideTime = 0;

    void Start() override;
    void OnEnable() override;
    void SetHide() { Host().SetActive(false); }

 private:
    bool m_bFirstUse = true;
};
