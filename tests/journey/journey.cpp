/*
 * Sets up the client and the sample servers for a test, then plays by mouse and text input while
 * looking at widgets, scene objects and the servers' records. Time moves only through Step: the
 * servers pass a thirtieth of a second, messages travel, then the client runs a frame. Await
 * repeats Step until a condition holds, and the stages of login, travel and return are chains of
 * Await and Click. The stages depend on their order, because AwaitWorld counts arrivals in
 * m_Arrivals across the whole journey. At the end Failures, Changes and UsedMemory tell what went
 * wrong or was left behind.
 */
#include "tests/journey/journey.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/assets/asset.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/loading.h"
#include "engine/base/text.h"
#include "engine/cameras/camera.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/rendering/shader.h"
#include "engine/scenes/scene.h"
#include "engine/widgets/label.h"
#include "exposed.h"
#include "models/animation/animator_manage.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "scripting/lua_script_mgr.h"
#include "shell/debug/debug_util.h"
#include "shell/game_manager.h"
#include "shell/start_game.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Single;
using sample::ServerKind;

#if defined(__SANITIZE_ADDRESS__)
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

// Goes by the place of the running binary, not by the working directory, so the sample folder has
// to lie beside the test program.
std::string Journey::Package() {
    return std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/sample";
}

// Null when the variable is unset. Any value switches slow loads on, 0 too, which is then simply
// the seed 0.
static const char* SlowLoads() {
    return std::getenv("SLOW_LOADS");
}

sample::Servers::Options Journey::Complete(sample::Servers::Options options) {
    // Overrides what the caller asked for: PassTime alone moves the servers' time, so that it
    // keeps step with the client's frames.
    options.HasClock = false;
    // Without patches the servers still have what the package lacks.
    if (options.Patches.empty()) options.Patches = Package() + "/on_demand";
    return options;
}

Journey::Journey(const sample::Servers::Options& options) : World(Complete(options)) {
    ExposeGame();
    // A fixed seed, so that a journey draws the same random numbers in each run.
    App.Random.Seed(1);
    StartGame(Package());
    Single<engine::Screen>().SetSize(1280, 720, false);

    auto& roots = Single<engine::DataRoots>();
    // Keeps the package's folder in m_Shipped and points the client at a writable one. This has to
    // come before UseServers, which reads from the first and writes to the second.
    m_Shipped = std::exchange(roots.Shipped, roots.Writable + "/shipped");
    UseServers(World.Port(ServerKind::Web), World.Port(ServerKind::Zones));
    Single<engine::LoadQueue>().RunsRepeat = true;
    if (SlowLoads()) LetLoadsTakeTime(unsigned(std::atoi(SlowLoads())));
}

bool Journey::LoadsTakeTime() {
    return SlowLoads();
}

void Journey::LetLoadsTakeTime(unsigned seed) {
    // The generator lives inside the function and moves on with each load, so one seed gives the
    // same delays as long as the loads come in the same order.
    Single<engine::LoadQueue>().FramesUntilAnswer = [dice = std::mt19937(seed)](const std::string&) mutable {
        // Most are short, a few are long.
        constexpr double Longest = 90;
        // The exponent runs from 0 to 1, so the result runs from 1 to 90 frames. A draw in the
        // middle gives the root of 90, cut to 9: half of the loads answer within about 9 frames.
        return int(std::pow(Longest, dice() / double(std::mt19937::max())));
    };
}

// The package's own configuration, but with other addresses.
void Journey::UseServers(int webPort, int zonePort) {
    // Reads from m_Shipped, not from the copy written before, so a second call with other ports
    // still finds the usual ones to replace.
    for (std::string file : {"/Config.bytes", "/Android/manifest"}) {
        std::string text = engine::File::ReadText(m_Shipped + file);
        for (auto [usual, port] : {std::pair("5580", webPort), std::pair("5581", zonePort)}) {
            text = engine::ReplaceAll(text, std::string("127.0.0.1:") + usual, fmt::format("127.0.0.1:{}", port));
        }
        engine::File::WriteText(Single<engine::DataRoots>().Shipped + file, text);
    }
}

void Journey::CloseNotice() {
    AwaitText("NoticePanel/Title", "欢迎");
    Click("NoticePanel/Close");
    Await("the login is open", [] { return bool(Shown("OnLogin/Account")); });
}

void Journey::TypeAccount(const std::string& account) {
    // The account replaces the one that stands there.
    constexpr size_t Longest = 40;
    Click("OnLogin/Account");
    // Forty backspaces go ahead of the new name, which clears an old account of up to 40
    // characters.
    Single<engine::Input>().TypeText(std::string(Longest, '\b') + account);
    Step();
}

