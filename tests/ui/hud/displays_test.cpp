// Names, bars, marks and rising texts over actors.
#include "assets/handle_param.h"
#include "combat/damage/damage_data_info.h"
#include "engine/assets/asset_store.h"
#include "engine/base/text.h"
#include "engine/input/screen.h"
#include "engine/rendering/texture.h"
#include "engine/scenes/scene_loader.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/progress_bar.h"
#include "engine/window/window.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "shell/messages/handlers.h"
#include "tables/find.h"
#include "tables/records/aidate.h"
#include "tables/records/alta_info.h"
#include "tables/records/camp.h"
#include "tables/records/guild_info.h"
#include "tables/records/map_info.h"
#include "tables/records/map_npc.h"
#include "tables/records/monster_info.h"
#include "tables/records/pk_system_info.h"
#include "tables/records/table_define.h"
#include "tables/records/title_info.h"
#include "tests/support/world_messages.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/hud/ui_air_bladder_say.h"
#include "ui/hud/ui_buff_manager.h"
#include "ui/hud/ui_hud.h"
#include "ui/hud/ui_hud_fix.h"
#include "ui/hud/ui_hud_float.h"
#include "ui/panel_manager.h"
#include "ui/widgets/emoji_component.h"
#include "world/update_player_property.h"

using engine::Color;
using engine::Color32;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr const char* FixedPart = R"({"components": [
    {"class": "UIFollowTarget"}, {"class": "UIHUDSorting", "m_SortingParent": "Fix", "m_StartDepth": 100},
    {"class": "UIHUDFix", "_progressBarHp": "Fix/Bar", "_progressBarForeground": "Fix/Bar", "_labelName": "Fix/Name",
     "m_LabelGuildName": "Fix/Label_GuildName", "m_LabelTittle": "Fix/Title", "m_LabelAttr": "Fix/Words",
     "m_LabelPKName": "Fix/Label_PKModle", "m_SpritePKIcon": "Fix/Label_PKModle/Icon", "m_LabelVipLv": "Fix/Label_VipLv"}
    ], "children": [
    {"name": "Bar", "components": [{"class": "Sprite", "Width": 240, "Height": 40, "AppliesGradient": true},
                                   {"class": "ProgressBar", "Foreground": "Fix/Bar"}]},
    {"name": "Name", "position": [0, 60, 0], "components": [{"class": "Label", "FontSize": 60, "Overflow": "ResizeFreely"}]},
    {"name": "Label_GuildName", "active": false, "components": [{"class": "Label"}]},
    {"name": "Title", "components": [{"class": "Label"}]},
    {"name": "Words", "components": [{"class": "Label"}]},
    {"name": "Label_PKModle", "active": false, "components": [{"class": "Label"}],
     "children": [{"name": "Icon", "components": [{"class": "Sprite"}]}]},
    {"name": "Label_VipLv", "active": false, "components": [{"class": "Label"}],
     "children": [{"name": "Sprite_Icon", "components": [{"class": "Sprite"}]}]}]})";

struct Displays : WorldOnScreen {
    Displays() {
        Object fixed = MakeTemplate(FixedPart, "Fix");
        Object rising = MakeTemplate(R"({"components": [{"class": "UIFollowTarget"},
            {"class": "UIHUDFloat", "fontSize": 80, "labelColor": [1, 0, 1, 1]}]})");
        Object display = MakeTemplate(R"({"components": [{"class": "UIHUD"}]})", "Plate");
        display->Get<UIHUD>()->HUDFixProp = {fixed, {0, 2, 0}};
        display->Get<UIHUD>()->HUDFloatProp.assign(4, {rising, {0, 2, 0}});
        auto param = std::make_shared<CHandleParam>();
        param->AssetName = "Plate";
        Manager->LoadHUDComplete(display, param);
        RunScript("UIHUDManager.Instance:SetHUDPrefabName(1, 1, 'Plate')");

        auto atlas = MakeTemplate(R"({"components": [{"class": "Atlas",
            "Sprites": [{"Name": "bar", "X": 0, "Y": 0, "Width": 1, "Height": 1}]}]})")
                         ->Get<engine::Atlas>();
        atlas->Texture = new engine::Texture(1, 1);
        atlas->Texture->SetPixels({Color32(255, 255, 255)});
        atlas->Texture->Upload();
        fixed->Find("Bar")->Get<engine::Sprite>()->SetAtlas(atlas);
        AddRow(AltaInfo{6100, "Icons", "bar"});
        for (int id : {6301, 6302, 6311}) Define(id, "00FF00");
        for (int id : {6303, 6304, 6312}) Define(id, "FF0000");
        Define(CTableDefine::TypeShowHPTime, "3");
    }

    // Adds a monster whose display shows everything for good.
    Ref<AgentMonster> AddShown(int crid, const Vector3& place) {
        auto monster = AddMonster(crid);
        monster->Placement().SetPosition(place);
        monster->HUD = Manager->CreateHUD(monster);
        monster->HUD->SetUIHudFixShowType(EMonsterHpType::TypeShow);
        monster->HUD->Tell(&UIHUDFix::InitShow);
        Step(2);
        return monster;
    }
    // A widget that the template lacks.
    template <class T>
    static Ref<T> AddPart(const Ref<UIHUD>& display) {
        return engine::SceneObject::Create("Part", &display->UIHUDFix->Placement())->Add<T>();
    }
    static std::vector<std::string> TextsOf(const Ref<UIHUDFloat>& part) {
        std::vector<std::string> texts;
        for (const auto& label : part->Host().GetAllInChildren<engine::Label>()) {
            if (!label->Text().empty()) texts.push_back(label->Text());
        }
        return texts;
    }

    std::shared_ptr<UIHUDManager> Manager = std::make_shared<UIHUDManager>();
};

