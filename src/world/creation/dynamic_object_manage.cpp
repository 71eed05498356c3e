/*
 * Turns the records of objects that come into view into attributes, asks a pool for a body and
 * starts the actor once the body arrives. CreateBrObject with a record picks a creator by type;
 * the creator copies the values, finds the model and calls an overload that lists the attributes
 * in m_Awaited and sends the request. The pool answers through OnCreatBrObject, which uses up that
 * entry, or gives the body back if the entry is gone. Players and monsters then go into
 * m_Starting, drops do not. CreateObjs holds the ids already accepted, and BreakOff takes an id
 * out of all three lists.
 */
#include "world/creation/dynamic_object_manage.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/fall_item.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "engine/members/type_of.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/objects/app.h"
#include "features/items/item_attribute.h"
#include "tables/find.h"
#include "tables/records/map_npc.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/table_define.h"
#include "world/agent_manager.h"
#include "world/creation/creation_records.h"
#include "world/creation/new_spawn_pool.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Quaternion;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

// Rows of CModelResInfo. A drop's record names no model, so the CreateBrObject for items takes one
// of these two by the item's category.
constexpr int MoneyModel = 31170, ItemModel = 31160;

float Degrees(float radians) {
    return radians / 3.1415927f * 180;
}

// A turn about the vertical axis alone; objects are set up without pitch or roll.
Quaternion Turned(float degrees) {
    return Quaternion::Euler(Vector3(0, degrees, 0));
}

// What all attributes take from all records.
void FillObject(BaseInitData& attribute, BrObjType type, const CBaseInitDataBase& record) {
    // The id by which BreakOff and IsComing find the object again while its body is still on the
    // way.
    attribute.CRID = record.m_nCRID;
    // The type given by the caller, which can differ from the one that was sent: a summoned numen
    // arrives here as CtMonster. It later decides the pool and the parent node.
    attribute.BrObjType = type;
    attribute.ExcelID = int(record.m_dwExcelID);
    attribute.MoveLayerMode = record.m_yMoveMode;
    attribute.PlaneID = record.m_nPlanesId;
}

// Only stores the place. The body is moved there by Place, which overwrites both values if the
// actor already has a body in the scene.
void FillPlace(BaseAttribute& attribute, const CBaseInitDataBase& record) {
    attribute.DesiredPosition = {record.m_fPosX, record.m_fPosY, record.m_fPosZ};
    attribute.Direction = Degrees(record.m_fDir);
}

// The destination is sent as x and z alone, so its height is 0 here and says nothing about the
// ground. Sprinting and running share one speed. The record's m_fTurnSpeed is not taken; the
// creators set MaxRotationSpeed themselves.
void FillMovement(BaseAttribute& attribute, const CFuncNPCInitData& record) {
    attribute.VecTargetPos = {record.m_fDesPosX, 0, record.m_fDesPosZ};
    attribute.AutoMove = record.AutoMove;
    attribute.MaxSprintSpeed = attribute.MaxRunSpeed = record.m_fRunSpeed;
    attribute.MaxWalkSpeed = record.m_fWalkSpeed;
}

// What monsters and players share.
void FillFighter(BaseAttribute& attribute, const CMonsterInitData& record) {
    attribute.GuildId = record.m_dwFactionID;
    attribute.Health = record.m_fHP;
    attribute.BaseMaxHealth = record.m_fMaxHP;
    attribute.AddMaxHealth = record.m_fMaxHP0;
    // The maximum is sent in two parts, which are also kept apart above: 1000 and 250 give a
    // MaxHealth of 1250.
    attribute.MaxHealth = record.m_fMaxHP + record.m_fMaxHP0;
    attribute.ChangeID = int(record.m_dwAppearanceId);
    attribute.Bit1024StateHeader = record.bit1024StateHeader;
    attribute.IsBirthAnimPlay = record.m_yIsBirthAnimPlay;
    FillMovement(attribute, record);
}

CampType CampOf(const CMonsterInitData& record, const char* caller) {
    if (record.m_yGameSide <= 8) return CampType(record.m_nCampID);
    Logger::LogError(engine::Format("{0}:::::CampType is Error:::value:is::{1}", caller,
                                    engine::EnumName(CampType(record.m_yGameSide))));
    return CampType::CT_Allied_P;
}

