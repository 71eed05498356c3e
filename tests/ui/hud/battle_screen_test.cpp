// The main screen: skills by touch, and the controls around them.
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/world_state.h"
#include "combat/buffer_property_effect.h"
#include "combat/damage/damage_data_info.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_damage_zone.h"
#include "combat/skills/skill_manager.h"
#include "core/constants.h"
#include "engine/physics/collider.h"
#include "engine/widgets/event_listener.h"
#include "models/player_wing.h"
#include "net/candgs_msg.h"
#include "scene/cameras/alter_camera.h"
#include "scene/cameras/camera_controller.h"
#include "scene/touch_input_provider.h"
#include "tables/records/buff_info.h"
#include "tables/records/map_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_name.h"
#include "tables/records/skill_scope.h"
#include "tests/support/network.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/hud/ui_hud_manager.h"
#include "ui/hud/ui_main.h"
#include "ui/hud/ui_skill_component.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr const char* MainScreen = R"json({"layer": "UI(2D)", "components": [
    {"class": "CUIMain", "m_SkillView": "T/Bar", "m_rideButton": "T/Ride", "m_HideMainPanel": "T/Hide",
     "m_ShowMainPanel": "T/Show", "m_MultiHit": "T/Combo", "m_MultiHitNum": "T/Digit", "m_MultiHitNumParentTrans": "T/Combo",
     "m_WingFly": "T/Fly", "m_flyButtonSelect": "T/Fly/On", "m_AutoFight": "T/Auto", "m_AutoFightEffect": "T/Auto/On",
     "m_ObjectCameraAngle": "T/View", "m_pingValueLabel": "T/Ping"}
    ], "children": [
    {"name": "Fly", "children": [{"name": "On"}]}, {"name": "Auto", "children": [{"name": "On"}]}, {"name": "View"},
    {"name": "Ping", "components": [{"class": "Label"}]},
    {"name": "Ride", "position": [-300, 0, 0], "components": [{"class": "BoxCollider", "Size": [100, 100, 1]}]},
    {"name": "Hide", "position": [-500, 0, 0], "components": [{"class": "BoxCollider", "Size": [100, 100, 1]}]},
    {"name": "Show", "position": [-700, 0, 0], "components": [{"class": "BoxCollider", "Size": [100, 100, 1]}]},
    {"name": "Combo", "components": [{"class": "TweenGroup", "Group": 1}]},
    {"name": "Digit", "active": false, "components": [{"class": "Sprite"}, {"class": "ScaleTween"}]},
    {"name": "Bar", "components": [{"class": "CUIMainSkillView", "m_NormalSkill": "T/Bar/Attack",
        "m_ConfigurableSkills": ["T/Bar/Slot"], "m_SkillTouch": "T/Bar/Aim", "m_CollectSkill": "T/Bar/Collect",
        "m_RollSkill": "T/Bar/Roll"}], "children": [
        {"name": "Collect", "components": [{"class": "CUISkillComponent"}]},
        {"name": "Roll", "components": [{"class": "CUISkillComponent"}]},
        {"name": "Attack", "position": [600, 0, 0], "components": [{"class": "BoxCollider", "Size": [100, 100, 1]},
                                                                   {"class": "CUISkillComponent"}]},
        {"name": "Slot", "position": [300, 0, 0], "components": [{"class": "BoxCollider", "Size": [100, 100, 1]},
            {"class": "CUISkillComponent", "m_CoolDownEffect": "LABEL", "m_CdLabel": "T/Bar/Slot/Seconds",
             "m_CdSprite": "T/Bar/Slot/Shade", "m_Icon": "T/Bar/Slot/Icon", "m_TouchPosObject": "T/Bar/Slot",
             "m_Lock": "T/Bar/Slot/Lock"}], "children": [{"name": "Lock", "components": [{"class": "Label"}]},
            {"name": "Seconds", "components": [{"class": "Label"}]}, {"name": "Shade", "components": [{"class": "Sprite"}]},
            {"name": "Icon", "components": [{"class": "Sprite"}]}]},
        {"name": "Cancel", "position": [300, 400, 0], "components": [{"class": "BoxCollider", "Size": [100, 100, 1]}]},
        {"name": "Aim", "components": [{"class": "CUISkillTouch", "m_iDirectionRadius": 100,
             "m_TransformDirectionCursor": "T/Bar/Aim/Knob", "m_TransformCursorBackground": "T/Bar/Aim/Ring",
             "m_ObjectCancelReleaseSkillButton": "T/Bar/Cancel"}], "children": [{"name": "Knob"}, {"name": "Ring"}]}]}]})json";

