#include "update/on_demand/web_bundle_prompt_manager.h"

#include <gtest/gtest.h>

#include <thread>

#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "tests/support/panels.h"
#include "ui/load_prompt_manager.h"
#include "update/on_demand/web_bundle_download_panel.h"
#include "update/on_demand/web_bundle_manager.h"
#include "world/main_player_info.h"

using engine::Ref;
using engine::SceneObject;
using Notice = Events::DownloadEvent;
using Info = std::shared_ptr<WebBundleInfo>;

namespace {

class WebBundlePrompt : public testing::Test, protected PanelShell {
 protected:
    WebBundlePrompt() {
        Assets->LKGManifest = std::make_shared<CAssetManifest>();
        for (const char* hash : {"a", "b"}) {
            auto entry = AddEntry(*Assets->LKGManifest, hash);
            entry->Hash = hash;
            entry->Length = 1048576;
            entry->DownloadMode = BundleDownloadMode::Web;
            engine::File::WriteText(AssetPath::WebBundlePath() + "/" + hash + "_temp", "x");
        }
        EventDispatcher::TriggerEvent(Events::AssetDownloadEvent::DownloadSucceed);
        while (Bundles->BundlesSize == 0) App.Step();
        A = Bundles->m_Bundles["a"];
        B = Bundles->m_Bundles["b"];
        RunScript(R"(
            calls = ''
            WebDownloadPanel = {}
            for _, name in ipairs({'Confirm', 'Complete', 'Error', 'Finish'}) do
                WebDownloadPanel['Download' .. name] = function(info, awaited)
                    calls = calls .. name .. (info and info.hash or '') .. tostring(awaited) .. ' '
                end
            end
        )");
    }

    void Ask(const Info& info, int& answer) {
        engine::Callback<bool> callback = [&answer](bool success) { answer = success; };
        EventDispatcher::TriggerEvent(Notice::DownloadWebBundleConfirm, info, callback);
    }
    // The calls of the scripts since the last time.
    static std::string Calls() { return RunScript("local result = calls calls = '' return result"); }

    static Ref<SceneObject> MakePanel() {
        auto panel = SceneObject::Create("Panel");
        for (const char* path :
             {"Content/Button-QueDing", "Content/Button-FanHui", "Content/Label-Content", "State/Button/Label",
              "State/Button/Icon", "DownContent/Button-Pause", "DownContent/Button-Continue",
              "DownContent/Button-FanHui", "DownContent/Label-Content"}) {
            Ref<SceneObject> object = panel;
            for (const std::string& name : engine::Split(path, '/')) {
                Ref<SceneObject> child = object->Find(name);
                object = child ? child : SceneObject::Create(name, &object->Placement());
            }
            object->Add<engine::Label>();
        }
        return panel;
    }
    static void Click(const Ref<SceneObject>& panel, const char* path) {
        engine::EventListener::Of(panel->Find(path))->OnClick();
    }
    static std::string TextOf(const Ref<SceneObject>& panel, const char* path) {
        return panel->Find(path)->Get<engine::Label>()->Text();
    }

    Ref<CWebBundleManager> Bundles = Assets->WebBundleManager;
    Ref<CWebBundlePromptManager> Prompt = Scene->UserInfo()->WebBundlePromptManager;
    Info A, B;
};

}  // namespace

TEST_F(WebBundlePrompt, OneAnswerCountsForAllBundles) {
    int first = -1, second = -1;
    Ask(A, first);
    Ask(B, second);
    EXPECT_EQ(Calls(), "Confirmanil Confirmbnil ");
    Prompt->OnConfirm(true);
    EXPECT_TRUE(Bundles->IsLoading());
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloaded, B);
    // Other bundles are still on their way.
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadError, A);
    EXPECT_EQ(Calls(), "Completebnil ");
    EXPECT_EQ(second, -1);
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadFinish);
    EXPECT_EQ(Calls(), "Finishnil ");
    EXPECT_EQ(first, -1);
    EXPECT_EQ(second, 1);
}

TEST_F(WebBundlePrompt, InTheCnBranchAnAnswerCountsForOneBundle) {
    Constants::Instance().branch = "cn";
    int answer = -1;
    Ask(A, answer);
    Prompt->OnConfirm(false);
    EXPECT_EQ(answer, 0);
    EXPECT_EQ(Bundles->GetLoadingCount(), 2);

    Ask(A, answer);
    Prompt->OnConfirm(true);
    EXPECT_FALSE(Bundles->IsLoading());
    EXPECT_EQ(Bundles->GetLoadingCount(), 3);
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadError, B);
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadError, A);
    EXPECT_EQ(Calls(), "Confirmanil Confirmanil Errorbfalse Erroratrue ");

    // During the background pass nobody asks.
    Bundles->StartDownload();
    Ask(B, answer);
    EXPECT_EQ(Calls(), "");
    EXPECT_EQ(Bundles->GetLoadingCount(), 4);
}

