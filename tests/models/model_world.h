// A world with a hero, things to wear and to ride, and loads that come when a test says.
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "core/tools/objects.h"
#include "effects/particle_manager.h"
#include "effects/particle_player.h"
#include "engine/members/describe.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "exposed.h"
#include "models/look/player_change_equip.h"
#include "tables/records/effect_info.h"
#include "tables/records/map_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/role_date_info.h"
#include "tests/support/game_sounds.h"
#include "tests/support/network.h"
#include "tests/support/tables.h"
#include "tests/support/world_messages.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/pool_manage.h"
#include "world/update_player_property.h"

// Gives the skinned renderer beside it a square that follows its last bone, and a texture of two colours. Mesh and
// texture are called like the shape. In the files of the shapes "Turned" and "Flat" the bones have other axes than the
// hero's. In that of "Turned" they are smaller, too, and in that of "Flat" they have no depth.
class TestSkin final : public engine::Component {
 public:
    std::string Shape;

    void Awake() override {
        auto skin = Host().Get<engine::SkinnedRenderer>();
        if (skin->Mesh) return;
        skin->Mesh = new engine::Mesh;
        engine::Mesh& mesh = *skin->Mesh;
        mesh.Name = Shape;
        mesh.Vertices = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
        mesh.Normals.assign(4, {0, 0, -1});
        mesh.Uv = {{0.1f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.9f}, {0.9f, 0.1f}};
        mesh.Weights.assign(4, {{uint16_t(skin->Bones.size() - 1)}, {1}});
        float turn = Shape == "Turned" || Shape == "Flat" ? 180 : 0;
        glm::mat4 turned = glm::mat4_cast(glm::quat(engine::Quaternion::Euler(0, 0, turn)));
        mesh.BindPoses.assign(skin->Bones.size(), turned);
        if (Shape == "Flat") mesh.BindPoses[0][2] = {};
        if (Shape == "Turned") mesh.BindPoses.assign(skin->Bones.size(), glm::scale(turned, glm::vec3(100)));
        mesh.SubMeshes = {{0, 1, 2, 0, 2, 3}};
        skin->SetMaterial(MaterialOf(Shape));
    }

    static engine::Ref<engine::Material> MaterialOf(const std::string& shape) {
        constexpr int side = 64;
        auto shade = uint8_t(shape[0] * 37);
        std::vector<engine::Color32> pixels(side * side / 2, {shade, 255, 0});
        pixels.resize(side * side, {0, shade, 255});
        auto* texture = new engine::Texture(side, side);
        texture->Name = shape;
        texture->SetPixels(pixels);
        texture->Upload();
        auto* material = new engine::Material(engine::Shader::Find("Engine/Character"));
        material->SetTexture("_MainTex", texture);
        material->SetColor("_Color", {1, float(shape.size()) / 10, 1, 1});
        return material;
    }
};

struct ModelWorld : testing::Test, NetworkShell {
    template <class T>
    using Ref = engine::Ref<T>;
    // Rows of the model table.
    enum Model {
        Hero = 1,
        Mail,
        Robe,
        Hair,
        Helmet,
        Red,
        Blue,
        Sword,
        Crow,
        Swan,
        Horse,
        Camel,
        Ox,
        Kite,
        Bear,
        Lion,
        Lost
    };
    static constexpr int Crid = 5, Never = engine::LoadQueue::Never;

