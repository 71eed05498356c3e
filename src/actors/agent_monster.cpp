#include "actors/agent_monster.h"

#include <algorithm>

#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "actors/effect_requests.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/world_state.h"
#include "combat/buffer_manage.h"
#include "combat/buffer_property_effect.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "core/tools/mathfx.h"
#include "engine/base/format.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/physics/collider.h"
#include "engine/rendering/blob_shadow.h"
#include "models/look/player_change_equip.h"
#include "net/byte_buffer.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/map_npc.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/ui_hud.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"
#include "world/trigger_door_button.h"
#include "world/trigger_pet_capture.h"
#include "world/update_player_property.h"

using engine::Ref;
using engine::Vector3;

namespace {

// A summoned creature's place is so far from its master. Between the next two distances it only follows his turns,
// and from the last one on it jumps.
constexpr float FormationDistance = 2, NearestRest = 1.5f, FarthestRest = 3, JumpDistance = 15;
// In degrees: a smaller turn of the master is not followed.
constexpr float LeastFollowedTurn = 10;
// Joins the names of a cart and its master.
constexpr int CartNameText = 1405;

}  // namespace

void AgentMonster::Initialize() {
    IsBigger = false;
    curTarget = Vector3::Zero;
    InitMonsterData();
    Agent::Initialize();
    SetOutLineState(EOutLineState::TypeDefault);
    Appear();
    OnSetPlayerNavMesh();
    InitPetInfo();
}

void AgentMonster::Appear() {
    InitMissionInfo();
    FillHUD();
    InitBossTagEffect();
    InitBossInfo();
}

void AgentMonster::InitMonsterData() {
    MonsterAttribute = std::dynamic_pointer_cast<::MonsterAttribute>(m_baseAttribute);
    if (auto clock = Ioo::TimerManager())
        MonsterAttribute->CreatTime = clock->GetCurrentTime().Ticks() / engine::TimeSpan::PerSecond;
    TakeKindAndSkills(MonsterAttribute->Skills());
    if (IsDoor()) m_currentDoorState = EDoorStateType(MonsterAttribute->MachineDoorState);

    auto shadow = Host().Get<engine::BlobShadow>();
    auto row = MonsterAttribute->MonsterInfo();
    auto model = shadow && row ? Row<CModelResInfo>(row->RoleRes) : nullptr;
    if (!model) return;
    shadow->Girth = model->ShadowSize;
    SetShadowState(true);
}

void AgentMonster::FillHUD() {
    Agent::FillHUD();
    InitHUDInfo();
    InitCampIcon();
    InitFightState();
}

void AgentMonster::InitHUDInfo() {
    auto row = HUD && MonsterAttribute ? MonsterAttribute->MonsterInfo() : nullptr;
    if (!row) return;
    if (row->IsShowHp >= EMonsterHpType::TypeNormal && row->IsShowHp <= EMonsterHpType::TypeShow)
        HUD->SetUIHudFixShowType(EMonsterHpType(row->IsShowHp));
    else
        Logger::LogError("monsterInfo's isShowHp value is invalid,which keyID is:::" + std::to_string(row->Id));

    m_bIsInWaitRefreshHudList = !GetMasterAgent() && MonsterAttribute->MasterCRID != 0;
    if (m_bIsInWaitRefreshHudList) WaitForMaster();
    if (auto npc = MonsterAttribute->MapNpc()) InitTexts(*npc);
    ShowRelation();
    HUD->Tell(&UIHUDFix::InitShow);
    HUD->Tell(&UIHUDFix::InitPetCaptureHud, ExcelId);
}

void AgentMonster::WaitForMaster() {
    Logger::Log("有主人的怪物，获取矩阵关系失败，因为没有找到主人的agent");
    auto& waiting = (*SceneMng->Objects.NeedRefreshHudDic)[MonsterAttribute->MasterCRID];
    if (std::ranges::count(waiting, Ref<Agent>(this)) == 0) waiting.push_back(this);
}

void AgentMonster::InitTexts(const MapNpc& npc) {
    if (npc.NpcNameType >= EMonsterNameShowType::TypeNormal && npc.NpcNameType <= EMonsterNameShowType::TypeShow)
        HUD->SetNameShowType(EMonsterNameShowType(npc.NpcNameType));
    else
        Logger::LogError("mapnpc's nameShowType value is invalid,which keyID is:::" + std::to_string(npc.Id));
    HUD->Tell(&UIHUDFix::SetGuildName, "", "", "", 0);
    HUD->Tell(&UIHUDFix::SetRandomAttr, MonsterAttribute->AttrTextIds);
}

