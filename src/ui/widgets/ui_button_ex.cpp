#include "ui/widgets/ui_button_ex.h"

#include "engine/objects/app.h"
#include "engine/physics/collider.h"
#include "engine/widgets/single_sprite.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/touch_events.h"

void CUIButtonEx::OnInit() {
    CUIButtonColorEx::OnInit();
    mSprite = engine::As<engine::Sprite>(mWidget);
    mSprite2D = engine::As<engine::SingleSprite>(mWidget);
    if (mSprite) mNormalSprite = mSprite->SpriteName();
    if (mSprite2D) mNormalSprite2D = mSprite2D->Shown();
}

bool CUIButtonEx::isEnabled() const {
    auto collider = Host().Get<engine::Collider>();
    return Enabled() && collider && collider->Enabled();
}

void CUIButtonEx::SetIsEnabled(bool value) {
    if (isEnabled() == value) return;
    auto collider = Host().Get<engine::Collider>();
    if (!collider) return SetEnabled(value);
    collider->SetEnabled(value);
    for (const auto& button : Host().GetAll<CUIButtonEx>())
        button->SetState(value ? State::Normal : State::Disabled, false);
}

void CUIButtonEx::SetState(State state, bool instant) {
    CUIButtonColorEx::SetState(state, instant);
    if (state == State::Normal) {
        SetSprite(mNormalSprite);
        SetSprite(mNormalSprite2D);
    } else if (state == State::Hover) {
        SetSprite(hoverSprite.empty() ? mNormalSprite : hoverSprite);
        SetSprite(hoverSprite2D ? hoverSprite2D : mNormalSprite2D);
    } else {
        SetSprite(state == State::Pressed ? pressedSprite : disabledSprite);
        SetSprite(state == State::Pressed ? pressedSprite2D : disabledSprite2D);
    }
}

void CUIButtonEx::SetSprite(const std::string& name) {
    if (!mSprite || name.empty() || name == mSprite->SpriteName()) return;
    mSprite->SetSpriteName(name);
    if (pixelSnap) mSprite->ResizeToPixels();
}

void CUIButtonEx::SetSprite(const Picture& picture) {
    if (!mSprite2D || !picture || picture == mSprite2D->Shown()) return;
    mSprite2D->SetShown(picture);
    if (pixelSnap) mSprite2D->ResizeToPixels();
}

std::string CUIButtonEx::normalSprite() {
    CacheDefaultColor();
    return mNormalSprite;
}

void CUIButtonEx::SetNormalSprite(const std::string& name) {
    bool isShown = mSprite && mSprite->SpriteName() == normalSprite();
    CacheDefaultColor();
    mNormalSprite = name;
    if (isShown || state() == State::Normal) SetSprite(name);
}

CUIButtonEx::Picture CUIButtonEx::normalSprite2D() {
    CacheDefaultColor();
    return mNormalSprite2D;
}

void CUIButtonEx::SetNormalSprite2D(const Picture& picture) {
    bool isShown = mSprite2D && mSprite2D->Shown() == normalSprite2D();
    CacheDefaultColor();
    mNormalSprite2D = picture;
    if (isShown || state() == State::Normal) SetSprite(picture);
}

void CUIButtonEx::OnEnable() {
    if (!isEnabled())
        SetState(State::Disabled, true);
    else if (mInitDone)
        OnHover(engine::Single<engine::TouchEvents>().Hovered() == &Host());
}

void CUIButtonEx::OnClick() {
    if (current || !isEnabled()) return;
    current = this;
    onClick.Raise(this);
    current = nullptr;
}

bool CUIButtonEx::FollowsDrag() const {
    const auto& touch = engine::Single<engine::TouchEvents>().Current();
    return dragHighlight || (touch && touch->Pressed == &Host());
}

void CUIButtonEx::OnDragOver(const engine::Ref<engine::SceneObject>& dragged) {
    if (FollowsDrag()) CUIButtonColorEx::OnDragOver(dragged);
}

void CUIButtonEx::OnDragOut() {
    if (FollowsDrag()) CUIButtonColorEx::OnDragOut();
}
