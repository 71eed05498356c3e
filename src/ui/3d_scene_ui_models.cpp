// The models of the 3D views: where they come from, where they stand, and what each panel does to them.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "combat/buffer_property_effect.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/animation/state_machine.h"
#include "engine/base/ref.h"
#include "engine/cameras/camera.h"
#include "engine/members/type_of.h"
#include "engine/physics/collider.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/drag_spin.h"
#include "models/animation/motion_manager.h"
#include "models/animation/player_on_ui_anim.h"
#include "models/look/equip_effect_manager.h"
#include "models/look/player_change_equip.h"
#include "net/byte_buffer.h"
#include "scene/cameras/fashion_camera.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/equip_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/panel_name_info.h"
#include "tables/records/role_date_info.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/panel_id.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

// The model id by which a cutscene asks for the main player.
constexpr int MainPlayerModel = 100;
constexpr const char* Idle = "Idle01_AQ_mirror";
constexpr const char* PlainIdle = "Idle01_mirror";
// Suffixes that keep two models of one name apart: none for most, the other for the player without his transformation.
constexpr const char *AsItIs = "", *Untransformed = "|base";

void AddCollider(SceneObject& model) {
    model.Add<engine::BoxCollider>()->SetSize({2.5f, 3.13f, 2.5f});
}

// Lets the player turn the model.
void MakeSpinnable(SceneObject& model) {
    if (!model.Get<engine::BoxCollider>()) AddCollider(model);
    model.GetOrAdd<engine::DragSpin>();
}

}  // namespace

void C3DSceneUIManager::SetSceneUIDataThroughLua(const std::shared_ptr<ByteBuffer>& buffer) {
    int panelID = engine::Need(buffer).ReadInt();
    switch (panelID) {
        case ENUM_PANEL_ROLE:
        case ENUM_PANEL_BAGPANEL:
        case ENUM_PANEL_CULTIVATECHANGEPANEL:
        case ENUM_PANAEL_FASHION:
            return ShowMainPlayer(panelID);
        case ENUM_PANEL_PETPANEL:
        case ENUM_PANEL_RIDEPANEL:
        case ENUM_PANEL_DUNGEONBOSSPANEL:
        case ENUM_PANEL_GODSHAPESHIFTPANEL:
        case ENUM_PANEL_FIRSTCHARGE:
        case ENUM_PANEL_PETINTROPANEL:
            return ShowModel(buffer->ReadInt(), panelID, 0);
        case ENUM_PANEL_TALKPANEL:
        case ENUM_PANEL_MISSIONACCEPTPANEL:
            if (auto model = GetModelInfoByCrid(buffer->ReadInt())) ShowModel(model->ModelID, panelID, 0);
            return;
        case ENUM_PANEL_MOVIEPLOTPANEL: {
            m_PlotByTaskModelId = buffer->ReadInt();
            int condition = buffer->ReadInt();
            if (m_PlotByTaskModelId == MainPlayerModel)
                ShowMainPlayer(panelID, condition);
            else
                ShowModel(m_PlotByTaskModelId, panelID, condition);
            return;
        }
        case ENUM_PANEL_CAMPPANEL:
        case ENUM_PANEL_TEAMPANEL: {
            int modelID = buffer->ReadInt();
            return ShowMember(modelID, panelID, buffer->ReadInt());
        }
        case ENUM_PANEL_OTHER_PLAYER_ROLE_PANEL:
            return ShowOtherPlayer(panelID, buffer->ReadInt());
        default:
            return;
    }
}

// A new copy gets a second collider and a second control, and so turns twice as fast as other models.
void C3DSceneUIManager::ShowMainPlayer(int panelID) {
    Object player = ShowMainPlayer(panelID, 0);
    if (!player) return;
    AddCollider(*player);
    player->Add<engine::DragSpin>();
}