constexpr int Strike = 1, Roll = 2, Fireball = 3, Revive = 4;
constexpr int Stun = 1, Silence = 2;
constexpr Vector2 SlotPlace{300, 0}, CancelPlace{300, 400}, AttackPlace{600, 0};

// Shows the aim without the effects that a player's own book would load.
struct BookWithZone final : SkillManager {
    using SkillManager::SkillManager;

    void SetCurrentClickSkill(int skillId, engine::Ref<Agent>&, std::shared_ptr<Skill>& skill) override {
        skill = GetActivatedSkill(skillId);
    }
    engine::Ref<CSkillDamageZone> InitCurrentDamageZone(const std::shared_ptr<Skill>&, bool red, const Vector3& aim,
                                                        float ratio) override {
        IsRed = red;
        Zone->m_ObjectDamageZone = engine::SceneObject::Create("Shape", &Zone->Placement());
        Zone->Init(Scope, aim, ratio, m_Agent);
        return Zone;
    }

    std::shared_ptr<CSkillScope> Scope =
        std::make_shared<CSkillScope>(CSkillScope{.MaxScope = 20, .DamageScope = EZoneType::TypeRectangle});
    engine::Ref<CSkillDamageZone> Zone = engine::SceneObject::Create("Zone")->Add<CSkillDamageZone>();
    bool IsRed = false;
};

