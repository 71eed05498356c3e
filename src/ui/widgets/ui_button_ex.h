#pragma once

#include <string>

#include "engine/widgets/bound_event.h"
#include "ui/widgets/ui_button_color_ex.h"

namespace engine {
class CutPicture;
class SingleSprite;
class Sprite;
}  // namespace engine

// A tinting button that shows another picture in each state, and has callbacks for its click.
class CUIButtonEx final : public CUIButtonColorEx {
    using Picture = engine::Ref<engine::CutPicture>;

 public:
    // The button whose callbacks run at the moment; no other one is clicked meanwhile.
    static inline engine::Ref<CUIButtonEx> current;

    // A drag that began elsewhere tints the button, too.
    bool dragHighlight = false;
    // The pictures of an atlas, and single ones. Without one, hovering shows the normal picture, and the other states
    // keep what is shown.
    std::string hoverSprite, pressedSprite, disabledSprite;
    Picture hoverSprite2D, pressedSprite2D, disabledSprite2D;
    bool pixelSnap = false;
    engine::BoundEvent onClick;

    // Whether the button takes touches. Where there is a collider, that is what is switched.
    bool isEnabled() const override;
    void SetIsEnabled(bool value) override;
    void SetState(State state, bool instant) override;
    std::string normalSprite();
    void SetNormalSprite(const std::string& name);
    Picture normalSprite2D();
    void SetNormalSprite2D(const Picture& picture);

    void OnEnable() override;
    void OnClick() override;
    void OnDragOver(const engine::Ref<engine::SceneObject>& dragged) override;
    void OnDragOut() override;

 private:
    void OnInit() override;
    bool FollowsDrag() const;
    void SetSprite(const std::string& name);
    void SetSprite(const Picture& picture);

    engine::Ref<engine::Sprite> mSprite;
    engine::Ref<engine::SingleSprite> mSprite2D;
    std::string mNormalSprite;
    Picture mNormalSprite2D;
};
