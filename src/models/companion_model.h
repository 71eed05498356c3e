#pragma once

#include <memory>
#include <string>

#include "actors/dynamic_object.h"

class Agent;
class CAnimatorBaseEvent;
struct CAnimatorEffectEvent;
class CAnimatorManage;
struct CModelResInfo;

// A model that goes with a player and has clips of its own: wings, or a mount. Such a model never attacks, so the
// events of its clips fire no bullets.
class CompanionModel : public CDynamicObject {
 public:
    std::shared_ptr<CAnimatorManage> AnimManager;
    std::string AnimExtensionFiles;
    // Must be set before the model is bound to its player.
    std::shared_ptr<CModelResInfo> ModelResInfo;

 protected:
    void BindClips(BrObjType kind);
    void HandleClipEvent(const engine::Ref<engine::Object>& eventObject);
    virtual void AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& animName) = 0;
    void PlayClipEffect(const CAnimatorEffectEvent& entry);
    virtual bool IsMainPlayers() const = 0;

 private:
    void AddAudioAnimation(const CAnimatorBaseEvent& event);
};
