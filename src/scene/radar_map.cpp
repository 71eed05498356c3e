#include "scene/radar_map.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/tools/mathfx.h"
#include "core/tools/objects.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/sprite.h"
#include "scene/cameras/camera_controller.h"
#include "scene/scene_tools.h"
#include "tables/records/map_npc.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

constexpr float RadarPeriod = 0.05f;
constexpr float OffTheMap = 10000;

// One axis of the map, in texture coordinates and in map units.
struct RadarAxis {
    float WindowStart, Place;
};

RadarAxis KeptInsideTexture(float place, float origin, float window, float textureSize) {
    RadarAxis axis{origin - place / textureSize, place};
    if (axis.WindowStart < 0) axis = {0, origin * textureSize};
    if (axis.WindowStart + window > 1) axis = {1 - window, -((1 - window - origin) * textureSize)};
    return axis;
}

}  // namespace

engine::Ref<engine::Picture> CRadarMap::MapPicture() const {
    return m_objectIcon ? m_objectIcon->Get<engine::Picture>() : nullptr;
}

std::array<std::pair<CRadarMap::EDrawType, const CRadarMap::Blips*>, 6> CRadarMap::BlipsByKind() const {
    return {{{EDrawType::TypeMonster, &m_ListTextureManster},
             {EDrawType::TypeBoss, &m_ListTextureBoss},
             {EDrawType::TypeNpc, &m_ListTextureNPC},
             {EDrawType::TypeTransfer, &m_ListTextureTransfer},
             {EDrawType::TypeGather, &m_ListTextureGather},
             {EDrawType::TypePlayerOther, &m_ListTextureOtherPlayer}}};
}

void CRadarMap::Start() {
    for (auto [kind, blips] : BlipsByKind()) SetObjectState(*blips, true);
    auto picture = MapPicture();
    if (!picture) return;
    m_MaterialMainIcon = picture->Material();
    if (m_SpriteSelf) m_Vec3PlayerSelfPos = m_SpriteSelf->Placement().LocalPosition();
    CallRepeating(&CRadarMap::UpdateAllDrawObject, 0, RadarPeriod);
}

void CRadarMap::OnDestroy() {
    auto picture = MapPicture();
    if (!picture || !picture->Material()) return;
    picture->Material()->SetTexture("_MainTex", nullptr);
    picture->Material()->SetVector("_Pos", {});
}

void CRadarMap::SetMapMaterial(const Ref<engine::Material>& material) {
    auto picture = MapPicture();
    if (!picture) return;
    m_objectIcon->SetActive(false);
    picture->SetMaterial(material);
    m_MaterialMainIcon = material;
    m_objectIcon->SetActive(true);
}

void CRadarMap::UpdateAllDrawObject() {
    auto player = Ioo::MainPlayer();
    m_PlayerSelfObject = player ? &player->Placement() : nullptr;
    DrawPlayerMove();
    DrawAllObject();
}

void CRadarMap::DrawPlayerMove() {
    if (!m_objectIcon || !m_MaterialMainIcon || !m_ObjectMoveParent || !m_SpriteSelf || !m_PlayerSelfObject) return;
    const auto& rig = Ioo::MainPlayer()->MainCameraController;
    m_ObjectMoveParent->Placement().SetLocalEulerAngles({0, 0, rig ? rig->currentDirection : 0});
    if (m_textureSize.x == 0 || m_textureSize.y == 0) return;

    engine::Vector3 position = m_PlayerSelfObject->Position();
    engine::Vector2 wanted{m_vecPosOff.x - position.x * m_fMapScale, m_vecPosOff.z - position.z * m_fMapScale};
    // At the map's edge the marker makes the way that the picture can't.
    m_SpriteSelf->Placement().SetLocalPosition(engine::Vector3(SetMapIconPos(wanted) - wanted) + m_Vec3PlayerSelfPos);
}