void Journey::LogIn() {
    Click("OnLogin/Login");
    AwaitText("ComeInGame/Zone", "云溪");
    Click("ComeInGame/Enter");
}

void Journey::CreateRole(const std::string& profession) {
    AwaitText("CreateRole/Title", "创建角色");
    Click("CreateRole/" + profession);
    Click("CreateRole/Create");
}

void Journey::ChooseRole() {
    AwaitText("SelectRole/Title", "选择角色");
    Click("SelectRole/Enter");
}

void Journey::AwaitWorld() {
    // The count is a total since the start or the last ForgetMessages: the first entry awaits 1
    // message, a GoTo after it awaits 2. So there must be one call for each loading screen; if one
    // is left out, the next call is content with an old message.
    AwaitMessage("the server knows that the player is there", ServerKind::Game, GMI_CTOS_GS_MAIN_PANEL_LOADING_COMPLETE,
                 ++m_Arrivals);
    // A film may begin at once.
    Await("the loading screen is gone", [] {
        return !Shown("Loading/LoadingBackground") && (Shown("Main/Player/Level") || Shown("MoviePlotPanel/Line"));
    });
}

// Meant for an account without a role, since it waits for the panel that creates one. ComeBack is
// the way in for an account that has a role.
void Journey::EnterWorld(const std::string& profession) {
    CloseNotice();
    TypeAccount();
    LogIn();
    CreateRole(profession);
    AwaitWorld();
    Settle(1);
}

void Journey::GoTo(uint8_t scene) {
    // Takes the first player of the game, so somebody must have entered the world before.
    World.InGame([&](sample::Game& game) { game.Transfer(game.Players.front(), game.World.SafePlaceIn(scene)); });
    AwaitWorld();
    Settle(2);
}

// Sets the health on the server and sends the client the loss of it. Nothing is awaited here;
// GetUp waits for the panel that follows.
void Journey::Kill() {
    World.InGame([](sample::Game& game) {
        sample::Player& player = game.Players.front();
        game.SetHealth(player, 0);
        player.Send(sample::HealthChange(player.Id(), player.Id(), -sample::Role::MaxHealth, true));
    });
}

void Journey::GetUp() {
    Await("he can get up", [] { return bool(Shown("PlayerRevivePanel/Revive")); });
    Settle(0.2f);
    Click("PlayerRevivePanel/Revive");
    // Being alive is not enough: the idle clip has to play too, so the next step doesn't begin
    // while he is still rising.
    Await("he stands again", [] { return Me()->IsAlive() && Plays(*Me(), "idle"); });
}

void Journey::Leave(Break cause) {
    // Marks where the errors of this break begin, so that the clean-up at the end leaves older
    // ones alone.
    auto earlier = std::ssize(m_Errors.Faults);
    if (cause == Break::ReturnToLogin) {
        Ioo::GameManager()->ChangeAccount();
    } else {
        for (ServerKind server : {ServerKind::Game, ServerKind::Login}) World.Disconnect(server);
        Await("the connections are lost", [] {
            // Sending in each frame gives the client a reason to use the cut connection until it
            // shows its message.
            Ioo::NetworkManager()->SendPingTimeTest();
            return bool(Shown("MessageTextBox/Message"));
        });
        // A flight keeps all widgets away until it ends.
        Await("he goes back", [this] {
            // Click runs frames of its own, so the box is looked up again afterwards. If it is
            // still there, the next round clicks once more.
            if (Shown("MessageTextBox/OK")) Click("MessageTextBox/OK");
            return !Shown("MessageTextBox/OK");
        });
    }
    Await("the login is open", [] { return Ioo::GameManager()->GetBackState() == 0 && Shown("OnLogin/Login"); });
    // Ninety frames, run before the errors are sorted out, so that cut-off loads which report late
    // are still caught.
    Wait(3);
    // The return closes all bundles, at times while a sound is being loaded.
    auto isCutOff = [](const std::string& text) {
        return text.starts_with("LoadBundleAsync::fail") || text.starts_with("audio source load fail");
    };
    auto& errors = m_Errors.Faults;
    // Removes only from the mark onwards. With 2 faults before the break, those 2 stay even if
    // their text matches.
    errors.erase(std::remove_if(errors.begin() + earlier, errors.end(), isCutOff), errors.end());
}

// Starts from the open login that Leave ends with. The account is not typed again, and the role is
// chosen instead of created.
void Journey::ComeBack() {
    LogIn();
    ChooseRole();
    AwaitWorld();
    Settle(2);
}