TEST_F(WebBundlePrompt, AnAbandonedBundleAnswersForNoOther) {
    Constants::Instance().branch = "cn";
    int first = -1, second = -1;
    // The whole bundle is there already.
    engine::File::WriteText(AssetPath::WebBundlePath() + "/a_temp", std::string(A->totalBytes(), 'x'));
    Ask(A, first);
    Prompt->OnConfirm(true);
    Ask(B, second);
    for (int i = 0; i < 3000 && A->state != WebBundleInfo::State::Downloaded; ++i) {
        App.Step(0.05f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(A->state, WebBundleInfo::State::Downloaded);
    EXPECT_EQ(first, -1);
    EXPECT_EQ(second, -1);

    Prompt->Forget();
    Prompt->OnConfirm(false);
    EXPECT_EQ(second, -1);
}

TEST_F(WebBundlePrompt, ScriptsReachTheBundles) {
    RunScript(R"(
        function read(prompt, info)
            local bundles = CWebBundleManager.Instance
            assert(not pcall(function() info.bundleInfo = nil end))
            return prompt.IsTwBranch, prompt.WebBundleManager == bundles, bundles:GetInfo(info.bundleInfo) == info,
                info.hash, info.intState, info.totalBytes, info.progress, bundles.DownloadSize, bundles:IsComplete()
        end)");
    auto results = LuaScriptMgr::Instance().CallLuaFunction("read", {Prompt, A});
    EXPECT_EQ(engine::Value(*results).ToText(), "True, True, True, a, 2, 1048576, 0, 2, False");
}

TEST_F(WebBundlePrompt, ThePanelPausesTheBackgroundPass) {
    auto panel = MakePanel();
    panel->Add<CWebBundleDownloadPanel>();
    auto click = [&](const char* path) { Click(panel, path); };
    click("DownContent/Button-Continue");
    EXPECT_TRUE(Bundles->IsLoading());
    EXPECT_TRUE(panel->Find("DownContent/Button-Pause")->Active());
    EXPECT_FALSE(panel->Find("State/Button/Icon")->Active());
    click("DownContent/Button-Pause");
    EXPECT_FALSE(Bundles->IsLoading());
    EXPECT_TRUE(panel->Find("State/Button/Icon")->Active());
    click("State/Button");
    EXPECT_EQ(TextOf(panel, "DownContent/Label-Content"), "正在下载场景资源, 总大小2M, 已下载0K");
    click("DownContent/Button-FanHui");
    EXPECT_FALSE(panel->Find("DownContent")->Active());
    EXPECT_EQ(CWebBundleDownloadPanel::GetSizeText(1048576), "1024K");
    EXPECT_EQ(CWebBundleDownloadPanel::GetSizeText(1300000), "1.24M");
}

TEST_F(WebBundlePrompt, ThePanelAsksShowsThePercentAndQuitsAtANo) {
    AddText(9075, "Fetch {0}?");
    AddText(9077, "{1} of {0}");
    AddPanels({{ENUM_PANEL_WEBBUNDLE, "Download"}});
    Create(ENUM_PANEL_WEBBUNDLE);
    auto parts = MakePanel();
    auto panel = parts->Add<CWebBundleDownloadPanel>();
    std::vector<bool> answers;
    auto ask = [&] { panel->LoadScenePrompt(A->bundleInfo, [&](bool isOk) { answers.push_back(isOk); }); };
    ask();
    EXPECT_EQ(TextOf(parts, "Content/Label-Content"), "Fetch 1024K?");
    Click(parts, "Content/Button-QueDing");
    EXPECT_FALSE(parts->Find("Content")->Active());

    panel->OnProgressCallback(0.426f);
    EXPECT_EQ(TextOf(parts, "State/Button/Label"), "43%");
    EXPECT_EQ(TextOf(parts, "DownContent/Label-Content"), "0K of 2M");
    EXPECT_TRUE(Panels->IsOpenPanel(ENUM_PANEL_WEBBUNDLE));
    panel->Close();
    EXPECT_FALSE(Panels->IsOpenPanel(ENUM_PANEL_WEBBUNDLE));
    // The question is forgotten.
    Click(parts, "Content/Button-QueDing");

    ask();
    EXPECT_TRUE(parts->Find("Content")->Active());
    EXPECT_FALSE(App.QuitRequested());
    Click(parts, "Content/Button-FanHui");
    EXPECT_TRUE(App.QuitRequested());
    EXPECT_EQ(answers, (std::vector{true, false}));
}

TEST_F(WebBundlePrompt, TheLoadingScreenTellsTheProgressOfTheAwaitedBundle) {
    AddPanels({{ENUM_PANEL_LOADING, "Loading"}});
    Create(ENUM_PANEL_LOADING, false);
    auto message =
        SceneObject::Create("Message", &Panels->GetPanel(ENUM_PANEL_LOADING)->Placement())->Add<engine::Label>();
    Scene->UserInfo()->LoadPromptManager->InitUI(*Scene->UserInfo());
    for (int frame = 0; frame < 300 && !message->Host().ActiveInTree(); ++frame) App.Step();
    auto after = [&](const Info& info) {
        EventDispatcher::TriggerEvent(Notice::WebBundleDownloadProgress, info);
        return message->Text();
    };
    A->downloadBytes = 300000;
    Bundles->DownloadSize = 1300000;
    EXPECT_EQ(after(A), "");

    int answer = -1;
    Ask(A, answer);
    EXPECT_EQ(after(B), "1.24/2.00M");
    Constants::Instance().branch = "cn";
    AddText(9076, "Fetching {0}");
    EXPECT_EQ(after(B), "1.24/2.00M");
    EXPECT_EQ(after(A), "Fetching 292/1024K");
    Prompt->OnConfirm(false);
    EXPECT_EQ(message->Text(), "");
}