void FillCombatValues(MonsterAttribute& attribute, const CMonsterInitData& record) {
    // Without the flag the attributes keep the values they were made with, and the zeros in the
    // record do not overwrite them.
    if (!record.m_ServerSendMonAtt) return;
    attribute.ServerSendMonAtt = true;
    attribute.Dp = record.m_fMonsterAtt_Dp_Base;
    attribute.Mdp = record.m_fMonsterAtt_Mdp_Base;
    attribute.Dh = record.m_fMonsterAtt_Dh_Base;
    attribute.Dc = record.m_fMonsterAtt_Dc_Base;
    attribute.IceAnt = record.m_fMonsterAtt_Ice_Ant_Base;
    attribute.FireAnt = record.m_fMonsterAtt_Fire_Ant_Base;
    attribute.ThunderAnt = record.m_fMonsterAtt_Thunder_Ant_Base;
    attribute.WindAnt = record.m_fMonsterAtt_Wind_Ant_Base;
    attribute.LightAnt = record.m_fMonsterAtt_Light_Ant_Base;
    attribute.DarkAnt = record.m_fMonsterAtt_Dark_Ant_Base;
}

// Takes the way to deal with the kind, unless the map has another one for this object.
void SetInteraction(MonsterAttribute& attribute, int mapNpcId, ENUM_NPC_TYPE_PHONE type) {
    attribute.MapMosterID = mapNpcId;
    attribute.MonsterType = type;
    if (auto row = attribute.MapNpc()) attribute.MonsterType = ENUM_NPC_TYPE_PHONE(row->Interaction);
}

// Body and weapon fall back to the models in the player's row when the slot is empty, while an
// empty helmet or wing slot leaves the model at 0. BodyModelID and WeaponModelID are not cleared
// first, as the slot or the row sets them; without a row CreateAgentPlayer stops before it asks
// for a body.
void Dress(RoleAttribute& role, const CSloderInitInfo& record) {
    auto row = role.RoleDateInfo();
    // The main player's attributes still tell what he wore in the last scene.
    role.EquipBodyID = role.EquipBodyForceLevel = 0;
    role.HeadModelID = role.EquipHeadID = role.EquipHeadForceLevel = 0;
    role.EquipWeaponID = role.EquipWeaponForceLevel = 0;
    role.WingModelID = role.EquipWingID = role.EquipWingForceLevel = 0;
    if (auto body = record.Equipment(EquipType::ET_Cuirass)) {
        role.BodyModelID = body->GetModelID();
        role.EquipBodyID = body->GetEquipID();
        role.EquipBodyForceLevel = body->GetEquipForceLevel();
    } else if (row) {
        role.BodyModelID = row->CuirassModelID;
    }
    if (auto helmet = record.Equipment(EquipType::ET_Helmet)) {
        role.HeadModelID = helmet->GetModelID();
        role.EquipHeadID = helmet->GetEquipID();
        role.EquipHeadForceLevel = helmet->GetEquipForceLevel();
    }
    if (auto weapon = record.Equipment(EquipType::ET_Arm)) {
        role.WeaponModelID = weapon->GetModelID();
        role.EquipWeaponID = weapon->GetEquipID();
        role.EquipWeaponForceLevel = weapon->GetEquipForceLevel();
    } else if (row) {
        role.WeaponModelID = row->WeaponModelID;
    }
    if (auto wing = record.Equipment(EquipType::ET_Wing)) {
        role.WingModelID = wing->GetModelID();
        role.EquipWingID = wing->GetEquipID();
        role.EquipWingForceLevel = wing->GetEquipForceLevel();
    }
}

