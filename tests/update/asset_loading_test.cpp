#include "update/asset_loading.h"

#include <thread>

#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/assets/instantiate.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/slider.h"
#include "exposed.h"
#include "shell/game_manager.h"
#include "tests/support/content.h"
#include "update/async_download.h"

using engine::Ref;
using engine::SceneObject;

namespace {

class UpdateScreen : public testing::Test {
 protected:
    UpdateScreen() {
        ExposeGame();
        auto config = std::make_shared<ConfigFile>();
        config->MessageTextInfoList = {{LET_MustDownload, "title", "get {0}", 2, "no", "yes"},
                                       {LET_SelectDownload, "", "", 1, "no", "yes"},
                                       {LET_VersionError, "", "", 1, "", ""}};
        config->LoadTipInfoList = {{LTT_Download, "loading"}, {LTT_UnZip, "unpacking"}};
        config->RefreshFileLists();
        Constants::Instance().ConfigFile = config;
        Screen = engine::Instantiate(MakeTemplate(R"({
            "name": "Screen", "components": [{"class": "AssetLoading", "m_LoadTipText": "Screen/Tip",
                "m_LoadSlider": "Screen/Bar", "m_Texture": "Screen/Picture", "m_MessageTextBox": "Screen/Box",
                "m_MessageTitle": "Screen/Box/Title", "m_MessageText": "Screen/Box/Text",
                "m_NormalButton": "Screen/Box/Two", "m_NormalFanHuiButton": "Screen/Box/Two/Left",
                "m_NormalQueDingButton": "Screen/Box/Two/Right", "m_SpecialButton": "Screen/Box/One",
                "m_SpecialQueDingLabel": "Screen/Box/One"}],
            "children": [
                {"name": "Tip", "components": [{"class": "Label"}]},
                {"name": "Bar", "components": [{"class": "Slider"}]},
                {"name": "Picture", "components": [{"class": "Picture"}]},
                {"name": "Box", "active": false, "children": [
                    {"name": "Title", "components": [{"class": "Label"}]},
                    {"name": "Text", "components": [{"class": "Label"}]},
                    {"name": "Two", "children": [{"name": "Left"}, {"name": "Right"}]},
                    {"name": "One", "components": [{"class": "Label"}]}]}]})"));
        App.Step();
    }

    std::string Text(const char* label) { return Screen->Find(label)->Get<engine::Label>()->Text(); }
    float Bar() { return Screen->Find("Bar")->Get<engine::Slider>()->Value(); }
    void Press(const char* button) { engine::EventListener::Of(Screen->Find(button))->OnClick(); }
    template <class... A>
    static void Raise(const char* event, const A&... arguments) {
        EventDispatcher::TriggerEvent(event, arguments...);
    }

    engine::App App;
    Ref<SceneObject> Screen;
};

using Version = Events::GameVersionUpdateEvent;
using Load = Events::AssetLoadEvent;

}  // namespace

TEST_F(UpdateScreen, ShowsProgressOfTheWorkersStepByStep) {
    Raise(Load::Download, 0.5f, int64_t(10) << 20);
    EXPECT_EQ(Text("Tip"), "loading(5.00MB/10.00MB)");
    EXPECT_EQ(Bar(), 0.5f);

    auto texture = Ref(new engine::Texture(2, 2));
    std::jthread([&] {
        Raise(Load::MergeFile, 1.0f);
        for (float value : {0.25f, 0.5f, 1.0f}) Raise(Load::UnZip, value);
        Raise(Version::SwitchBackground, texture);
    }).join();
    for (float value : {0.2f, 0.4f, 0.6f, 1.0f}) {
        App.Step();
        EXPECT_FLOAT_EQ(Bar(), value);
        EXPECT_EQ(Text("Tip"), "unpacking");
    }
    EXPECT_EQ(Screen->Find("Picture")->Get<engine::Picture>()->Texture(), texture);

    // The next step does not wait for the rest of the last one.
    Raise(Load::UnZip, 0.0f);
    Raise(Load::Load, 0.75f);
    App.Step();
    EXPECT_EQ(Bar(), 0.75f);

    Raise(Events::GameManagerEvent::Startup);
    EXPECT_FALSE(Screen->Find("Bar")->Active() || Screen->Find("Picture")->Active() || Screen->Find("Tip")->Active());
}

TEST_F(UpdateScreen, ShowsTheMessagesOfTheConfiguration) {
    Raise(Version::Download, LET_MustDownload, int64_t(3) << 19, Ref<CAsyncDownload>());
    EXPECT_TRUE(Screen->Find("Box")->Active());
    EXPECT_EQ(Text("Box/Title"), "title");
    EXPECT_EQ(Text("Box/Text"), "get (1.50MB)");
    EXPECT_EQ(Text("Box/One"), "yes");
    EXPECT_TRUE(Screen->Find("Box/One")->Active());
    EXPECT_FALSE(Screen->Find("Box/Two")->Active());
    // There is no text for this one.
    Raise(Events::NetWorkEvent::ZLSError, LET_ZlsError);
    EXPECT_FALSE(Screen->Find("Box")->Active());
}

TEST_F(UpdateScreen, TheEnterKeyAnswersTheQuestion) {
    auto pressEnter = [this] {
        engine::Single<engine::Input>().KeyDown(engine::Key::Enter);
        App.Step();
    };
    pressEnter();
    EXPECT_TRUE(engine::Single<engine::Device>().OpenedAddresses.empty());
    Raise(Version::UpdateGamePack, LET_VersionError);
    pressEnter();
    EXPECT_EQ(engine::Single<engine::Device>().OpenedAddresses.size(), 1u);
}

TEST_F(UpdateScreen, OpensTheStoreForANewerProgram) {
    Constants::Instance().ProgramVersion = 1;
    CAsyncDownload::DownloadLatestContentCore("", 1, {.LowFormulaVersion = 2}, 4, nullptr);
    EXPECT_TRUE(Screen->Find("Box")->Active());
    Press("Box/Two/Right");
    EXPECT_EQ(engine::Single<engine::Device>().OpenedAddresses.size(), 1u);
    EXPECT_FALSE(App.QuitRequested());
    Press("Box/Two/Left");
    EXPECT_TRUE(App.QuitRequested());
}