struct BattleScreen : WorldOnScreen {
    BattleScreen() {
        RunScript(R"lua(
            ENUM_SYS_FLOWTIPS_EVENT = {}
            local names = {}
            for name in ([[EVENT_SKILL_TIPS1 EVENT_SKILL_TIPS2 EVENT_SKILL_TIPS3 EVENT_SKILL_TIPS4 EVENT_SKILL_TIPS5
                EVENT_SKILL_Relive_NOTARGET EVENT_SKILL_Relive_ALLIED EVENT_SKILL_Relive_DIE EVENT_SKILL_Relive_RANGE
                CANNOTUSERIDE_FLYING CANNOTUSERIDE_SCENE CANNOTUSERIDE_CHANGINGMODEL CANNOTUSERIDE_FIGHTING
                CANNOTUSERIDE_NOTSETMOUNTID EVENT_SKILL_NOT_WING]]):gmatch("%S+") do
                names[#names + 1] = name:match("[^_]+$")
                ENUM_SYS_FLOWTIPS_EVENT["ENUM_" .. name] = #names
            end
            function ShowSystemFlowTips(tip) calls[#calls + 1] = names[tip] or tip end
            MainSkillTipPanel = {Show = function(_, ...) Record("Tip")(...) end}
        )lua");
        RunScript("Vector3 = Vector3 or {} Vector3.New = function() return {} end");
        Define(3259, "2");
        Define(CTableDefine::MultiHitStartNum, "3");
        Define(CTableDefine::MultiHitMaxNum, "11");
        Define(CTableDefine::MultiHitDisappearTime, "2");
        AddRow(CBuffInfo{.Id = Stun, .BuffType = EBaseBufferType::BT_Stn});
        AddRow(CBuffInfo{.Id = Silence, .BuffType = EBaseBufferType::BT_CannotAttack});

        Player = AddMainPlayer(1);
        Player->RoleAttribute->Mp = 10;
        Player->SkillMng = Book = std::make_shared<BookWithZone>(*Player);
        Book->ActivatedSkillList = std::make_shared<SkillManager::Skills>();
        Learn(Strike, SkillIndexPlayer::SkillSerial1);
        Learn(Roll, SkillIndexPlayer::SkillRoll);
        Learn(Fireball, SkillIndexPlayer::Invalid);
        Learn(Revive, SkillIndexPlayer::Invalid)->SkillType = ST_Relive;
        *User->ShortcutSkills = {Fireball};
        Screen = Show(MainScreen);
        Step(2);
    }

    std::shared_ptr<Skill> Learn(int id, SkillIndexPlayer slot) {
        AddRow(SSkillMain{.ID = id, .SonSkill0 = id});
        AddRow(SSkillDate{.Id = uint16_t(id), .SkillNameId = 1, .MpNeed = 10, .PlayDistance = 5});
        auto skill = std::make_shared<Skill>(id, 1, 0, int(Book->ActivatedSkillList->size()), slot);
        Book->ActivatedSkillList->push_back(skill);
        Player->RoleAttribute->DicSkillIndex->Set(slot, skill->SkillIndex);
        Book->ReticentSkills.push_back(skill);
        return skill;
    }
    // Whether a skill was asked for since the last time.
    bool TakeUse() { return std::exchange(Book->DesiredSkillIndex, -1) >= 0; }
    void Click(const char* path) const { engine::EventListener::Of(Screen->Find(path))->OnClick(); }
    // The names of the buttons and their parts that can be seen.
    std::string Shown(std::initializer_list<const char*> paths) const {
        std::string names;
        for (const char* path : paths)
            names += Screen->Find(path)->ActiveInTree() ? Screen->Find(path)->Name + " " : "";
        return names;
    }
    bool IsAiming() const { return Screen->FindDescendant("Aim")->Placement().LocalPosition() == Vector3::Zero; }

    std::shared_ptr<CMainPlayerInfo> User = Scene->UserInfo();
    Ref<AgentPlayer> Player;
    std::shared_ptr<BookWithZone> Book;
    Object Screen;
};

}  // namespace

TEST_F(BattleScreen, ASkillIsAimedWhileHeldAndCastAtTheRelease) {
    EXPECT_FALSE(IsAiming());
    TouchDown(SlotPlace);
    EXPECT_TRUE(IsAiming());
    TouchMove(SlotPlace + Vector2(0, 300));
    EXPECT_NEAR(Book->Zone->GetCurrentDamageDistance(), 20, 0.01f) << "the knob stops at the ring";
    TouchMove(SlotPlace + Vector2(50, 0));
    TouchDown({0, -300}, 1);
    TouchMove(SlotPlace + Vector2(-90, 0), 1);
    Player->UpdateSkillTouchMoveDirection(false);
    EXPECT_NEAR(Book->Zone->GetCurrentDamageDistance(), 10, 0.01f) << "another finger does not take the knob";
    TouchUp(1);
    EXPECT_FALSE(TakeUse());
    TouchUp();
    ASSERT_TRUE(Book->DesiredSkill());
    EXPECT_EQ(Book->DesiredSkill()->SkillId, Fireball);
    EXPECT_NEAR(Book->DesiredSkill()->VecRorationEulerAngles.y, 90, 0.01f);
    EXPECT_NEAR(Book->DesiredSkill()->MoveDistance, 10, 0.01f);
    EXPECT_FALSE(IsAiming());
}

TEST_F(BattleScreen, AFingerThatRestsKeepsTheAimOfTheOpening) {
    Player->Placement().SetEulerAngles({0, 120, 0});
    TouchDown(SlotPlace);
    // The knob is turned in each frame, as a walk does; no finger rests quite still.
    for (float tremor : {0, 3, -2}) {
        TouchMove(SlotPlace + Vector2(tremor, 1));
        Player->UpdateSkillTouchMoveDirection(false);
    }
    TouchUp();
    ASSERT_TRUE(Book->DesiredSkill());
    EXPECT_NEAR(Book->DesiredSkill()->VecRorationEulerAngles.y, 120, 0.01f);
    TakeUse();

    // A press that is refused at its end leaves no aim.
    auto skill = Book->GetActivatedSkill(Fireball);
    skill->ClearData();
    TouchDown(SlotPlace);
    User->OnSkillCoolDown(Fireball, 1);
    TouchUp();
    EXPECT_FALSE(skill->ManualSelectPosition);
}

TEST_F(BattleScreen, AFingerThatCameDuringTheTakeOffAimsAfterIt) {
    Player->PlayerWingOpen = engine::SceneObject::Create("Wings", &Player->Placement())->Add<CPlayerWing>();
    Player->PlayerWingOpen->Init(Player);
    Player->WorldState->SetWsProperty(PropKey::AttackEnd, true);
    TouchDown(SlotPlace);
    TouchMove(SlotPlace + Vector2(0, 50));
    Player->WorldState->SetWsProperty(PropKey::AttackEnd, false);
    TouchMove(SlotPlace + Vector2(50, 0));
    TouchUp();
    ASSERT_TRUE(Book->DesiredSkill());
    EXPECT_NEAR(Book->DesiredSkill()->VecRorationEulerAngles.y, 90, 0.01f);
}

TEST_F(BattleScreen, AnAimIsCancelledByItsButtonOrByAutomaticFighting) {
    TouchDown(SlotPlace);
    TouchMove(CancelPlace);
    EXPECT_TRUE(Book->IsRed);
    TouchMove(SlotPlace);
    EXPECT_FALSE(Book->IsRed);
    TouchMove(CancelPlace);
    TouchUp();
    EXPECT_FALSE(TakeUse());

    TouchDown(SlotPlace);
    User->AutoAttackManager->HideUI(Fireball);
    TouchMove(SlotPlace + Vector2(50, 0));
    EXPECT_FALSE(IsAiming());
    TouchUp();
    EXPECT_FALSE(TakeUse());
    EXPECT_EQ(TakeCalls(), "");

    TouchDown(SlotPlace);
    User->HideSkillTouch();
    TouchUp();
    EXPECT_FALSE(TakeUse()) << "as in a pause";
    EXPECT_FALSE(IsAiming());

    Tap(SlotPlace);
    EXPECT_TRUE(TakeUse());
}

TEST_F(BattleScreen, OnAChosenEnemyAPressDuringAStrokeWaitsForItsEndUnlessItIsCancelled) {
    using Use = CAutoFightManager::ESkillType;
    auto enemy = AddMonster(5);
    Player->RoleAttribute->Camp = CampType::CT_Allied_P;
    User->SetSkillPublicCdTime(100);
    for (auto [release, use] : {std::pair(CancelPlace, Use::TypeNone), {SlotPlace, Use::TypeSkillManual}}) {
        TouchDown(SlotPlace);
        TouchMove(release);
        // Without its constant every distance is too far to keep the choice for long.
        Scene->CurrentSelectAgent = enemy;
        Scene->AutoSelectTarget = false;
        TouchUp();
        EXPECT_EQ(User->AutoAttackManager->GetSkillUseType(), use);
    }
}

TEST_F(BattleScreen, ACooldownIsShownAndAPressDuringItNeverCasts) {
    auto slot = Screen->Find("Bar/Slot")->Get<CUISkillComponent>();
    User->OnSkillCoolDown(Fireball, 5);
    Step(15);
    EXPECT_EQ(slot->m_CdLabel->Text(), "4");
    EXPECT_NEAR(slot->m_CdSprite->FillAmount(), 0.7f, 0.001f);

    TouchDown(SlotPlace);
    Step(40);
    TouchUp();
    EXPECT_EQ(slot->m_CdLabel->Text(), "");
    EXPECT_FALSE(TakeUse());
    EXPECT_TRUE(Errors.Has("GetSkillPressedState(skillId) > 0::::::"));
    Tap(SlotPlace);
    EXPECT_TRUE(TakeUse());
}

TEST_F(BattleScreen, EachRefusalShowsItsTipInTheirOrder) {
    *User->ShortcutSkills = {Revive};
    User->InitMainPanelShow();
    auto ally = AddPlayer(2, 2);
    ally->Placement().SetPosition({6, 0, 0});
    auto buffs = Player->AttributeEffect;
    // All reasons hold at first, and are taken away one by one.
    buffs->AddEffect(Stun, 1, 100);
    buffs->AddEffect(Silence, 1, 100);
    Player->RoleAttribute->Mp = 9;
    Book->Scope->DamageScope = EZoneType::TypeCirle;
    const struct {
        std::function<void()> change;
        const char *atPress, *atRelease;
        bool casts = false;
    } cases[] = {
        {[&] { User->OnSkillCoolDown(Revive, 1); }, "", "TIPS3"},
        {[&] { Step(10); }, "", "TIPS4"},
        {[&] { buffs->DelBuff(Stun); }, "", "TIPS1"},
        {[&] { buffs->DelBuff(Silence); }, "", "TIPS2"},
        {[&] { Player->RoleAttribute->Mp = 10; }, "NOTARGET", ""},
        {[&] { Scene->CurSelectAlliedPlayer = Player; }, "ALLIED", ""},
        {[&] { Scene->CurSelectAlliedPlayer = ally; }, "ALLIED", ""},
        {[&] { Player->RoleAttribute->TeamID = ally->RoleAttribute->TeamID = 7; }, "DIE", ""},
        {[&] { ally->RoleAttribute->Health = 0; }, "RANGE", ""},
        // There is no ground for the circle.
        {[&] {
             ally->Placement().SetPosition({4, 0, 0});
         },
         "", "TIPS5"},
        {[&] { Book->Scope->DamageScope = EZoneType::TypeSector, User->SetSkillPublicCdTime(1); }, "", ""},
        {[&] { Step(10); }, "", "", true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        c.change();
        TouchDown(SlotPlace);
        EXPECT_EQ(TakeCalls(), c.atPress);
        TouchUp();
        EXPECT_EQ(TakeCalls(), c.atRelease);
        EXPECT_EQ(TakeUse(), c.casts);
        EXPECT_FALSE(IsAiming());
    }
}

TEST_F(BattleScreen, AFingerThatRestsOnASkillShowsItsTip) {
    AddRow(CSSkillName{Fireball});
    for (auto [moved, calls] : {std::pair(41.0f, ""), {39.0f, "Tip(3,3,1)"}}) {
        TouchDown(SlotPlace);
        TouchMove(SlotPlace + Vector2(moved, 0));
        Step(50);
        TouchUp();
        EXPECT_EQ(TakeCalls(), calls);
    }
}

TEST_F(BattleScreen, TheAttackButtonIsLetGoThroughAStunAndByFoldingTheScreen) {
    TouchDown(AttackPlace);
    EXPECT_TRUE(Book->IsManualClickSkill);
    Player->AttributeEffect->AddEffect(Stun, 1, 100);
    TouchUp();
    TouchDown(AttackPlace);
    EXPECT_FALSE(Book->IsManualClickSkill);
    TouchUp();
    Player->AttributeEffect->DelBuff(Stun);

    TouchDown(AttackPlace, 1);
    Tap({-500, 0});
    EXPECT_FALSE(Screen->Active());
    EXPECT_FALSE(Book->IsManualClickSkill);
    // A buff, for one, refreshes the screen while that is folded away.
    User->InitMainPanelShow();
    Tap({-700, 0});
    EXPECT_TRUE(Screen->Active());
}

TEST_F(BattleScreen, TheBarShowsWhatThePlayerCanDoNow) {
    Define(CTableDefine::ShortcutSkillUnlockLevel1, "12");
    Define(CTableDefine::TypeUnlockTxt, "5");
    AddText(5, " to unlock");
    AddRow(CShapeshiftingInfo{.Id = 1, .IsHaveSkill = 1, .TransformSkill2 = Revive});
    AddRow(CShapeshiftingInfo{.Id = 2});
    const struct {
        int shortcut, shape;
        bool collects;
        const char* shown;
        int skill;
    } cases[] = {
        {-1, 0, false, "Roll Attack Slot Lock ", 0},
        {0, 0, false, "Roll Attack Slot ", 0},
        {Fireball, 0, true, "Collect Roll Attack Slot Icon ", Fireball},
        {Fireball, 1, true, "Attack Slot Icon ", Revive},
        {Fireball, 2, false, "", Revive},
        {Fireball, 404, false, "Attack ", Revive},
        {Fireball, 0, false, "Roll Attack Slot Icon ", Fireball},
    };
    auto slot = Screen->Find("Bar/Slot")->Get<CUISkillComponent>();
    for (const auto& c : cases) {
        *User->ShortcutSkills = {c.shortcut};
        Player->RoleAttribute->ChangeID = c.shape;
        User->m_MainPanelShowCollectButtonsState = c.collects;
        User->DelegateSetMainPanelCollectButtonState();
        EXPECT_EQ(Shown({"Bar/Collect", "Bar/Roll", "Bar/Attack", "Bar/Slot", "Bar/Slot/Lock", "Bar/Slot/Icon"}),
                  c.shown);
        EXPECT_EQ(slot->skillId, c.skill) << c.shown;
    }
    EXPECT_EQ(slot->m_Lock->Text(), "12 to unlock");

    for (int mana : {9, 10}) {
        Player->RoleAttribute->Mp = mana;
        User->DelegateMainPlayerMpChange();
        EXPECT_EQ(slot->m_Icon->SaturationAmount(), mana == 9 ? 0 : 1);
    }
}

TEST_F(BattleScreen, AChangeOfShapeLetsGoOfTheButtonsThatItTakesAway) {
    constexpr int withSkills = 1, without = 2;
    AddRow(CShapeshiftingInfo{.Id = withSkills, .IsHaveSkill = 1, .TransformSkill2 = Strike});
    AddRow(CShapeshiftingInfo{.Id = without});
    auto change = [this](int shape) {
        Player->RoleAttribute->ChangeID = shape;
        User->InitMainPanelShow();
    };
    TouchDown(AttackPlace);
    TouchDown(SlotPlace, 1);
    change(without);
    EXPECT_FALSE(Book->IsManualClickSkill);
    TouchUp();
    TouchUp(1);
    change(0);
    EXPECT_FALSE(IsAiming());

    TouchDown(SlotPlace);
    change(withSkills);
    EXPECT_FALSE(IsAiming());
    TouchUp();
    EXPECT_FALSE(TakeUse()) << "the button has another skill now";
    Tap(SlotPlace);
    EXPECT_TRUE(TakeUse());

    TouchDown(AttackPlace);
    // The next body has a book of its own.
    Book->IsManualClickSkill = false;
    change(0);
    EXPECT_TRUE(Book->IsManualClickSkill) << "the button is still there, and held";
    TouchUp();
    EXPECT_FALSE(Book->IsManualClickSkill);

    TouchDown(AttackPlace);
    User->ClearMainPlayer();
    Book->IsManualClickSkill = false;
    TouchUp();
    User->InitMainPlayerBaseInfo(Player);
    change(0);
    EXPECT_FALSE(Book->IsManualClickSkill) << "it was let go while the next body was on its way";
}

TEST_F(BattleScreen, TheCollectButtonTouchesWhatThePlayerStandsAt) {
    MessageServer server;
    AddNetwork();
    User->m_CurCollectItem = AddMonster(5);
    ConnectTo(server);
    User->m_MainPanelShowCollectButtonsState = true;
    User->DelegateSetMainPanelCollectButtonState();

    Click("Bar/Collect");
    EXPECT_EQ(Shown({"Bar/Collect"}), "");
    EXPECT_TRUE(server.ReadBody(GMI_CTOS_GS_RECEIVECOMMAND)
                    .starts_with(MessageServer::Number(8, 2) + MessageServer::Number(5, 4)));
    Step(30);
    EXPECT_EQ(Shown({"Bar/Collect"}), "Collect ") << "nothing was gathered";
}

TEST_F(BattleScreen, TheFlyButtonComesWithTheLevelAndNeedsWings) {
    RunScript("G_OpenWingLevel = 20");
    const struct {
        int level, shape;
        bool flies;
        const char* shown;
    } cases[] = {{19, 0, false, ""}, {20, 0, true, "Fly On "}, {20, 1, false, ""}, {20, 0, false, "Fly "}};
    for (const auto& c : cases) {
        Player->RoleAttribute->Level = uint16_t(c.level);
        Player->RoleAttribute->ChangeID = c.shape;
        User->InitMainPanelShow();
        Book->SetWingStateAfter(c.flies);
        EXPECT_EQ(Shown({"Fly", "Fly/On"}), c.shown) << c.level;
    }
    Click("Fly");
    EXPECT_EQ(TakeCalls(), "WING");
}

TEST_F(BattleScreen, AutomaticFightingLeavesTheCartAndEndsWithItsButtonOrTheScreen) {
    RunScript(
        "EveryDayTaskManager = {GetIsCamionFollow = function() return true end, CheckIsCamionFollow = Record 'leave'}");
    for (bool isOn : {true, false, true}) {
        Click("Auto");
        EXPECT_EQ(Player->AttackManager->IsAutoFight, isOn);
        EXPECT_EQ(Shown({"Auto/On"}), isOn ? "On " : "");
        EXPECT_EQ(TakeCalls(), isOn ? "leave()" : "");
    }
    engine::DestroyNow(Screen);
    EXPECT_FALSE(Player->AttackManager->IsAutoFight);
}

TEST_F(BattleScreen, WhatADeadPlayerTouchesIsNotDoneAfterHisRevival) {
    TouchDown(SlotPlace);
    Player->BaseAttribute()->Health = 0;
    TouchUp();
    EXPECT_FALSE(TakeUse() || IsAiming());
    Click("Auto");
    EXPECT_FALSE(Player->AttackManager->IsAutoFight);
}

TEST_F(BattleScreen, TheViewButtonBringsTheCameraBack) {
    Define(CTableDefine::TypeCameraYAngleMax, "85");
    auto rig = Player->MainCameraController = View->Host().Add<CameraController>();
    Player->TouchInput = View->Host().Add<CTouchInputProvider>();
    Player->TouchInput->Init(Player, nullptr);
    rig->currentAngle = 60;
    Step(30);
    EXPECT_EQ(rig->currentAngle, 60);
    Click("View");
    Step(30);
    EXPECT_NEAR(rig->currentAngle, 35, 0.1f);
}

TEST_F(BattleScreen, ThePingIsShownIfWantedAndReportedEveryFiveSeconds) {
    RunScript("Main_MiddleBottom = {InitNetworkState = Record 'ping'}");
    for (auto [isShown, text] : {std::pair(false, ""), {true, "PING 85"}}) {
        Constants::Instance().IsShowPingValue = isShown;
        User->MainPanelRefreshPingValue(85.7);
        EXPECT_EQ(Screen->Find("Ping")->Get<engine::Label>()->Text(), text);
        Screen->SetActive(false);
        Screen->SetActive(true);
        Step(105);
        EXPECT_EQ(TakeCalls(), "ping(85) ping(85)");
    }
}

TEST_F(BattleScreen, TheRestOfTheSceneIsLoadedOnceAfterTheScreenIsUp) {
    LogRecorder log;
    auto loads = [&] {
        return std::ranges::count_if(log.Texts, [](auto& text) { return text.find("OnBeforehandLoad") != text.npos; });
    };
    Screen->SetActive(false);
    Step(10);
    EXPECT_EQ(loads(), 0);
    Screen->SetActive(true);
    Step(200);
    EXPECT_EQ(loads(), 1);
}

TEST_F(BattleScreen, TheRideButtonSaysWhyNotInOrder) {
    RoleAttribute& role = *Player->RoleAttribute;
    Define(CTableDefine::NextOnRideCD, "3.5");
    AddText(1545, "wait {0}");
    Scene->MapInfo = std::make_shared<MapInfo>();
    Scene->MapInfo->OptionsPk = MapInfo::SCENE_ATTRIB_RIDE_FORBIDDEN;
    Book->IsClickWing = role.IsChangeModelIng = true;
    role.AttackState = 1;
    role.MountID = 0;
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] {}, "FLYING"},
        {[&] { Book->IsClickWing = false; }, "SCENE"},
        {[&] { Scene->MapInfo = nullptr; }, "CHANGINGMODEL"},
        {[&] { role.IsChangeModelIng = false; }, "FIGHTING"},
        {[&] { role.AttackState = 0; }, "NOTSETMOUNTID"},
        {[&] { role.MountID = 9; }, "wait 1"},
        {[&] { Step(30); }, ""},
    };
    for (const auto& [change, tip] : cases) {
        change();
        Tap({-300, 0});
        EXPECT_EQ(TakeCalls(), tip);
    }
    EXPECT_TRUE(Errors.Has("当前坐骑表中不存在此坐骑ID的数据:::::9"));
}

