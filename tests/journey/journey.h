// The whole client on the sample world's servers, with the eyes and hands of a player.
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <set>
#include <string>

#include "engine/objects/app.h"
#include "sample/server/servers.h"
#include "sample/server/world.h"
#include "tests/support/log_recorder.h"

class Agent;
class AgentPlayer;

enum class Break { SceneChange, LostConnection, ReturnToLogin };

class Journey : public testing::Test {
 protected:
    using Object = engine::Ref<engine::SceneObject>;

    // The folder of the sample package.
    static std::string Package();

    // The game's time passes with the client's frames.
    explicit Journey(const sample::Servers::Options& options = {});

    // Instead of its own; before the first frame.
    void UseServers(int webPort, int zonePort);
    // From now on a load answers after any number of frames, up to three seconds, as on a real device. With the
    // environment variable SLOW_LOADS, a seed, every journey begins so.
    static void LetLoadsTakeTime(unsigned seed);
    // Whether loads take their time. What lives after a round is not compared then: the pools keep what has come too
    // late for whoever asked, and so each round leaves something else.
    static bool LoadsTakeTime();

    // The stages from the login into the world. Professions go by their buttons: "Swordsman" and "Mage".
    void CloseNotice();
    void TypeAccount(const std::string& account = "玩家");
    void LogIn();
    void CreateRole(const std::string& profession = "Mage");
    void ChooseRole();
    // Awaits the end of a loading screen.
    void AwaitWorld();
    // Walks the whole way into the world, from the start of a client that needs no update.
    void EnterWorld(const std::string& profession = "Mage");

    // Interruptions: the server sends the player into a scene; the player ends up at the login, and enters again.
    void GoTo(uint8_t scene);
    void Leave(Break cause);
    void ComeBack();
    // The player dies, whatever he does, and gets up by the button.
    void Kill();
    void GetUp();

    // Frames of the client and of the servers.
    void Step(int frames = 1);
    // The servers' part of a frame, and the client's.
    virtual void PassTime() { World.Pass(1.0f / 30); }
    virtual void StepClient() { App.Step(); }
    // Awaits all messages that have been sent to this process.
    static void LetMessagesArrive();
    void Wait(float seconds) { Step(int(seconds * 30)); }

    // Runs frames until it is so, and prints the stage. Throws when it does not come about.
    void Await(const std::string& what, const std::function<bool()>& isSo);
    // Waits while a monster is healed after every blow, since the parts of a blow may have to be loaded first.
    void AwaitInAFight(const std::string& what, int monster, const std::function<bool()>& isSo);
    // Waits until the server has got so many of these messages, counted from its start.
    void AwaitMessage(const std::string& what, sample::ServerKind server, int id, int count = 1);
    // The count of messages begins anew.
    void ForgetMessages();
    // Waits until the label begins with the text; its English may follow.
    void AwaitText(const std::string& path, const std::string& text);

    // Something on the screen that can be seen; null when it can't. Panels are named after their templates.
    static Object Shown(const std::string& path);
    // Clicks with the mouse.
    void Click(const std::string& path);
    void Click(engine::SceneObject& widget);
    static engine::Vector2 PixelOf(engine::SceneObject& widget);
    // Presses it, moves by so many pixels, and holds it until Release.
    void Drag(const std::string& path, engine::Vector2 way);
    void DragFrom(engine::Vector2 pixel, engine::Vector2 way);
    void Release();
    // Taps a place on the ground, which must be in sight and not behind a widget.
    void TapPlace(float x, float z, float height = 0);
    void Tap(const Agent& actor);
    // Steers with the joystick, in a straight line. A loading screen also ends the way.
    void SteerTo(float x, float z);

    static engine::Ref<AgentPlayer> Me();
    // The actor of the servers' object id; null while there is none.
    static engine::Ref<Agent> Actor(int id);
    static float DistanceTo(const Agent& actor, float x, float z);
    static bool Plays(const Agent& actor, const std::string& clip);
    // Whether an effect of this template shows.
    static bool ShowsEffect(const std::string& name);
    // Whether a label on the screen holds this text.
    bool Reads(const std::string& part) const;
    // The player's role, as the server knows it.
    sample::Role OnServer();
    // Whether a newcomer would see the player look where he looks in his own client.
    bool IsSeenTurnedAlike();
    // The actions of this kind that the server has got, each read up to its values.
    std::vector<sample::Message> Actions(int kind) const;
    // The exceptions and errors logged so far, but for those that the client writes as mere notes.
    std::vector<std::string> Failures() const;
    const std::vector<std::string>& Exceptions() const { return m_Exceptions.Texts; }

    // The pause of a player who looks before he touches: so many seconds, and with slow loads until nothing has been on
    // its way for a while.
    void Settle(float seconds);
    // The names of all scene objects and assets, once all are there that are on their way.
    using Names = std::multiset<std::string>;
    Names AllThatLives();
    // The names that have come and those that have gone, a line for each.
    static std::string Changes(const Names& before, const Names& after);
    // The memory of the whole process and of the scripts, in bytes. Logged errors and the servers' messages, which are
    // kept on purpose, are forgotten first.
    double UsedMemory();

    // Without the log no failures are seen.
    bool KeepsLog = true;
    bool PrintsStages = true;
    sample::Servers World;
    engine::App App;

 private:
    static sample::Servers::Options Complete(sample::Servers::Options options);
    static engine::Vector2 PixelOf(const std::string& path);
    void ClickAt(engine::Vector2 pixel);
    void TapPoint(const engine::Vector3& point);

    LogRecorder m_Errors{engine::LogKind::Error}, m_Exceptions{engine::LogKind::Exception};
    std::string m_Shipped;
    int m_Arrivals = 0;
};