void AgentMonster::ShowRelation() {
    if (HUD && MonsterAttribute && MonsterAttribute->MonsterInfo()) {
        auto viewer = engine::As<Agent>(GetMasterAgent());
        if (!viewer) viewer = Ioo::MainPlayer();
        auto relation = CampRelationManager::Instance().GetCampRelation(viewer, this);
        if (auto npc = MonsterAttribute->MapNpc()) ShowNames(*npc, relation);
        // Only the bar's colour: with the boss's type, this call would also hide a friendly boss's bar.
        HUD->Tell(&UIHUDFix::SetHpSprite, relation, MonsterBossType::MonsterNormal);
    }
    Agent::ShowRelation();
}

void AgentMonster::ShowNames(const MapNpc& npc, CampRelationType relation) {
    std::string name = npc.GetNpcName(relation);
    if (IsCt_CAMION())
        name = npc.GetNameByRelation(
            relation, engine::Format(Text(CartNameText), MonsterAttribute->WszMasterName, Text(npc.NpcName)));
    // The servers may have renamed the monster since.
    if (MonsterAttribute->Name == std::exchange(MonsterAttribute->NameInTable, name)) MonsterAttribute->Name = name;
    HUD->Tell(&UIHUDFix::SetName, MonsterAttribute->Name);
    HUD->Tell<const std::string&>(&UIHUDFix::SetTittle, npc.GetNPCTittle(relation));
}

void AgentMonster::InitFightState() {
    if (HUD) HUD->Tell(&UIHUDFix::SetFightState, MonsterAttribute && MonsterAttribute->FightState == 1);
}

void AgentMonster::InitBossTagEffect() {
    auto row = MonsterAttribute->MonsterInfo();
    if (!row || row->effectIDAlwaysShow == 0) return;
    m_BossGlow.Show(EffectOnActor(*this, row->effectIDAlwaysShow, ENUM_SING_PLACE::SING_PLACE_ROOT));
}

void AgentMonster::InitBossInfo() {
    using Key = MonsterInfo::EMonsterHpKeyState;
    auto row = MonsterAttribute->MonsterInfo();
    if (!row || (row->HpKey != Key::TypeYeWaiMonster && row->HpKey != Key::TypeFuBenMonster)) return;
    auto& bosses = *SceneMng->BossAgentWaitList;
    if (std::ranges::count(bosses, Ref<Agent>(this)) == 0) bosses.push_back(this);
}

void AgentMonster::InitPetInfo() {
    if (IsMainPlayerPet()) CallLua("Main_LeftTop.SetPetHpOut", {Ref<Agent>(this)});
}

void AgentMonster::InitAgentSuit() {
    auto row = MonsterAttribute ? MonsterRow() : nullptr;
    auto suit = row && row->RoleSuitId > 0 ? Row<CMonsterSuit>(row->RoleSuitId) : nullptr;
    if (!suit || !PlayerChangerEquip) return;
    for (int part : {suit->Face, suit->Hair, suit->HairColor, suit->Equip}) PlayerChangerEquip->SetChangeEquip(part);
    // The meshes of a crowd are merged one after the other.
    PlayerChangerEquip->SetChangeEquip(suit->Arms, true, Mathfx::Random().Range(6.0f, 10.0f));
    PlayerChangerEquip->SetChangeEquip(suit->Wing);
}

void AgentMonster::UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) {
    Agent::UpdateActor(sPropID, buffer, sPropSize);
    if (!MonsterAttribute) return;
    switch (sPropID) {
        case NUPL_CANNOT_BREAK_NUM:
            MonsterAttribute->NotHitNum = buffer->ReadUShort();
            ShowHitsBeforeDamage();
            break;
        case NUPL_UNBEATABLE:
            MonsterAttribute->UnBatable = buffer->ReadByte();
            break;
        case NUPL_CHANGE_MACHINE_DOOR_STATE:
            if (IsDoor()) OnSetOpenOrCloseState(buffer);
            if (IsItemBox()) MonsterAttribute->MachineDoorState = buffer->ReadByte();
            break;
        case NUPL_NPC_FIGHT_STATE:
            MonsterAttribute->FightState = buffer->ReadByte();
            InitFightState();
            break;
        case NUPL_CAPTUREPET_OWNERID:
            if (m_triggerCapturePetComp) m_triggerCapturePetComp->OnTriggerRefresh();
            break;
        default:
            break;
    }
}