// What only players have.
void FillPlayer(RoleAttribute& role, const CSloderInitInfo& record) {
    role.GlobalDBID = record.m_dwGlobalDBID;
    role.FaceID = record.m_dwFaceID;
    role.HairID = record.m_dwHairID;
    role.HairColor = record.m_dwHairColor;
    role.ComplexionColor = record.m_dwComplexionColor;
    role.TeamID = record.m_teamID;
    role.AttackState = record.m_nPlayerState;
    role.ProID = record.m_nProfession;
    role.ChangeMode = record.m_nChangeMode;
    role.ChangeSkill = record.m_nChangeSkill;
    role.Name = record.m_wszPlayerName;
    role.PlayerWingFlyState = record.m_cWingFlyState;
    role.GuildJob = record.m_usFactionMemberLevel;
    role.GuildKindredType = record.m_usKindredType;
    role.BirthType = record.m_yIsNewPlayer;
    role.PKType = record.m_wPKType;
    role.BattleUnitLogic = record.m_nBattleUnitLogic;
    role.IsFlying = record.m_yIsFlying;
    role.FlyExlID = record.m_dwFlyExlID;
    role.LineIndex = record.m_yLineIndex;
    role.PointIndex = record.m_yPointIndex;
    role.FlyTime_Lt = record.m_dwFlyTime_Lt;
    // Just the value 1 counts as riding; another value that is not 0 does not.
    role.IsOnRide = record.m_yVehicleState == 1;
    role.MountID = record.m_nMountID;
    // A value waiting in BattlePowerBeforeRecord wins over the one in the record and is used up by
    // this. With 5200 waiting and 5000 in the record the result is 5200; the next record then
    // counts again, unless a new value has been put there.
    role.BattlePower =
        std::exchange(role.BattlePowerBeforeRecord, std::nullopt).value_or(record.m_nAttackAbilityCreateObj);
    role.FashionFaceId = record.m_dwFadCloth_LX;
    role.FashionHairId = record.m_dwFadCloth_FX;
    role.FashionClothesId = record.m_dwFadCloth_FZ;
    role.FashionWingId = record.m_dwFadCloth_CB;
    role.FashionWeaponId = record.m_dwFadCloth_WQ;
    role.GuildWarTeamID = record.m_nGuildWarTeamID;
    role.GuildWarWeaponID = record.m_nGuildWarWeaponID;
    role.TitleId = record.titleId;
    role.KillingValue = record.m_fPKValue;
    role.PKRiskState = record.m_nPkRiskState;
    role.BorderWarLetterState = record.m_nBorderWarLetterID;
    role.VipLv = record.m_yVIPLevel;
    // Changes of shape that the player's last body had begun are over.
    role.IsChangeModelIng = false;
    role.NextChangeID = 0;
    // Comes after the plain values and overwrites what is left of the former equipment.
    Dress(role, record);
}

// Pads the id with zeros to at least six digits, so monster 42 becomes "Monster000042". A type
// without a prefix, such as Ct_CAMION, gets the bare number. Players do not come here; StartPlayer
// names them after the player.
std::string InstanceName(BrObjType kind, int crid) {
    const char* prefix = "";
    switch (kind) {
        case BrObjType::CtMonster:
            prefix = "Monster";
            break;
        case BrObjType::CtNpc:
            prefix = "Npc";
            break;
        case BrObjType::Ct_ITEMBOX:
            prefix = "ItemBox";
            break;
        case BrObjType::Ct_MonsterDoor:
            prefix = "MonsterDoor";
            break;
        case BrObjType::CtItem:
            prefix = "Item";
            break;
        default:
            break;
    }
    return prefix + engine::Format("{0:000000}", crid);
}

// Throws std::bad_cast if the record's class does not fit the type it was sent with. The result
// refers into the record, so the creators copy what they need and keep no reference to it.
template <class T>
const T& RecordAs(const std::shared_ptr<CBaseInitDataBase>& record) {
    return dynamic_cast<const T&>(*record);
}

}  // namespace

CDynamicObjectManage::CDynamicObjectManage(CSceneManager& scene) : m_SceneMng(scene) {}

// The entry for a new object. The record must not be null, as its id is read before anything else.
void CDynamicObjectManage::CreateBrObject(BrObjType type, const std::shared_ptr<CBaseInitDataBase>& bData) {
    auto& known = *m_SceneMng.Objects.CreateObjs;
    if (std::find(known.begin(), known.end(), bData->m_nCRID) != known.end())
        return Logger::LogError(engine::Format("个人输出：当前ID:{0} 对象已经存在！！！", bData->m_nCRID));
    // Listed before the body is requested, since the body may arrive much later and a second
    // record with the same id must be turned away until then. BreakOff takes the id off again.
    known.push_back(bData->m_nCRID);
    switch (type) {
        case BrObjType::CtMonster:
        case BrObjType::Ct_CAMION:
            return CreateAgentMonster(type, RecordAs<CMonsterInitData>(bData));
        // Of the numens, only summoned ones get an actor. They are handed on as CtMonster, so
        // their name, their parent node and the rule for changed shapes are those of a monster.
        case BrObjType::CtNumen: {
            const auto& record = RecordAs<CMonsterInitData>(bData);
            if (record.m_secondType == MonsterSecondType::NPC_SECOND_TYPE_SUMMON)
                CreateAgentMonster(BrObjType::CtMonster, record);
            return;
        }
        case BrObjType::CtPlayer:
            return CreateAgentPlayer(type, RecordAs<CSloderInitInfo>(bData));
        case BrObjType::CtNpc:
            return CreateAgentNpc(type, RecordAs<CFuncNPCInitData>(bData));
        case BrObjType::Ct_ITEMBOX:
            return CreateAgentItemBox(type, RecordAs<CItemBoxInitData>(bData));
        case BrObjType::Ct_MonsterDoor:
            return CreateMachIneDoor(type, RecordAs<CMachineDoorInitData>(bData));
        case BrObjType::CtItem:
            return CreateItem(type, RecordAs<CItemObjInitData>(bData));
        default:
            return;
    }
}

