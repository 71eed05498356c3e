#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/object.h"

class Agent;
class CSceneManager;
struct CHandleParam;
struct CShapeshiftingInfo;

// Turns an actor into another shape and back: a new actor is built from the shape's model, on the same attributes. The
// attributes hold the state of the change, since the new actor has a manager of its own.
class CChangeModelManager : public std::enable_shared_from_this<CChangeModelManager> {
 public:
    CChangeModelManager(Agent& agent, CSceneManager& sceneMng);

    // An id below 1 changes back.
    void SetChangeModelID(int cofigID);
    // Shows the effect of the change on the body that has taken the old one's place.
    void ShowChange();
    // The main player changes back after so many whole seconds.
    void SetChangeTime(float time);
    // Called when the time of SetChangeTime is over.
    static void OnChangeCallBackOver();

    // The main player's birth clip calls one of these two early,
    void OnPlayCameraAnimation();
    void OnNotCameraAnimation();
    // and this one at its end, while the camera's animation runs.
    void ChangOverCallBack();

    uint8_t IsActionfusion();
    // The skills of the shape, or of the profession.
    std::vector<int> GetSkillList();

    // Other ways to the new model.
    void OnSetLongYu();
    void SetMateral(const engine::Ref<engine::Object>& loadedObject, const std::shared_ptr<CHandleParam>& param);

    void SetCameraEffect() const;

    bool IsPlayCameraAni = false;
    float ChangeModelTime = 0;

 private:
    // False when there is no such shape.
    bool InitBaseInfo(int cofigID);
    // The shape that was applied last, else that of the attributes.
    const std::shared_ptr<CShapeshiftingInfo>& Shape();
    void DropPendingChanges();
    void OnCreateModel();
    void OnCreateEffectComplete();
    void SetSceneVisible();
    void ShowSceneLayers(bool show);
    static void OnHideMainCamera(bool show);

    engine::Ref<Agent> m_Agent;
    engine::Ref<CSceneManager> m_SceneMng;
    std::shared_ptr<CShapeshiftingInfo> m_shapeShiftingInfo;
    int m_currentModelID = 0;
};