using Texts = std::vector<std::string>;

}  // namespace

TEST_F(Displays, StandOverTheirActorsTheNearerInFront) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    engine::Single<engine::Screen>().SetSize(480, 270, false);
    auto& window = engine::Single<engine::Window>();
    window.Open("test", engine::Window::Display::Any);
    View->BackgroundColor = Color::Blue;
    auto enemy = AddShown(1, {0, 0, 0}), ally = AddShown(2, {2, 0, 10});
    enemy->HUD->Tell(&UIHUDFix::SetHpSprite, CampRelationType::Opposed, MonsterBossType::MonsterNormal);
    ally->HUD->Tell(&UIHUDFix::SetHpSprite, CampRelationType::Allied, MonsterBossType::MonsterNormal);
    enemy->HUD->Tell(&UIHUDFix::SetName, "Wolf");
    enemy->HUD->AddFloatText(UIHUDFloatType::BeHit, 8888, nullptr);

    std::vector<Color32> pixels;
    auto look = [&](int frames) { return Step(frames), pixels = window.Pixels(); };
    // The colour at a point, in units of the widgets.
    auto at = [&](int x, int y) { return pixels[size_t(y / 4 + 135) * 480 + size_t(x / 4 + 240)]; };
    auto topOf = [&](Color32 color) {
        int y = 500;
        for (; y > -500; y -= 4) {
            for (int x = -200; x < 300; x += 4) {
                if (at(x, y) == color) return y;
            }
        }
        return y;
    };
    const Color32 red(255, 0, 0), green(0, 255, 0), sky(0, 0, 255), number(255, 0, 255);
    look(3);
    int numberWas = topOf(number);
    look(2);
    if (const char* file = getenv("HUD_SCREENSHOT")) window.SaveScreenshot(file);
    EXPECT_GT(numberWas, 0);
    EXPECT_GT(topOf(number), numberWas) << "the damage rises";
    look(10);
    EXPECT_LT(topOf(number), 0) << "and goes";
    EXPECT_GT(topOf(Color32(255, 255, 255)), 40) << "the name";
    EXPECT_EQ(at(-100, 0), red);
    EXPECT_EQ(at(60, 0), red) << "where both are";
    EXPECT_EQ(at(180, 0), green);

    ally->Placement().SetPosition({0.5f, 0, -5});
    look(2);
    EXPECT_EQ(at(60, 0), green) << "now the nearer one";

    View->Placement().SetPosition({-2, 2, -10});
    look(1);
    EXPECT_EQ(at(0, 0), sky);
    EXPECT_EQ(at(187, 0), red);
    EXPECT_EQ(at(468, 0), green);
}

TEST_F(Displays, AreOutOfSightWithTheirActor) {
    auto monster = AddShown(1, {});
    const auto& part = monster->HUD->UIHUDFix->Placement();
    const struct {
        Vector3 actor;
        float x;
    } cases[] = {{{1, 0, 0}, 93}, {{1.02f, 0, 0}, 93}, {{1.05f, 0, 0}, 98}, {{50, 0, 0}, 10000}, {{0, 0, -20}, 10000}};
    for (const auto& c : cases) {
        monster->Placement().SetPosition(c.actor);
        Step();
        EXPECT_EQ(part.LocalPosition().x, c.x) << c.actor.x;
    }
    EXPECT_FALSE(part.Host().Find("Label_VipLv")->Active()) << "a mark has its own switch";
}

TEST_F(Displays, GoWithTheirActorOrWhenReplaced) {
    auto monster = AddShown(1, {});
    EXPECT_EQ(Layer->Placement().ChildCount(), 5);
    engine::SceneObject::Create("Head", &monster->Placement())->SetActive(false);
    Manager->SetCustomLocator("Head");
    auto second = Manager->CreateHUD(monster);
    Step();
    EXPECT_EQ(second->Placement().Parent()->Name(), "Head");
    EXPECT_EQ(Layer->Placement().ChildCount(), 5);

    engine::Destroy(&monster->Host());
    Step(2);
    EXPECT_EQ(Layer->Placement().ChildCount(), 0);
    EXPECT_TRUE(Manager->sortingObjects.empty());
}

TEST_F(Displays, OfAReusedActorShowNothingOfItsLastLife) {
    auto monster = AddShown(1, {});
    auto display = monster->HUD;
    display->Tell(&UIHUDFix::SetVipLv, 3);
    display->Tell<const std::string&>(&UIHUDFix::SetTittle, "Old");
    display->AddFloatText(UIHUDFloatType::BeHit, 5, nullptr);
    for (int i = 0; i < 20; ++i) display->AddFloatText(UIHUDFloatType::BeHeal, 6, nullptr);
    display->Hide();

    monster->ReleaseResource();
    Step(3);
    EXPECT_EQ(display->UIHUDFix->Placement().LocalPosition().x, 10000);
    EXPECT_TRUE(display->UIHUDFix->Host().Active());
    EXPECT_FALSE(display->UIHUDFix->m_LabelVipLv->Host().Active());
    EXPECT_EQ(display->UIHUDFix->m_LabelTittle->Text(), "");
    for (const auto& part : display->UIHUDFloat) EXPECT_FALSE(part->isVisible());
    EXPECT_EQ(Layer->Placement().ChildCount(), 5);
    EXPECT_EQ(display->Placement().ChildCount(), 5);
}

TEST_F(Displays, GoWithTheirScene) {
    engine::Single<engine::AssetStore>().SetBuiltIn(
        engine::AssetFiles::OfTexts({{"next.scene", R"({"objects": []})"}}));
    Shell->Survive();
    AddShown(1, {});
    engine::LoadScene("next");
    Step(3);
    EXPECT_EQ(Layer->Placement().ChildCount(), 0);
    EXPECT_TRUE(Manager->sortingObjects.empty());
}