// Makes new attributes for each record, unlike CreateAgentPlayer, which can refill existing ones.
// The turning speed and the search range are fixed here and do not come from the record.
void CDynamicObjectManage::CreateAgentMonster(BrObjType type, const CMonsterInitData& record) {
    auto attribute = std::make_shared<MonsterAttribute>();
    FillObject(*attribute, type, record);
    FillPlace(*attribute, record);
    FillFighter(*attribute, record);
    attribute->IsPlayer = false;
    attribute->ReactOnHit = true;
    attribute->MaxRotationSpeed = 720;
    attribute->SearchRange = 5;
    attribute->SecondType = record.m_secondType;
    attribute->Level = record.m_wLevel;
    attribute->Camp = CampOf(record, "CreateAgentMonster");
    attribute->UnBatable = record.m_yUnBatable;
    attribute->JoinCampType = record.m_yUnionID;
    attribute->MasterCRID = record.m_dwMasterCRID;
    attribute->WszMasterName = record.m_wszMasterName;
    attribute->LifeTime = engine::ToInt32(record.m_fCommonLifeTime);
    attribute->NotHitNum = record.m_wNotHitNum;
    attribute->CapturePetOwnerID = record.m_nCapturePetOwnerID;
    attribute->CapturePetID = record.m_nCapturePetID;
    attribute->AttrTextIds = record.m_AttrTextIds;
    FillCombatValues(*attribute, record);
    SetInteraction(*attribute, record.m_nMapNpcId, ENUM_NPC_TYPE_PHONE::NPC_TYPE_MONST_PHONE);
    RequestMonster(attribute);
    attribute->FormPos = record.m_byFormPos;
}

void CDynamicObjectManage::CreateAgentPlayer(BrObjType type, const CSloderInitInfo& record) {
    // Many hold the main player's attributes, so his record fills the ones that are there.
    auto user = m_SceneMng.UserInfo();
    bool isMainPlayer = user->IsCurPlayer(record.m_dwGlobalDBID);
    // The main player's attributes outlive a scene, so a field that is not written below keeps its
    // old value for him, while other players start from the defaults. A new field that can be
    // absent from a record therefore has to be reset by hand, as Dress does for the equipment.
    auto role = isMainPlayer ? user->RoleAttribute : std::make_shared<RoleAttribute>();
    FillObject(*role, type, record);
    FillPlace(*role, record);
    FillFighter(*role, record);
    role->IsPlayer = true;
    role->ReactOnHit = false;
    role->MaxRotationSpeed = 1440;
    role->SearchRange = Constant<float>(CTableDefine::TypeSearchDistance);
    role->Level = record.m_yLevel;
    role->Camp = CampOf(record, "CreateAgentPlayer");
    role->Mp = record.m_fMP;
    role->BaseMaxMp = record.m_fMaxMP;
    role->AddMaxMp = record.m_fMaxMP0;
    // The same sum of two parts as for the health in FillFighter.
    role->MaxMp = record.m_fMaxMP + record.m_fMaxMP0;
    role->JoinCampType = record.m_joinCampType;
    FillPlayer(*role, record);

    auto row = role->RoleDateInfo();
    if (!row) return Logger::Log(engine::Format("角色表中找不到ID为：{0} 的数据信息", role->ExcelID));
    // RoleRes is the model of the player's own shape, used unless ModelOf finds a changed one.
    CreateBrObject(type, ModelOf(*role, row->RoleRes), role);
}

// The record is no CMonsterInitData, so FillFighter cannot take it and the health is copied here.
// Level and camp are fixed for all NPCs; the level in the record is not used.
void CDynamicObjectManage::CreateAgentNpc(BrObjType type, const CFuncNPCInitData& record) {
    auto attribute = std::make_shared<MonsterAttribute>();
    FillObject(*attribute, type, record);
    FillPlace(*attribute, record);
    FillMovement(*attribute, record);
    attribute->IsPlayer = false;
    attribute->ReactOnHit = true;
    attribute->MaxRotationSpeed = 720;
    attribute->SearchRange = 5;
    attribute->Level = 1;
    attribute->Camp = CampType::CT_Allied_P;
    attribute->Health = record.m_fHP;
    attribute->MaxHealth = record.m_fMaxHP + record.m_fMaxHP0;
    attribute->FightState = record.m_wFightState;
    SetInteraction(*attribute, record.m_nMapNpcId, ENUM_NPC_TYPE_PHONE::NPC_TYPE_NPC_PHONE);
    RequestMonster(attribute);
}

