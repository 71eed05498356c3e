// A world in which actors with bodies fight, with the tables and templates that bullets need.
#pragma once

#include "combat/buffer_property_effect.h"
#include "combat/bullets/air_bullet.h"
#include "combat/bullets/air_bullet_pool.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "engine/physics/collider.h"
#include "tables/records/monster_info.h"
#include "tables/records/skill_bullet_info.h"
#include "tables/records/skill_data_damage.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_scope.h"
#include "tests/actors/cast.h"
#include "tests/models/model_world.h"
#include "tests/support/scripts.h"

struct Arena : ModelWorld, Cast {
    using Texts = std::vector<std::string>;
    // The hero's skills, in the order of the hero's list. Each plays the sub-skill of the same id.
    enum SkillId { Step1 = 101, Step2, Step3, Dash, Bolt, Heal };
    static constexpr int Wolf = 7, Harm = 500;
    static constexpr Vector3 Centre{20, 0, 20};

    Arena() {
        for (auto [id, value] : {std::pair(1139, "15"),
                                 {1140, "6"},
                                 {2500, "10"},
                                 {3252, "15"},
                                 {3253, "0.5"},
                                 {3254, "3"},
                                 {3256, "50"},
                                 {3257, "30"},
                                 {4003, "0.25"},
                                 {4004, "3"}})
            Define(id, value);
        for (int id = CTableDefine::TypeBulletPrefabs1; std::string shape : {"Box", "Sphere", "Capsule"}) {
            Define(id++, shape + "Mesh");
            Define(id++, shape);
            AddFile("AllPrefabs/Other/Bullet/" + shape + ".prefab",
                    R"({"components": [{"class": "LGC_Bullet"}, {"class": ")" + shape + "Collider\"" +
                        (shape == "Capsule" ? R"(, "Height": 1}]})" : "}]}"));
        }
        AddRow(RoleDateInfo{.Id = 1,
                            .JudgeWidth = 2,
                            .JudgeLength = 3,
                            .SkillCommon1 = Step1,
                            .SkillCommon2 = Step2,
                            .SkillCommon3 = Step3,
                            .SkillId1 = Bolt,
                            .SkillId2 = Heal,
                            .SkillId9 = Dash,
                            .MinAtkrange = 1,
                            .MaxAtkrange = 1});
        Scene->UserInfo()->RoleAttribute->ExcelID = 1;
        WolfRow = AddRow(MonsterInfo{.Id = Wolf});
        WolfRow->HitStraight = WolfRow->HitRetreat = WolfRow->HitFlight = WolfRow->HitFlySky = 1;
        AddRow(SSkillDataDamage{.Id = Harm, .AtkRatio = 1, .AhRevise = 1, .AcRevise = 1});
        for (int id = Step1; id <= Heal; ++id) AddSkill(id);
        Main[Dash]->SkillType = ST_Move;
        Main[Dash]->DisplacementCanPast = 5;
        Date[Heal]->NeedTarget = NeedTargetType::NTT_Four;
        Date[Heal]->PlayTarget = CampRelationType::Allied;
        Date[Heal]->SecondTarget = SSkillDate::TypeSelf | SSkillDate::TypeFriendTeam;
        engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '.')));
        RunScript("tips = {} function ShowSystemFlowTips(id) tips[#tips + 1] = id end");
    }

    // Adds a skill against the nearest enemy within 10 units, which takes a second.
    void AddSkill(int id) {
        Main[id] = AddRow(SSkillMain{.ID = id, .SkillType = ST_Initiative, .SonSkill0 = id});
        Date[id] = AddRow(SSkillDate{.Id = uint16_t(id),
                                     .PlayAction = "skill01",
                                     .PlayTime = 30,
                                     .NeedTarget = NeedTargetType::NTT_Three,
                                     .PlayTarget = CampRelationType::Opposed,
                                     .PlayDistance = 10});
    }
    // The members are JSON. The kind is the last word of the attack type's name.
    void AddBullet(const std::string& name, const std::string& kind, const std::string& members = "") {
        AddFile("AllPrefabs/Others/Bullet/" + name + ".asset",
                fmt::format(R"({{"class": "BulletLib", "AttackType": "BULLET_ATTACK_TYPE_{}"{}{}}})", kind,
                            members.empty() ? "" : ", ", members));
    }

    // The body is two units high, and has its first bone halfway up.
    template <class Actor>
    static Ref<Actor> WithBody(const Ref<Actor>& actor) {
        actor->Host().template Add<engine::CharacterController>()->SetCenter(Vector3::Up);
        engine::SceneObject::Create("Bip001", &actor->Placement())->Placement().SetLocalPosition(Vector3::Up);
        return actor;
    }
    // The hero stands at the centre and looks along z; places are told from there.
    Ref<AgentPlayer> AddHero() {
        Publish();
        return Me = WithBody(Cast::Hero(Centre));
    }
    Ref<AgentMonster> AddWolf(const Vector3& place, BrObjType kind = BrObjType::CtMonster) {
        return WithBody(Monster(Centre + place, kind, Wolf));
    }
    // Puts the actor back into its pool, as the scene does.
    void TakeAway(const Ref<Agent>& actor) {
        Scene->Objects.DestroySceneObj(actor->BaseAttribute()->CRID);
        actor->Host().SetActive(false);
    }

    // Runs frames until the bullet has been built.
    Ref<AirBullet> Fire(const std::string& name, const Ref<Agent>& target = nullptr, const Ref<Agent>& by = nullptr) {
        Publish();
        AirBulletPool::CreateBullet(by ? by : Ref<Agent>(Me), target, name, Harm, Bolt);
        for (int frame = 0; frame < 20 && !Bullet(); ++frame) Play();
        return Bullet();
    }
    static Ref<AirBullet> Bullet() {
        auto object = engine::FindTagged("Bullet");
        return object ? object->Get<AirBullet>() : nullptr;
    }
    static bool PlayUntilNoBullet() {
        return PlayUntil([] { return !Bullet(); });
    }

    // Hits are counted by the damage that they show, which needs the client to work it out.
    void CountHits() {
        Constants::Instance().IsClientCalcDamage = true;
        Me->BaseAttribute()->Ap = 10;
        Scene->UserInfo()->OnMultiHit = [this](int, const auto&, const Ref<Agent>& victim) { ++Hits[victim]; };
    }

    // The bodies of the messages with this id that were sent since the last call.
    std::vector<std::vector<uint8_t>> TakeSent(int id) {
        for (const auto& [sentId, body] : TakeSentTo(Server)) m_Sent[sentId].emplace_back(body.begin(), body.end());
        return std::exchange(m_Sent[id], {});
    }

    SkillManager& Book() const { return *Me->SkillMng; }
    AttackManager& Attacks() const { return *Me->AttackManager; }

    Ref<AgentPlayer> Me;
    std::map<int, std::shared_ptr<SSkillMain>> Main;
    std::map<int, std::shared_ptr<SSkillDate>> Date;
    std::shared_ptr<MonsterInfo> WolfRow;
    std::unordered_map<Ref<Agent>, int> Hits;
    MessageServer Server;

 private:
    std::map<int, std::vector<std::vector<uint8_t>>> m_Sent;
};

inline testing::AssertionResult IsNear(const engine::Vector3& found, const engine::Vector3& expected,
                                       float tolerance = 0.01f) {
    if (engine::Distance(found, expected) <= tolerance) return testing::AssertionSuccess();
    return testing::AssertionFailure() << engine::Format("{0} is not {1}", found, expected);
}