TEST_F(Displays, ATemplateThatFailsToLoadIsReportedAndStaysMissing) {
    Manager->AddHUD("Plate");
    EXPECT_TRUE(Manager->IsLoadComplete());
    Manager->AddHUD("Boss");
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = "Boss";
    Manager->LoadHUDComplete(new engine::Texture(1, 1), param);
    Manager->LoadAirBladderSayCompelete(nullptr, param);
    EXPECT_TRUE(Errors.Has("Load HUD Boss failed, invalid object type."));
    EXPECT_TRUE(Errors.Has("no NPCSayBg prefab found"));
    EXPECT_EQ(Manager->GetLoadProgress(), 0.5f);
    EXPECT_FALSE(Manager->IsLoadComplete());
}

TEST_F(Displays, AKindWithoutATemplateIsReported) {
    EXPECT_FALSE(AddPlayer(1, 5)->HUD);
    EXPECT_TRUE(Errors.Has(
        "创建HUD失败 Key: 101 Agent名称：Actor Agent类型：CtPlayer Agent级别：MonsterNormal Agent阵营：Allied"));
}

TEST_F(Displays, BarAndNameFollowTheirRules) {
    using Hp = EMonsterHpType;
    using Name = EMonsterNameShowType;
    // Bar and name: at first, 2 s after a second change that came 2 s after the first, and long after.
    const struct {
        Hp hp;
        Name name;
        const char* shown;
    } cases[] = {{Hp::TypeNormal, Name::TypeNormal, "00 11 00"},
                 {Hp::TypeHide, Name::TypeShow, "01 01 01"},
                 {Hp::TypeShow, Name::TypeNormal, "10 11 11"},
                 {Hp::TypeShow, Name::TypeHide, "10 10 10"}};
    auto monster = AddShown(1, {});
    for (const auto& c : cases) {
        auto display = Manager->CreateHUD(monster);
        auto shown = [fix = display->UIHUDFix] {
            return fmt::format("{}{}", fix->_progressBarHp->Alpha(), fix->_labelName->Alpha());
        };
        display->Tell(&UIHUDFix::SetHp, 1);
        display->SetUIHudFixShowType(c.hp);
        display->SetNameShowType(c.name);
        display->Tell(&UIHUDFix::InitShow);
        std::string seen = shown();
        for (float share : {0.5f, -0.2f}) {
            display->Tell(&UIHUDFix::SetHp, share);
            Step(19);
        }
        seen += " " + shown();
        Step(30);
        EXPECT_EQ(seen + " " + shown(), c.shown);
        EXPECT_EQ(display->UIHUDFix->_progressBarHp->Value(), 0);
    }
}

TEST_F(Displays, OnlyTheMainPlayerAndHisTeamKeepTheirBars) {
    Manager->SetHUDPrefabName(10, 1, "Plate");
    Scene->UserInfo()->RoleAttribute->TeamID = 5;
    const std::tuple<Ref<AgentPlayer>, int, float> players[] = {
        {AddMainPlayer(1), 5, 1}, {AddPlayer(2, 12), 5, 1}, {AddPlayer(3, 13), 6, 0}};
    for (const auto& [player, team, shown] : players) player->UpdateActor(NUPL_TEAM_ID, Message(team), 4);
    for (float health : {100.0f, 50.0f}) {
        for (const auto& [player, team, shown] : players) player->UpdateActor(NUPL_HP, Message(health), 4);
        Step(50);
        for (const auto& [player, team, shown] : players)
            EXPECT_EQ(player->HUD->UIHUDFix->_progressBarHp->Alpha(), shown) << player->BaseAttribute()->CRID;
    }
}

TEST_F(Displays, LinesAreStackedAndMarksChosenByScripts) {
    AddText(1, "Quick");
    AddText(2, "Hard");
    AddText(11101, "All");
    auto display = AddShown(1, {})->HUD;
    auto fix = display->UIHUDFix;
    display->Tell(&UIHUDFix::SetRandomAttr, std::make_shared<std::vector<int>>(std::vector{1, 2}));
    RunScript("function Mark(hud) hud:SetTittle(1) hud:SetPKInfo(6) hud:SetPKInfo(0) hud.UIHUDFix:SetVipLv(12) end");
    CallLua("Mark", {display});
    EXPECT_EQ(fix->m_LabelAttr->Text(), "Quick Hard");
    EXPECT_EQ(fix->m_LabelPKName->Text(), "All");
    EXPECT_EQ(fix->m_LabelTittle->Placement().LocalPosition(), Vector3(0, 60, 0));
    EXPECT_EQ(fix->m_LabelPKName->Placement().LocalPosition(), Vector3(20, 125, 0));
    EXPECT_EQ(fix->m_LabelVipLv->Host().GetInChildren<engine::Sprite>()->SpriteName(), "UI_TuBiao_VIP_1_012");

    display->Tell(&UIHUDFix::SetGuildName, "Oaks", "Chief", "O", 1);
    EXPECT_EQ(fix->m_LabelGuildName->Text(), "[Oaks]Chief");
    EXPECT_EQ(fix->m_LabelPKName->Placement().LocalPosition(), Vector3(20, 155, 0));
    display->Tell(&UIHUDFix::SetPKInfo, 1);
    EXPECT_FALSE(fix->m_LabelPKName->Host().Active());
}

