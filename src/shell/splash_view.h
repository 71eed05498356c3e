#pragma once

#include <memory>
#include <string>

#include "engine/objects/component.h"

struct CSDKResultData;

// Stands in the first scene: wakes the publisher's SDK and goes on to the next scene.
class CSplashView final : public engine::Component {
 public:
    void Start() override;

    // Called by the edition of the SDK that decides itself when to go on.
    void LoadNextScene();
    void OnSDKInitCallback(const std::shared_ptr<CSDKResultData>& result);

 private:
    std::string m_NextScene = "Bootstrap";
};