// Boxes and doors: what stands in the world to be used.
template <class Record>
static std::shared_ptr<MonsterAttribute> MakeFixture(BrObjType type, const Record& record, ENUM_NPC_TYPE_PHONE use) {
    // Fixtures use the attributes of a monster, which lets them pass through RequestMonster and
    // StartMonster like one. The record's class must have m_secondType, m_yMachineDoorState and
    // m_nMapNpcId, though the two classes share no base that declares them.
    auto attribute = std::make_shared<MonsterAttribute>();
    FillObject(*attribute, type, record);
    FillPlace(*attribute, record);
    attribute->IsPlayer = false;
    attribute->SecondType = record.m_secondType;
    attribute->Camp = CampType::CT_Allied_N;
    attribute->MachineDoorState = record.m_yMachineDoorState;
    SetInteraction(*attribute, record.m_nMapNpcId, use);
    return attribute;
}

void CDynamicObjectManage::CreateAgentItemBox(BrObjType type, const CItemBoxInitData& record) {
    auto attribute = MakeFixture(type, record, ENUM_NPC_TYPE_PHONE::NPC_TYPE_GATHER_PHONE);
    attribute->GatherNumber = record.m_yGatherNumber;
    attribute->GatherState = record.m_yGatherState;
    attribute->MachineGatherAbility = record.m_yMachineGatherAbility;
    RequestMonster(attribute);
}

void CDynamicObjectManage::CreateMachIneDoor(BrObjType type, const CMachineDoorInitData& record) {
    RequestMonster(MakeFixture(type, record, ENUM_NPC_TYPE_PHONE::NPC_TYPE_MACHINE_DOOR));
}

// The record's own x and z are not used: the drop begins where it fell from, and StartItem looks
// for the place where it comes to rest.
void CDynamicObjectManage::CreateItem(BrObjType type, const CItemObjInitData& record) {
    auto item = std::make_shared<ItemAttribute>(0);
    FillObject(*item, type, record);
    item->SceneID = int(record.m_idScene);
    // Three units above the height in the record: a y of 12 gives 15. GetRandomVector3 keeps this
    // height for the points it tries.
    item->Position = {record.m_fOrigPosX, record.m_fPosY + 3, record.m_fOrigPosZ};
    item->Rotation = Turned(Degrees(record.m_fDir));
    // The amount for money, the number of pieces for anything else: money type 1 with 500 in
    // m_dwMoney gives 500, whatever m_nContain holds.
    item->ItemNum = record.m_yMoneyType != 0 ? record.m_dwMoney : record.m_nContain;
    // For a drop that belongs to nobody, sent as -1, both fields keep the defaults of
    // ItemAttribute. An id of 0 counts as a player.
    if (record.m_dwPlayerGlobleID >= 0) {
        item->PlayerGlobleID = record.m_dwPlayerGlobleID;
        item->LeftTime = record.m_fLeftTime;
    }
    CreateBrObject(item);
}

// The common way for monsters, NPCs, boxes and doors. Without a row in the monster table the
// object is logged and no body is requested.
void CDynamicObjectManage::RequestMonster(const std::shared_ptr<MonsterAttribute>& attribute) {
    auto row = attribute->MonsterInfo();
    if (!row) return Logger::Log(engine::Format("怪物表中找不到ID为：{0} 的数据信息", attribute->ExcelID));
    // A changed shape counts just for these two types. NPCs, boxes and doors take the model of
    // their row, and their creators do not fill ChangeID.
    bool changes = attribute->BrObjType == BrObjType::CtMonster || attribute->BrObjType == BrObjType::Ct_CAMION;
    CreateBrObject(attribute->BrObjType, changes ? ModelOf(*attribute, row->RoleRes) : row->RoleRes, attribute);
}

// Falls back to the object's own model if no change of shape is on, or if the table has no row for
// ChangeID, so a bad id still gives a visible actor.
int CDynamicObjectManage::ModelOf(const BaseAttribute& attribute, int ownModel) {
    if (!attribute.IsChangeModelState()) return ownModel;
    auto shape = Row<CShapeshiftingInfo>(attribute.ChangeID);
    return shape ? shape->ModelID : ownModel;
}

// Null, which is reported, for a model that the table lacks, or that names no template.
static std::shared_ptr<CModelResInfo> FindModel(int modelId) {
    auto model = Row<CModelResInfo>(modelId);
    if (model && !model->ResourceName.empty()) return model;
    Logger::LogError(engine::Format("modelres模型表中找不到ID为：{0} 资源文件！！！！！！", modelId));
    return nullptr;
}

