#pragma once

#include <string>
#include <vector>

#include "engine/particles/particle_system.h"

// What both screens of the seal share. The player joins six points on a circle in the order of a code: the point 0 is
// at the top, and the numbers rise counterclockwise.
class SealScreen : public engine::Component {
 public:
    static constexpr int c_pointNums = 6;
    static constexpr float c_radiusScale = 0.5f;

    struct SealPointData {
        // The object that takes the point's touches.
        engine::Ref<engine::SceneObject> pointObj;
        // Shown while the point is lit.
        engine::Ref<engine::SceneObject> activeEffect;
        engine::Ref<engine::ParticleSystem> failEffect, successEffect;
        bool m_state = false;
    };

    // The length of a line between two points that are so many steps apart, in diameters.
    static float GetLineLengthByDelta(int num);

    // Takes the code from the missions each time.
    void OnEnable() override;
    void Start() override;

    // The points by their numbers.
    std::vector<SealPointData> pointData;
    // The object that follows the finger.
    engine::Ref<engine::Transform> cursor;
    // The effects of the whole figure.
    engine::Ref<engine::ParticleSystem> successEffect, failEffect;
    std::string code;

 protected:
    enum Sound { ShownSound = 4400, JoinedSound, FailedSound, SucceededSound };

    explicit SealScreen(std::string firstCode) : code(std::move(firstCode)) {}

    virtual void InitGuide() = 0;
    virtual void OnPress(bool state, int order) = 0;
    virtual void DragOver(int order) = 0;

    // Throws where the template lacks the point.
    SealPointData& Point(int number) { return pointData.at(size_t(number)); }
    // The numbers of the code's points. A code with anything else in it is reported, hides the screen and gives none.
    std::vector<int> ReadCode();
    void MoveCursor(engine::Vector2 screenPosition) const;
    // Tells the servers that the seal is drawn, and closes the panel.
    static void Complete();

    static void PlaySound(Sound sound);
    // Plays the effect, if the template has it.
    static void Play(const engine::Ref<engine::ParticleSystem>& effect);
    static void Show(const engine::Ref<engine::SceneObject>& object, bool isShown);
    static void Show(const engine::Ref<engine::Transform>& object, bool isShown);
    static float Now();

 private:
    void InitEvent();

    bool isCreate = false;
};