engine::Vector2 CRadarMap::SetMapIconPos(engine::Vector2 place) {
    RadarAxis x = KeptInsideTexture(place.x, m_vecUVOff.x, m_vecUVOff.z, m_textureSize.x);
    RadarAxis y = KeptInsideTexture(place.y, m_vecUVOff.y, m_vecUVOff.w, m_textureSize.y);
    engine::Vector4 window{x.WindowStart, y.WindowStart, m_vecUVOff.z, m_vecUVOff.w};
    // Switching the widget off and on makes it show its changed material, at the price of its panel's geometry.
    if (m_MaterialMainIcon->GetVector("_Pos") != window) m_objectIcon->SetActive(false);
    m_MaterialMainIcon->SetVector("_Pos", window);
    m_objectIcon->SetActive(true);
    m_objectIcon->Placement().SetLocalPosition({x.Place, y.Place, 0});
    return {x.Place, y.Place};
}

void CRadarMap::DrawAllObject() {
    HideDrawObject();
    SetDrawAllObject();
    if (!m_SpriteSelf || !m_PlayerSelfObject) return;
    for (auto [kind, blips] : BlipsByKind()) {
        Objects& objects = m_DicDrawObject[kind];
        // Where the blips don't suffice, whoever is farthest away goes without.
        std::ranges::stable_sort(objects, {}, [this](const auto& object) { return DistanceTo(*object); });
        for (size_t i = 0; i < std::min(objects.size(), blips->size()); ++i) {
            if ((*blips)[i]) drawBlip(*objects[i], *(*blips)[i]);
        }
    }
    for (const auto& self : m_DicDrawObject[EDrawType::TypePlayerSelf]) {
        self->SetActive(true);
        m_SpriteSelf->Placement().SetLocalEulerAngles({0, 0, -self->Placement().EulerAngles().y});
    }
}

void CRadarMap::HideDrawObject() {
    for (auto [kind, blips] : BlipsByKind()) SetObjectPos(*blips, OffTheMap, 0, 0);
}

void CRadarMap::SetDrawAllObject() {
    for (Objects& objects : m_DicDrawObject) objects.clear();
    auto scene = Ioo::SceneManager();
    if (!scene) return;
    for (const auto& [crid, object] : *scene->Objects.CreateSceneObjs) {
        if (object) m_DicDrawObject[KindOf(*object)].push_back(&object->Host());
    }
}

CRadarMap::EDrawType CRadarMap::KindOf(CDynamicObject& object) const {
    auto* actor = dynamic_cast<Agent*>(&object);
    if (!actor || !Ioo::User()->RoleAttribute->SharesPlaneWith(*actor->BaseAttribute())) return EDrawType::TypeNone;
    if (object.IsPlayer())
        return m_PlayerSelfObject == &object.Placement() ? EDrawType::TypePlayerSelf : EDrawType::TypePlayerOther;
    auto* monster = dynamic_cast<AgentMonster*>(actor);
    if (!monster || !monster->MonsterAttribute || !monster->MonsterAttribute->MapNpc()) return EDrawType::TypeNone;
    switch (monster->MonsterAttribute->MapNpc()->GetNpcType()) {
        case MapNpc::ENPCype::TypeMonster:
            return EDrawType::TypeMonster;
        case MapNpc::ENPCype::TypeBoss:
            return EDrawType::TypeBoss;
        case MapNpc::ENPCype::TypeNpc:
            return EDrawType::TypeNpc;
        case MapNpc::ENPCype::TypeTransfer:
            return EDrawType::TypeTransfer;
        case MapNpc::ENPCype::TypeGather:
            return EDrawType::TypeGather;
        default:
            return EDrawType::TypeNone;
    }
}

float CRadarMap::DistanceTo(const engine::SceneObject& object) const {
    return Mathfx::Distance(object.Placement().Position(), m_PlayerSelfObject->Position());
}

void CRadarMap::drawBlip(const engine::SceneObject& object, engine::Transform& blip) const {
    if (DistanceTo(object) > m_dist) return;
    engine::Vector3 way = object.Placement().Position() - m_PlayerSelfObject->Position();
    engine::Vector3 marker = m_SpriteSelf->Placement().LocalPosition();
    blip.SetLocalPosition({marker.x + way.x * m_fMapScale, marker.y + way.z * m_fMapScale, 0});
}
