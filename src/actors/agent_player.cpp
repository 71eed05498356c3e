#include "actors/agent_player.h"

#include "actors/agent_monster.h"
#include "actors/effect_requests.h"
#include "behaviour/planner/world_state.h"
#include "behaviour/states/animator_state_change.h"
#include "behaviour/states/flight_states.h"
#include "combat/skills/skill_manager.h"
#include "core/logger.h"
#include "features/items/use_medicine_manager.h"
#include "models/player_wing.h"
#include "net/byte_buffer.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/agent_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"
#include "world/update_player_property.h"

using engine::Ref;

// Either level may have risen alone.
static void CheckLevelMissions(const CMainPlayerInfo& user) {
    const RoleAttribute& role = *user.RoleAttribute;
    const auto& missions = user.MissionManager;
    for (int i = role.FormerLevel + 1; i <= role.Level; ++i) missions->CheckMissionsByLevelUp(i);
    for (int i = role.FormerCultivateLv; i < role.CultivateLv; ++i) missions->CheckMissionsByCultivateLevelUp(i);
}

std::vector<Ref<AgentMonster>> AgentPlayer::GetPets() const {
    return SceneMng->Objects.PetsByMaster()[BaseAttribute()->CRID];
}

bool AgentPlayer::IsTeamFriend(const Ref<Agent>& currentAgent) const {
    auto player = engine::As<AgentPlayer>(currentAgent);
    if (!player || player->SelfMainPlayer || !player->RoleAttribute || player->RoleAttribute->TeamID <= 0) return false;
    return SceneMng->UserInfo()->RoleAttribute->TeamID == player->RoleAttribute->TeamID;
}

void AgentPlayer::UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) {
    Agent::UpdateActor(sPropID, buffer, sPropSize);
    if (!RoleAttribute) return;
    switch (sPropID) {
        case NUPL_LEVEL:
            InitTitleIcon();
            // Beginners are protected.
            AgentMn->RelationsChanged(this);
            break;
        case NUPL_PK_SWITCH:
            ShowPkMode();
            break;
        case NUPL_WING_FLYSTATE:
            if (!PlayerWingOpen) ChangeLayerWithoutWings(*buffer);
            break;
        case NUPL_VIP_LEVEL:
            InitVipLv();
            break;
        case NUPL_BATTLE_TEAM_NUMBER:
            InitGuildWarTeamId();
            break;
        case NUPL_BATTLE_WEAPON_ITEM:
            InitGuildWarWeaponSp();
            break;
        case NUPL_CAMP_BORDER_LATTER:
            InitBorderWarLetterSp();
            break;
        case NUPL_FACTION_ID:
            RoleAttribute->GuildId = buffer->ReadInt();
            InitGuildInfo();
            AgentMn->RelationsChanged(this);
            break;
        case NUPL_FACTION_MEMBER_LEVEL:
            RoleAttribute->GuildJob = buffer->ReadUShort();
            RoleAttribute->GuildKindredType = buffer->ReadUShort();
            InitGuildInfo();
            break;
        case NUPL_RIGHTS_PRIVATE:
        case NUPL_RIGHTS_PUBLIC:
            RoleAttribute->GmRightsLevel = uint8_t(buffer->ReadUShort()) != 0;
            break;
        case NUPL_PRAISE_NAME:
            RoleAttribute->TitleId = buffer->ReadInt();
            InitTitleIcon();
            break;
        case NUPL_GAME_UNIT:
            RoleAttribute->JoinCampType = buffer->ReadByte();
            InitCampIcon();
            AgentMn->RelationsChanged(this);
            if (SelfMainPlayer) CallLua("CampManager.OnJoinCamp");
            break;
        case NUPL_TEAM_ID: {
            int team = buffer->ReadInt();
            if (team == RoleAttribute->TeamID) return;
            ChangeTeam(team);
            break;
        }
        default:
            break;
    }
    if (SelfMainPlayer) RefreshMainScreen(sPropID);
}

void AgentPlayer::ShowPkMode() {
    InitPKInfo(RoleAttribute->PKType);
    if (SelfMainPlayer) {
        CallLua("Main_LeftTop.RefreshPKModeOut");
        RefreshNameColor();
    } else {
        CallLua("Main_MiddleTop.OnUpdateOtherPlayerPKMode", {RoleAttribute->FightModelType()});
    }
    AgentMn->RelationsChanged(this);
}

