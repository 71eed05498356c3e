#include "actors/fall_item.h"

#include "actors/agent_player.h"
#include "actors/drop_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "engine/base/format.h"
#include "engine/maths/interpolation.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/physics.h"
#include "features/items/item_attribute.h"
#include "net/network_manager.h"
#include "ui/hud/ui_hud.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Vector3;

void CFallItem::Awake() {
    WakeUp();
}

void CFallItem::Start() {
    m_bCreateSuccess = true;
    StartRoutine(PickMoneyLater());
}

void CFallItem::OnEnable() {
    if (!m_bCreateSuccess) return;
    WakeUp();
    StartRoutine(PickMoneyLater());
}

void CFallItem::WakeUp() {
    isCreateEffect = false;
    cameraVelocity = Vector3::Zero;
    m_TranAllChild = Host().GetAllInChildren<engine::Transform>(true);
    ShowChildren(true);
    m_SceneMng = Ioo::SceneManager();
    const auto& drops = m_SceneMng->UserInfo()->DropManager;
    m_AutomaticPickupTime = drops->AutomaticPickupTime;
    m_EffectDuration = drops->EffectDuration;
}

void CFallItem::ShowChildren(bool show) {
    for (const auto& child : m_TranAllChild) {
        if (child && child != &Placement()) child->Host().SetActive(show);
    }
}

// Money needs no room in the bag. A pooled drop learns only after it was switched on what it is in this life.
engine::Routine CFallItem::PickMoneyLater() {
    co_await engine::Seconds(m_AutomaticPickupTime);
    if (IsMoney()) PickItem();
}

bool CFallItem::IsMoney() const {
    auto category = m_ItemAttribute ? m_ItemAttribute->ItemCategory() : ItemCategory::IC_None;
    return category == ItemCategory::IC_Money || category == ItemCategory::IC_CoinObligate;
}

void CFallItem::PickItem() {
    auto network = Ioo::NetworkManager();
    if (network && m_ItemAttribute) network->SendPickItems({m_ItemAttribute->CRID});
}

const std::shared_ptr<::ItemAttribute>& CFallItem::ItemAttribute() {
    if (!m_ItemAttribute) m_ItemAttribute = std::make_shared<::ItemAttribute>(0);
    return m_ItemAttribute;
}

void CFallItem::SetAgentAttribute() {
    Initialize();
    int crid = ItemAttribute()->CRID;
    BrType = ItemAttribute()->BrObjType;
    ExcelId = ItemAttribute()->ExcelID;
    m_SceneMng->Objects.AddSceneObj(crid, this);
    m_SceneMng->UserInfo()->DropManager->AddDropItem(crid, this);
    OnInitFinish(true);
}

void CFallItem::Initialize() {
    if (auto displays = UIHUDManager::Instance()) HUD = displays->CreateHUD(this);
    if (HUD) {
        float scale = m_ItemAttribute ? m_ItemAttribute->ModelScale : 1;
        HUD->SetPosition(3 / (scale / 0.15f));
        HUD->Tell(&UIHUDFix::SetHpShow, false);
        if (m_ItemAttribute)
            HUD->Tell(&UIHUDFix::SetName, m_ItemAttribute->GetItemNameAndNumWithColor().value_or(""));
        else
            HUD->Hide();
    }
    SnapToGround();
}

void CFallItem::SnapToGround() {
    engine::Ray ray{Position() + Vector3(0, 20, 0), Vector3::Down};
    if (!engine::Single<engine::Physics>().Raycast(ray, 40, GroundLayerMask()))
        Logger::Log(
            engine::Format("Raycast terrain position failed, agent:{0}, position:{1}", Host().Name, Position()));
    bool found = false;
    Vector3 place = GetAgentPos(Position(), ItemAttribute()->IsFlyMove(), found);
    if (!found) Logger::Log(Host().Describe() + "Initialize:::Position fail::");
    SetPosition(place);
}

void CFallItem::OnInitFinish(bool loadFinish) {
    LoadFinish = loadFinish;
    if (!loadFinish) return;
    m_SceneMng->Objects.DealWithBuff(ItemAttribute()->CRID);
    if (m_SceneMng->Objects.DicNoDeleteObj->Remove(ItemAttribute()->CRID)) OnRelease();
}

