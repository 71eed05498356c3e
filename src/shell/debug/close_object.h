#pragma once

#include <string>
#include <vector>

#include "engine/widgets/debug_overlay.h"

// Finds out on the device which parts of a tree cost frame time: switches the objects below its own off one by one,
// the leaves first, and on again. Eight fingers for five seconds show its buttons, seven hide them.
class CCloseObject final : public engine::OverlayComponent {
 public:
    void Start() override;
    void Update() override;
    void OnOverlay(engine::DebugOverlay& overlay) override;

    void SetFalse();
    void SetTrue();
    void ClearData();

 private:
    struct Node {
        engine::Ref<engine::SceneObject> Object;
        // The names from the child of the root down.
        std::string Path;
        int Generation = 0;
    };
    void GetAllTrans(const std::string& path, const engine::Transform& parent);
    void GetAllGeneration();
    // 0 for a leaf, else one more than its highest child.
    static int GetGeneration(const engine::Transform& parent);
    void PushAllTrans();

    // Everything below, each object before its children. Siblings of one name count each for itself.
    std::vector<Node> m_AllTrans;
    // What may still be switched off, and what has been; the next one last.
    std::vector<Node> m_StackAllTrans, m_StackDelTrans;
    std::string m_log;
    bool m_bOpenTestUI = false;
    // How long the fingers have been there.
    float m_fOpenTime = 0, m_fCloseTime = 0;
};