TEST_F(Displays, TheWeaponOfAGuildWarMakesRoomForTheTeam) {
    auto display = AddShown(1, {})->HUD;
    auto team = display->UIHUDFix->m_LabelGuildWarTeamID = AddPart<engine::Label>(display);
    auto weapon = display->UIHUDFix->m_SpriteGuildWarWeaponSp = AddPart<engine::Sprite>(display);
    display->Tell(&UIHUDFix::SetGuildWarTeamID, 0);
    display->Tell(&UIHUDFix::SetGuildWarWeaponSp, 1);
    EXPECT_EQ(weapon->Placement().LocalPosition(), Vector3(130, 27, 0));
    display->Tell(&UIHUDFix::SetGuildWarTeamID, 3);
    EXPECT_EQ(weapon->Placement().LocalPosition(), Vector3(186, 27, 0));
    EXPECT_EQ(team->Text(), "3");
    display->Tell(&UIHUDFix::SetGuildWarWeaponSp, 0);
    EXPECT_TRUE(team->Running() && !weapon->Running());
}

TEST_F(Displays, MarksTakeTheirPicturesFromTheTables) {
    AddRow(AltaInfo{1, "Icons", "lion"});
    AddRow(AltaInfo{2, "Icons", "flag"});
    AddRow(CGuildInfo{.Id = 4, .FlagIconSmall = 2});
    AddRow(CCampbordertask{.TaskID = 9, .QualityId = 3});
    auto display = AddShown(1, {})->HUD;
    auto fix = display->UIHUDFix;
    // One sprite stands for all marks.
    auto mark = fix->m_TitleIcon = fix->m_SpriteGuildFlagIcon = fix->m_SpriteBorderWarLetterSp =
        AddPart<engine::Sprite>(display);
    fix->_BattleMode = &mark->Host();
    RunScript("function Take(display) hud = display end");
    CallLua("Take", {display});
    const std::pair<std::string, const char*> cases[] = {
        {"SetBattleMode(1)", "lion"},
        {"SetBattleMode(-1)", "lion"},
        {"SetBattleMode(404)", ""},
        {"SetGuildName('Oaks', 'Chief', 'O', 4)", "flag"},
        {"SetTitleIcon(0)", ""},
        {"SetTitleIcon(1)", "lion"},
        {"SetBorderWarLetterSp(0)", "hidden"},
        {"SetBorderWarLetterSp(404)", "lion"},
        {"SetBorderWarLetterSp(9)", "UI_DJ_TuBiao_JuanZhou_003"},
        {"SetBattleModeState(false)", "hidden"},
    };
    for (const auto& [call, picture] : cases) {
        RunScript("hud:" + call);
        EXPECT_EQ(mark->Running() ? mark->SpriteName() : "hidden", picture) << call;
    }
}

TEST_F(Displays, AShieldShowsTheBarForAWhileAndAChatLineItsEmojis) {
    auto display = Manager->CreateHUD(AddMonster(1));
    auto fix = display->UIHUDFix;
    fix->_progressBarHitNum = AddPart<engine::ProgressBar>(display);
    display->Tell(&UIHUDFix::InitShow);
    display->Tell(&UIHUDFix::SetNotHitNum, 0.25f);
    EXPECT_EQ(fix->_progressBarHitNum->Value(), 0.25f);
    EXPECT_EQ(fix->_progressBarHp->Alpha(), 1);
    Step(50);
    EXPECT_EQ(fix->_progressBarHp->Alpha(), 0);

    AddText(1, "#0001");
    AddRow(CFace{.Id = 1, .MemberNum = 1});
    auto line = fix->m_LiaoTianPromptLabel = AddPart<engine::Label>(display);
    fix->m_LiaoTianPrompt = &line->Host();
    line->SetDepth(8);
    line->Host().Add<EmojiComponent>();
    display->Tell(&UIHUDFix::SetLiaoTianPromptContent, "#0001");
    EXPECT_EQ(line->Host().GetInChildren<engine::Sprite>()->Depth(), 7);
}

TEST_F(Displays, NamesShowTheRelationInActivitiesAndTheKillsElsewhere) {
    constexpr int Field = 1, Arena = 2;
    for (int id : {Field, Arena}) {
        MapInfo map;
        map.Id = id;
        map.IsActivityScene = id == Arena ? 3 : 2;
        AddRow(map);
    }
    Define(CTableDefine::PKModelNameColor, "000000");
    AddRow(CPKSystemInfo{.Id = 1, .MinMassacre = 1, .MaxMassacre = 99, .NameColor = "FF0000"});
    AddRow(CPKSystemInfo{.Id = 2, .MinMassacre = 50, .MaxMassacre = 200, .NameColor = "0000FF"});
    const struct {
        int scene, kills, risk;
        CampRelationType relation;
        Color color;
    } cases[] = {{Arena, 50, 0, CampRelationType::Opposed, Color::Red},
                 {Arena, 50, 0, CampRelationType::Neutral, Color::Green},
                 {Field, 0, 1, CampRelationType::Opposed, Color::Black},
                 {Field, -3, 1, CampRelationType::Opposed, Color::Green},
                 {Field, 50, 0, CampRelationType::Opposed, Color::Blue},
                 {Field, 500, 0, CampRelationType::Opposed, Color::White},
                 {9, 0, 0, CampRelationType::Opposed, Color::White}};
    auto display = AddShown(1, {})->HUD;
    for (const auto& c : cases) {
        display->UIHUDFix->_labelName->SetColor(Color::White);
        display->Tell(&UIHUDFix::SetNameColorByKillValue, c.kills, c.risk, c.scene);
        display->Tell(&UIHUDFix::SetNameColor, c.relation, c.scene);
        EXPECT_EQ(display->UIHUDFix->_labelName->Color(), c.color) << c.scene << " " << c.kills;
    }
}