// Also the way to give an actor that is already in the scene another shape: the same attributes
// come in again with a different model, and Place lets the new body take over from the old one.
void CDynamicObjectManage::CreateBrObject(BrObjType type, int modelId,
                                          const std::shared_ptr<BaseAttribute>& baseAttribute) {
    engine::Need(baseAttribute);
    // Scripts can make plain ones, with which no actor comes to life.
    if (typeid(*baseAttribute) == typeid(BaseAttribute))
        throw std::invalid_argument("Expected the attributes of a player or a monster, found a plain BaseAttribute");
    auto model = FindModel(modelId);
    if (!model) return;
    baseAttribute->HudOffy = model->HudOffy;
    baseAttribute->ModelScale = model->ModelScale;
    baseAttribute->AnimationName = model->AnimationName;
    // Doubles as the mark of the latest request, which deliver compares with the model it was made
    // for.
    baseAttribute->ModelResInfo = model;
    // An actor that gets two shapes in a row needs only the last one.
    std::erase(m_Awaited, baseAttribute);
    // At most one entry for each actor. If model B is requested while A is still loading, one
    // entry is left: A's body goes back in deliver because ModelResInfo is already B, and B's body
    // uses up the entry. The entry must be there before BuildObj is called, or a body delivered
    // within that call would be refused.
    m_Awaited.push_back(baseAttribute);
    auto deliver = [this, type, model, baseAttribute](const Ref<engine::Object>& obj, const engine::Value& paramObj) {
        // The actor may have been given another shape meanwhile.
        if (baseAttribute->ModelResInfo != model) return PoolOf(type).ReleaseObj(engine::As<SceneObject>(obj));
        OnCreatBrObject(obj, paramObj);
    };
    PoolOf(type).BuildObj(model->ResourceName, {Ref<CDynamicObjectManage>(this), deliver}, baseAttribute);
}

// Drops do not change shape here, so the body goes straight to OnCreatBrObject without a check for
// a later request.
void CDynamicObjectManage::CreateBrObject(const std::shared_ptr<ItemAttribute>& itemAttribute) {
    engine::Need(itemAttribute);
    int modelId = itemAttribute->ItemCategory() == ItemCategory::IC_Money ? MoneyModel : ItemModel;
    auto model = FindModel(modelId);
    if (!model) return;
    itemAttribute->ModelScale = model->ModelScale;
    m_Awaited.push_back(itemAttribute);
    PoolOf(BrObjType::CtItem)
        .BuildObj(model->ResourceName, {this, &CDynamicObjectManage::OnCreatBrObject}, itemAttribute);
}

// Monsters, NPCs, boxes, doors and camions share the Npc pool. BuildObj and ReleaseObj both get
// their pool from here, so a body returns to the one it came from; a new pool has to be added here
// for both directions.
CNewSpawnPool& CDynamicObjectManage::PoolOf(BrObjType type) const {
    const CPoolManage& pools = *m_SceneMng.PoolMng;
    return type == BrObjType::CtItem ? *pools.SpdItem : type == BrObjType::CtPlayer ? *pools.Player : *pools.Npc;
}

// False for a null entry and for an object that is no Agent, so the lists may hold references that
// have gone null.
static bool IsOf(const Ref<CDynamicObject>& actor, int crid) {
    auto agent = engine::As<Agent>(actor);
    return agent && agent->BaseAttribute()->CRID == crid;
}

// Does not stop the pools. Bodies still on their way find no entry when they arrive and are
// released by OnCreatBrObject. CreateObjs is left as it is.
void CDynamicObjectManage::ForgetRequests() {
    m_Awaited.clear();
    m_Starting.clear();
}

// For an object that goes away before its actor is complete. Freeing the id lets a later record
// with the same id in again. The object may be waiting for its body or may already have one, so
// both lists are searched.
void CDynamicObjectManage::BreakOff(int crid) {
    std::erase(*m_SceneMng.Objects.CreateObjs, crid);
    std::erase_if(m_Awaited, [crid](const auto& attribute) { return attribute->CRID == crid; });
    // A copy, because the loop erases from m_Starting, which would invalidate the iterators of a
    // loop over the list itself.
    const auto starting = m_Starting;
    for (const auto& actor : starting) {
        if (!IsOf(actor, crid)) continue;
        std::erase(m_Starting, actor);
        m_SceneMng.Objects.ReturnToPool(actor);
    }
}

// True from the request of the body until the entry is gone from both lists. A drop counts just
// while its body is awaited, as StartItem does not put it into m_Starting.
bool CDynamicObjectManage::IsComing(int crid) const {
    return std::ranges::any_of(m_Awaited, [crid](const auto& attribute) { return attribute->CRID == crid; }) ||
           std::ranges::any_of(m_Starting, [crid](const auto& actor) { return IsOf(actor, crid); });
}