// Whether a thread other than this one runs, or waits for a core.
static bool OthersAreBusy() {
    // Taken once, at the first call, so all calls have to come from the same thread.
    static const std::string self = std::to_string(gettid());
    for (const auto& task : std::filesystem::directory_iterator("/proc/self/task")) {
        if (task.path().filename() == self) continue;
        std::string status;
        std::getline(std::ifstream(task.path() / "stat"), status);
        // The state letter follows the thread's name in parentheses, as in "12 (name) R 1". A
        // thread that ended meanwhile leaves the line empty and counts as idle.
        if (status.find(") R ") != status.npos) return true;
    }
    return false;
}

// A message wakes the thread that reads it. Once all sleep again it has arrived, however busy the machine is.
void Journey::LetMessagesArrive() {
    // The limit of 200 milliseconds keeps a thread that works on without a pause from holding up
    // the frame for good.
    auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(200);
    do {
        // Sleeps before the first look, which gives a thread that has just been woken the chance
        // to run.
        std::this_thread::sleep_for(std::chrono::microseconds(500));
    } while (OthersAreBusy() && std::chrono::steady_clock::now() < end);
}

void Journey::Step(int frames) {
    for (; frames > 0; --frames) {
        // Whatever the server has told the client about its log.
        App.Log().Enabled = KeepsLog;
        // Only at the level above errors do those of the game and of its scripts get through.
        App.Log().Filter = engine::LogKind::Assert;
        // Lets what the client sent in its last frame reach the servers before their time passes.
        // The second wait does the same for the servers' answers before the client's frame.
        LetMessagesArrive();
        PassTime();
        LetMessagesArrive();
        StepClient();
    }
}

void Journey::Await(const std::string& what, const std::function<bool()>& isSo) {
    // Both the clock and the game, which goes slower on a busy machine, have to pass so many seconds.
    constexpr int MostSeconds = 30;
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(MostSeconds);
    // The condition is checked before the first frame, so one that already holds costs no time. It
    // may run frames itself, as Leave does; those are not counted here.
    for (int frames = 0; !isSo(); Step(), ++frames) {
        // Gives up only after 900 frames and 30 seconds. At 300 frames a second the seconds
        // decide, at 10 a second the frames do, after 90 seconds.
        if (frames > MostSeconds * 30 && std::chrono::steady_clock::now() > end)
            throw std::runtime_error("in vain: " + what);
    }
    if (PrintsStages) std::printf("  %s\n", what.c_str());
}

void Journey::AwaitInAFight(const std::string& what, int monster, const std::function<bool()>& isSo) {
    Await(what, [&] {
        World.InGame([&](sample::Game& game) {
            // The healing runs ahead of each check. The server must know the monster for the whole
            // wait, since the result of the search is used unchecked.
            sample::Inhabitant& one = *game.FindInhabitant(monster);
            one.Health = one.MaxHealth;
        });
        return isSo();
    });
}

void Journey::AwaitMessage(const std::string& what, ServerKind server, int id, int count) {
    // Counts messages from before the call too: to await a third one, ask for 3, not for 1.
    Await(what, [&] { return std::ranges::count(World.Received(server), id, &sample::Message::Id) >= count; });
}

void Journey::ForgetMessages() {
    World.ForgetReceived();
    // Has to go back together with the messages. After two arrivals AwaitWorld would otherwise
    // wait for a third message where only one comes.
    m_Arrivals = 0;
}

void Journey::AwaitText(const std::string& path, const std::string& text) {
    Await(path + " reads " + text, [&] {
        Object shown = Shown(path);
        return shown && shown->Get<engine::Label>()->Text().starts_with(text);
    });
}

// The part before the first slash names the panel, the rest is the way inside it:
// "Main/Player/Level" seeks "Player/Level" in "Main" or "Main(Clone)".
Journey::Object Journey::Shown(const std::string& path) {
    size_t end = path.find('/');
    std::string name = path.substr(0, end);
    Object root = engine::FindByPath("UIRoot(2D)");
    if (!root) return nullptr;
    // An idle twin of the panel may stand beside it.
    for (const auto& panel : root->Placement().Children()) {
        if (panel->Name() != name && panel->Name() != name + "(Clone)") continue;
        Object found = panel->Host().Find(path.substr(end + 1));
        // A hidden match doesn't end the search, as the next panel of that name may be the one on
        // show.
        if (found && found->ActiveInTree()) return found;
    }
    return nullptr;
}

engine::Vector2 Journey::PixelOf(const std::string& path) {
    Object shown = Shown(path);
    if (!shown) throw std::runtime_error("there is no " + path + " to touch");
    return PixelOf(*shown);
}