void AgentPlayer::ChangeLayerWithoutWings(ByteBuffer& landingPlace) {
    if (RoleAttribute->PlayerWingFlyState == CPlayerWing::Flying) SetFlyPosition();
    if (RoleAttribute->PlayerWingFlyState != CPlayerWing::Landed) return;
    float x = landingPlace.ReadFinite(), z = landingPlace.ReadFinite();
    SetPosition({x, Position().y, z});
    SetFallPosition();
}

void AgentPlayer::EndWhatNeedsFeet() {
    Agent::EndWhatNeedsFeet();
    if (!SkillMng->IsClickWing) EndLayerChange();
}

void AgentPlayer::PutAt(const Vector3& position) {
    EndFlight();
    Agent::PutAt(position);
    EndLayerChange();
}

void AgentPlayer::EndLayerChange() {
    if (!ChangesLayer()) return;
    // What the player does before the flight that is due, such as lying dead, goes on.
    auto state = CurrentAnimState();
    if (dynamic_cast<LayerChangeState*>(state.get())) AnimFsm->Reset();
    for (PropKey change : {PropKey::Giddy, PropKey::AttackEnd}) WorldState->SetWsProperty(change, false);
    SkillMng->IsClickWing ? SetFlyPosition() : SetFallPosition();
}

void AgentPlayer::ChangeTeam(int team) {
    int oldTeam = std::exchange(RoleAttribute->TeamID, team);
    Logger::LogStep(fmt::format("RoleAttribute.TeamID{}::::::{}", team, Host().Name));
    // Only members of the main player's own team show him their health all the time.
    for (const auto& player : AgentMn->GetAgentPlayers()) {
        bool wasFriend =
            SelfMainPlayer && oldTeam > 0 && player->RoleAttribute && player->RoleAttribute->TeamID == oldTeam;
        if ((wasFriend || player == this) && player->HUD) player->HUD->Tell(&UIHUDFix::SetHpShow, false);
    }
    if (SelfMainPlayer) ShowHpBar();
    AgentMn->TeamChanged(this);
    AgentMn->RelationsChanged(this);
}

void AgentPlayer::RefreshMainScreen(int property) {
    const auto& user = SceneMng->UserInfo();
    switch (property) {
        case NUPL_MAXHP:
        case NUPL_MAXHP0:
        case NUPL_HP:
            user->UseMedManager->ChangeHpCheckUseMed();
            user->IsCreateScreenHpEffect();
            CallLua("Main_LeftTop.InitHpOut");
            break;
        case NUPL_MAXMP:
        case NUPL_MAXMP0:
        case NUPL_MP:
            if (user->DelegateMainPlayerMpChange) user->DelegateMainPlayerMpChange();
            CallLua("Main_LeftTop.InitMpOut");
            break;
        case NUPL_LEVEL:
            if (RoleAttribute->isUpgrade)
                CelebrateLevel(*user);
            else
                CheckLevelMissions(*user);
            break;
        case NUPL_EXP:
            CallLua("Main_MiddleBottom.InitExpOut");
            break;
        default:
            break;
    }
    bool isOften = property == NUPL_HP || property == NUPL_MP;
    if (!isOften && PanelMng && PanelMng->IsOpenPanel(ENUM_PANEL_ROLE)) CallLua("RoleBeyond3DPanel.InitPlayerInfoOut");
}

void AgentPlayer::CelebrateLevel(CMainPlayerInfo& user) {
    int effectId = Constant<int>(CTableDefine::TypePlayerEffect);
    ShowEffect(EffectOnActor(*this, effectId, ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER));
    int level = RoleAttribute->Level;
    if (user.PlayRoleUpLevel) {
        user.PlayRoleUpLevel(level);
        CSDKManager::Instance().EventHook("level-" + std::to_string(level));
        CallLua("Event.DispatchEvent", {"submitExtraData", "levelup", 3});
    }
    CheckLevelMissions(user);
    CallLua("Event.DispatchEvent", {"OnPlayerLevelUp", RoleAttribute->Level});
    user.UseMedManager->CheckByLevelUp();
    if (user.InitMainPanelShow) user.InitMainPanelShow();
}