void AgentMonster::ShowHitsBeforeDamage() {
    auto row = MonsterAttribute->MonsterInfo();
    float share = row ? float(MonsterAttribute->NotHitNum) / float(row->HitConstant) : 0;
    if (HUD && row && row->HitConstant != 0) HUD->Tell(&UIHUDFix::SetNotHitNum, share);
    if (SceneMng->CurrentSelectAgent == this) CallLua("Main_MiddleTop.RefreshBossHudNotHitNum", {share});
}

void AgentMonster::EndGrowth(float realScale) {
    IsBigger = false;
    CancelCalls(&AgentMonster::OnChangeBossScale);
    Placement().SetLocalScale({realScale, realScale, realScale});
}

void AgentMonster::Grow(float factor) {
    IsBigger = true;
    float size = Placement().LocalScale().x;
    bossToScale = factor * size;
    aScale = (bossToScale - size) / 10;
    RestartRepeating(&AgentMonster::OnChangeBossScale, 0, 0.1f);
}

void AgentMonster::OnChangeBossScale() {
    float size = Placement().LocalScale().x + aScale;
    Placement().SetLocalScale({size, size, size});
    if (size >= bossToScale) CancelCalls(&AgentMonster::OnChangeBossScale);
}

void AgentMonster::ReleaseResource() {
    // The next life of the object must not grow on.
    CancelCalls(&AgentMonster::OnChangeBossScale);
    Agent::ReleaseResource();
}

bool AgentMonster::IsHitEffect() const {
    return !MonsterAttribute || MonsterAttribute->NotHitNum == 0;
}

void AgentMonster::Update() {
    Agent::Update();
    UpdateSummonPos();
}

Ref<CDynamicObject> AgentMonster::GetMasterAgent() const {
    uint32_t master = MonsterAttribute ? MonsterAttribute->MasterCRID : 0;
    return master != 0 ? SceneMng->Objects.GetSceneObj(master) : nullptr;
}

void AgentMonster::MoveBreak() {
    Agent::MoveBreak();
    // A creature begins the way to its master anew.
    curTarget = Vector3::Zero;
}

void AgentMonster::UpdateSummonPos() {
    if (!IsPlayerSummon() || MonsterAttribute->CurAction == EHirelingAction::HCM_ATTACK || !NavMeshAgent) return;
    if (!LoadFinish || IsDead()) return;
    auto master = engine::As<Agent>(GetMasterAgent());
    if (!master || master->WorldState->GetBool(PropKey::Fly)) return;
    // Over the ground: the master may be flying.
    float distance = Mathfx::Distance(master->Position(), Position());
    bool isAtRest = distance > NearestRest && distance <= FarthestRest;
    float turn = std::abs(master->Rotation().EulerAngles().y - Rotation().EulerAngles().y);
    if (isAtRest && turn <= LeastFollowedTurn) return;

    // A fight or a throw has led the creature away from where it was sent.
    bool isAstray = !isAtRest && !IsMove && Mathfx::Distance(Position(), curTarget) > NearestRest;
    Vector3 place = GetSummonPos(master->Position(), master->YawInRadians(), FormationDistance);
    if (distance >= JumpDistance) {
        AgentOrderMng->CreateOrderStop();
        place = GetAgentPos(place);
        curTarget = {place.x, 0, place.z};
        JumpTo(place);
    } else if (Distance(place, curTarget) > 0.05f || isAstray) {
        if (!AttributeEffect->BuffManager->IsMove()) return;
        curTarget = place;
        SetMovePath(place, nullptr);
    } else if (isAtRest) {
        SetRotation(master->Rotation());
    }
}

Vector3 AgentMonster::GetSummonPos(const Vector3& masterPos, float dir, float distance) const {
    float slot = MonsterAttribute ? MonsterAttribute->FormPos : 0;
    float angle = slot * Mathfx::HalfPi - Mathfx::QuarterPi + dir;
    constexpr float Farthest = 1000;
    for (distance = std::min(distance, Farthest); distance > 0; distance -= 0.5f) {
        Vector3 place(masterPos.x + std::sin(angle) * distance, 0, masterPos.z + std::cos(angle) * distance);
        if (IsCanGoToTarget(place)) return place;
    }
    return masterPos;
}