// Returns the copy when it is a new one, else null.
C3DSceneUIManager::Object C3DSceneUIManager::ShowMainPlayer(int panelID, int condition) {
    auto role = Row<RoleDateInfo>(m_sceneMng->UserInfo()->RoleAttribute->ProID);
    auto model = role ? Row<CModelResInfo>(role->RoleRes) : nullptr;
    if (!model) return nullptr;
    Placement row = GetMatchInfo(role->RoleRes, panelID, condition);
    if (Object held = HeldModel(panelID, model->ResourceName)) {
        CreateFinish(held, row);
        return nullptr;
    }
    return Create3dUIPlayer(row);
}

void C3DSceneUIManager::ShowOtherPlayer(int panelID, int proId) {
    if (auto role = Row<RoleDateInfo>(proId)) ShowModel(role->RoleRes, panelID, 0);
}

C3DSceneUIManager::Object C3DSceneUIManager::HeldModel(int panelID, const std::string& key) const {
    const Models* models = m_DicpanelObject.TryGet(panelID);
    const Object* model = models ? models->TryGet(key) : nullptr;
    return model ? *model : nullptr;
}

void C3DSceneUIManager::ShowModel(int id, int panelID, int key1) {
    ShowAs(AsItIs, id, panelID, key1);
}

void C3DSceneUIManager::ShowAs(const char* variant, int id, int panelID, int key1) {
    Placement row = GetMatchInfo(id, panelID, key1);
    auto model = Row<CModelResInfo>(id);
    if (!model) return;
    if (Object held = HeldModel(panelID, model->ResourceName + variant)) return Place(held, row, variant);
    Build(*model, row, variant);
}

// Shows a member of a camp or a team.
void C3DSceneUIManager::ShowMember(int modelId, int panelID, int key1) {
    Placement row = GetMatchInfo(modelId, panelID, key1);
    auto model = row ? Row<CModelResInfo>(modelId) : nullptr;
    if (!model) return;
    if (Object held = HeldModel(panelID, KeyOf(*model, *row))) return CreateFinish(held, row);
    Build(*model, row, AsItIs);
}

void C3DSceneUIManager::Build(const CModelResInfo& model, const engine::Value& placement, const char* variant) {
    auto mine = ChoiceAt(placement.GetRecord<CUI3dResInfo>().get()).Begin();
    auto arrive = [this, variant, mine](const Ref<engine::Object>& obj, const engine::Value& row) {
        // The panel has closed or wants another model: this one would stand in a strange view.
        if (!mine) return m_sceneMng->PoolMng->Player->ReleaseObj(engine::As<SceneObject>(obj));
        Place(obj, row, variant);
    };
    m_sceneMng->PoolMng->Player->BuildObj(model.ResourceName, {Ref<C3DSceneUIManager>(this), arrive}, placement);
}

// Most panels show one model at a time.
engine::Round& C3DSceneUIManager::ChoiceAt(const CUI3dResInfo* row) {
    int panelID = row ? row->panelID : ENUM_PANEL_NONE, place = 0;
    if (panelID == ENUM_PANEL_CAMPPANEL || panelID == ENUM_PANEL_TEAMPANEL) place = row->key1;
    if (panelID == ENUM_PANEL_FIRSTCHARGE) place = row->modelID;
    return m_Choices[panelID].try_emplace(place, this).first->second;
}

std::string C3DSceneUIManager::KeyOf(const CModelResInfo& model, const CUI3dResInfo& row) {
    bool isMember = row.panelID == ENUM_PANEL_CAMPPANEL || row.panelID == ENUM_PANEL_TEAMPANEL;
    return isMember ? model.ResourceName + std::to_string(row.key2) + std::to_string(row.key1) : model.ResourceName;
}

Ref<Agent> C3DSceneUIManager::MainPlayer() const {
    return engine::As<Agent>(m_sceneMng->Objects.GetSceneObj(uint32_t(m_sceneMng->UserInfo()->RoleAttribute->CRID)));
}

