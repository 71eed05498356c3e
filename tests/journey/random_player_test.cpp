// A player who touches anything, on a server that does anything. A run of 40 minutes or more also checks that
// memory stops growing:
//   SEED=7 MINUTES=60 build-sanitize/journey_tests --gtest_filter='RandomPlayer.*'
#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/states/animator_state.h"
#include "combat/skills/attack_manager.h"
#include "core/ioo.h"
#include "effects/particle_manager.h"
#include "effects/particle_player.h"
#include "engine/assets/asset_store.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"
#include "tests/journey/restless_player.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// Plays at random from one seed. Last repeats half minutes of play and watches the memory, while
// StepClient looks for impossible sights after each step of the client. Meddle and AboutAStranger
// are the unruly server, and RestlessPlayer supplies the touches and the way back into the game.
class RandomPlayer : public RestlessPlayer {
 protected:
    RandomPlayer() : RestlessPlayer(unsigned(Setting("SEED", 2))) {}

    // Plays for the minutes that are set, and measures the memory after every ten.
    void Last(const std::function<void()>& halfAMinute, const std::function<double()>& measure, double mostGrowth) {
        // The figures of the first two rounds are not held against the client, since its caches
        // and pools are still filling.
        constexpr int MinutesOfARound = 10, RoundsThatFillTheCaches = 2;
        EnterWorld(Setting("SEED", 2) % 2 ? "Mage" : "Swordsman");
        LetLoadsTakeTime(unsigned(Setting("SEED", 2)));
        std::vector<double> memory;
        // Counts half minutes, so one minute makes two passes. A fatal failure in a pass ends the
        // whole run.
        for (int half = 1; half <= 2 * Setting("MINUTES", 1); ++half) {
            ASSERT_NO_FATAL_FAILURE(halfAMinute()) << "after " << half * 30 << " seconds";
            // Whatever is kept for an id must go again.
            m_FirstStranger += Strangers;
            // Twenty halves make the ten minutes of a round.
            if (half % (2 * MinutesOfARound) != 0) continue;
            memory.push_back(measure());
            std::printf("minute %d: %zu objects, %.0f KB\n", half / 2, AllThatLives().size(), memory.back() / 1024);
            std::fflush(stdout);
        }
        // Two rounds to fill the caches and two to compare make four figures, hence the 40
        // minutes. With 60 minutes there are six, and the smaller of the fifth and sixth is held
        // against the second.
        if (std::ssize(memory) >= RoundsThatFillTheCaches + 2) {
            // A model that comes late waits in its pool, so that a single figure may be too high.
            double atTheEnd = std::min(memory.back(), memory[memory.size() - 2]);
            EXPECT_LT(atTheEnd - memory[RoundsThatFillTheCaches - 1], mostGrowth);
        }
        // Errors are what the client has to say of such a server.
        EXPECT_EQ(Exceptions(), std::vector<std::string>{});
    }

    void FightAmongStrangers(float seconds) {
        if (Shown("PlayerRevivePanel/Revive")) Click("PlayerRevivePanel/Revive");
        Wait(1);
        // The button is pressed just when the automatic fight is off, as a second press would stop
        // it.
        if (!Ioo::User()->AutoAttackManager->IsAutoAttack()) Click("Main/Auto");
        // One message every three frames makes 300 in 30 seconds, at 30 frames a second.
        for (int frame = 0; frame < seconds * 30; frame += 3) {
            World.InGame(
                [this](sample::Game& game) { game.Players.front().Send(AboutAStranger(game.Players.front())); });
            Step(3);
        }
        // Takes away all twelve ids, whether they are there or not. It must happen before Last
        // moves on to the next twelve, because nobody would remove these afterwards and they would
        // count as growth.
        World.InGame([this](sample::Game& game) {
            for (int index = 0; index < Strangers; ++index)
                game.Players.front().Send(
                    sample::RemovalOf(sample::Role{.Id = sample::U32(m_FirstStranger + index)}.ObjectId()));
        });
    }

    double MemoryAlone() {
        Wait(5);
        return UsedMemory();
    }

    void Rampage(float seconds) {
        // Each turn is followed by a pause of one to ten frames, which is what uses up the time.
        // The last pause may overrun the end by up to nine frames. In 30 seconds this gives about
        // 160 touches and some 20 interventions of the server.
        for (int frames = int(seconds * 30); frames > 0;) {
            if (OneIn(8)) World.InGame([this](sample::Game& game) { Meddle(game); });
            if (OneIn(400)) CutConnections();
            Touch();
            int pause = 1 + Below(10);
            Step(pause);
            frames -= pause;
        }
        // A finger that stayed down would get in the way of the dragging by which GetsAboutAgain
        // proves that the player can walk.
        LiftFingers();
    }