TEST_F(Displays, NumbersAreShownByTheirKindOnLabelsThatAreUsedAgain) {
    const struct {
        engine::Value number;
        const char* text;
    } cases[] = {{12.5f, "12"},   {13.5f, "14"},          {-7.6f, "-8"},
                 {-0.2f, "0"},    {16777217, "16777216"}, {int64_t(16777217), "16777217"},
                 {"miss", "miss"}};
    auto display = AddShown(1, {})->HUD;
    auto part = display->UIHUDFloat[UIHUDFloatType::BeHit];
    for (const auto& c : cases) {
        display->AddFloatText(UIHUDFloatType::BeHit, c.number, nullptr);
        EXPECT_EQ(TextsOf(part), Texts{c.text});
        Step(11);
        EXPECT_FALSE(part->isVisible());
    }
    EXPECT_EQ(part->Placement().ChildCount(), 3);
}

TEST_F(Displays, MadeWhileAPanelHidesThemKeepTheHealthAndGatherNoNumbers) {
    Layer->SetActive(false);
    auto display = AddShown(1, {})->HUD;
    display->Tell(&UIHUDFix::SetHp, 0.25f);
    for (int hit = 0; hit < 10; ++hit) {
        display->AddFloatText(UIHUDFloatType::BeHit, hit, nullptr);
        Step(11);
    }
    Layer->SetActive(true);
    EXPECT_EQ(display->UIHUDFix->_progressBarHp->Value(), 0.25f);
    EXPECT_EQ(display->UIHUDFloat[UIHUDFloatType::BeHit]->Placement().ChildCount(), 0);
}

TEST_F(Displays, HealsComeOneAtATime) {
    auto display = AddShown(1, {})->HUD;
    for (int amount : {1, 2, 3}) display->AddFloatText(UIHUDFloatType::BeHeal, amount, nullptr);
    display->AddFloatText(UIHUDFloatType::Count, 4, nullptr);
    for (const Texts& shown : {Texts{}, {"1"}, {"1", "2"}, {"1", "2", "3"}}) {
        EXPECT_EQ(TextsOf(display->UIHUDFloat[UIHUDFloatType::BeHeal]), shown);
        Step(2);
    }
}

TEST_F(Displays, OnOthersOnlyTheHitsOfTheMainPlayersSideAreShown) {
    enum { Victim = 1, Hero, Pet, Stranger, Wolf, Gone };
    Define(CTableDefine::TypeXiShouTxt, "1");
    Define(CTableDefine::TypeShanBiTxt, "2");
    AddText(1, "absorbed");
    AddText(2, "dodged");
    AddMainPlayer(Hero);
    AddPlayer(Stranger, 9);
    AddMonster(Pet)->BaseAttribute()->MasterCRID = Hero;
    AddMonster(Wolf);
    auto victim = AddShown(Victim, {});
    using Kind = UIHUDFloatType;
    const struct {
        uint32_t attacker;
        int state;
        float value;
        bool wasWorkedOut;
        Kind kind;
        const char* shown;
    } cases[] = {
        {Hero, 1, -37.9f, false, Kind::BeHit, "37"},    {Pet, 6, 0, true, Kind::CriticalBeHit, "0"},
        {Hero, 1, 5, false, Kind::BeHeal, "5"},         {Hero, 0, -5, false, Kind::BeHit, "dodged"},
        {Hero, 10, -5, false, Kind::BeHit, "absorbed"}, {Hero, 1, -5, true, Kind::BeHit, ""},
        {Stranger, 1, -5, false, Kind::BeHit, ""},      {Wolf, 1, -5, false, Kind::BeHit, ""},
        {Gone, 1, -5, false, Kind::BeHit, ""},
    };
    for (const auto& c : cases) {
        auto hit = std::make_shared<SDamageDataInfo>();
        hit->m_wAttackerCRID = c.attacker, hit->m_nBeHitState = c.state, hit->m_fDamageValue = c.value;
        hit->m_bIsCheckClientDamage = c.wasWorkedOut;
        victim->ShowDamage(hit);
        Step();
        EXPECT_EQ(engine::Join(TextsOf(victim->HUD->UIHUDFloat[c.kind]), " "), c.shown) << &c - cases;
        Step(15);
    }
}

TEST_F(Displays, APlayersLinesComeFromHisRecordAndFollowTheServer) {
    Manager->SetHUDPrefabName(10, 1, "Plate");
    AddRow(CTitleInfo{.Id = 4})->TitleType = 1;
    Row<CTitleInfo>(4)->TitleValue = 3;
    AddText(3, "the Brave");
    auto role = std::make_shared<RoleAttribute>();
    role->GlobalDBID = 7, role->TitleId = 4, role->VipLv = 2;
    auto player = Bind<AgentPlayer>(role, BrObjType::CtPlayer, 1);
    Step(2);
    auto fix = player->HUD->UIHUDFix;
    EXPECT_EQ(fix->m_LabelTittle->Text() + fix->m_LabelVipLv->Text(), "the BraveV2");
    player->UpdateActor(NUPL_VIP_LEVEL, Message(uint8_t(11)), 1);
    player->UpdateActor(NUPL_LGS_NAME, Message(std::vector<uint8_t>{'E', 'v', 'e'}), 3);
    EXPECT_EQ(fix->_labelName->Text() + fix->m_LabelVipLv->Text(), "EveV11");
}

TEST_F(Displays, ASecondLineOfABubbleStaysItsOwnTime) {
    Object bubble = Show(R"({"components": [{"class": "Label"}, {"class": "AlphaTween"},
        {"class": "UIAirBladderSay", "m_npcSayContent": "T", "m_tweenAlpha": "T"}]})");
    auto label = bubble->Get<engine::Label>();
    for (const char* line : {"Hello", "Bye"}) {
        bubble->Get<UIAirBladderSay>()->ShowAirBladder(line, 3);
        Step(25);
        EXPECT_EQ(label->Text(), line);
        EXPECT_EQ(label->Alpha(), 1);
    }
    Step(20);
    EXPECT_EQ(label->Alpha(), 0);
}