C3DSceneUIManager::Object C3DSceneUIManager::Create3dUIPlayer(const Placement& info) {
    if (!info) return nullptr;
    const auto& attribute = *m_sceneMng->UserInfo()->RoleAttribute;
    Ref<Agent> player = MainPlayer();
    // Until the player's own body is back, he has the transformed one.
    bool isOnTheWay = player && m_sceneMng->GetCreateBrObjectManager()->IsComing(attribute.CRID);
    if (attribute.IsChangeModelState() || isOnTheWay) {
        // Shows the player as he is without the transformation.
        if (auto role = Row<RoleDateInfo>(attribute.ProID)) ShowAs(Untransformed, role->RoleRes, info->panelID, 0);
        return nullptr;
    }
    Object holder = GetDestroyOnLoadObj();
    if (!player) {
        CreateFinish(nullptr, info);
        return nullptr;
    }

    // The copy must be without the effects of buffs.
    auto buffs = player->AttributeEffect ? player->AttributeEffect->BuffManager : nullptr;
    if (buffs) buffs->HideBuffEffects();
    Object copy = CPlayerChangeEquip::CopyFigure(*player, &holder->Placement());
    UpdateEquipEffect(copy, attribute);
    if (info->panelID == ENUM_PANEL_CULTIVATECHANGEPANEL) DealWithPlayEffect(copy);
    CreateFinish(copy, info);
    if (buffs) buffs->ShowBuffEffects();
    return copy;
}

void C3DSceneUIManager::CreateFinish(const Ref<engine::Object>& obj, const engine::Value& paramObj) {
    Place(obj, paramObj, AsItIs);
}

void C3DSceneUIManager::Place(const Ref<engine::Object>& obj, const engine::Value& paramObj, const char* variant) {
    Object model = engine::As<SceneObject>(obj);
    if (!model) return Logger::LogError("3dUI场景创建角色模型失败");
    auto row = paramObj.GetRecord<CUI3dResInfo>();
    if (!row) return Logger::LogError("3dUI场景创建角色模型获取名字失败::::" + model->Name);
    ChoiceAt(row.get()).End();
    model->SetActive(false);
    // The pool may hand out a player who has gone out of sight: he would stand up, seek the ground and wear the wings.
    engine::DestroyNow(model->Get<Agent>());
    if (row->panelID != ENUM_PANEL_FIRSTCHARGE) {
        for (const auto& [key, other] : m_DicpanelObject[row->panelID]) Hide(other);
    }
    SetObjPosAfterCreate(model, row, variant);
}

void C3DSceneUIManager::Hide(const Object& model) {
    if (!model) return;
    model->SetActive(false);
    model->Placement().SetLocalPosition({0, 10000, 0});
}

void C3DSceneUIManager::SetSceneUIObjNotShowByPanelID(int panelID) {
    if (const Models* models = m_DicpanelObject.TryGet(panelID)) {
        for (const auto& [key, model] : *models) Hide(model);
    }
    m_Choices.erase(panelID);
}

C3DSceneUIManager::Object C3DSceneUIManager::GetDestroyOnLoadObj() {
    if (!m_destroyOnLoadObjs) {
        m_destroyOnLoadObjs = SceneObject::Create("SceneUIDontNeedShow");
        m_destroyOnLoadObjs->SetLayer(engine::App::Get().LayerNumber("UI_NPC"));
    }
    return m_destroyOnLoadObjs;
}

void C3DSceneUIManager::SetObjPosAfterCreate(const Object& obj, const Placement& resInfo, const char* variant) {
    if (auto motions = obj->Get<CMotionManager>()) {
        // The model would keep the pace of its last clip in the world.
        motions->SetSpeed(1);
        engine::Destroy(motions);
    }
    auto model = Row<CModelResInfo>(resInfo->modelID);
    if (!model) return;
    std::string key = KeyOf(*model, *resInfo);
    m_DicpanelObject[resInfo->panelID].Set(key + variant, obj);
    obj->Name = std::to_string(resInfo->panelID) + key;

    Object holder = GetDestroyOnLoadObj();
    engine::Transform& placement = obj->Placement();
    placement.SetParent(&holder->Placement());
    placement.SetLocalPosition(resInfo->GetLocalPos());
    placement.SetLocalEulerAngles(resInfo->GetLocalRot());
    placement.SetLocalScale(resInfo->GetLocalScl());
    obj->SetLayerOfAll(obj->Tag == "Player" ? engine::App::Get().LayerNumber("UI(3D)") : holder->Layer());
    obj->SetActive(true);
    // The model's navigation agent has stepped onto the ground of the world.
    placement.SetLocalPosition(resInfo->GetLocalPos());
    Dress(obj, resInfo);
}

