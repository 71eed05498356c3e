// An arena that the game server fills and drives with its messages.
#pragma once

#include "engine/scenes/scene.h"
#include "net/candgs_msg.h"
#include "tests/behaviour/animated_arena.h"
#include "world/command_records.h"

struct ServerWorld : AnimatedArena {
    using Object = Ref<engine::SceneObject>;
    using u8 = uint8_t;
    using u16 = uint16_t;

    ServerWorld() {
        LetScriptsRecord();
        RunScript("scene = Ioo.SceneManager user = scene.UserInfo");
    }

    // Another player who has skills, and a horse.
    Actor AddFighter(const Vector3& place = Centre) {
        auto role = std::make_shared<RoleAttribute>();
        role->GlobalDBID = 2000;
        role->ExcelID = role->ProID = 1;
        role->IsPlayer = true;
        role->Camp = CampType::CT_Allied_P;
        role->MountID = Horse;
        return Animated(WithBody(Cast::Enter<AgentPlayer>(role, BrObjType::CtPlayer, place)));
    }
    // A dash takes twelve frames, and needs no target.
    void LetDashesCarry() {
        Main[Dash]->DisplacementActionEnd = 12;
        Date[Dash]->NeedTarget = NeedTargetType::NTT_One;
    }

    template <class... Values>
    static void Receive(int id, const Values&... values) {
        NetworkManager::AddEvent(u16(id), ::Message(values...));
        Play();
    }
    // Whether the order went on to the scripts.
    template <class... Values>
    bool Order(const Actor& actor, int kind, const Values&... values) {
        TakePassed();
        Receive(GMI_STOC_RECEIVECOMMAND, CridOf(actor), u8(kind), values...);
        return !TakePassed().empty();
    }
    template <class... Values>
    static void Set(const Actor& actor, int property, const Values&... values) {
        Receive(GMI_STOC_UPDATE_OBJ, u8(1), ObjectUpdate(CridOf(actor), 1, u16(property), values...));
    }
    static void Put(const Actor& actor, const Vector3& place) {
        Receive(GMI_STOC_RECEIVECOMMAND, CridOf(actor), u8(NUCL_SETPOS), place.x, place.z, u8(0));
        Play(5);
    }
    static int CridOf(const Actor& actor) { return actor->BaseAttribute()->CRID; }
    static u16 Packed(float value) { return u16(value * 20 + 0.5f); }

    // An effect that the constant names.
    void AddEffectOf(int constant, const std::string& name) {
        Define(constant, std::to_string(constant));
        AddEffect(constant, name);
    }
    // The effects of the name that are seen, once all has loaded.
    std::vector<Object> Effects(const std::string& name) const {
        Play(15);
        std::vector<Object> found;
        for (const auto& scene : App.Scenes()) {
            scene->Walk(false, [&](const engine::SceneObject& object) {
                if (object.Name.starts_with(name)) found.emplace_back(&object.Placement().Host());
                return false;
            });
        }
        return found;
    }
};