    // The memory at the login, after a quiet visit that has cleared away what was still on its way.
    double MemoryAtRest() {
        Leave(Break::ReturnToLogin);
        EXPECT_TRUE(GetsAboutAgain());
        Wait(3);
        Leave(Break::ReturnToLogin);
        // Unloads what nobody holds any more, so that the figure counts what is really kept.
        engine::UnloadUnusedAssets();
        return UsedMemory();
    }

    // Sets the server's view beside the client's, since a player who is stuck is often one about
    // whom the two disagree.
    std::string WholePlight() {
        std::string text = Plight();
        World.InGame([&](sample::Game& game) {
            for (const sample::Player& player : game.Players)
                text += fmt::format(", on the server {} (in a scene: {}, shape {})", player.Character.Health,
                                    player.InScene, player.Character.Outfit.Shape);
        });
        return text;
    }

    void StepClient() override {
        Journey::StepClient();
        std::string wrong = WhatIsWrong();
        // Counts how long the same complaint has stood. Another text, or none, starts again at
        // zero.
        m_FramesOfWrong = wrong == m_Wrong ? m_FramesOfWrong + 1 : 0;
        m_Wrong = wrong;
        // Changes that belong together may come in two messages.
        constexpr int mostFrames = 15;
        // The comparison is with exactly 15, not with 15 or more, so a lasting fault is reported
        // once and not in every frame after that.
        if (wrong.empty() || m_FramesOfWrong != mostFrames) return;
        for (const std::string& event : Events) wrong += "\n  after " + event;
        ADD_FAILURE() << wrong;
    }

 private:
    static constexpr int Strangers = 12;

    // A sight that should never be, with the actor that shows it. Empty when all is well.
    static std::string WhatIsWrong() {
        auto scene = Ioo::SceneManager();
        auto panels = Ioo::PanelManager();
        auto displays = panels ? panels->PlayerUIHUDManager : nullptr;
        // Outside a running scene the parts are still being built or cleared away, and their
        // disagreement means nothing.
        if (!scene || !scene->isInGame() || !displays) return "";
        using Actor = engine::Ref<Agent>;
        auto isThere = [&](const Actor& actor) {
            // The scene must hold this very actor under its id. One that was replaced by another
            // with the same id counts as gone.
            return scene->Objects.GetSceneObj(uint32_t(actor->BaseAttribute()->CRID)) == actor && !actor->IsHidden();
        };
        for (const auto& [crid, object] : *scene->Objects.CreateSceneObjs) {
            auto actor = engine::As<Agent>(object);
            bool isFighter = actor && (actor->IsPlayer() || actor->IsMonster());
            if (!isFighter || !actor->HUD || !actor->HUD->UIHUDFix) continue;
            // The display must be seen exactly when the actor is there, alive, and the displays
            // aren't folded away. The check works both ways, so a missing display is as wrong as
            // one too many.
            bool isSeen = !actor->IsHidden() && actor->IsAlive() && !displays->IsFoldedAway;
            if (actor->HUD->UIHUDFix->Host().Active() != isSeen)
                return actor->Describe() + (isSeen              ? " has no display"
                                            : !actor->IsAlive() ? " is dead, but his display is seen"
                                            : actor->IsHidden() ? " is hidden, but his display is seen"
                                                                : " shows his display on a folded screen");
        }
        for (const Actor& selected : {scene->CurrentSelectAgent, Actor(scene->CurSelectAlliedPlayer)}) {
            if (selected && !isThere(selected)) return selected->Describe() + " is selected, but can't be seen";
        }
        // Effects are checked from their own list, as one that outlives its actor can't be found
        // through the actors.
        for (const auto& effect : scene->ParticleMng->Players()) {
            auto object = effect->GetParticleObject();
            if (object && effect->IsLeftBehind()) return object->Name + " follows an actor that is gone";
        }
        auto me = Me();
        if (!me || !me->AttackManager || !me->AnimFsm) return "";
        Actor target = me->AttackManager->CurrentTarget;
        bool isFoe = CampRelationManager::Instance().GetCampRelation(me, target) == CampRelationType::Opposed;
        if (target && isFoe && !isThere(target)) return target->Describe() + " is attacked, but can't be seen";
        // Standing is judged by the animation, and the two checks below compare it with what the
        // rest of the client believes about his journey.
        bool stands =
            me->CurrentAnimState() && me->CurrentAnimState()->Kind == CDynamicObjectActionManage::ActionType::Stand;
        if (stands && Ioo::User()->AutoSeekEffectIsOn()) return me->Describe() + " stands, but is shown as travelling";
        if (stands && me->IsMove) return me->Describe() + " stands, but has a path";
        return "";
    }

    void CutConnections() {
        for (auto server : {sample::ServerKind::Game, sample::ServerKind::Login}) World.Disconnect(server);
    }

