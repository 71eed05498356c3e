// The commands by which the server drives the objects of the scene, one at a time.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "actors/target_manager.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/point_fly_manager.h"
#include "combat/buffer_property_effect.h"
#include "combat/damage/damage_data_info.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_manager.h"
#include "combat/updata_buff.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_agent.h"
#include "features/fashion_manager.h"
#include "features/items/item_attribute.h"
#include "models/animation/animator_manage.h"
#include "models/look/player_change_equip.h"
#include "models/ride_mount_manager.h"
#include "net/pack_game_msg.h"
#include "scene/flights/spline_controller.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/equip_info.h"
#include "tables/records/map_npc.h"
#include "tables/records/role_date_info.h"
#include "tables/records/skill_main.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/command_records.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;
using StateBreak = GoapManager::CGoapGoalStateBreak;

namespace {

Quaternion Facing(float radians) {
    return Quaternion::Euler(Vector3(0, radians * 180 / 3.1415927f, 0));
}

// The upright rotation along the way, or the other one where there is no way.
Quaternion Along(Vector3 way, const Quaternion& otherwise) {
    way.y = 0;
    return way == Vector3::Zero ? otherwise : Quaternion::LookRotation(way);
}

// A caster with a target faces it where it stands here, though the caster's own client may have seen it elsewhere.
Quaternion FacingAfter(const CSTOCUseUpDataSkillInfo& skill, const Vector3& place) {
    auto target = skill.m_iSelectType == 1 ? nullptr : skill.GetTargetInfo();
    return Along(target ? target->Position() - place : Vector3::Zero, Facing(skill.m_fDir));
}

// The ways in which a hit moves its victim.
enum BeatType { Retreat = 2, Flight = 3, FlySky = 4, Pull = 10 };

// Lets the state break off what the actor does.
void BreakInto(Agent& agent, PropKey state) {
    if (auto known = agent.GoapManager->GetGoapState(state))
        known->GoapGoalStateBreak = true;
    else
        agent.GoapManager->SetGoapState(state, std::make_shared<StateBreak>(true, false));
    agent.WorldState->SetWsProperty(state, true);
}

void TurnTo(Agent& agent, const Quaternion& facing) {
    agent.SetRotation(facing);
    agent.SkillMng->TurnsToHit = false;
}

// Out of sight no animation turns the victim to whoever has hit it. A dash goes on where the victim looks.
void FaceUnseen(Agent& victim, const Vector3& way) {
    if (!victim.IsDashing()) victim.SetRotation(Along(way, victim.Rotation()));
}

}  // namespace

// One command on its way to its object. The handlers answer whether it ends here; else the scripts get it too.
class SceneCommand {
 public:
    SceneCommand(CSceneManager& scene, const std::shared_ptr<ByteBuffer>& body, int crid,
                 const Ref<CDynamicObject>& object)
        : m_Scene(scene),
          m_Buffer(*body),
          m_Shared(body),
          m_Crid(crid),
          m_Object(object),
          m_Agent(object->IsAgentObj() ? engine::As<Agent>(object) : nullptr),
          m_Player(engine::As<AgentPlayer>(object)),
          m_Monster(engine::As<AgentMonster>(object)) {}

