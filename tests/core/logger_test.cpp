#include "core/logger.h"

#include <thread>

#include "engine/base/date_time.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "tests/support/log_recorder.h"

using engine::DateTime;
using engine::LogKind;
using Lines = std::vector<std::string>;

TEST(Logger, TheLevelDecidesWhatIsWritten) {
    engine::App app;
    LogRecorder errors(LogKind::Error), warnings(LogKind::Warning), texts(LogKind::Log);
    const struct {
        int level;
        size_t errors, warnings, texts;
    } cases[] = {{0, 0, 0, 0}, {1, 1, 0, 0}, {2, 1, 1, 0}, {3, 1, 1, 1}, {4, 1, 1, 1}};
    for (const auto& c : cases) {
        Logger::SetLogLevel(c.level);
        Logger::SetLogLevel(7);
        EXPECT_EQ(Logger::logLevel(), c.level);
        for (auto* capture : {&errors, &warnings, &texts}) capture->Texts.clear();
        Logger::LogError("e");
        Logger::LogWarning("w");
        Logger::Log("l");
        EXPECT_EQ(errors.Texts.size(), c.errors) << c.level;
        EXPECT_EQ(warnings.Texts.size(), c.warnings) << c.level;
        EXPECT_EQ(texts.Texts.size(), c.texts) << c.level;
    }
}

TEST(Logger, AStepIsInTheLogAndNotInTheTerminal) {
    engine::App app;
    LogRecorder errors(LogKind::Error);
    testing::internal::CaptureStderr();
    Logger::LogStep("connects");
    Logger::LogError("is refused");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "error: is refused\n");
    EXPECT_EQ(errors.Texts, (Lines{"connects", "is refused"}));
    EXPECT_EQ(errors.Faults, Lines{"is refused"});
}

TEST(Logger, AStepOfAWorkerIsInTheLogAfterTheFrame) {
    engine::App app;
    LogRecorder warnings(LogKind::Warning);
    testing::internal::CaptureStderr();
    std::thread([] { Logger::LogStep("downloads", LogKind::Warning); }).join();
    EXPECT_EQ(warnings.Texts, Lines{});
    app.Step();
    app.Step();
    EXPECT_EQ(warnings.Texts, Lines{"downloads"});
    EXPECT_EQ(warnings.Faults, Lines{});
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST(Logger, AppendsLinesToAFileNamedAfterTheFirst) {
    engine::App app;
    std::string path;
    {
        engine::DateTimeOverride time(DateTime(2018, 3, 5, 13, 7, 9));
        path = Logger::WriteLocalFile("first");
    }
    EXPECT_EQ(Logger::WriteLocalFile("second"), path);
    EXPECT_EQ(path, engine::Single<engine::DataRoots>().Writable + "/05-03-2018_01-07-09Log.txt");
    EXPECT_EQ(engine::File::ReadText(path), "Log created at: 05-03-2018 01:07:09\nfirst\nsecond\n");

    Logger::SetLogLevel(1);
    Logger::LogCallback("lost", "here", LogKind::Error);
    Logger::LogCallback("odd", "here", LogKind::Warning);
    Logger::LogCallback("thrown", "here", LogKind::Exception);
    EXPECT_TRUE(engine::File::ReadText(path).ends_with("second\nType::Error::condition::lost::stackTrace::here\n"));
}

TEST(Logger, AFileThatCannotBeWrittenIsReportedOnce) {
    engine::App app;
    auto& roots = engine::Single<engine::DataRoots>();
    engine::File::WriteText(roots.Writable + "/file", "");
    roots.Writable += "/file";
    app.Log().AddReceiver(&Logger::LogCallback);
    LogRecorder errors(LogKind::Error);
    Logger::LogError("lost");
    EXPECT_EQ(errors.Texts.size(), 2u);
    EXPECT_EQ(Logger::WriteLocalFile("line"), "");
}