void C3DSceneUIManager::Dress(const Object& obj, const Placement& resInfo) {
    switch (resInfo->panelID) {
        case ENUM_PANEL_CULTIVATECHANGEPANEL:
            MakeSpinnable(*obj);
            RefreshFashion(obj);
            return void(CallLua("CultivateChangePanel.SaveAnimator", {obj->Get<engine::StateMachine>()}));
        case ENUM_PANEL_BAGPANEL:
            MakeSpinnable(*obj);
            PlayIdle(obj, Idle);
            m_ChangeEquipComps.Set(resInfo->panelID, obj->GetOrAdd<CPlayerChangeEquip>());
            return RefreshFashion(obj);
        case ENUM_PANEL_EQUIPPANEL:
            return RefreshFashion(obj);
        case ENUM_PANEL_MOVIEPLOTPANEL:
            if (m_PlotByTaskModelId == MainPlayerModel) RefreshFashion(obj);
            return PlayIdle(obj, PlainIdle);
        case ENUM_PANEL_DUNGEONBOSSPANEL:
        case ENUM_PANEL_GODSHAPESHIFTPANEL:
            return PlayIdle(obj, PlainIdle);
        case ENUM_PANEL_ROLE:
            PlayIdle(obj, Idle);
            MakeSpinnable(*obj);
            return RefreshFashion(obj);
        case ENUM_PANEL_OTHER_PLAYER_ROLE_PANEL:
            return OnSetModelInfo(obj);
        case ENUM_PANEL_CAMPPANEL:
        case ENUM_PANEL_TEAMPANEL:
            PlayIdle(obj, Idle);
            obj->GetOrAdd<CPlayerChangeEquip>();
            return void(CallLua(resInfo->panelID == ENUM_PANEL_CAMPPANEL ? "CampInfoPanel.CreateModelFinish"
                                                                         : "MyTeamPanel.CreateModelFinish",
                                {obj, resInfo}));
        case ENUM_PANEL_PETPANEL:
        case ENUM_PANEL_PETINTROPANEL:
        case ENUM_PANEL_RIDEPANEL:
            return MakeSpinnable(*obj);
        case ENUM_PANAEL_FASHION:
            return DressForFashion(obj);
        default:
            return;
    }
}

void C3DSceneUIManager::DressForFashion(const Object& obj) {
    MakeSpinnable(*obj);
    PlayIdle(obj, Idle);
    auto clothes = DressAsMainPlayer(obj);
    m_ChangeEquipComps.Set(ENUM_PANAEL_FASHION, clothes);
    if (!Camera3D) return;
    SceneObject& camera = Camera3D->Host();
    CallLua("FashionPanel.OnCreateModelFinish",
            {camera.GetOrAdd<CFashionCamera>(), camera.GetOrAdd<engine::PositionTween>(), clothes});
}

void C3DSceneUIManager::OnSetModelInfo(const Object& mGameObj) {
    MakeSpinnable(*mGameObj);
    CallLua("OtherPlayerRolePanel.UpdatePlayerEquipInfo", {mGameObj->GetOrAdd<CPlayerChangeEquip>()});
}

void C3DSceneUIManager::RefreshFashion(const Object& obj) {
    CallLua("FashionManager.RefreshFashion", {DressAsMainPlayer(obj)});
}