engine::Vector2 Journey::PixelOf(engine::SceneObject& widget) {
    // Widgets are projected by the camera of the interface, while TapPoint uses the main camera
    // for points in the world.
    auto view = engine::FindByPath("UIRoot(2D)")->Get<engine::Camera>();
    return engine::Vector2(view->WorldToScreen(widget.Placement().Position()));
}

void Journey::ClickAt(engine::Vector2 pixel) {
    // Press and release get a frame each, so that the client sees the button down before it goes
    // up.
    for (bool down : {true, false}) {
        Single<engine::Input>().MouseButton(down, pixel);
        Step();
    }
}

void Journey::Click(const std::string& path) {
    ClickAt(PixelOf(path));
}

void Journey::Click(engine::SceneObject& widget) {
    ClickAt(PixelOf(widget));
}

void Journey::Drag(const std::string& path, engine::Vector2 way) {
    DragFrom(PixelOf(path), way);
}

// Takes 5 frames, one for the press and four for the way: a pull of 60 pixels passes 15, 30, 45
// and 60. The button is still down on return.
void Journey::DragFrom(engine::Vector2 pixel, engine::Vector2 way) {
    constexpr int Frames = 4;
    Single<engine::Input>().MouseButton(true, pixel);
    Step();
    for (int frame = 1; frame <= Frames; ++frame) {
        Single<engine::Input>().MouseMove(pixel + way * (float(frame) / Frames));
        Step();
    }
}

void Journey::Release() {
    auto& input = Single<engine::Input>();
    // Lets go where the mouse stands, so the release adds no movement to the drag.
    input.MouseButton(false, input.MousePosition());
    Step(2);
}

void Journey::TapPoint(const engine::Vector3& point) {
    ClickAt(engine::Vector2(engine::Camera::Main()->WorldToScreen(point)));
    Step();
}

void Journey::TapPlace(float x, float z, float height) {
    TapPoint({x, height, z});
}

void Journey::Tap(const Agent& actor) {
    // Aims a little above the actor's position, at the body and not at the ground it stands on.
    TapPoint(actor.Position() + engine::Vector3::Up);
}

void Journey::SteerTo(float x, float z) {
    engine::Vector2 centre = PixelOf("Main/Joystick");
    auto pull = [&] {
        // Takes the player's own height for the target, so that the way is flat and its full
        // length goes into the two axes of the stick.
        engine::Vector3 way = engine::Vector3(x, Me()->Position().y, z) - Me()->Position();
        // Turns the way from the world's axes to those of the camera, because the stick is read
        // relative to the view. If the camera looks along x and the target lies further along x,
        // the pull is (0, 60).
        way = engine::Quaternion::Euler(0, -engine::Camera::Main()->Placement().EulerAngles().y, 0) * way.Normalized();
        return engine::Vector2(way.x, way.z) * 60;
    };
    DragFrom(centre, pull());
    Await(fmt::format("the player has steered to {}, {}", x, z), [&] {
        // The checks for a missing joystick or player come first, as the distance needs him. The
        // wait also ends when he dies or leaves, so a return is no proof that he has arrived.
        if (!Shown("Main/Joystick") || !Me() || !Me()->IsAlive() || DistanceTo(*Me(), x, z) < 0.4f) return true;
        // Aims anew in each frame, since the direction changes as he moves or the camera turns.
        Single<engine::Input>().MouseMove(centre + pull());
        return false;
    });
    Release();
}

engine::Ref<AgentPlayer> Journey::Me() {
    return Ioo::MainPlayer();
}

engine::Ref<Agent> Journey::Actor(int id) {
    return engine::As<Agent>(Ioo::SceneManager()->Objects.GetSceneObj(uint32_t(id)));
}

float Journey::DistanceTo(const Agent& actor, float x, float z) {
    return std::hypot(actor.Position().x - x, actor.Position().z - z);
}

bool Journey::Plays(const Agent& actor, const std::string& clip) {
    return actor.AnimManager && actor.AnimManager->IsPlaying(clip);
}

bool Journey::ShowsEffect(const std::string& name) {
    Object effect = engine::FindActive(name + "(Clone)");
    // An effect can be active and still be kept out of sight by its layer, so being found is not
    // enough.
    return effect && engine::App::Get().LayerName(effect->Layer()) != "NotRender";
}

bool Journey::Reads(const std::string& part) const {
    auto labels = engine::FindByPath("UIRoot(2D)")->GetAllInChildren<engine::Label>(false);
    return std::ranges::any_of(
        labels, [&](const auto& label) { return label->Enabled() && label->Text().find(part) != std::string::npos; });
}

