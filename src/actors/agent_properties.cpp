// How the servers' property updates change an actor.
#include "actors/agent.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/states/knock_states.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/skill_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "core/timer.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "models/change_model_manager.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/byte_buffer.h"
#include "scripting/lua_script_mgr.h"
#include "ui/hud/ui_buff_manager.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/agent_manager.h"
#include "world/base_attribute.h"
#include "world/creation/creation_records.h"
#include "world/creation/load_order_manager.h"
#include "world/scene_manager.h"
#include "world/update_player_property.h"

namespace {

// Values that are stored as they come.
float BaseAttribute::*PlainValue(int property) {
    static const std::unordered_map<int, float BaseAttribute::*> values = {
        {NUPL_AP_SUM, &BaseAttribute::Ap},
        {NUPL_MAP_SUM, &BaseAttribute::Map},
        {NUPL_DP_SUM, &BaseAttribute::Dp},
        {NUPL_MDP_SUM, &BaseAttribute::Mdp},
        {NUPL_AC_SUM, &BaseAttribute::Ac},
        {NUPL_DH_SUM, &BaseAttribute::Dh},
        {NUPL_AH_SUM, &BaseAttribute::Ah},
        {NUPL_CH_SUM, &BaseAttribute::Ch},
        {NUPL_DC_SUM, &BaseAttribute::Dc},
        {NUPL_SB_SUM, &BaseAttribute::Sb},
        {NUPL_PT_SUM, &BaseAttribute::Pt},
        {NUPL_NUQI_VAL, &BaseAttribute::NuQiValue},
        {NUPL_AC_PERCENT_SUM, &BaseAttribute::AcPercent},
        {NUPL_DH_PERCENT_SUM, &BaseAttribute::DhPercent},
        {NUPL_FEEDBACK_SUM, &BaseAttribute::FeedBack},
        {NUPL_REDUCE_DAMAGE_SUM, &BaseAttribute::ReduceDamage},
        {NUPL_ADD_DAMAGE_SUM, &BaseAttribute::AddDamage},
        {NUPL_ICE_HURT_SUM, &BaseAttribute::IceHurt},
        {NUPL_FIRE_HURT_SUM, &BaseAttribute::FireHurt},
        {NUPL_THUNDER_HURT_SUM, &BaseAttribute::ThunderHurt},
        {NUPL_WIND_HURT_SUM, &BaseAttribute::WindHurt},
        {NUPL_LIGHT_HURT_SUM, &BaseAttribute::LightHurt},
        {NUPL_DARK_HURT_SUM, &BaseAttribute::DarkHurt},
        {NUPL_ICE_ANT_SUM, &BaseAttribute::IceAnt},
        {NUPL_FIRE_ANT_SUM, &BaseAttribute::FireAnt},
        {NUPL_THUNDER_ANT_SUM, &BaseAttribute::ThunderAnt},
        {NUPL_WIND_ANT_SUM, &BaseAttribute::WindAnt},
        {NUPL_LIGHT_ANT_SUM, &BaseAttribute::LightAnt},
        {NUPL_DARK_ANT_SUM, &BaseAttribute::DarkAnt},
        {NUPL_ADD_DAMAGE_BY_PSNSUM, &BaseAttribute::AddDamageByPsn},
        {NUPL_AH_PERCENT_SUM, &BaseAttribute::FAhPercentBaseSum},
        {NUPL_XUANYUN_QD, &BaseAttribute::XuanYunQD},
        {NUPL_XUANYUN_KX, &BaseAttribute::XuanYunKX},
        {NUPL_JIANSU_QD, &BaseAttribute::JIANSUQD},
        {NUPL_JIANSU_KX, &BaseAttribute::JIANSUKX},
        {NUPL_DINGSHEN_QD, &BaseAttribute::DINGSHENQD},
        {NUPL_DINGSHEN_KX, &BaseAttribute::DINGSHENKX},
        {NUPL_CHENMO_QD, &BaseAttribute::CHENMOQD},
        {NUPL_CHENMO_KX, &BaseAttribute::CHENMOKX},
        {NUPL_ZHONGDU_QD, &BaseAttribute::ZHONGDUQD},
        {NUPL_ZHONGDU_KX, &BaseAttribute::ZHONGDUKX},
    };
    auto found = values.find(property);
    return found == values.end() ? nullptr : found->second;
}

}  // namespace