Ref<CPlayerChangeEquip> C3DSceneUIManager::DressAsMainPlayer(const Object& obj) const {
    auto clothes = obj->GetOrAdd<CPlayerChangeEquip>();
    const RoleAttribute& role = *m_sceneMng->UserInfo()->RoleAttribute;
    if (role.WingModelID == 0 && role.FashionWingId == 0) clothes->DestroyUI3DWing();
    role.DressUp(*clothes);
    clothes->SetUIFashionWing(false);
    role.ShowGlow(obj, "UI_Effect");
    return clothes;
}

void C3DSceneUIManager::PlayIdle(const Object& obj, const char* otherwise) {
    auto machine = obj->Get<engine::StateMachine>();
    if (!machine) return;
    const char* idle = machine->HasState(Idle) ? Idle : otherwise;
    // A model without it goes on with what it does by itself.
    if (machine->HasState(idle))
        machine->Play(idle);
    else
        Logger::LogStep(machine->Describe() + " has no state " + idle, engine::LogKind::Warning);
    StartRoutine(SetObjectShow(obj));
}

// The pose before the clip begins is never seen.
engine::Routine C3DSceneUIManager::SetObjectShow(Object go) {
    SetLayer(go, "NotRender");
    co_await engine::EndOfFrame();
    if (go) SetLayer(go, "UI(3D)");
}

void C3DSceneUIManager::DealWithPlayEffect(const Object& player) {
    player->Add<CPlayerOnUIAnim>()->Init();
}

void C3DSceneUIManager::UpdateEquipEffect(const Object& newPlayer, const RoleAttribute& attr) {
    RemoveEffects(&newPlayer->Placement(), engine::App::Get().LayerNumber("Effect"), "ChiBang");
    attr.ShowGlow(newPlayer, "UI_Effect");
}

void C3DSceneUIManager::RemoveEffects(const Ref<engine::Transform>& target, int layer, const std::string& except) {
    for (const auto& child : target->Children()) {
        if (child->Host().Layer() != layer)
            RemoveEffects(child, layer, except);
        else if (except.empty() || child->Name().find(except) == std::string::npos)
            engine::Destroy(&child->Host());
    }
}

void C3DSceneUIManager::SetEffectDeactive(const Object& go) {
    if (go->Tag == "Effect") return go->SetActive(false);
    for (const auto& child : go->Placement().Children()) SetEffectDeactive(&child->Host());
}

void C3DSceneUIManager::UpdatePlayerModel(int equipType, int excelID, bool isRemove) {
    int modelID = excelID;
    if (!isRemove) {
        auto equipment = Row<EquipInfo>(excelID);
        modelID = equipment ? equipment->ModelResourceID : 0;
    }
    for (const auto& [panelID, clothes] : m_ChangeEquipComps) {
        if (clothes) clothes->SetEquipOrFashion(EquipType(equipType), modelID, false);
    }
}

void C3DSceneUIManager::UpdatePlayerEffects(int equipType, int equipExcelId, int lvl) {
    for (const auto& [panelID, clothes] : m_ChangeEquipComps) {
        if (!clothes) continue;
        m_sceneMng->EquipEffectMng->SetEquipEffect(equipType, equipExcelId, lvl, &clothes->Host(), "UI_Effect");
    }
}

std::shared_ptr<CModelResInfo> C3DSceneUIManager::GetModelInfoByCrid(int crid) const {
    auto object = m_sceneMng->Objects.GetSceneObj(uint32_t(crid));
    if (!object) {
        Logger::LogError("scene does not contain object which crid is:::" + std::to_string(crid));
        return nullptr;
    }
    auto monster = engine::As<AgentMonster>(object);
    if (!monster) return nullptr;
    auto row = Row<MonsterInfo>(monster->ExcelId);
    if (!row) {
        Logger::LogError("cannot find monsterinfo which ExcelId is " + std::to_string(monster->ExcelId));
        return nullptr;
    }
    return Row<CModelResInfo>(row->RoleRes);
}