TEST_F(Displays, APlayerStartsWithItsNameAndSpeaksInOneBubbleForEachLife) {
    Manager->SetHUDPrefabName(10, 1, "Plate");
    Object bubble = MakeTemplate(R"({"components": [{"class": "Label"}, {"class": "AlphaTween"},
        {"class": "UIFollowTarget"}, {"class": "UIAirBladderSay", "m_npcSayContent": "T", "m_tweenAlpha": "T"}]})",
                                 "T");
    Manager->LoadAirBladderSayCompelete(bubble, nullptr);
    Object asleep = engine::SceneObject::Create("Panels");
    asleep->SetActive(false);
    auto role = std::make_shared<RoleAttribute>();
    role->GlobalDBID = 7;
    role->Name = "Ada";
    auto player = Bind<AgentPlayer>(role, BrObjType::CtPlayer, 1);
    Step(2);
    ASSERT_TRUE(player->HUD);
    EXPECT_EQ(player->HUD->UIHUDFix->_labelName->Text(), "Ada");

    player->PanelMng = asleep->Add<CPanelManager>();
    player->PanelMng->PlayerUIHUDManager = Manager;
    engine::Single<Ref<UIHUDManager>>() = Manager.get();
    AddText(1, "Hello");
    AddText(2, "Bye");
    player->NPCSay(1, 3);
    auto first = player->ChatBladderSay;
    ASSERT_TRUE(first);
    EXPECT_EQ(first->m_npcSayContent->Text(), "Hello");
    EXPECT_EQ(first->Placement().LocalPosition().x, 10000) << "it is drawn before it knows its place";
    player->NPCSay(2, 3);
    EXPECT_EQ(first->m_npcSayContent->Text(), "Bye");

    // The line goes over to the next body that he takes on.
    auto last = std::exchange(player, Bind<AgentPlayer>(role, BrObjType::CtPlayer, 1));
    Step(2);
    ASSERT_TRUE(first && !last);
    for (float x : {-1.0f, 1.0f}) {
        player->SetPosition({x, 0, 0});
        Step();
        EXPECT_GT(first->Placement().LocalPosition().x * x, 0);
    }
    player->NPCSay(1, 3);
    EXPECT_EQ(first->m_npcSayContent->Text(), "Hello");
    player->SetAgentAttribute(role);
    Step();
    EXPECT_FALSE(first);
}

TEST_F(Displays, OfANewShapeTellWhatHasChangedWhileItCame) {
    Manager->SetHUDPrefabName(10, 1, "Plate");
    auto change = [this]<class Actor, class Attribute>(const std::shared_ptr<Attribute>& record, BrObjType kind) {
        auto last = Bind<Actor>(record, kind, 1);
        Step(2);
        auto next = Bind<Actor>(record, kind, 1);
        last->UpdateActor(NUPL_HP, Message(25.0f), 4);
        last->UpdateActor(NUPL_LGS_NAME, Message(std::vector<uint8_t>{'E', 'v', 'e'}), 3);
        Step(2);
        EXPECT_TRUE(!last && next);
        const auto& shown = *next->HUD->UIHUDFix;
        EXPECT_EQ(shown._progressBarHp->Value(), 0.25f);
        EXPECT_EQ(shown._progressBarHp->Alpha(), 0) << "nobody has struck";
        EXPECT_EQ(shown._labelName->Text(), "Eve");
    };
    AddRow(MonsterInfo{.Id = 1, .IsShowHp = EMonsterHpType::TypeNormal});
    AddRow(MapNpc{.Id = 2, .NpcNameType = 1, .NpcName = 3});
    auto monster = std::make_shared<MonsterAttribute>();
    monster->ExcelID = 1;
    monster->MapMosterID = 2;
    change.operator()<AgentMonster>(monster, BrObjType::CtMonster);
    auto role = std::make_shared<RoleAttribute>();
    role->GlobalDBID = 7;
    change.operator()<AgentPlayer>(role, BrObjType::CtPlayer);
}

TEST_F(Displays, ACreatureIsNamedAtOnceAndWaitsForItsMastersColour) {
    AddRow(MonsterInfo{.Id = 1});
    AddRow(MapNpc{.Id = 2, .NpcNameType = 1, .NpcName = 3});
    AddText(3, "Wolf");
    Define(CTableDefine::TypeColorAlliedName, "<{0}>");
    auto creature = std::make_shared<MonsterAttribute>();
    creature->ExcelID = 1;
    creature->MapMosterID = 2;
    creature->MasterCRID = 9;
    auto wolf = Bind<AgentMonster>(creature, BrObjType::CtMonster, 1);
    Step(2);
    ASSERT_TRUE(wolf->HUD);
    EXPECT_EQ(wolf->HUD->UIHUDFix->_labelName->Text(), "<Wolf>");
    EXPECT_TRUE(Scene->Objects.NeedRefreshHudDic->Contains(9));
    AddPlayer(9, 7);
    EXPECT_FALSE(Scene->Objects.NeedRefreshHudDic->Contains(9));
}