void AgentMonster::OfferGathering(bool isOffered) {
    if (!isOffered) return OnClearEffect(true);
    AddDoorButtonEffect();
    OnUpdateTriggerState(true, false);
}

void AgentMonster::AddDoorButtonEffect() {
    int effectId = Constant<int>(CTableDefine::TypeDoorknobEffect);
    m_HandleGlow.Show(EffectOnActor(*this, effectId, ENUM_SING_PLACE::SING_PLACE_FootSteps_New));
}

void AgentMonster::OnClearEffect(bool state) {
    m_HandleGlow.End();
    if (state) OnUpdateTriggerState(false, true);
}

void AgentMonster::OnUpdateTriggerState(bool isTrigger, bool state) {
    if (!m_currentTriggerButton) m_currentTriggerButton = Host().GetInChildren<CTriggerDoorButton>(true);
    if (m_currentTriggerButton) m_currentTriggerButton->OnSetTriggerState(isTrigger, state);
}

void AgentMonster::PetCaptureInfoInit() {
    if (!MonsterAttribute || MonsterAttribute->SecondType != MonsterSecondType::NPC_SECOND_TYPE_CAPTURE_PET) return;
    int layer = engine::App::Get().LayerNumber("Scene_Far");
    m_triggerCapturePetComp = Host().GetInChildren<CTriggerPetCapture>(true);
    if (!m_triggerCapturePetComp) m_triggerCapturePetComp = MakeCaptureTrigger(layer);
    m_triggerCapturePetComp->SetEnabled(true);
    m_triggerCapturePetComp->AgentMonster = this;
    if (m_triggerCapturePetComp->Host().Layer() != layer)
        Logger::LogError("宠物捕捉对象捕捉的layer设置错误:::应该为Scene_Far");
}

Ref<CTriggerPetCapture> AgentMonster::MakeCaptureTrigger(int layer) {
    auto row = MonsterAttribute->MonsterInfo();
    Logger::LogError("这个怪物是可捕捉的宠物，但是没有添加相对应的触发器组件<CTriggerPetCapture>:模型表ID:::" +
                     std::to_string(row ? row->RoleRes : 0));
    auto object = engine::SceneObject::Create("PetCaptureTrigger", &Placement());
    object->SetLayer(layer);
    auto trigger = object->Add<CTriggerPetCapture>();
    auto box = object->Add<engine::BoxCollider>();
    box->SetIsTrigger(true);
    box->SetSize({3, 3, 3});
    if (CharacterController) box->SetCenter(CharacterController->Center());
    return trigger;
}

void AgentMonster::DisablePetCaptureTrigger() {
    if (m_triggerCapturePetComp) m_triggerCapturePetComp->SetEnabled(false);
}

void AgentMonster::OnEnable() {
    bool wasHidden = IsInLife() && MonsterAttribute;
    Agent::OnEnable();
    if (!wasHidden) return;
    // The dead show nothing any more.
    if (MonsterAttribute->MaxHealth <= 0 || IsAlive()) Appear();
    if (m_HadHandleGlow) AddDoorButtonEffect();
}

void AgentMonster::OnDisable() {
    Agent::OnDisable();
    if (!SceneMng || engine::App::Quitting()) return;
    if (SceneMng->CurrentBossAgent == this) {
        SceneMng->CurrentBossAgent = nullptr;
        CallLua("Main_MiddleTop.HideBossHudOut");
    }
    std::erase(*SceneMng->BossAgentWaitList, Ref<Agent>(this));
    engine::Destroy(std::exchange(m_TaskExclamation, nullptr));
    m_TaskExclamationState = false;
    m_BossGlow.End();
    m_HadHandleGlow = bool(m_HandleGlow);
    m_HandleGlow.End();
    SetOutLineState(EOutLineState::TypeDefault);
    if (IsDoor()) SceneMng->UserInfo()->AutoAttackManager->SetSeekTarget();
    if (!std::exchange(m_bIsInWaitRefreshHudList, false)) return;
    uint32_t master = BaseAttribute()->MasterCRID;
    auto& waiting = (*SceneMng->Objects.NeedRefreshHudDic)[master];
    std::erase(waiting, Ref<Agent>(this));
    if (waiting.empty()) SceneMng->Objects.NeedRefreshHudDic->Remove(master);
}