void Agent::UpdataProp(int nActorCRID, const std::shared_ptr<HeldProperties>& infoList) {
    if (!infoList) return;
    int lastApplied = 0;
    bool changesModel = false;
    // Properties that come while these are applied are held for the next time.
    const HeldProperties batch = std::exchange(*infoList, {});
    AgentMn->RemovePropBuff(nActorCRID);
    for (const auto& [id, info] : batch) {
        if (info.buffer->Length() != info.sPropSize) Logger::Log("info.buffer.Length != (int)info.sPropSize");
        try {
            if (id == NUPL_APPEARANCE_ID) {
                FinishOrders();
                changesModel |= ChangeAppearance(*info.buffer);
                continue;
            }
            UpdateActor(info.sPropID, info.buffer, info.sPropSize);
            lastApplied = id;
        } catch (const std::exception&) {
            Logger::LogError(
                fmt::format("info.sPropID:{}info.sPropSize{}nBeforeProID{}", id, info.sPropSize, lastApplied));
            for (const auto& [otherId, other] : batch)
                Logger::LogError(
                    fmt::format("KEY_LOG::infoLog.sPropID:{}infoLog.sPropSize{}", otherId, other.sPropSize));
        }
    }
    if (changesModel) OnSetChangeModelID();
}

bool Agent::ChangeAppearance(ByteBuffer& buffer) {
    int change = int(buffer.ReadUInt());
    float time = buffer.ReadFloat();
    auto attribute = BaseAttribute();
    // A shape that waited has been overtaken.
    attribute->NextChangeID = 0;
    if (change == attribute->ChangeID) return false;
    if (time > 0 && SelfMainPlayer) {
        GetModelManager->SetChangeTime(time);
        attribute->TimedChangeID = change;
    }
    if (change != -1 && attribute->IsChangeModelIng) {
        attribute->NextChangeID = change;
        Logger::LogStep("m_baseAttribute.NextChangeID!!!!!!!!!!!!!!!" + std::to_string(change));
        return false;
    }
    attribute->ChangeID = change;
    return true;
}

void Agent::OnSetChangeModelID() {
    GetModelManager->SetChangeModelID(BaseAttribute()->ChangeID);
}

void Agent::UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) {
    engine::Need(buffer);
    auto attribute = BaseAttribute();
    if (auto value = PlainValue(sPropID)) {
        (*attribute).*value = buffer->ReadFloat();
        return;
    }
    if (UpdateLife(sPropID, *buffer) || UpdateMovement(sPropID, *buffer)) return;
    switch (sPropID) {
        case NUPL_LEVEL:
            return UpdateLevel(*buffer);
        case NUPL_EXP:
            attribute->Experience = buffer->ReadInt64();
            break;
        case NUPL_LGS_NAME:
            attribute->Name = buffer->ReadString(sPropSize);
            if (HUD) HUD->Tell(&UIHUDFix::SetName, attribute->Name);
            CallLua("PlayerSettingPanel.OnupdatePlayerName");
            break;
        case NUPL_PK_SWITCH:
            attribute->PKType = buffer->ReadUShort();
            break;
        case NUPL_PK_POINT:
            attribute->KillingValue = buffer->ReadInt();
            RefreshNameColor();
            AgentMn->RelationsChanged(this);
            break;
        case NUPL_PK_RISKSTATE:
            attribute->PKRiskState = buffer->ReadInt();
            RefreshNameColor();
            break;
        case NUPL_SKILL_STATE:
            return UpdateStates(*buffer);
        case NUPL_SINGLE_STATE_DATA:
            return UpdateBuffs(*buffer);
        case NUPL_TEAM_TEAM_LEADER:
            Logger::LogStep("组队：队长CRID更改" + std::to_string(buffer->ReadUInt()));
            break;
        case NUPL_VIP_LEVEL:
            attribute->VipLv = buffer->ReadByte();
            break;
        case NUPL_QUALITY_EXP:
            attribute->CultivateStarsNum = int(buffer->ReadInt64());
            break;
        case NUPL_RUN_FAST_NUM:
            if (attribute->ChangeID >= 1)
                Logger::LogStep("变身状态不更新怒气值");
            else
                attribute->RunFastNum = buffer->ReadUShort();
            break;
        case NUPL_TALENT_SKILL_POINT:
            attribute->TalentNumber = buffer->ReadInt();
            if (SelfMainPlayer) EventDispatcher::TriggerEvent(Events::PlayerEvent::TalentPointUpdate);
            break;
        case NUPL_BATTLE_TEAM_NUMBER:
            attribute->GuildWarTeamID = buffer->ReadByte();
            break;
        case NUPL_BATTLE_WEAPON_ITEM:
            attribute->GuildWarWeaponID = buffer->ReadInt();
            break;
        case NUPL_DC_PERCENT_SUM:
            attribute->FDcpercentBaseSum = buffer->ReadFloat();
            Logger::LogStep("新加：：：：：：：：韧性百分比：" + engine::Value(attribute->FDcpercentBaseSum).ToText());
            break;
        case NUPL_CAMP_BORDER_LATTER:
            attribute->BorderWarLetterState = buffer->ReadInt();
            break;
        case NUPL_CAPTUREPET_OWNERID:
            attribute->CapturePetOwnerID = buffer->ReadInt();
            break;
        default:
            break;
    }
}

