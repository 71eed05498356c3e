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
    // Whether this is such a run. What lives after a round is not compared then: the pools keep what has come too late
    // for whoever asked, and so each round leaves something else.
    static bool LoadsTakeTime();

    // The stages from the login into the world. Professions go by their buttons: "Swordsman" and "Mage".
    void CloseNotice();
    void TypeAccount(const std::string& account = "玩家");
    void LogIn();
    void CreateRole(const std::string& profession = "Mage");
    void ChooseRole();
    // After every loading screen.
    void AwaitWorld();
    // All of them, from the start of a client that needs no update.
    void EnterWorld(const std::string& profession = "Mage");

    // Interruptions: the server sends the player into a scene; he ends up at the login, and enters again.
    void GoTo(uint8_t scene);
    // Whatever he does; and back on his feet by the button.
    void Kill();
    void GetUp();
    void Leave(Break cause);
    void ComeBack();

    // Frames of the client and of the servers.
    void Step(int frames = 1);
    // The servers' part of a frame, and the client's.
    virtual void PassTime() { World.Pass(1.0f / 30); }
    virtual void StepClient() { App.Step(); }
    // All that has been sent to this process.
    static void LetMessagesArrive();
    void Wait(float seconds) { Step(int(seconds * 30)); }

    // Runs frames until it is so, and prints the stage. Throws when it does not come about.
    void Await(const std::string& what, const std::function<bool()>& isSo);
    // The same, while a monster is healed after every blow: what belongs to a blow may have to be loaded first.
    void AwaitInAFight(const std::string& what, int monster, const std::function<bool()>& isSo);
    // Until the server has got so many of these messages, counted from its start.
    void AwaitMessage(const std::string& what, sample::ServerKind server, int id, int count = 1);
    // That count begins anew.
    void ForgetMessages();
    // Until the label begins with it; its English may follow.
    void AwaitText(const std::string& path, const std::string& text);

    // Something on the screen that can be seen; null when it can't. Panels are named after their templates.
    static Object Shown(const std::string& path);
    // With the mouse.
    void Click(const std::string& path);
    void Click(engine::SceneObject& widget);
    static engine::Vector2 PixelOf(engine::SceneObject& widget);
    // Presses it, moves by so many pixels, and holds it until Release.
    void Drag(const std::string& path, engine::Vector2 way);
    void DragFrom(engine::Vector2 pixel, engine::Vector2 way);
    void Release();
    // On the ground; it must be in sight and not behind a widget.
    void TapPlace(float x, float z);
    void Tap(const Agent& actor);
    // With the joystick, in a straight line. It also ends when a loading screen comes.
    void SteerTo(float x, float z);

    static engine::Ref<AgentPlayer> Me();
    // By the servers' object id; null while it is not there.
    static engine::Ref<Agent> Actor(int id);
    static float DistanceTo(const Agent& actor, float x, float z);
    static bool Plays(const Agent& actor, const std::string& clip);
    // By the name of its template.
    static bool ShowsEffect(const std::string& name);
    // Whether a label on the screen holds this text.
    bool Reads(const std::string& part) const;
    // The player, as the server knows him.
    sample::Role OnServer();
    // The actions of this kind that the server has got, each read up to its values.
    std::vector<sample::Message> Actions(int kind) const;
    // The exceptions and errors logged so far, but for those that the client writes as mere notes.
    std::vector<std::string> Failures() const;
    const std::vector<std::string>& Exceptions() const { return m_Exceptions.Texts; }

    // What a player waits for who looks before he touches: so many seconds, and with slow loads until nothing has been
    // on its way for a while.
    void Settle(float seconds);
    // The names of all scene objects and assets, once all are there that are on their way.
    using Names = std::multiset<std::string>;
    Names AllThatLives();
    // What has come and what has gone, a line for each.
    static std::string Changes(const Names& before, const Names& after);
    // Of the whole process and of the scripts, in bytes. What is kept on purpose is forgotten first: the errors logged
    // and the messages that the servers got.
    double UsedMemory();

    // Without it there are no failures to be seen.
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