    bool Run(int kind) {
        switch (kind) {
            case NUCL_IDLE:
                return Idle();
            case NUCL_MOVE:
                return Move();
            case NUCL_USE_LGS_ITEM:
                return UseSkill();
            case NUCL_BEAT_BACK:
                return BeatBack();
            case NUCL_DEATH:
                return Die();
            case NUCL_FLYSTATE:
                return Fly();
            case NUCL_RELIVE:
                return Revive();
            case NUCL_CHANGE_HOLDWEAPONSTATE:
                return HoldWeapon();
            case NUCL_DO_COLLECTION:
                return Gather();
            case NUCL_GRAB:
                return Grab();
            case NUCL_SETPOS:
                return Place();
            case NUCL_UPDATE_GATHER_NUMBER:
                return SetGatherNumber();
            case NUCL_SETDIR:
                return Turn();
            case NUCL_DAMAGE:
                return TakeDamage();
            case NUCL_CHANGE_EQUIPMENT:
                return ChangeEquipment();
            case NUCL_CHANGE_PET_ACTION:
                if (m_Monster) m_Monster->MonsterAttribute->CurAction = EHirelingAction(m_Buffer.ReadByte());
                return false;
            case NUCL_CHANGE_EQUIPMENT_SMELT:
                return StrengthenEquipment();
            case NUCL_BEATACK:
                return HitStraight();
            case NUCL_UPDATE_GATHER_STATE:
                return SetGatherState();
            case NUCL_SCALING:
                return Grow();
            case NUCL_SKILL_2_MOVE_STOP:
                m_Buffer.ReadFloat();
                m_Buffer.ReadFloat();
                if (m_Agent) m_Agent->StopHere();
                return false;
            case NUCL_CHANGE_FADCLOTHES:
                if (m_Player) User().FashionManager->UpdateFashion(m_Player, m_Shared);
                return false;
            default:
                return false;
        }
    }

 private:
    CMainPlayerInfo& User() const { return *m_Scene.UserInfo(); }
    float ReadPosition() { return PackGameMsg::UnpackMsgPosValue(m_Buffer.ReadUShort()); }
    Vector3 Ground(float x, float z) const { return m_Agent->GetAgentPos(Vector3(x, 0, z)); }
    // A knock leads along the floor on which its victim stands.
    Vector3 FloorAt(float x, float z) const { return m_Agent->GroundUnder({x, m_Agent->Position().y, z}); }
    // The main player gets his own orders back, when he may be doing something else already.
    bool IsOtherPlayer() const { return m_Player && !m_Player->SelfMainPlayer; }

    // A player's own client hears of a knock later than the servers. What it tells until then arrives while the player
    // is seen to be knocked away already, and would lead him back. It names a place near the one where the knock began.
    bool IsBeforeKnock(float x, float z) const {
        const Vector3 place(x, 0, z), &from = m_Agent->SkillMng->KnockFrom, &to = m_Agent->SkillMng->KnockTo;
        return IsOtherPlayer() && m_Agent->GoapManager->IsKnockedAway() &&
               Mathfx::Distance(place, from) < Mathfx::Distance(place, to);
    }

    bool Idle() {
        CSTOCMoveStopInfo info(m_Buffer);
        if (!m_Agent || IsBeforeKnock(info.m_fPosX, info.m_fPosZ)) return true;
        // A stop that comes during a flight along a line tells of the walk to its beginning.
        if (m_Agent->WorldState->GetBool(PropKey::Fly)) return true;
        // Players stop during a dash only where they have cut it short.
        if (IsOtherPlayer() && m_Agent->IsDashing()) m_Agent->EndSkill(Ground(info.m_fPosX, info.m_fPosZ));
        bool keepsFacing = m_Agent->IsNpc() && m_Agent->NavMeshAgent && m_Agent->NavMeshAgent->Speed < 0.1f;
        std::optional<Quaternion> facing;
        if (!keepsFacing) facing = Facing(info.m_fDir);
        if (facing) TurnTo(*m_Agent, *facing);
        Vector3 target = Ground(info.m_fPosX, info.m_fPosZ);
        // Measured on the ground, since the actor may be landing.
        float distance = Mathfx::Distance(target, m_Agent->Position());
        // A hidden player has walked on since he was seen there.
        if (!m_Player || m_Agent->IsAway() || (distance > 0.5f && distance <= 10)) {
            m_Agent->SendTo({target, target, true, facing});
        } else if (distance > 10) {
            Logger::LogStep(engine::Format(
                "FastMove(瞬移过去):::sAObj::::{0}:::NUCL_IDLE::::NewPos::{1}::::currentPos:::{2}:::fdistance:::{3}",
                m_Agent->Describe(), target, m_Agent->Position(), distance));
            m_Agent->PutAt(target);
        } else {
            m_Agent->StopHere(facing);
        }
        return true;
    }