bool Agent::UpdateLife(int property, ByteBuffer& buffer) {
    auto attribute = BaseAttribute();
    switch (property) {
        case NUPL_MAXHP:
            attribute->BaseMaxHealth = buffer.ReadFloat();
            break;
        case NUPL_MAXHP0:
            attribute->AddMaxHealth = buffer.ReadFloat();
            break;
        case NUPL_HP:
            attribute->Health = buffer.ReadFloat();
            break;
        case NUPL_MAXMP:
            attribute->BaseMaxMp = buffer.ReadFloat();
            break;
        case NUPL_MAXMP0:
            attribute->AddMaxMp = buffer.ReadFloat();
            break;
        case NUPL_MP:
            attribute->Mp = buffer.ReadFloat();
            break;
        default:
            return false;
    }
    if (property == NUPL_MAXHP || property == NUPL_MAXHP0)
        attribute->MaxHealth = attribute->BaseMaxHealth + attribute->AddMaxHealth;
    if (property == NUPL_MAXMP || property == NUPL_MAXMP0)
        attribute->MaxMp = attribute->BaseMaxMp + attribute->AddMaxMp;
    if (property == NUPL_MAXHP || property == NUPL_MAXHP0 || property == NUPL_HP)
        OnUpdateHP();
    else
        OnUpdateMP();
    bool isShown =
        property == NUPL_MAXHP && SelfMainPlayer && PanelMng && PanelMng->IsOpenPanel(ENUM_PANEL_CULTIVATECHANGEPANEL);
    if (isShown) Timer::Instance()->AddTimer(0.1f, 0, [] { CallLua("CultivateChangePanel.OnPlayerPropUpdate"); });
    return true;
}

void Agent::EndWhatNeedsFeet() {
    if (IsAttack()) SkillMng->InerruptSkill();
    // A blow that is under way carries the rider on, also on his own screen.
    auto state = CurrentAnimState();
    if (!dynamic_cast<KnockState*>(state.get()) || state->IsFinished()) EndBlow();
}

