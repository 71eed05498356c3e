// Actors that stand where a test wants them, born and ready.
#pragma once

#include <functional>

#include "behaviour/planner/world_state.h"
#include "core/ioo.h"
#include "engine/navigation/navigation_agent.h"
#include "models/animation/animator_manage.h"
#include "shell/start_game.h"
#include "tables/records/monster_info.h"
#include "tests/support/animation.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"

// Works in any run that has a scene manager.
struct Cast {
    using Vector3 = engine::Vector3;

    // Both distances are stored as text, as a row of the defines table holds them. They are set
    // here so that each actor entered later finds them.
    Cast() {
        engine::App::Get().SetLayers(GameLayers());
        engine::Single<engine::Navigation>().SetAreas(GameAreas());
        Define(CTableDefine::TypeChangeTargetDistance, "15");
        Define(CTableDefine::TypeLoseTargetByAutoFight, "25");
    }

    // The hero gets the user's own RoleAttribute rather than a new one, so what a test changes
    // through the user changes the actor as well. Id 1 is the owner that a test must name to give
    // something to the hero.
    engine::Ref<AgentPlayer> Hero(const Vector3& place = {}) {
        auto user = Ioo::User();
        user->GlobalDBID = user->RoleAttribute->GlobalDBID = 1;
        user->RoleAttribute->Camp = CampType::CT_Allied_P;
        user->RoleAttribute->IsPlayer = true;
        return Enter<AgentPlayer>(user->RoleAttribute, BrObjType::CtPlayer, place);
    }
    engine::Ref<AgentPlayer> Player(const Vector3& place = {}) {
        auto role = std::make_shared<RoleAttribute>();
        // NextId is read before Begin() raises it: the first actor of a test would get id 1010 and
        // CRID 10, clear of the hero's 1.
        role->GlobalDBID = uint32_t(1000 + NextId);
        role->Camp = CampType::CT_Allied_P;
        role->IsPlayer = true;
        return Enter<AgentPlayer>(role, BrObjType::CtPlayer, place);
    }
    engine::Ref<AgentMonster> Monster(const Vector3& place = {}, BrObjType kind = BrObjType::CtMonster, int row = 0) {
        auto monster = std::make_shared<MonsterAttribute>();
        monster->ExcelID = row;
        monster->Camp = CampType::CT_Opposed_N;
        return Enter<AgentMonster>(monster, kind, place);
    }

    template <class Actor>
    engine::Ref<Actor> Enter(const std::shared_ptr<BaseAttribute>& attribute, BrObjType kind, const Vector3& place) {
        auto actor = Begin<Actor>(attribute, kind, place);
        Play(3);
        // InBorn is read only after three frames, so a birth that starts within them is waited for
        // too.
        PlayUntil([&] { return !actor->WorldState->GetBool(PropKey::InBorn); });
        return actor;
    }
    // An actor in the first step of its start-up.
    template <class Actor>
    engine::Ref<Actor> Begin(const std::shared_ptr<BaseAttribute>& attribute, BrObjType kind, const Vector3& place) {
        attribute->CRID = NextId++;
        attribute->BrObjType = kind;
        attribute->Health = attribute->MaxHealth = 100;
        attribute->MaxRunSpeed = attribute->MaxWalkSpeed = 5;
        attribute->MaxRotationSpeed = 720;
        auto actor = engine::SceneObject::Create("Actor")->Add<Actor>();
        actor->SetPosition(place);
        // The attribute is handed over last, when its values and the actor's place are complete.
        actor->SetAgentAttribute(attribute);
        return actor;
    }

    // Gives the actor these clips, of which the first is the usual one.
    static void Animate(const engine::Ref<Agent>& actor, const std::vector<engine::Ref<engine::Clip>>& clips) {
        AddMachine(&actor->Host(), clips);
        auto motion = actor->Host().Add<CMotionManager>();
        for (const auto& clip : clips)
            motion->m_AllAnimations.emplace_back(new CMotionManager::AnimationData)->clip = clip;
        motion->m_AnimationClipDefault = clips.front();
        // Awake() is called once more by hand, now that the clips are in. The list must not be
        // empty, as front() needs a first clip.
        motion->Awake();
        actor->AnimManager = std::make_shared<CAnimatorManage>(*actor);
        Play(2);
    }

    static void Play(int frames = 1) {
        while (frames-- > 0) engine::App::Get().Step(1.0f / 30);
    }
    // False after twenty seconds of game time.
    static bool PlayUntil(const std::function<bool()>& isSo) {
        // 600 frames of 1/30 second make the twenty seconds. A condition that holds at once costs
        // no frame, and it is asked again at the end, so it must not change anything.
        for (int frame = 0; frame < 600 && !isSo(); ++frame) Play();
        return isSo();
    }

    // Starts at 10 to leave the lower CRIDs to tests that number their own objects.
    int NextId = 10;
};

// The world is the first base and so is built first: the constructor of Cast needs it.
struct Stage : WorldOfActors, Cast {};