sample::Role Journey::OnServer() {
    sample::Role role;
    // Copies the role while inside the game. The caller holds a snapshot that later changes on the
    // server don't touch.
    World.InGame([&](sample::Game& game) { role = game.Players.front().Character; });
    return role;
}

bool Journey::IsSeenTurnedAlike() {
    // The cosine copes with full turns: 6.2 and 0.1 radians differ by 6.1, which gives 0.98 and
    // passes. The limit of 0.9 allows about 26 degrees to either side.
    return std::cos(OnServer().Facing - Me()->YawInRadians()) > 0.9f;
}

std::vector<sample::Message> Journey::Actions(int kind) const {
    std::vector<sample::Message> actions;
    for (sample::Message& message : World.Received(ServerKind::Game)) {
        // The id is tested first, because Take reads the kind off the message and only messages
        // with this id begin with one.
        if (message.Id == GMI_CTOS_GS_RECEIVECOMMAND && message.Take<uint16_t>() == kind) actions.push_back(message);
    }
    return actions;
}

std::vector<std::string> Journey::Failures() const {
    // Journeys break connections on purpose.
    static const std::string broken[] = {"clientSocket is null", "ClientSend_SocketError"};
    // Errors that the client logs while loads take their time.
    static const std::string slow[] = {"SkillIndexPlayer:::SkillRoll", "MainAgentPlayer为null"};
    // Exceptions all count; only the logged errors go through the filter below.
    std::vector<std::string> failures = m_Exceptions.Texts;
    std::ranges::copy_if(m_Errors.Faults, std::back_inserter(failures), [](const std::string& text) {
        auto isIn = [&](const std::string& note) { return text.find(note) != text.npos; };
        return std::ranges::none_of(broken, isIn) && !(SlowLoads() && std::ranges::any_of(slow, isIn));
    });
    return failures;
}

void Journey::Settle(float seconds) {
    Wait(seconds);
    if (!LoadsTakeTime()) return;
    int quiet = 0;
    // Needs 31 empty checks in a row, about a second of frames, and starts again at 0 when a load
    // turns up. A single empty moment proves little, as a finished load may ask for the next.
    Await("all has come", [&] { return (quiet = Single<engine::LoadQueue>().IsEmpty() ? quiet + 1 : 0) > 30; });
}

Journey::Names Journey::AllThatLives() {
    Settle(0);
    // The merged mesh of a figure that is gone waits for this, which the next loading screen does.
    engine::UnloadUnusedAssets();
    Names names;
    for (const auto& asset : App.Assets()) {
        // Each shader is made once, at its first use.
        if (!dynamic_cast<const engine::Shader*>(&*asset)) names.insert(asset->Describe());
    }
    for (const auto& scene : App.Scenes()) {
        scene->Walk(true, [&](const engine::SceneObject& object) {
            names.insert(object.Describe());
            return false;
        });
    }
    return names;
}

std::string Journey::Changes(const Names& before, const Names& after) {
    if (LoadsTakeTime()) return "";
    std::vector<std::string> come, gone;
    // Both sets are sorted, as this needs, and they keep duplicates: a name held 3 times before
    // and 5 times after gives two lines. No change gives an empty text.
    std::ranges::set_difference(after, before, std::back_inserter(come));
    std::ranges::set_difference(before, after, std::back_inserter(gone));
    std::string lines;
    for (const std::string& name : come) lines += "come: " + name + "\n";
    for (const std::string& name : gone) lines += "gone: " + name + "\n";
    return lines;
}

double Journey::UsedMemory() {
    // Failures has to be asked before this, because the errors logged so far are gone afterwards.
    // The exceptions stay.
    m_Errors.Texts = m_Errors.Faults = std::vector<std::string>();
    DebugUtil::Clear();
    ForgetMessages();
    // Lua counts in kilobytes, hence the 1024. It collects twice because objects with finalizers
    // are only released in the round after these have run.
    double scripts = 1024 * LuaScriptMgr::Instance()
                                .DoString("collectgarbage() collectgarbage() return collectgarbage('count')")
                                ->at(0)
                                .Get<double>();
#if defined(__SANITIZE_ADDRESS__)
    return scripts + double(__sanitizer_get_current_allocated_bytes());
#else
    struct mallinfo2 heap = mallinfo2();
    // Large blocks are mapped outside the heap and appear only in the second number, so both are
    // needed.
    return scripts + double(heap.uordblks + heap.hblkhd);
#endif
}