int CFallItem::EffectOf(int quality) const {
    bool isCoin = IsMoney() || (m_ItemAttribute && m_ItemAttribute->ItemCategory() == ItemCategory::IC_Diamond);
    const int* effect = m_SceneMng->UserInfo()->DropManager->DropItemEffects.TryGet(isCoin ? 0 : quality);
    return effect ? *effect : 0;
}

void CFallItem::AddDoorButtonEffect(const Ref<engine::Transform>& parentObject, int aptitudeID) {
    m_parentTransform = parentObject;
    m_AptitudeID = aptitudeID;
    BuildEffect(false);
}

void CFallItem::BuildEffect(bool isPickup) {
    auto effect = EffectOn(&Placement(), EffectOf(m_AptitudeID), ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER);
    if (!effect) return;
    effect->ParentObject = m_parentTransform;
    auto created = [this, isPickup, mine = m_Life.Join()](const engine::Value&, uint32_t key,
                                                          const Ref<engine::SceneObject>& object) {
        // The pickup's effect plays to its end after the drop has gone, unless it loops.
        if (isPickup && !object->Get<engine::ParticleSystem>()->Loops) return true;
        if (mine) m_ListEffectID.push_back(key);
        return bool(mine);
    };
    effect->HCreateAfterFun = {Ref<CFallItem>(this), created};
    m_SceneMng->ParticleMng->BuildParticle(effect);
}

void CFallItem::DestroyBrObj(uint8_t dieType, int nCRID) {
    if (m_ItemAttribute && dieType <= 3 && m_ItemAttribute->CRID == nCRID) IsPlayAniByPick = true;
}

void CFallItem::Update() {
    if (!IsPlayAniByPick || !m_ItemAttribute) return;
    auto player = m_SceneMng->UserInfo()->GetCurPlayer();
    bool isMine = m_ItemAttribute->PlayerGlobleID == int64_t(m_SceneMng->UserInfo()->RoleAttribute->GlobalDBID);
    if (player && isMine) FlyInto(*player);
}

void CFallItem::FlyInto(AgentPlayer& player) {
    ShowChildren(false);
    Vector3 target = player.Position() + Vector3(0, 1, 0);
    SetPosition(engine::SmoothDamp(Position(), target, cameraVelocity, 0.1f, m_EffectDuration,
                                   engine::App::Get().Clock.Delta()));
    if (!std::exchange(isCreateEffect, true)) BuildEffect(true);
    if (Mathfx::Distance(Position(), target) <= 0.5f) OnRelease();
}

void CFallItem::SetLiftTime(float seconds) {
    m_LiftTime = seconds;
    // A timed call comes also while the drop is hidden.
    RestartCall(&CFallItem::OnRelease, seconds);
}

void CFallItem::OnRelease() {
    IsPlayAniByPick = false;
    int crid = ItemAttribute()->CRID;
    m_SceneMng->UserInfo()->DropManager->RemoveDropItem(crid);
    m_SceneMng->Objects.DestroySceneObj(crid);
}

void CFallItem::ReleaseResource() {
    CancelCalls(&CFallItem::OnRelease);
    IsPlayAniByPick = false;
    if (HUD) HUD->Hide();
    // The effects hang on the pooled object, and would glow on the next thing that it becomes.
    m_Life.End();
    for (uint32_t key : std::exchange(m_ListEffectID, {})) m_SceneMng->ParticleMng->RemoveElem(key);
    if (m_ItemAttribute) m_SceneMng->UserInfo()->DropManager->RemoveDropItem(m_ItemAttribute->CRID);
}

Vector3 CFallItem::Position() const {
    return Placement().Position();
}

void CFallItem::SetPosition(const Vector3& position) {
    Placement().SetPosition(position);
}

engine::Quaternion CFallItem::Rotation() const {
    return Placement().Rotation();
}

void CFallItem::SetRotation(const engine::Quaternion& rotation) {
    Placement().SetRotation(rotation);
}

Vector3 CFallItem::LocalScale() const {
    return Placement().LocalScale();
}

void CFallItem::SetLocalScale(const Vector3& scale) {
    Placement().SetLocalScale(scale);
}
