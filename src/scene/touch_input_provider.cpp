// Which fingers are down, and whether one that lifts has tapped the world.
#include "scene/touch_input_provider.h"

#include "actors/agent_player.h"
#include "core/event_dispatcher.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/cameras/camera.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_tools.h"
#include "scene/scene_tools.h"
#include "scene/ui_joystick.h"
#include "ui/panel_manager.h"
#include "world/base_attribute.h"
#include "world/scene_manager.h"

namespace {

constexpr const char* SelectAgentEvent = "SelectAgentPanel.SelectAgent";
using Choice = std::shared_ptr<engine::LuaTable>;

constexpr float TapReach = 500;
// Fingers that have zoomed by more have pinched.
constexpr float SmallestZoom = 0.01f;

}  // namespace

void CTouchInputProvider::Start() {
    for (const char* name : {"Player", "Monster", "NavMesh", "Item"}) {
        if (int layer = CLayerMaskConst::Number(name); layer >= 0) m_SceneRaycastLayerMask |= 1 << layer;
    }
}

void CTouchInputProvider::Init(const Ref<AgentPlayer>& SelfPlayer, const std::shared_ptr<CSceneCamera>& info) {
    m_SceneMng = Ioo::SceneManager();
    m_MainCamera = m_SceneMng->GetMainCamera();
    if (!AlterCamera || !SelfPlayer->BaseAttribute()->IsChangeModelBack) AlterCamera = std::make_shared<CAlterCamera>();
    AlterCamera->InitBaseInfo(SelfPlayer->MainCameraController, SelfPlayer, info);
    MakeMarkerRequest();
    TouchOne = TouchTwo = {};
    m_FingersOnWorld.clear();
    if (!std::exchange(m_Listening, true))
        EventDispatcher::AddEventListener<Choice>(SelectAgentEvent, {this, &CTouchInputProvider::OnSelectAgent});
}

void CTouchInputProvider::OnDestroy() {
    if (std::exchange(m_Listening, false))
        EventDispatcher::RemoveEventListener<Choice>(SelectAgentEvent, {this, &CTouchInputProvider::OnSelectAgent});
}

engine::Ref<engine::Camera> CTouchInputProvider::MainCamera() {
    if (!m_MainCamera) m_MainCamera = engine::Camera::Main();
    return m_MainCamera;
}

void CTouchInputProvider::Update() {
    TrackFingers();
    if (AlterCamera) m_bUpdateCameraSuccess = AlterCamera->Update();
    ReleaseLiftedFingers();
    CheckTap();
}

void CTouchInputProvider::LateUpdate() {
    if (AlterCamera) AlterCamera->CheckCameraClipPlane(IsUpdateAngle());
}

void CTouchInputProvider::TrackFingers() {
    const auto& touches = CurrentTouches();
    if (touches.empty()) TouchOne = TouchTwo = {};
    for (size_t index = 0; index < touches.size(); ++index) {
        const engine::Touch& touch = touches[index];
        if (touch.Phase != engine::TouchPhase::Began) continue;
        bool onWidget = IsClickUI(touch.Position);
        std::erase(m_FingersOnWorld, touch.FingerId);
        if (!onWidget) m_FingersOnWorld.push_back(touch.FingerId);
        if (touches.size() <= 2) SetTouchStartState(int(index), onWidget);
    }
}

void CTouchInputProvider::SetTouchStartState(int index, bool onWidget) {
    bool isFirst = !TouchOne.IsValidState();
    CTouchState& state = isFirst ? TouchOne : TouchTwo;
    if (state.IsValidState()) return;
    state.TouchCurrent = CurrentTouches()[size_t(index)];
    state.FingerID = state.TouchCurrent.FingerId;
    state.IsTouchUI = onWidget;
    const char* line =
        isFirst ? "SetTouchStartState:::: m_TouchOne.FingerID:::{0}:::Index:::{1}::: m_TouchOne.IsTouchUI:::{2}"
                : "SetTouchStartState:::: m_TouchTwo.FingerID:::{0}:::Index:::{1}::: m_TouchTwo.IsTouchUI:::{2}";
    Logger::Log(engine::Format(line, state.FingerID, index, onWidget));
}

void CTouchInputProvider::SetTouchEndState(int Index) {
    const engine::Touch& touch = CurrentTouches().at(size_t(Index));
    if (!touch.Over()) return;
    for (CTouchState* state : {&TouchOne, &TouchTwo}) {
        if (state->FingerID != touch.FingerId) continue;
        state->SetInvalidState();
        state->IsTouchUI = false;
        state->TouchCurrent = touch;
    }
}