    bool Move() {
        CSTOCMoveInfo info(m_Buffer);
        if (!m_Agent) return true;
        m_Agent->BaseAttribute()->WalkState = info.m_iWalkState;
        m_Agent->AnimManager->AnimtorState();
        if (IsBeforeKnock(info.m_fPosX, info.m_fPosZ)) return true;
        Vector3 start = Ground(info.m_fPosX, info.m_fPosZ);
        // Players walk when their skills are over, whether they have ended or broken them off.
        if (IsOtherPlayer()) m_Agent->EndSkill(start);
        m_Agent->SendTo({{info.m_fDesPosX, 0, info.m_fDesPosZ}, start, info.IsStop()});
        return true;
    }

    bool UseSkill() {
        CSTOCUseUpDataSkillInfo info(m_Buffer);
        if (info.m_ySkillPhase != 0 || !m_Agent || IsBeforeKnock(info.m_fNowX, info.m_fNowZ)) return true;
        // The skill before this one, such as a dash, has led the player to where he begins this one.
        if (IsOtherPlayer() && info.IsMovePosition(*m_Agent)) m_Agent->EndSkill(Ground(info.m_fNowX, info.m_fNowZ));
        Vector3 end = info.GetPlaceAfterwards(*m_Agent);
        const Agent::WalkOrder afterwards{end, end, true, FacingAfter(info, end)};
        if (m_Agent->IsAway() || info.IsMovePosition(*m_Agent)) return m_Agent->SendTo(afterwards), true;
        m_Agent->FinishOrders();
        auto row = Row<SSkillMain>(info.m_wMainSkillID);
        if (row && m_Agent->GoapManager->IsHitState() && row->GetSkillType() != ST_Move) {
            // The blow outlasts the skill, and a walk from before would follow it.
            if (!m_Agent->SelfMainPlayer) m_Agent->SendTo(afterwards);
            return true;
        }
        // A walk that has been ordered in this frame would begin first, and take the skill back.
        m_Agent->StopHere();
        auto skills = m_Agent->SkillMng;
        auto attacks = m_Agent->AttackManager;

        bool byHand = info.m_iSelectType == 1;
        int skill = info.m_wMainSkillID;
        // A monster's skill is made anew here, so this comes before all that is written into it.
        skills->SetMatchConditionSkill(skill, info.m_usSubSkillID);
        auto target = info.GetTargetInfo();
        Vector3 point;
        if (target && !byHand) {
            point = target->Position();
            attacks->CurrentTarget = target->BaseAttribute()->GetUnBatableState() ? nullptr : target;
            skills->SetManualSelectPosition(skill, point, false);
            m_Agent->Transform->LookAt(point);
        } else {
            point = info.GetTargetPosition(*m_Agent);
            attacks->CurrentTarget = nullptr;
            skills->SetManualSelectPosition(skill, point, byHand);
            TurnTo(*m_Agent, Facing(info.m_fDir));
        }
        attacks->SubSkillID = info.m_usSubSkillID;
        m_Agent->TargetMng->SetTarget(attacks->CurrentTarget);
        skills->SetManualSelectDistance(skill, info.GetDistance({info.m_fDesPosX, 0, info.m_fDesPosZ}), true);
        bool isKnown = skills->SetDesiredSkillIndex(skill) >= 0;
        // The player's next shape, whose skill it is, may still load.
        if (!isKnown) m_Agent->SendTo(afterwards);
        return true;
    }