bool Agent::UpdateMovement(int property, ByteBuffer& buffer) {
    auto attribute = BaseAttribute();
    switch (property) {
        case NUPL_SCALING: {
            float scale = buffer.ReadFinite();
            EndGrowth(scale);
            Logger::LogStep("变回真实大小：：" + engine::Value(scale).ToText());
            return true;
        }
        case NUPL_RUNSPEED:
            CatchUp();
            attribute->MaxRunSpeed = attribute->Speed = buffer.ReadFloat();
            SetMoveSpeed();
            return true;
        case NUPL_MOVEMODE:
            FinishOrders();
            attribute->MoveLayerMode = buffer.ReadByte();
            return true;
        case NUPL_WING_FLYSTATE: {
            uint8_t state = buffer.ReadByte();
            FinishOrders();
            if (PlayerWingOpen) {
                float x = buffer.ReadFinite(), z = buffer.ReadFinite();
                PlayerWingOpen->VecTargetPos = {x, 0, z};
            }
            attribute->PlayerWingFlyState = state;
            // The layer itself may be told much later, and until then the player would be put back on the last one.
            if (state == CPlayerWing::Flying) attribute->MoveLayerMode |= BaseInitData::FlightLayer;
            if (state == CPlayerWing::Landed) attribute->MoveLayerMode &= uint8_t(~BaseInitData::FlightLayer);
            if (PlayerWingOpen) PlayerWingOpen->InitWingState();
            return true;
        }
        case NUPL_VEHICLESTATE: {
            bool rides = buffer.ReadByte() == 1;
            FinishOrders();
            if (rides && !SelfMainPlayer) EndWhatNeedsFeet();
            RideMountManager->NUPLAgentRide(rides);
            return true;
        }
        case NUPL_MOUNTID:
            attribute->MountID = buffer.ReadInt();
            RideMountManager->ChangeMount();
            return true;
        case NUPL_PLANES_ID:
            attribute->PlaneID = buffer.ReadInt();
            Logger::LogStep(fmt::format("C{} m_nPlanesID : {}", attribute->CRID, attribute->PlaneID));
            AgentMn->SetPlaneAgentLayer(this);
            return true;
        default:
            return false;
    }
}

void Agent::UpdateLevel(ByteBuffer& buffer) {
    uint16_t level = buffer.ReadUShort();
    auto cultivation = uint8_t(buffer.ReadUShort());
    auto attribute = BaseAttribute();
    attribute->isUpgrade = attribute->Level < level;
    attribute->FormerLevel = attribute->Level;
    attribute->Level = level;
    SceneMng->LoadOrderMng()->SetRoleLevel(level);
    attribute->FormerCultivateLv = attribute->CultivateLv;
    attribute->CultivateLv = cultivation;
    if (SceneMng->CurrentSelectAgent == this) CallLua("Main_MiddleBottom.UpdateTargetLevel", {level});
}

void Agent::UpdateStates(ByteBuffer& buffer) {
    CExcepStateInfo sent;
    sent.Serialize(buffer);
    std::vector<uint8_t> states(1024);
    size_t next = 0;
    for (size_t i = 0; i < 128 && next < sent.m_StateData.size(); ++i) {
        if (!(*sent.bit128StateHeader)[i]) continue;
        uint8_t state = sent.m_StateData[next++];
        for (size_t j = 0; j < 8; ++j) states[8 * i + j] = state >> j & 1;
    }
    auto attribute = BaseAttribute();
    auto& known = *attribute->Bit1024StateHeader;
    for (size_t i = 0; i < states.size(); ++i) {
        if (known[i] == states[i]) continue;
        known[i] = states[i];
        if (states[i])
            AttributeEffect->AddEffect(int(i), 1, 100);
        else
            AttributeEffect->DelBuff(int(i));
    }
    for (size_t i = 0; i < 128; ++i) {
        auto group = states.begin() + ptrdiff_t(8 * i);
        (*attribute->Bit128StateHeader)[i] = std::any_of(group, group + 8, [](uint8_t bit) { return bit; });
    }
}

void Agent::UpdateBuffs(ByteBuffer& buffer) {
    auto owner = int(buffer.ReadUInt());
    for (int left = buffer.ReadByte(); left > 0; --left) {
        uint16_t id = buffer.ReadUShort();
        uint16_t layer = buffer.ReadUShort();
        float time = buffer.ReadFloat();
        Logger::LogStep(fmt::format("ID：{}wLv{}fData{}", id, layer, engine::Value(time).ToText()));
        auto buff = std::make_shared<UIBuffInfo>();
        buff->CRID = owner;
        buff->BuffId = id;
        buff->Layer = uint8_t(layer);
        buff->Time = engine::ToInt32(time);
        SceneMng->UIBuffManager->UpdataBuff(buff);
    }
}

void Agent::RefreshNameColor() {
    auto attribute = BaseAttribute();
    if (HUD)
        HUD->Tell(&UIHUDFix::SetNameColorByKillValue, attribute->KillingValue, attribute->PKRiskState,
                  SceneMng->SceneID);
}