TEST_F(BattleScreen, AKeyPressesItsButtonUnlessThatIsHiddenOrAnotherPanelCoversIt) {
    Player->RoleAttribute->MountID = 0;
    const Object cover = engine::SceneObject::Create("Cover", &Screen->Placement());
    cover->SetLayer(Screen->Layer());
    cover->Add<engine::BoxCollider>()->SetSize({2000, 2000, 9});
    auto pressed = [this] {
        auto& input = engine::Single<engine::Input>();
        for (engine::Key key : {engine::Key::Z, engine::Key::X}) input.KeyDown(key), Step(), input.KeyUp(key), Step();
        return TakeCalls();
    };
    EXPECT_EQ(pressed(), "NOTSETMOUNTID WING");
    Screen->Find("Fly")->SetActive(false);
    EXPECT_EQ(pressed(), "NOTSETMOUNTID");
    Screen->Find("Fly")->SetActive(true);
    cover->Placement().SetParent(&Layer->Placement());
    EXPECT_EQ(pressed(), "");
}

TEST_F(BattleScreen, TheComboCountsThePlayersHitsUntilTheyStop) {
    auto monster = AddMonster(5);
    // Each digit with its depth, the units first.
    auto hit = [&](int times, int state = 1, uint32_t attacker = 1) {
        auto damage = std::make_shared<SDamageDataInfo>();
        damage->m_wAttackerCRID = attacker;
        damage->m_fDamageValue = -1;
        while (times-- > 0) User->OnMultiHit(state, damage, monster);
        std::string shown;
        for (const auto& digit : Screen->Find("Combo")->GetAllInChildren<engine::Sprite>())
            shown += fmt::format("{}@{} ", digit->SpriteName().back(), digit->Depth());
        return shown;
    };
    EXPECT_EQ(hit(2), "");
    EXPECT_EQ(hit(1, 0) + hit(1, -1) + hit(1, 1, 5), "") << "a miss, a monster's death, another's hit";
    EXPECT_EQ(hit(8), "0@3 1@3 ");
    EXPECT_EQ(hit(5), "1@3 1@2 ");
    Step(30);
    EXPECT_EQ(hit(0), "");
    EXPECT_EQ(hit(3), "3@3 ");
}