    ModelWorld() {
        ExposeGame();
        engine::Describe<TestSkin>("TestSkin").Base<engine::Component>().Field<&TestSkin::Shape>();
        App.SetLayers({"Default", "Player", "Monster", "Item", "NavMesh", "NotRender", "Effect", "UI(3D)"});
        engine::Single<engine::LoadQueue>().FramesUntilAnswer = [this](const std::string& name) {
            for (const auto& [resource, frames] : Delays) {
                if (name.ends_with("_" + engine::LowerCase(resource))) return frames;
            }
            return 0;
        };
        Scene->MapInfo = AddRow(MapInfo{.Id = 3});
        AddRow(RoleDateInfo{.Id = 1, .RoleRes = Hero, .TransformBackID = 99});
        AddModel(Hero, "Hero", PartOf(Skin("body", "Bare", "") + "," + Skin("hair", "Bald", "/Bip001 Head")));
        AddModel(Bear, "Bear", PartOf(Skin("body", "Bear", "")));
        AddModel(Lion, "Lion", PartOf(Skin("body", "Lion", "")));
        AddModel(Mail, "Mail", PartOf(Skin("Body_1", "Mail", "")), EChangeType::TypeClothes, "body");
        AddModel(Robe, "Robe", PartOf(Skin("Body_2", "Robe", "")), EChangeType::TypeClothes, "body");
        AddModel(Hair, "Curls", PartOf(Skin("hair", "Curls", "/Bip001 Head")), EChangeType::TypeHead, "hair");
        AddModel(Helmet, "Helm", PartOf(Skin("hair", "Helm", "/Bip001 Head")), EChangeType::TypeHelmet, "hair");
        AddModel(Sword, "Sword", PartOf(Skin("weapon", "Sword", "/WQ_gen")), EChangeType::TypeWeapon, "weapon");
        const std::string wing =
            R"("components": [{"class": "CPlayerWing"}], "children": [{"name": "CB_Bip001 L Hand"}])";
        AddModel(Crow, "Crow", wing, EChangeType::TypeWing);
        AddModel(Swan, "Swan", wing, EChangeType::TypeWing);
        const std::string mount =
            R"("children": [{"name": "QIXING_ROOT", "position": [0, 2, 0], "rotation": [270, 0, 0]}])";
        AddModel(Horse, "Horse", mount);
        AddModel(Camel, "Camel", mount);
        AddModel(Ox, "Ox", R"("children": [])");
        AddModel(Kite, "Kite", R"("children": [])");
    }

