// What several may hide: an actor, a camera, the widgets.
#pragma once

#include <set>

namespace engine {

// The reasons why a thing is hidden at the moment; it is shown while there are none. Everyone takes back his own reason
// only, so that nobody has to know, or to remember, what the others wanted.
//
//     enum class CameraHider { Film, Panels };
//     engine::Hidden<CameraHider> m_Hidden;
//
//     m_Hidden.By(CameraHider::Film, isPlaying);
//     camera.SetActive(!m_Hidden);
template <class Reason>
class Hidden {
 public:
    void By(const Reason& reason, bool hides = true) {
        if (hides)
            m_Reasons.insert(reason);
        else
            m_Reasons.erase(reason);
    }
    bool IsBy(const Reason& reason) const { return m_Reasons.contains(reason); }
    // For another life of the thing, or another scene.
    void Clear() { m_Reasons.clear(); }
    explicit operator bool() const { return !m_Reasons.empty(); }

 private:
    std::set<Reason> m_Reasons;
};

}  // namespace engine