// Asking uses up the entry, so a second call for the same request returns false; call it once for
// each delivery. The comparison is by pointer and not by id: after BreakOff, a late body for the
// old attributes is not taken for that of a new monster with the same id.
bool CDynamicObjectManage::IsAwaited(const std::shared_ptr<BaseInitData>& attribute) {
    auto found = std::find(m_Awaited.begin(), m_Awaited.end(), attribute);
    if (found == m_Awaited.end()) return false;
    m_Awaited.erase(found);
    return true;
}

// The pool's answer, with the attributes that were given to BuildObj. The body may be null if it
// could not be made.
void CDynamicObjectManage::OnCreatBrObject(const Ref<engine::Object>& obj, const engine::Value& paramObj) {
    auto instance = engine::As<SceneObject>(obj);
    if (auto item = paramObj.GetRecord<ItemAttribute>()) {
        // The entry is checked before the body, so a failure is reported only for a request that
        // still matters. The entry is gone after a failure too, and IsComing no longer waits for
        // it.
        if (!IsAwaited(item)) return PoolOf(BrObjType::CtItem).ReleaseObj(instance);
        return instance ? StartItem(*instance, item) : ReportFailure(item->CRID);
    }
    auto attribute = paramObj.GetRecord<BaseAttribute>();
    if (!attribute) return;
    if (!IsAwaited(attribute)) return PoolOf(attribute->BrObjType).ReleaseObj(instance);
    if (!instance) return ReportFailure(attribute->CRID);
    // The class of the attributes decides the kind of actor, not the BrObjType: NPCs, boxes and
    // doors carry MonsterAttribute and become an AgentMonster.
    if (auto role = std::dynamic_pointer_cast<RoleAttribute>(attribute)) return StartPlayer(*instance, role);
    if (auto monster = std::dynamic_pointer_cast<MonsterAttribute>(attribute)) StartMonster(*instance, monster);
}

void CDynamicObjectManage::ReportFailure(int crid) const {
    Logger::LogError("创建OnCreatObj失败！！！！:::::" + std::to_string(crid));
    // The loader is told that this id is finished, although no actor came of it.
    m_SceneMng.GetSceneResLoadMng()->FinishLoadResource(CSceneResourceLoad::ELoadType::TypeScene, std::to_string(crid),
                                                        CSceneResourceLoad::ELoadState::TypeCreateFinish);
}

// Takes the actor over from m_Awaited, whose entry is used up by now. It is listed before it gets
// its attributes, since BreakOff and IsComing look for it in m_Starting from here on. Entries that
// have gone null are swept out first, which keeps the list from growing.
void CDynamicObjectManage::Start(Agent& actor, const std::shared_ptr<BaseAttribute>& attribute) {
    std::erase(m_Starting, nullptr);
    m_Starting.push_back(&actor);
    actor.SetAgentAttribute(attribute);
}

void CDynamicObjectManage::Place(SceneObject& instance, BaseAttribute& attribute) const {
    // The last body of an actor that changes its shape may have walked on since. It waits there until the next one
    // takes over.
    if (auto last = engine::As<Agent>(m_SceneMng.Objects.GetSceneObj(uint32_t(attribute.CRID)))) {
        // Replaces the place from the record, or from an earlier shape, so the new body appears
        // exactly where the old one stands.
        attribute.DesiredPosition = last->Position();
        // Euler angles are in degrees, the same unit that FillPlace stored, so Turned can take
        // either.
        attribute.Direction = last->Rotation().EulerAngles().y;
        if (last->NavMeshAgent) last->NavMeshAgent->SetEnabled(false);
    }
    instance.Placement().SetPosition(attribute.DesiredPosition);
    instance.Placement().SetRotation(Turned(attribute.Direction));
    instance.Placement().SetLocalScale(Vector3::One * attribute.ModelScale);
}

void CDynamicObjectManage::StartPlayer(SceneObject& instance, const std::shared_ptr<RoleAttribute>& attribute) {
    auto agent = instance.GetOrAdd<AgentPlayer>();
    if (!agent) return Logger::Log("角色模型没有绑定AgentPlayer");
    instance.Name = attribute->PlayerName();
    // Looks up the actor now known by this id to find the last body, so it belongs before Start,
    // which gives the new actor the attributes with that id.
    Place(instance, *attribute);
    instance.Placement().SetParent(GetBrObjTypeParent(BrObjType::CtPlayer));
    Start(*agent, attribute);
}

