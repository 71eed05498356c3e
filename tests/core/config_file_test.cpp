#include "core/config_file.h"

#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "tests/support/log_recorder.h"

using Lines = std::vector<std::string>;

TEST(ConfigFile, ReadsWhatTheApplicationIsShippedWith) {
    engine::App app;
    LogRecorder warnings(engine::LogKind::Warning);
    auto file = ConfigFile::ParseOrNull(
        "ConfigFormat：\r\n  Regional：5\r\n  ProgramVersion ：3\r\n  IsDebug：tRUE\r\n"
        "  SocketUrl：http://a:80/x ：cut\n\n  SocketIp：10.0.0.1:5585\n  SocketIp：10.0.0.2:5585\n"
        "  MessageInfo：\n      MType：4\n      MTitle：Update\n      MContent：({0}MB)\n      MButtonType：1\n"
        "  MessageInfo：\n      MType：1\n  EndOfFile \n  Tip：\n      TType：2\n      TContent：Loading ...\n");
    ASSERT_TRUE(file);
    EXPECT_EQ(file->Regional, 5);
    EXPECT_TRUE(file->IsDebug);
    EXPECT_EQ(file->SocketUrl, "http://a:80/x");
    EXPECT_EQ(file->SocketIps, (Lines{"10.0.0.1:5585", "10.0.0.2:5585"}));
    EXPECT_EQ(file->MessageTextInfoDic.Keys(), (std::vector<LoadErrorType>{LET_MustDownload, LET_ZlsError}));
    EXPECT_EQ(file->MessageTextInfoDic[LET_MustDownload].Title, "Update");
    EXPECT_EQ(file->LoadTipInfoDic[LTT_Download], "Loading ...");
    // The blank before the colon belongs to the key.
    EXPECT_EQ(file->ProgramVersion, 0);
    EXPECT_EQ(warnings.Texts, Lines{"Unhandled Config line: 'ProgramVersion ：3'"});
}

TEST(ConfigFile, RefusesWhatIsDamaged) {
    EXPECT_FALSE(ConfigFile::ParseOrNull("Regional：5\n"));
    const char* const texts[] = {
        "Regional：five",
        "IsDebug：1",
        "MTitle：Update",
        "TType：1",
        "Tip\nTType：1\nTip\nTType：1",
        "MessageInfo\nMType：1\nMessageInfo\nMType：1",
    };
    for (const char* text : texts) {
        EXPECT_THROW(ConfigFile::ParseOrNull(std::string(text) + "\nEndOfFile"), std::invalid_argument) << text;
    }
}

TEST(ConfigFile, IsWrittenAsItIsRead) {
    engine::App app;
    auto& roots = engine::Single<engine::DataRoots>();
    roots.Shipped = roots.Writable;
    EXPECT_FALSE(ConfigFile::LoadConfig());
    const std::string text =
        "ConfigFormat：\n  Regional：5\n  ProgramVersion：3\n  IsDebug：True\n  LogType：2\n"
        "  IsSwitchBackground：False\n  BackgroundMaxNum：0\n  SocketUrl：http://a/\n  SocketIp：b:1\n"
        "  TestSocketUrl：\n  MessageInfo：\n      MType：4\n      MTitle：T\n      MContent：C\n"
        "      MButtonType：1\n      MLeft：L\n      MRight：R\n  Tip：\n      TType：2\n      "
        "TContent：C\nEndOfFile\n";
    ConfigFile::ParseOrNull(text)->SaveToFile(roots.Writable);
    EXPECT_EQ(engine::File::ReadText(roots.Writable + "/Config.bytes"), text);

    auto file = ConfigFile::LoadConfig();
    ASSERT_TRUE(file);
    EXPECT_FALSE(ConfigFile::IsCounterpart(file.get(), ConfigFile::ParseOrNull(text).get()));
    auto other = *file;
    other.SocketIps = {"b:2"};
    EXPECT_TRUE(ConfigFile::IsCounterpart(file.get(), &other));
    other.SocketIps = {};
    EXPECT_TRUE(ConfigFile::IsCounterpart(file.get(), &other));
}