    void Meddle(sample::Game& game) {
        // A player between scenes is left alone here, so the disorder is confined to those whom
        // the server counts as present.
        if (game.Players.empty() || !game.Players.front().InScene) return;
        sample::Player& player = game.Players.front();
        int kind = Below(30);
        if (kind < 5) Note(std::array{"a transfer", "his death", "another shape", "a mount", "a film"}[size_t(kind)]);
        // Each of the first five kinds has a chance of one in thirty. The other 25 go to the
        // strangers, four messages at a time.
        switch (kind) {
            case 0:
                return game.Transfer(player, game.World.SafePlaceIn(sample::U8(1 + Below(2))));
            case 1:
                // The server's figure is set before the client is told, so both hold him to be
                // dead and he can be revived.
                game.SetHealth(player, 0);
                return player.Send(sample::HealthChange(player.Id(), player.Id(), -200, true));
            case 2:
                return SwitchShape(game, player);
            case 3:
                return GiveMount(game, player);
            case 4:
                if (OneIn(4)) player.Send(sample::Message(GMI_STOC_SCENE_STORY_DATA).Add(1));
                return;
            default:
                for (int count = 0; count < 4; ++count) player.Send(AboutAStranger(player));
        }
    }

    // The stranger may be there or not. Strangers with even numbers are players, the others monsters.
    sample::Message AboutAStranger(const sample::Player& player) {
        using namespace sample;
        // Each call throws a new place, up to six units from the player along either axis, so a
        // stranger's walk leads from one place to another.
        auto nearby = [&] {
            const Place& centre = player.Where();
            return Place{centre.Scene, centre.X + float(Below(13) - 6), centre.Z + float(Below(13) - 6)};
        };
        Role role{U32(m_FirstStranger + Below(Strangers)), "", "路人", U8(1 + Below(2)), 1, nearby()};
        // Flipping the lowest bit pairs neighbours: 5000 with 5001, and 5001 with 5000. As even
        // ids are players and odd ones monsters, such foes are of different kinds.
        I32 id = role.ObjectId(), foe = OneIn(2) ? player.Id() : id ^ 1;
        bool isPlayer = id % 2 == 0;
        constexpr I32 RockGiant = 11, OwnShape = -1;
        constexpr std::array names{"the removal", "the end", "a hit",  "another shape", "a walk",        "a walk",
                                   "a skill",     "a skill", "a buff", "a blow",        "another plane", "the arrival"};
        int kind = Below(13);
        // There are thirteen kinds but twelve names. Kinds 11 and 12 are both the arrival, which
        // makes it twice as likely as a removal. The order of the names must match the cases
        // below.
        Note(fmt::format("{} of {}", names[size_t(std::min(kind, 11))], id));
        switch (kind) {
            case 0:
                return RemovalOf(id);
            case 1:
                return EndOf(id);
            case 2:
                return HealthChange(id, foe, -10, OneIn(3));
            case 3:
                return Change(id, Property::Shape, OneIn(2) ? RockGiant : OwnShape, F32(30));
            case 4:
            case 5:
                return Walk(id, role.Where, nearby());
            case 6:
            case 7:
                // Profession 1 gives skill 111 and profession 2 gives 211. Monsters use 301.
                return SkillUse(id, {nearby(), role.Where, 0, foe, U16(isPlayer ? 100 * role.Profession + 11 : 301)});
            case 8:
                // Sends one of the messages that make up a buff, not the whole set, so the client
                // may get one part without the other. The time may be zero.
                return BuffChange(foe, 1 + Below(2), Below(4))[size_t(Below(2))];
            case 9:
                return Command(id, Struck).Add(foe, U8(0));
            case 10:
                // One time in four it is the player himself who changes his plane, which puts him
                // apart from all those around him.
                return Change(OneIn(4) ? player.Id() : id, Property::Plane, I32(OneIn(2) ? 7 : 0));
            default:
                return isPlayer ? CreationOf(role)
                                : CreationOf(Inhabitant{id, Kind::Monster, 201, 2, role.Where, 60, true});
        }
    }

    // Grows by twelve each half minute. The step is even, so the split into players and monsters
    // stays the same.
    int m_FirstStranger = 5000;
    std::string m_Wrong;
    int m_FramesOfWrong = 0;
};

}  // namespace

TEST_F(RandomPlayer, BreaksNothingAndCanAlwaysMoveAgain) {
    Last(
        [this] {
            Rampage(30);
            // A fatal assertion leaves just this function. Last has to ask for it after each call,
            // or the play would go on with a player who is stuck.
            ASSERT_TRUE(GetsAboutAgain()) << "with " << WholePlight();
        },
        [this] { return MemoryAtRest(); }, 300'000);
}

// No change of the scene clears anything away. The pools keep as much as they ever had to hand out.
TEST_F(RandomPlayer, MayFightForHoursInOnePlace) {
    Last([this] { FightAmongStrangers(30); }, [this] { return MemoryAlone(); }, 2'000'000);
}