    bool BeatBack() {
        auto attacker = m_Scene.Objects.GetSceneObj(uint32_t(m_Buffer.ReadInt()));
        int type = m_Buffer.ReadByte();
        float duration = ReadPosition();
        float speed = ReadPosition();
        if (!m_Agent || !attacker || !m_Agent->IsHitEffect()) return false;

        EndActions();
        Vector3 target, way = attacker->Placement().Position() - m_Agent->Position();
        if (m_Player) {
            float x = ReadPosition();
            float z = ReadPosition();
            target = FloorAt(x, z);
            way = NoteKnock(target);
            duration = speed > 0 ? way.Length() / speed : 0;
            if (speed <= 0 && type != BeatType::Pull) m_Agent->SetPosition(target);
        }
        m_Agent->SkillMng->BeKnockedFrom(way, speed, duration);
        if (m_Agent->IsAway()) {
            EndUnseenKnockAt(m_Player ? target : PlaceAfterKnock(ENUM_HIT_EFFECT(type)));
            if (type != BeatType::Pull) FaceUnseen(*m_Agent, way);
            return true;
        }
        switch (type) {
            case BeatType::Retreat:
                ReadHitDirection();
                m_Agent->GoapManager->SetGoapState(PropKey::TypeFightHitRetreat,
                                                   std::make_shared<StateBreak>(true, true));
                m_Agent->WorldState->SetWsProperty(PropKey::TypeFightHitRetreat, true);
                break;
            case BeatType::Flight:
                BreakInto(*m_Agent, PropKey::TypeFightHitFlight);
                break;
            case BeatType::FlySky:
                BreakInto(*m_Agent, PropKey::TypeFightHitFlySky);
                break;
            case BeatType::Pull:
                PullTo(target);
                break;
            default:
                break;
        }
        return true;
    }

    // Notes to where a knock leads the actor. Returns the way back from there.
    Vector3 NoteKnock(const Vector3& target) const {
        SkillManager& skills = *m_Agent->SkillMng;
        skills.KnockFrom = m_Agent->Position();
        skills.KnockTo = target;
        return skills.KnockFrom - target;
    }

    Vector3 PlaceAfterKnock(ENUM_HIT_EFFECT effect) const {
        Vector3 place = m_Agent->Position(), way = m_Agent->SkillMng->WayOfKnock(effect);
        auto ground = m_Agent->NavMeshAgent;
        return ground ? m_Agent->GetAgentPos(engine::Single<engine::Navigation>().Push(place, way, ground->AreaMask))
                      : place;
    }

    // Nobody sees the knock, so it is over at once. A monster walks on after it; players tell when they do.
    void EndUnseenKnockAt(const Vector3& place) {
        m_Agent->EndBlow();
        m_Player ? m_Agent->PutAt(place) : m_Agent->JumpTo(place);
    }

    // Before a knock. A player's own client ends his walk and his skill, and tells when he goes on.
    void EndActions() {
        m_Agent->FinishOrders();
        if (!IsOtherPlayer()) return;
        // Nobody is hit during a flight along a line, so he has landed by now.
        if (m_Agent->WorldState->GetBool(PropKey::Fly)) m_Agent->Host().Get<SplineController>()->Land();
        m_Agent->MoveBreak();
        m_Agent->SkillMng->InerruptSkill();
    }

    // The animation of being hit depends on the direction.
    void ReadHitDirection() { m_Agent->SkillMng->HitAnimationDirection = m_Buffer.ReadByte(); }

    void PullTo(const Vector3& target) {
        m_Agent->SkillMng->InerruptSkill();
        if (!m_Player || (m_Agent->Position() - target).Length() <= 2) return;
        // The actor's object stays switched on, or the triggers in which it stands would never learn that it has left.
        m_Agent->JumpTo(target);
        m_Agent->WorldState->SetWsProperty(PropKey::InBorn, true);
    }

    bool Die() {
        if (m_Player) return true;
        m_Buffer.ReadByte();
        m_Scene.Objects.DestroySceneObj(0, m_Crid);
        return true;
    }