TEST_F(Displays, AnEnemyWhoWasThereFirstIsSeenAsOneOnceThePlayerComes) {
    AddRow(MonsterInfo{.Id = 1, .IsShowHp = EMonsterHpType::TypeShow});
    AddRow(MapNpc{.Id = 2, .NpcNameType = 1, .NpcName = 3});
    AddText(3, "Wolf");
    Define(CTableDefine::TypeColorAlliedName, "<{0}>");
    Define(CTableDefine::TypeColorOpposedName, "!{0}!");
    AddRow(CAidate{});
    std::vector<Ref<AgentMonster>> wolves;
    for (int crid : {4, 5}) {
        auto attribute = std::make_shared<MonsterAttribute>();
        attribute->ExcelID = 1;
        attribute->MapMosterID = 2;
        wolves.push_back(Bind<AgentMonster>(attribute, BrObjType::CtMonster, crid));
        attribute->Camp = CampType::CT_Opposed_P;
    }
    wolves[1]->UpdateActor(NUPL_LGS_NAME, Message(std::vector<uint8_t>{'F', 'a', 'n', 'g'}), 4);
    Step(2);
    auto bar = [](const auto& wolf) { return wolf->HUD->UIHUDFix->_progressBarForeground; };
    EXPECT_EQ(wolves[0]->HUD->UIHUDFix->_labelName->Text(), "<Wolf>");
    EXPECT_EQ(bar(wolves[0])->GradientTop(), Color::Green);

    AddMainPlayer(1);
    EXPECT_EQ(wolves[0]->HUD->UIHUDFix->_labelName->Text(), "!Wolf!");
    EXPECT_EQ(wolves[1]->HUD->UIHUDFix->_labelName->Text(), "Fang") << "as the servers have renamed it";
    for (const auto& wolf : wolves) {
        EXPECT_EQ(bar(wolf)->GradientTop(), Color::Red);
        EXPECT_EQ(wolf->HUD->UIHUDFix->_progressBarHp->Alpha(), 1);
    }
}

TEST_F(Displays, TheBuffPanelGetsTheWholeListOfAnActor) {
    RunScript(R"lua(
        BuffListPanel = {}
        for _, name in ipairs({"Player", "OtherPlayer", "Boss"}) do
            BuffListPanel["Set" .. name .. "BuffData"] = function(list)
                local buffs = {}
                for i = 0, list.Count - 1 do buffs[i + 1] = list[i].BuffId .. ":" .. list[i].Time end
                Record(name)(unpack(buffs))
            end
        end
    )lua");
    AddMainPlayer(1);
    AddPlayer(2, 5);
    AddMonster(3);
    constexpr int64_t startOfYear1 = -62'135'596'800;
    Ioo::TimerManager()->SetCurrentTime(startOfYear1);
    Scene->UIBuffManager->UpdataBuff(Message(7, 1, 30, uint8_t(1)));
    EXPECT_EQ(TakeCalls(), "Player(7:-1)") << "before the servers first tell the time";
    Ioo::TimerManager()->SetCurrentTime(1000);
    const struct {
        int buff, crid, seconds;
        const char* calls;
    } cases[] = {{7, 1, 30, "Player(7:1030)"},
                 {8, 1, -1, "Player(7:1030,8:-1)"},
                 {7, 1, 5, "Player(7:1005,8:-1)"},
                 {7, 1, -5, "Player(8:-1)"},
                 {0, 2, 5, "OtherPlayer()"},
                 {7, 3, 0, "Boss()"},
                 {7, 4, 5, ""}};
    for (const auto& c : cases) {
        Scene->UIBuffManager->UpdataBuff(Message(c.buff, c.crid, c.seconds, uint8_t(1)));
        EXPECT_EQ(TakeCalls(), c.calls);
    }

    // When many have passed by, actors out of sight keep only the buffs that still last.
    Scene->UIBuffManager->UpdataBuff(Message(7, 5, 500, uint8_t(1)));
    Ioo::TimerManager()->SetCurrentTime(1100);
    for (int crid = 100; crid < 200; ++crid) Scene->UIBuffManager->UpdataBuff(Message(7, crid, 5, uint8_t(1)));
    for (auto [crid, calls] : {std::pair(4, "Boss()"), std::pair(5, "Boss(7:1500)")}) {
        AddMonster(crid);
        TakeCalls();
        Scene->UIBuffManager->UpdateBuffInfos(crid);
        EXPECT_EQ(TakeCalls(), calls);
    }
}

