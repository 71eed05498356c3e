// Brings scrolled content to rest with one of its children in the middle of the window.
#pragma once

#include "engine/base/callback.h"
#include "engine/objects/scene_object.h"

namespace engine {

class Panel;
class ScrollArea;

// Stands on the content's object inside a scroll view, and takes over when a drag ends: the child nearest to where the
// content would glide is pulled to the middle.
class CenterOnChild : public Component {
 public:
    float springStrength = 8;
    // A drag that is longer, in pixels, leads to the next child on that side; 0 for never.
    float nextPageThreshold = 0;
    // With the switch on, a child counts as nearest from this share of the window's length on.
    float MoveRatio = 0.15f;
    bool isOpenMoveRatio = false;
    // Told when the content has arrived.
    Multicast<> onFinished;
    // Told the chosen child, null for none, as soon as it is chosen.
    Multicast<Ref<SceneObject>> onCenter;

    // Nothing that happens after the release changes the choice.
    bool ChoosesAtRelease() const { return nextPageThreshold != 0 || isOpenMoveRatio; }

    // The child that was chosen last; may be null.
    const Ref<SceneObject>& CenteredObject() const { return m_Centered; }
    void Recenter();
    void CenterOn(const Ref<Transform>& child);
    // Brings the child to another point of the world than the window's middle.
    void CenterOn(const Ref<Transform>& child, const Vector3& panelCenter);

    void Start() override { Recenter(); }
    void OnEnable() override;
    void OnDisable() override;

 protected:
    // The scroll view whose content is centred, and what to log when there is none.
    virtual Ref<ScrollArea> FindScrollView() const;
    virtual std::string MissingScrollView() const;

 private:
    struct Choice {
        size_t Place = 0;         // among all candidates
        size_t ActiveBefore = 0;  // active candidates that come first
    };

    void OnDragFinished();
    bool Attach();
    // PickingPoint, BringTo and Nearest reckon in the panel's space, which holds also while a window that opens has no
    // size yet.
    Vector3 PickingPoint(const Panel& panel) const;
    void BringTo(const Vector3& place, const Ref<Transform>& child);
    std::vector<Ref<Transform>> Candidates() const;
    std::optional<Choice> Nearest(const std::vector<Ref<Transform>>& candidates, const Vector3& point,
                                  const Transform& panel) const;
    Ref<Transform> NextPage(const std::vector<Ref<Transform>>& candidates, const Choice& nearest) const;

    Ref<ScrollArea> m_ScrollView;
    Ref<SceneObject> m_Centered;
};

}  // namespace engine