    bool Fly() {
        CSTOFfyState info(m_Buffer);
        if (!m_Player) return true;
        // A walk, a dash or a blow would lead him off the line. The main player goes on with his travel after the
        // flight.
        if (IsOtherPlayer()) {
            m_Player->EndSkill(m_Player->Position());
            m_Player->PutAt(m_Player->Position());
        }
        m_Player->RoleAttribute->FlyExlID = info.FlyItemID;
        double elapsed = engine::App::Get().Clock.PreciseFrameTime() - m_Agent->TimeOfOrders();
        User().PointFlyManager->SetSplineRoot(m_Agent, info.m_yLineIndex, float(elapsed));
        return true;
    }

    bool Revive() {
        if (!m_Agent) return true;
        // A death that has not been played yet would follow the revival, and last.
        m_Agent->WorldState->SetWsProperty(PropKey::EventType, GoapEventType::None);
        // Knocks that hit the dead body would be played after the revival, too, and late news of a walk.
        m_Agent->GoapManager->ForgetHits();
        m_Agent->MoveBreak();
        m_Agent->WorldState->SetWsProperty(PropKey::InBorn, true);
        if (m_Agent->HUD) m_Agent->HUD->HideBy(DisplayHider::Death, false);
        if (m_Player) m_Player->RoleAttribute->PlayReliveAction = true;
        if (m_Agent->SelfMainPlayer) LuaScriptMgr::Instance().CallLuaFunction("SceneProtocol.UpdatePlayerReviveData");
        return true;
    }

    bool HoldWeapon() {
        if (!m_Player) return false;
        m_Player->BaseAttribute()->AttackState = m_Buffer.ReadByte();
        m_Player->RideMountManager->CheckCanGetOnMount();
        m_Player->AnimManager->AnimtorState();
        return false;
    }

    bool Gather() {
        CSTOCCollectionInfo info(m_Buffer);
        auto event = m_Player ? m_Player->AgentPlayerEvent : nullptr;
        if (event && event->EventGather)
            event->EventGather(info.m_yGatherType, info.m_eCollectionStep, info.m_dwCollectionID, info.m_CollectionTime,
                               info.m_nCollectTxtID, info.m_nCollectIconID);
        return true;
    }

    bool Grab() {
        float time = m_Buffer.ReadFinite();
        float x = m_Buffer.ReadFinite();
        float z = m_Buffer.ReadFinite();
        if (!m_Agent) return false;
        if (time <= 0) return m_Agent->PutAt(Ground(x, z)), false;
        EndActions();
        Vector3 target = FloorAt(x, z);
        Vector3 way = NoteKnock(target);
        if (m_Agent->IsAway()) {
            EndUnseenKnockAt(target);
            FaceUnseen(*m_Agent, -way);
            return false;
        }
        SkillManager& skills = *m_Agent->SkillMng;
        skills.BeKnockedFrom(way, way.Length() / time, skills.HitDuration);
        skills.GrabTime = time;
        BreakInto(*m_Agent, PropKey::TypeFightGrabMove);
        return false;
    }

    bool Place() {
        if (!m_Agent) return true;
        float x = m_Buffer.ReadFinite();
        float z = m_Buffer.ReadFinite();
        uint8_t layer = m_Buffer.ReadByte();
        auto attribute = m_Agent->BaseAttribute();
        attribute->MoveLayerMode = layer;
        bool onGround = attribute->IsFlyMove();
        m_Agent->SkillMng->IsClickWing = !onGround;
        Vector3 position = m_Agent->GetAgentPos(Vector3(x, 0, z), onGround);
        m_Agent->PutAt(position);
        m_Agent->SetShadowState(onGround);
        Logger::Log(engine::Format("NEED_UPDATE_COMMAND_LIST.NUCL_SETPOS::::pos:::{0}", position));
        return true;
    }

    bool Turn() {
        float x = m_Buffer.ReadFinite();
        float z = m_Buffer.ReadFinite();
        float direction = m_Buffer.ReadFinite();
        auto agent = engine::As<Agent>(m_Object);
        if (!agent) return false;
        TurnTo(*agent, Facing(direction));
        Vector3 target = agent->GetAgentPos(Vector3(x, 0, z));
        if ((agent->Position() - target).Length() > 0.5f) agent->PutAt(target);
        return false;
    }