TEST_F(Displays, ShowWhatTheServerTellsOfTheirActors) {
    Shell->Add<NetworkManager>()->Handlers = AllMessageHandlers();
    Manager->SetHUDPrefabName(10, 1, "Plate");
    auto receive = [&](int id, const auto&... values) {
        NetworkManager::AddEvent(uint16_t(id), Message(values...));
        Step(2);
    };
    auto set = [&](int crid, int property, const auto&... values) {
        receive(GMI_STOC_UPDATE_OBJ, uint8_t(1), ObjectUpdate(crid, 1, uint16_t(property), values...));
    };
    auto addMark = [](const Ref<UIHUDFix>& part) {
        return engine::SceneObject::Create("Mark", &part->Placement())->Add<engine::Sprite>();
    };

    // A monster that came first must not keep the players from their marks.
    auto guard = AddShown(1, {})->HUD->UIHUDFix;
    auto hero = AddMainPlayer(2)->HUD, mate = AddPlayer(3, 30)->HUD;
    guard->m_SpFightState = addMark(guard);
    mate->UIHUDFix->m_SpriteBorderWarLetterSp = addMark(mate->UIHUDFix);
    for (uint8_t on : {uint8_t(0), uint8_t(1)}) {
        set(1, NUPL_NPC_FIGHT_STATE, on);
        set(3, NUPL_CAMP_BORDER_LATTER, int(on));
        EXPECT_EQ(guard->m_SpFightState->Host().Active(), on);
        EXPECT_EQ(mate->UIHUDFix->m_SpriteBorderWarLetterSp->Host().Active(), on);
    }
    set(3, NUPL_LGS_NAME, uint8_t(3), uint8_t('B'), uint8_t('o'));
    set(3, NUPL_VIP_LEVEL, uint8_t(7));
    EXPECT_EQ(mate->UIHUDFix->_labelName->Text(), "Bo");
    EXPECT_EQ(mate->UIHUDFix->m_LabelVipLv->Text(), "V7");

    // Marks go with what they stand for.
    auto camp = addMark(mate->UIHUDFix);
    mate->UIHUDFix->_BattleMode = &camp->Host();
    Define(CTableDefine::LianMengCampIcon, "1");
    AddRow(AltaInfo{1, "Icons", "lion"});
    AddText(8, "Hunter");
    constexpr int hunter = 1, picture = 2;
    AddRow(CTitleInfo{.Id = hunter, .TitleType = 1, .TitleValue = 8});
    AddRow(CTitleInfo{.Id = picture, .TitleType = 2, .TitleValue = 1});
    for (bool has : {true, false}) {
        set(3, NUPL_GAME_UNIT, uint8_t(has));
        set(3, NUPL_PRAISE_NAME, has ? hunter : picture);
        EXPECT_EQ(camp->SpriteName(), has ? "lion" : "");
        EXPECT_EQ(mate->UIHUDFix->m_LabelTittle->Text(), has ? "Hunter" : "");
    }

    // Only members of the own team show their health.
    auto showsHealth = [&] { return mate->UIHUDFix->_progressBarHp->Alpha() == 1; };
    set(3, NUPL_TEAM_ID, 4);
    EXPECT_FALSE(showsHealth());
    set(2, NUPL_TEAM_ID, 4);
    EXPECT_TRUE(showsHealth());
    set(2, NUPL_TEAM_ID, 0);
    EXPECT_FALSE(showsHealth());

    // Experience with a team's bonus rises over the head; that of a mission is the screen's.
    for (auto [constant, text] : {std::pair(3073, "Exp"), {3074, "Team"}}) {
        Define(constant, std::to_string(constant));
        AddText(constant, text);
    }
    std::vector<int> onScreen;
    Scene->UserInfo()->PlayGetExpEffect = [&](int amount) { onScreen.push_back(amount); };
    receive(GMI_STOC_GET_EXP, int64_t(50), uint8_t(29), 8);
    receive(GMI_STOC_GET_EXP, int64_t(70), uint8_t(1));
    EXPECT_EQ(TextsOf(hero->UIHUDFloat[UIHUDFloatType::GetExp]), (Texts{"42", "Exp", "Team8"}));
    EXPECT_EQ(onScreen, std::vector{70});
}

TEST_F(Displays, AreSeenWhileNobodyHidesThem) {
    auto alive = AddShown(1, {}), dead = AddShown(2, {}), away = AddShown(3, {});
    auto seen = [&] {
        std::string text;
        for (const auto& actor : {alive, dead, away}) text += actor->HUD->UIHUDFix->Host().Active() ? '1' : '0';
        return text;
    };
    dead->SetRoleDeath(0);
    Scene->AgentManager->SetAgentLayer(away, false);
    EXPECT_EQ(seen(), "100");
    Manager->FoldAway(true);
    auto late = AddShown(4, {});
    EXPECT_EQ(seen(), "000");
    EXPECT_FALSE(late->HUD->UIHUDFix->Host().Active());
    Manager->FoldAway(false);
    EXPECT_EQ(seen(), "100");
    EXPECT_TRUE(late->HUD->UIHUDFix->Host().Active());
    Manager->FoldAway(true);
    Scene->AgentManager->SetAgentLayer(away, true);
    EXPECT_EQ(seen(), "000");
    Manager->FoldAway(false);
    EXPECT_EQ(seen(), "101");
}

TEST_F(Displays, TellFriendFromFoeAfterEveryChange) {
    constexpr int Arena = 2;
    AddRow(MapInfo{.Id = Arena})->IsActivityScene = 1;
    Scene->SceneID = Arena;
    Define(CTableDefine::TypeFightModelUnlock, "30");
    Manager->SetHUDPrefabName(10, 1, "Plate");
    auto self = AddMainPlayer(2), other = AddPlayer(3, 30);
    self->RoleAttribute->Level = other->RoleAttribute->Level = 40;
    auto set = [&](int crid, int property, const auto&... values) {
        Scene->AgentManager->ClientReceiveUpDateObj(
            Message(uint8_t(1), ObjectUpdate(crid, 1, uint16_t(property), values...)));
    };
    auto isFoe = [&] { return other->HUD->UIHUDFix->_labelName->Color() == Color::Red; };
    constexpr uint16_t fightsAll = 2, fightsOtherGuilds = 4;
    set(2, NUPL_PK_SWITCH, fightsAll);
    EXPECT_TRUE(isFoe());
    set(3, NUPL_TEAM_ID, 4);
    EXPECT_TRUE(isFoe());
    set(2, NUPL_TEAM_ID, 4);
    EXPECT_FALSE(isFoe()) << "a new team mate";
    set(3, NUPL_TEAM_ID, 0);
    EXPECT_TRUE(isFoe());
    set(3, NUPL_LEVEL, uint16_t(10), uint16_t(0));
    EXPECT_FALSE(isFoe()) << "beginners are protected";
    set(3, NUPL_LEVEL, uint16_t(40), uint16_t(0));
    EXPECT_TRUE(isFoe());
    set(2, NUPL_PK_SWITCH, fightsOtherGuilds);
    for (int crid : {2, 3}) {
        EXPECT_TRUE(isFoe());
        set(crid, NUPL_FACTION_ID, 9);
    }
    EXPECT_FALSE(isFoe()) << "of the same guild";
}