TEST_F(BattleScreen, LeavesNoCallbackBehind) {
    Tap(SlotPlace);
    auto autoFight = User->AutoAttackManager;
    auto count = [&] {
        return std::ranges::count(
            std::array{bool(User->SkillCoolDown), bool(User->HideSkillTouch), bool(User->ClickCollectButton),
                       bool(User->InitMainPanelShow), bool(User->OnMultiHit), bool(autoFight->HideUI),
                       bool(autoFight->PlayAutoFightEffect), bool(Book->HideSkillTouchUI),
                       bool(Book->SetWingStateAfter), bool(Player->UpdateSkillTouchMoveDirection)},
            true);
    };
    EXPECT_EQ(count(), 10);
    engine::DestroyNow(Screen);
    EXPECT_EQ(count(), 0);
}

TEST_F(BattleScreen, IsUnfoldedByAPanelThatBringsItBack) {
    auto displays = std::make_shared<UIHUDManager>();
    Object button = Screen->Find("Show");
    Tap({-500, 0});
    ASSERT_TRUE(displays->IsFoldedAway && button->ActiveInTree());
    Screen->SetActive(true);
    EXPECT_FALSE(displays->IsFoldedAway);
    EXPECT_FALSE(button->Active());
    EXPECT_TRUE(button->Placement().IsChildOf(&Screen->Placement()));
}