void CTouchInputProvider::ReleaseLiftedFingers() {
    for (int index = 0; index < int(CurrentTouches().size()); ++index) SetTouchEndState(index);
}

bool CTouchInputProvider::IsTouchScale() const {
    return TouchOne.MoveDistance > SmallestZoom || TouchTwo.MoveDistance > SmallestZoom;
}

bool CTouchInputProvider::IsUpdateAngle() {
    size_t touches = CurrentTouches().size();
    if (touches == 1) return !TouchOne.IsTouchUI;
    if (touches != 2) return true;
    if (CUIJoystick::IsSteering() && (!TouchOne.IsTouchUI || !TouchTwo.IsTouchUI)) {
        TouchOne.MoveDistance = TouchTwo.MoveDistance = 0;
        return true;
    }
    return !TouchOne.IsTouchUI && !TouchTwo.IsTouchUI;
}

bool CTouchInputProvider::IsClickUI() {
    return IsClickUI(engine::Single<engine::Input>().PointerPosition());
}

bool CTouchInputProvider::IsClickUI(const engine::Vector3& pos) {
    m_bMove = false;
    auto panels = Ioo::PanelManager();
    auto camera = panels ? panels->Get2DCamera() : nullptr;
    if (!camera || !m_Listening) return false;

    int flat = CLayerMaskConst::Number("UI(2D)"), solid = CLayerMaskConst::Number("UI(3D)");
    int count = engine::Single<engine::Physics>().RaycastAll(camera->ScreenRay(pos), m_RayHits);
    for (const engine::RayHit& hit : std::span(m_RayHits).first(size_t(count))) {
        auto object = hit.Object();
        if (!object || (object->Layer() != flat && object->Layer() != solid)) continue;
        // A clear cover keeps taps off the world, too.
        if (!engine::LiesOnScreen(*object, hit.Point)) continue;
        m_ObjectCurrentCollideUI = object;
        return true;
    }
    return false;
}

engine::Ref<engine::SceneObject> CTouchInputProvider::IsClickCancelSkillReleaseUI(const engine::Vector3& pos,
                                                                                  const Ref<SceneObject>&) {
    return IsClickUI(pos) ? m_ObjectCurrentCollideUI : nullptr;
}

void CTouchInputProvider::CheckTap() {
    m_bMove = false;
    if (CUIJoystick::IsSteering()) return;
    const auto& touches = CurrentTouches();
    if (touches.size() > 1) return;
    if (touches.empty() || touches[0].Phase != engine::TouchPhase::Ended) {
        m_ClickLatched = false;
        return;
    }
    if (m_ClickLatched) return;

    m_ClickLatched = IsClickUI() || engine::Single<engine::TouchEvents>().IsOverWidget() ||
                     std::ranges::count(m_FingersOnWorld, touches[0].FingerId) == 0;
    if (m_ClickLatched || !MainCamera()) return;
    if (!AlterCamera || AlterCamera->m_lockType == CAlterCamera::LockType::TypeChangeModelLock) return;
    Tap(engine::Single<engine::Input>().PointerPosition());
}

int CTouchInputProvider::GetMainCameraRaycastHits(const engine::Ray& ray) {
    int count = engine::Single<engine::Physics>().RaycastAll(ray, m_RayHits, TapReach, m_SceneRaycastLayerMask);
    std::ranges::stable_sort(std::span(m_RayHits).first(size_t(count)), {}, &engine::RayHit::Distance);
    return count;
}

// Only what stands in front of the ground counts.
void CTouchInputProvider::Tap(const engine::Vector3& screenPoint) {
    int count = GetMainCameraRaycastHits(MainCamera()->ScreenRay(screenPoint));
    bool groundTapped = false;
    m_CastObjects.clear();
    for (const engine::RayHit& hit : std::span(m_RayHits).first(size_t(count))) {
        auto object = hit.Object();
        if (!object) continue;
        if (object->Layer() == CLayerMaskConst::Get().navMeshLayer) {
            groundTapped = !m_bUpdateCameraSuccess;
            if (groundTapped) m_vecTarget = hit.Point;
            break;
        }
        if (auto candidate = CandidateOf(*object)) m_CastObjects.push_back(candidate);
    }

    if (m_CastObjects.size() > 1) return OnMouseClickEvent(m_CastObjects);
    if (!m_CastObjects.empty()) return OnMouseClick(m_CastObjects.front());
    m_bMove = groundTapped;
    if (m_bMove) OnMouseClick(nullptr);
}
