#include "update/on_demand/web_bundle_prompt_manager.h"

#include <gtest/gtest.h>

#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "tests/support/game_shell.h"
#include "tests/support/scripts.h"
#include "update/on_demand/web_bundle_download_panel.h"
#include "update/on_demand/web_bundle_manager.h"
#include "world/main_player_info.h"

using engine::Ref;
using engine::SceneObject;
using Notice = Events::DownloadEvent;
using Info = std::shared_ptr<WebBundleInfo>;

namespace {

class WebBundlePrompt : public testing::Test, protected GameShell {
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
    // What the scripts were told since the last time.
    static std::string Calls() { return RunScript("local result = calls calls = '' return result"); }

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
    // Others are still on their way.
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadError, A);
    EXPECT_EQ(Calls(), "Completebnil ");
    EXPECT_EQ(second, -1);
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadFinish);
    EXPECT_EQ(Calls(), "Finishnil ");
    EXPECT_EQ(first, -1);
    EXPECT_EQ(second, 1);
}

TEST_F(WebBundlePrompt, OrForOneOfThem) {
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

TEST_F(WebBundlePrompt, ScriptsReachTheBundles) {
    RunScript(R"(
        function read(prompt, info)
            local bundles = CWebBundleManager.Instance
            return prompt.IsTwBranch, prompt.WebBundleManager == bundles, bundles:GetInfo(info.bundleInfo) == info,
                info.hash, info.intState, info.totalBytes, info.progress, bundles.DownloadSize, bundles:IsComplete()
        end)");
    auto results = LuaScriptMgr::Instance().CallLuaFunction("read", {Prompt, A});
    EXPECT_EQ(engine::Value(*results).ToText(), "True, True, True, a, 2, 1048576, 0, 2, False");
}

TEST_F(WebBundlePrompt, ThePanelPausesTheBackgroundPass) {
    auto panel = SceneObject::Create("Panel");
    for (const char* path : {"Content/Button-QueDing", "Content/Button-FanHui", "Content/Label-Content",
                             "State/Button/Label", "State/Button/Icon", "DownContent/Button-Pause",
                             "DownContent/Button-Continue", "DownContent/Button-FanHui", "DownContent/Label-Content"}) {
        Ref<SceneObject> object = panel;
        for (const std::string& name : engine::Split(path, '/')) {
            Ref<SceneObject> child = object->Find(name);
            object = child ? child : SceneObject::Create(name, &object->Placement());
        }
        object->Add<engine::Label>();
    }
    panel->Add<CWebBundleDownloadPanel>();
    auto click = [&](const char* path) { engine::EventListener::Of(panel->Find(path))->OnClick(); };
    click("DownContent/Button-Continue");
    EXPECT_TRUE(Bundles->IsLoading());
    EXPECT_TRUE(panel->Find("DownContent/Button-Pause")->Active());
    EXPECT_FALSE(panel->Find("State/Button/Icon")->Active());
    click("DownContent/Button-Pause");
    EXPECT_FALSE(Bundles->IsLoading());
    EXPECT_TRUE(panel->Find("State/Button/Icon")->Active());
    click("State/Button");
    EXPECT_EQ(panel->Find("DownContent/Label-Content")->Get<engine::Label>()->Text(),
              "正在下载场景资源, 总大小2M, 已下载0K");
    EXPECT_EQ(CWebBundleDownloadPanel::GetSizeText(1048576), "1024K");
    EXPECT_EQ(CWebBundleDownloadPanel::GetSizeText(1300000), "1.24M");
}