    bool TakeDamage() {
        auto damage = std::make_shared<SDamageDataInfo>(m_Buffer);
        if (!m_Agent) return true;
        damage->IsPlayer = m_Player != nullptr;
        m_Agent->ShowDamage(damage);
        if (m_Agent && m_Agent->SelfMainPlayer) StopGathering();
        return true;
    }

    // Some things can't be gathered under attack.
    void StopGathering() {
        auto gathering = m_Agent->GoapManager->GetAction(GoapActionType::TypeCollect);
        auto event = m_Player ? m_Player->AgentPlayerEvent : nullptr;
        if (!gathering || !gathering->IsActionComplete() || !event || event->GatherCollectionID == 0) return;
        auto gathered = engine::As<AgentMonster>(m_Scene.Objects.GetSceneObj(event->GatherCollectionID));
        if (!gathered) return;
        auto row = Row<MapNpc>(gathered->MonsterAttribute->MapMosterID);
        if (row && row->InteractionStop) gathering->Deactivate();
    }

    bool ChangeEquipment() {
        auto type = EquipType(m_Buffer.ReadByte());
        uint8_t level = m_Buffer.ReadByte();
        uint32_t item = m_Buffer.ReadUInt();
        if (!m_Player) {
            if (item != 0) Logger::LogError("换装失败 不存在的对象 ");
            return false;
        }
        RoleAttribute& role = *m_Player->RoleAttribute;
        NoteEquipment(role, type, level, int(item));
        // Another shape shows nothing of the equipment, which the player wears once he is himself again.
        if (!m_Player->IsOtherShape) role.SetEquipEffect(type, level, item, m_Player);

        int model = -1;
        if (item != 0) {
            auto row = Row<EquipInfo>(int(item));
            if (!row) return false;
            model = row->ModelResourceID;
        } else if (auto row = Row<RoleDateInfo>(role.ProID)) {
            if (type == EquipType::ET_Cuirass) model = row->CuirassModelID;
            if (type == EquipType::ET_Arm) model = row->WeaponModelID;
        }
        if ((item != 0 || model >= 1 || type == EquipType::ET_Helmet) && m_Player->PlayerChangerEquip)
            m_Player->PlayerChangerEquip->SetScenePlayerEquipOrFashion(type, model, true);
        return false;
    }

    // The attributes tell what the player wears when he is dressed the next time.
    static void NoteEquipment(RoleAttribute& role, int type, int level, int item) {
        role.UpdateEquipInfo(type, level, item);
        if (type != EquipType::ET_Wing || item == 0) return;
        role.EquipWingID = item;
        role.EquipWingForceLevel = level;
    }

    bool StrengthenEquipment() {
        int item = m_Buffer.ReadInt();
        uint16_t level = m_Buffer.ReadUShort();
        if (!m_Agent) return false;
        Logger::Log(engine::Format("NUCL_CHANGE_EQUIPMENT_SMELT::usItemUpdataLv:::{0}:::uExcelID:::{1}", level, item));
        int type = ItemAttribute::GetEquipType(item);
        if (m_Player) NoteEquipment(*m_Player->RoleAttribute, type, level, item);
        if (!m_Agent->IsOtherShape) m_Agent->SetEquipEffect(type, level, item);
        if (!m_Agent->SelfMainPlayer) return false;
        if (auto panels = m_Agent->PanelMng) panels->M_3dSceneUIManager->UpdatePlayerEffects(type, item, level);
        return false;
    }