void CDynamicObjectManage::StartMonster(SceneObject& instance, const std::shared_ptr<MonsterAttribute>& attribute) {
    auto agent = instance.GetOrAdd<AgentMonster>();
    if (!agent) return Logger::Log("角色模型没有绑定AgentMonster");
    BrObjType kind = attribute->BrObjType;
    // The manager of the actors decides by the attributes.
    agent->m_baseAttribute = attribute;
    m_SceneMng.AgentManager->SetAgentMonsterLayer(agent);
    Place(instance, *attribute);
    instance.Name = InstanceName(kind, attribute->CRID);
    instance.Placement().SetParent(GetBrObjTypeParent(kind));
    Start(*agent, attribute);

    // Like the cases below, this comes after Start, when the actor has been given its attributes.
    if (kind == BrObjType::Ct_MonsterDoor) agent->OnAnimationComplete();
    switch (attribute->SecondType) {
        case MonsterSecondType::NPC_SECOND_TYPE_CAN_OPEN_DOOR:
            ShowDoorHandle(*agent, *attribute);
            break;
        case MonsterSecondType::NPC_SECOND_TYPE_FUBEN_COLLECTION:
            agent->OfferGathering(attribute->CanBeGathered());
            break;
        case MonsterSecondType::NPC_SECOND_TYPE_CAPTURE_PET:
            agent->PetCaptureInfoInit();
            break;
        default:
            break;
    }
}

// A door that can still be gathered is shown closed. Otherwise GatherState decides: 1 shows it
// open, any other value closed.
void CDynamicObjectManage::ShowDoorHandle(AgentMonster& agent, const MonsterAttribute& attribute) const {
    using State = Agent::EDoorStateType;
    Logger::LogStep(
        engine::Format("GatherNumber =={0}==GatherState=={1}", attribute.GatherNumber, attribute.GatherState));
    agent.OfferGathering(attribute.CanBeGathered());
    if (attribute.CanBeGathered()) return agent.OnPlayDoorHandleState(State::Door_CloseType);
    Logger::LogStep("monsterAttribute.GatherState === " + std::to_string(attribute.GatherState));
    agent.OnPlayDoorHandleState(attribute.GatherState == 1 ? State::Door_OpenType : State::Door_CloseType);
}

void CDynamicObjectManage::StartItem(SceneObject& instance, const std::shared_ptr<ItemAttribute>& attribute) {
    auto item = instance.GetOrAdd<CFallItem>();
    if (!item) return;
    // A drop with no place near it that can be reached stays where it fell from.
    Vector3 place = attribute->Position;
    // Tries up to 100 random points and takes the first that can be reached. Vector3::Zero means
    // that a try failed, so the exact origin of the world cannot be chosen. Without a main player
    // all tries fail and the drop keeps its first position.
    for (int i = 0; i < 100; ++i) {
        Vector3 near = GetRandomVector3(attribute->Position);
        if (near == Vector3::Zero) continue;
        place = near;
        break;
    }
    instance.Placement().SetPosition(place);
    instance.Placement().SetRotation(attribute->Rotation);
    instance.Placement().SetLocalScale(Vector3::One * attribute->ModelScale);
    instance.Name = InstanceName(BrObjType::CtItem, attribute->CRID);
    instance.Placement().SetParent(GetBrObjTypeParent(BrObjType::CtItem));
    item->SetItemAttribute(attribute);
    item->SetAgentAttribute();
    // The drop may have been taken away at once.
    if (m_SceneMng.Objects.GetSceneObj(uint32_t(attribute->CRID)) == item)
        item->AddDoorButtonEffect(&instance.Placement(), attribute->GetAptitudeID());
}

// Picks a point in a square of 4 by 4 around the position at the same height: for (10, 5, 20), x
// lies between 8 and 12, z between 18 and 22, and y is 5. What counts is whether the main player
// can get there.
Vector3 CDynamicObjectManage::GetRandomVector3(const Vector3& position) const {
    auto& random = engine::App::Get().Random;
    float x = random.Range(position.x - 2, position.x + 2);
    float z = random.Range(position.z - 2, position.z + 2);
    Vector3 point(x, position.y, z);
    auto mainPlayer = m_SceneMng.UserInfo()->GetCurPlayer();
    return mainPlayer && mainPlayer->IsCanGoToTarget(point) ? point : Vector3::Zero;
}

// Creates the node for a type on first use, below a common root that is made the same way. The
// reference into m_DicParent lets the last line store the new node, and an entry that has gone
// null is filled again.
Ref<engine::Transform> CDynamicObjectManage::GetBrObjTypeParent(BrObjType type) {
    auto& parent = m_DicParent[type];
    if (parent) return parent;
    if (!ObjectParent) ObjectParent = SceneObject::Create("AllDynamicObject");
    return parent = &SceneObject::Create(engine::EnumName(type), &ObjectParent->Placement())->Placement();
}
