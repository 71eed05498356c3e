// An arena whose actors have a clip for everything that they do.
#pragma once

#include "behaviour/planner/goap_manager.h"
#include "behaviour/states/animator_state_change.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/tools/mathfx.h"
#include "scene/flights/spline_controller.h"
#include "tests/combat/arena.h"

struct AnimatedArena : Arena {
    using Kind = CDynamicObjectActionManage::ActionType;
    using Actor = Ref<Agent>;
    // Every clip is this long; a state plays nine tenths of it.
    static constexpr float ClipLength = 0.5f;

    AnimatedArena() {
        const std::pair<int, const char*> clips[] = {
            {1250, "Idle"},   {1001, "Guard"}, {1251, "Run"},   {1003, "Charge"},  {1004, "Hurt"},     {1005, "Die"},
            {1026, "Born"},   {1249, "Rise"},  {1110, "Hit"},   {1111, "HitLeft"}, {1112, "HitRight"}, {1113, "Thrown"},
            {1114, "Lie"},    {1116, "Soar"},  {1117, "Drop"},  {1013, "Bend"},    {1014, "Pick"},     {1015, "GetUp"},
            {1050, "Spread"}, {1051, "Climb"}, {1052, "Level"}, {1053, "Glide"},   {1054, "Touch"},    {1252, "Lift"},
            {1253, "Sail"},   {1254, "Land"},  {1255, "Hover"}, {1101, "Yawn"},    {1103, "Stroll"}};
        for (auto [row, name] : clips) {
            Define(row, name);
            m_Clips.push_back(new engine::Clip(name, ClipLength));
        }
        for (const char* name : {"skill01", "skill01_back"}) m_Clips.push_back(new engine::Clip(name, ClipLength));
        Define(CTableDefine::TypeAttackBack, "_back");
    }

    template <class T>
    Ref<T> Animated(const Ref<T>& actor) {
        Animate(actor, m_Clips);
        return actor;
    }

    // Announces a line that takes three seconds.
    void AnnounceLine(FlyType type) {
        auto line = std::make_shared<FlightSettings>();
        line->m_FlyType = type;
        line->m_AutoClose = false;
        line->SplineRoot = engine::SceneObject::Create("Line");
        for (Vector3 place :
             {Centre, Centre + Vector3(3, 4, 0), Centre + Vector3(6, 4, 4), Centre + Vector3(9, 0, 4)}) {
            FlightPoint& point = line->m_ListMovePathPoint->emplace_back();
            point.TransformMovePoint = &engine::SceneObject::Create("Marker")->Placement();
            point.TransformMovePoint->SetPosition(place);
            point.m_fMoveSpeed = 5;
        }
        EventDispatcher::TriggerEvent(Events::FlyEvent::SaveSpline, FlyLineIndex::FLI_1, line);
    }

    static Kind StateOf(const Actor& actor) { return actor->AnimFsm->CurrentState->Kind; }
    static bool Enters(const Actor& actor, Kind kind) {
        return PlayUntil([&] { return StateOf(actor) == kind; });
    }
    static bool Stands(const Actor& actor) { return !actor->GoapManager->CurrentGoal && StateOf(actor) == Kind::Stand; }
    static void Raise(const Actor& actor, PropKey fact) { actor->WorldState->SetWsProperty(fact, true); }

    // The clips that the actor plays until it stands again.
    static Texts ClipsUntilRest(const Actor& actor) {
        auto motion = actor->AnimManager->MotionManager;
        Texts played{motion->GetCurrentClipName()};
        Play();
        EXPECT_TRUE(PlayUntil([&] {
            if (played.back() != motion->GetCurrentClipName()) played.push_back(motion->GetCurrentClipName());
            return Stands(actor);
        }));
        return {played.begin() + 1, played.end()};
    }

 private:
    std::vector<Ref<engine::Clip>> m_Clips;
};