    // The members of a model with the hero's bones.
    static std::string PartOf(const std::string& skins) {
        return R"("children": [{"name": "Bip001", "children": [{"name": "Bip001 Head", "position": [0, 1.2, 0]},
            {"name": "WQ_gen", "position": [1.2, 0, 0]}, {"name": "CB_gen"}, {"name": "ROOT"}]},)" +
               skins + "]";
    }
    static std::string Skin(const std::string& name, const std::string& shape, const std::string& bone) {
        return fmt::format(R"({{"name": "{0}", "components": [{{"class": "SkinnedRenderer", "RootBone": "Model/Bip001",
            "Bones": ["Model/Bip001", "Model/Bip001{2}"]}}, {{"class": "TestSkin", "Shape": "{1}"}}]}})",
                           name, shape, bone);
    }
    void AddFile(const std::string& path, const std::string& text) {
        std::string bundle = AssetPath::GetAssetBundleName(path);
        WriteBundle(bundle, path.substr(path.rfind('/') + 1), text);
        AddEntry(*m_Manifest, bundle);
        m_ManifestChanged = true;
    }
    std::shared_ptr<CModelResInfo> AddModel(int id, const std::string& name, const std::string& members,
                                            EChangeType type = EChangeType::TypeNone, const std::string& slot = "nul") {
        AddFile("AllPrefabs/Npc/" + name + ".prefab", R"({"name": "Model", "tag": "Player", )" + members + "}");
        return AddRow(CModelResInfo{
            .ModelID = id, .ResourceName = name, .ModelScale = 1, .ChangeType = uint8_t(type), .PathChangeRes = slot});
    }
    void AddHairColours() {
        for (auto [id, name] : {std::pair(Red, "Red"), {Blue, "Blue"}}) {
            std::string path = fmt::format("AllPrefabs/Hair/{}.mat", name);
            AddFile(path, R"({"shader": "Engine/Character"})");
            AddRow(CModelResInfo{
                .ModelID = id, .ResourceName = "hair", .ChangeType = EChangeType::TypeHair, .PathChangeRes = path});
        }
    }
    void AddSound(int id) {
        auto [path, content] = AddSoundRow(id);
        AddFile(path, content);
    }
    void AddEffect(int id, const std::string& name, const std::string& more = "") {
        AddFile("AllPrefabs/Effect/" + name + ".prefab",
                R"({"components": [{"class": "ParticleSystem", "Loops": true})" + more + "]}");
        AddRow(EffectInfo{.Id = id, .EffectName = name, .Expansion = 1});
    }
    // To be called after the last file has been added.
    void Publish() {
        if (std::exchange(m_ManifestChanged, false)) Assets->SaveAssetData(m_Manifest, nullptr);
    }

    Ref<AgentPlayer> Spawn(bool isMainPlayer, const std::function<void(RoleAttribute&)>& prepare = {}) {
        Publish();
        auto user = Scene->UserInfo();
        user->GlobalDBID = 1;
        Role = isMainPlayer ? user->RoleAttribute : std::make_shared<RoleAttribute>();
        Role->GlobalDBID = isMainPlayer ? 1 : 2;
        Role->CRID = Crid;
        Role->ExcelID = Role->ProID = 1;
        Role->BrObjType = BrObjType::CtPlayer;
        Role->IsPlayer = true;
        Role->Camp = CampType::CT_Allied_P;
        Role->Health = Role->MaxHealth = 100;
        Role->DesiredPosition = {10, 0, 20};
        if (prepare) prepare(*Role);
        Scene->GetCreateBrObjectManager()->CreateBrObject(BrObjType::CtPlayer, Hero, Role);
        Step(8);
        return Player();
    }
    Ref<AgentPlayer> Player() const { return engine::As<AgentPlayer>(Scene->Objects.GetSceneObj(Crid)); }
    CPlayerChangeEquip& Look() const { return *Player()->PlayerChangerEquip; }

    // One property of the player, as the server sends it.
    template <class... Values>
    void Tell(int property, const Values&... values) {
        auto body = ::Message(values...);
        Player()->UpdateActor(uint16_t(property), body, uint16_t(body->Length()));
    }
    void Step(int frames = 1) {
        while (frames-- > 0) App.Step(0.1f);
    }

    // The names of the meshes that are drawn.
    static std::vector<std::string> Shown(const engine::SceneObject& model) {
        std::vector<std::string> names;
        for (const auto& skin : model.GetAllInChildren<engine::SkinnedRenderer>()) {
            if (skin->Enabled() && skin->Mesh) names.push_back(skin->Mesh->Name);
        }
        return names;
    }
    int InUse(const std::string& resource) const {
        return Scene->PoolMng->Player->GetCurrentPrefabNum(resource, CNewSpawnPool::EResourceType::TypeShow);
    }
    int AllInUse() const { return Scene->PoolMng->Player->GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeShow); }
    int EffectsInUse() const {
        return Scene->PoolMng->Particle->GetAllPrefabNum(CNewSpawnPool::EResourceType::TypeShow);
    }
    int EffectsInSight() const {
        return int(std::ranges::count_if(Scene->ParticleMng->Players(), [](const auto& effect) {
            return effect->GetParticleObject() && !IsOutOfSight(*effect->GetParticleObject());
        }));
    }

    LogRecorder Log;
    LogRecorder Exceptions{engine::LogKind::Exception};
    void TearDown() override { EXPECT_EQ(Exceptions.Texts, std::vector<std::string>()); }

    // The frames that a load takes, by the name of the resource. All other loads come at once.
    std::map<std::string, int> Delays;
    std::shared_ptr<RoleAttribute> Role;

 private:
    std::shared_ptr<CAssetManifest> m_Manifest = std::make_shared<CAssetManifest>();
    bool m_ManifestChanged = false;
};

// The frames that the first loads take, and those of the loads that are asked for in their place.
struct LoadOrder {
    const char* Name;
    int First, Second;
    friend std::ostream& operator<<(std::ostream& out, const LoadOrder& order) { return out << order.Name; }
};
struct AnyLoadOrder : ModelWorld, testing::WithParamInterface<LoadOrder> {
    void Delay(std::initializer_list<const char*> first, std::initializer_list<const char*> second) {
        for (const char* name : first) Delays[name] = GetParam().First;
        for (const char* name : second) Delays[name] = GetParam().Second;
    }
};
inline auto LoadOrders() {
    return testing::Values(LoadOrder{"AtOnce", 0, 0}, LoadOrder{"Late", 2, 4}, LoadOrder{"Reversed", 6, 2},
                           LoadOrder{"FirstNever", ModelWorld::Never, 2});
}
using Names = std::vector<std::string>;