    bool HitStraight() {
        auto attacker = m_Scene.Objects.GetSceneObj(uint32_t(m_Buffer.ReadInt()));
        if (!m_Agent || !attacker) return true;
        if (!m_Agent->IsHitEffect()) return false;
        m_Agent->FinishOrders();
        Vector3 way = attacker->Placement().Position() - m_Agent->Position();
        if (m_Agent->IsAway()) return FaceUnseen(*m_Agent, way), true;
        m_Agent->SkillMng->BeHitFrom(way);
        // A skill that waits for the end of the blow goes where its caster looks.
        if (m_Agent->SkillMng->PendingSkill()) m_Agent->SkillMng->TurnsToHit = false;
        ReadHitDirection();
        m_Agent->WorldState->SetWsProperty(PropKey::TypeFightHitStraight, true);
        return true;
    }

    bool SetGatherNumber() {
        uint8_t number = m_Buffer.ReadByte();
        if (!m_Monster) return false;
        MonsterAttribute& attribute = *m_Monster->MonsterAttribute;
        attribute.GatherNumber = number;
        bool isDoor = attribute.SecondType == MonsterSecondType::NPC_SECOND_TYPE_CAN_OPEN_DOOR;
        if (isDoor) Logger::LogStep("门把手的采集数量--- " + std::to_string(number));
        if (!isDoor && attribute.SecondType != MonsterSecondType::NPC_SECOND_TYPE_FUBEN_COLLECTION) return false;
        using State = Agent::EDoorStateType;
        m_Monster->OfferGathering(attribute.CanBeGathered());
        if (isDoor)
            m_Monster->OnPlayDoorHandleState(attribute.CanBeGathered() ? State::Door_CloseType : State::Door_OpenType);
        return false;
    }

    bool SetGatherState() {
        uint8_t state = m_Buffer.ReadByte();
        if (!m_Monster) return false;
        MonsterAttribute& attribute = *m_Monster->MonsterAttribute;
        attribute.GatherState = state;
        using State = Agent::EDoorStateType;
        m_Monster->OfferGathering(attribute.CanBeGathered());
        m_Monster->OnPlayDoorHandleState(attribute.CanBeGathered() ? State::Door_OpenType : State::Door_CloseType);
        return false;
    }

    bool Grow() {
        if (!m_Monster) return false;
        float factor = m_Buffer.ReadFinite();
        float real = m_Buffer.ReadFloat();
        float time = m_Buffer.ReadFloat();
        Logger::LogStep(engine::Format("收到服务器变形逻辑::::{0}Real{1}时间{2}", factor, real, time));
        m_Monster->Grow(factor);
        return false;
    }

    CSceneManager& m_Scene;
    ByteBuffer& m_Buffer;
    const std::shared_ptr<ByteBuffer>& m_Shared;
    int m_Crid;
    Ref<CDynamicObject> m_Object;
    // The object by its kind; null where it is of another kind.
    Ref<Agent> m_Agent;
    Ref<AgentPlayer> m_Player;
    Ref<AgentMonster> m_Monster;
};

bool CSceneManager::ClientReceiveUpDateCmd(const std::shared_ptr<ByteBuffer>& body) {
    engine::Need(body);
    int start = body->Postion;
    int crid = body->ReadInt();
    int kind = body->ReadByte();
    auto object = Objects.GetSceneObj(uint32_t(crid));
    if (!object) {
        Objects.KeepCommand(crid, *body, start);
        return false;
    }
    return SceneCommand(*this, body, crid, object).Run(kind);
}

bool CSceneManager::UpdataBuffData(uint16_t messageId, const std::shared_ptr<ByteBuffer>& body) {
    engine::Need(body);
    int start = body->Postion;
    CUpdataBuff buff;
    buff.Serialize(*body);
    Logger::Log("sUpdataBuff.m_dwLGID : " + std::to_string(buff.m_dwLGID));
    if (auto agent = engine::As<Agent>(Objects.GetSceneObj(uint32_t(buff.m_dwLGID)))) {
        agent->AttributeEffect->AddEffect(buff.m_nStatusID, 1, 100);
        return true;
    }
    Logger::Log(engine::Format("当前角色CRID ：{0} 不存在！！！！！", buff.m_dwLGID));
    body->Postion = start;
    m_UserInfo->AddMainMessage(messageId, body);
    return true;
}
