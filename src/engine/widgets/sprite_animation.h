// Shows one picture of an atlas after another.
#pragma once

#include "engine/widgets/sprite.h"

namespace engine {

// Stands beside a sprite and plays, in real time, all pictures of its atlas whose names begin alike, in the order of
// their names.
class SpriteAnimation : public Component {
 public:
    std::string NamePrefix;
    // Pictures in a second.
    int FrameRate = 30;
    bool Loop = true;
    // Resizes the sprite to the pixels of each picture.
    bool Snap = true;

    int FrameIndex() const { return m_FrameIndex; }
    // Shows the picture at once; an index without one leaves the sprite as it is.
    void SetFrameIndex(int index);
    int FrameCount() const { return int(Frames().size()); }

    // Plays from the start on, and goes on by itself until the end.
    bool IsPlaying() const { return m_IsPlaying; }
    void Play() { m_IsPlaying = true; }
    void Pause() { m_IsPlaying = false; }
    void ResetToBeginning();

    void Update() override;

 private:
    const std::vector<std::string>& Frames() const;

    int m_FrameIndex = 0;
    bool m_IsPlaying = true;
    float m_Seconds = 0;  // since the frame has shown
    // The names of the pictures, and the atlas and the prefix that they belong to.
    mutable std::vector<std::string> m_Frames;
    mutable Ref<Atlas> m_FramesOf;
    mutable std::string m_FramesPrefix;
};

}  // namespace engine
