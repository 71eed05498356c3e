#include "engine/preferences/preferences.h"

#include <gtest/gtest.h>

#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/objects/app.h"
#include "tests/support/log_recorder.h"
#include "tests/support/temporary_folder.h"

namespace engine {

TEST(Preferences, KeepTypedValuesUnderExactKeys) {
    TemporaryFolder folder;
    std::string anything = "line\n\xFF\"]中";
    anything += '\0';
    {
        Preferences preferences(folder.Path);
        preferences.SetInt("IsAutoAttack ", -5);
        preferences.SetFloat("volume", 1);
        preferences.SetFloat("small", 0.1f);
        preferences.SetText("empty", "");
        preferences.SetText(anything, anything);
        preferences.SetInt("type", 1);
        preferences.SetText("type", "now a text");
        preferences.SetInt("gone", 1);
        preferences.Flush();
        preferences.Delete("gone");
        preferences.Save();
    }
    Preferences preferences(folder.Path);
    EXPECT_EQ(preferences.GetInt("IsAutoAttack "), -5);
    EXPECT_EQ(preferences.GetInt("IsAutoAttack", 7), 7);
    EXPECT_EQ(preferences.GetFloat("volume"), 1);
    EXPECT_EQ(preferences.GetInt("volume", 7), 7);
    EXPECT_EQ(preferences.GetFloat("small"), 0.1f);
    EXPECT_EQ(preferences.GetText("empty", "default"), "");
    EXPECT_EQ(preferences.GetText(anything), anything);
    EXPECT_EQ(preferences.GetText("type"), "now a text");
    EXPECT_EQ(preferences.GetInt("type", 7), 7);
    EXPECT_FALSE(preferences.Has("gone"));
}

TEST(Preferences, LoseOnlyTheFrameThatWasBeingWritten) {
    TemporaryFolder folder;
    std::string path = folder / "preferences.jsonl";
    {
        Preferences preferences(folder.Path);
        preferences.SetInt("a", 1);
        preferences.Flush();
        preferences.SetInt("a", 2);
        preferences.SetInt("b", 2);
        preferences.Flush();
    }
    std::string whole = File::ReadText(path);
    size_t secondLine = whole.find('\n') + 1;
    for (size_t length = secondLine; length < whole.size() - 1; ++length) {
        File::WriteText(path, whole.substr(0, length));
        Preferences preferences(folder.Path);
        EXPECT_EQ(preferences.GetInt("a"), 1) << length;
        EXPECT_FALSE(preferences.Has("b")) << length;
        preferences.SetInt("c", 3);
        preferences.Flush();
        EXPECT_EQ(Preferences(folder.Path).GetInt("c"), 3) << length;
    }
}

TEST(Preferences, TouchTheFileOncePerFrameAndOnlyForChanges) {
    TemporaryFolder folder;
    Preferences preferences(folder.Path);
    preferences.Flush();
    EXPECT_FALSE(File::Exists(folder / "preferences.jsonl"));
    int64_t longest = 0;
    for (int i = 0; i < 20000; ++i) {
        preferences.SetInt("counter", i);
        preferences.SetInt("counter", i + 1);
        preferences.SetText("same", "value");
        preferences.Flush();
        longest = std::max(longest, File::Length(folder / "preferences.jsonl"));
    }
    // The file is rewritten now and then.
    EXPECT_LT(longest, 300000);
    EXPECT_GT(longest, 200000);
    int64_t length = File::Length(folder / "preferences.jsonl");
    preferences.SetText("same", "value");
    preferences.Flush();
    preferences.SetInt("counter", 0);
    EXPECT_EQ(File::Length(folder / "preferences.jsonl"), length);
    EXPECT_EQ(Preferences(folder.Path).GetInt("counter"), 20000);
    EXPECT_EQ(Preferences(folder.Path).GetText("same"), "value");
}

TEST(Preferences, WhatCannotBeReadCountsAsEmpty) {
    App app;
    LogRecorder log;
    TemporaryFolder folder;
    std::string path = folder / "preferences.jsonl";
    File::WriteText(path, "[[\"a\",1]]\n" + std::string(1000, '[') + "\n[[\"b\",2]]\n");
    EXPECT_EQ(Preferences(folder.Path).GetInt("a"), 1);
    EXPECT_EQ(Preferences(folder.Path).GetInt("b"), 2);
    EXPECT_TRUE(log.Has(path));

    File::Delete(path);
    Folder::Create(path);
    log.Texts.clear();
    EXPECT_FALSE(Preferences(folder.Path).Has("a"));
    EXPECT_TRUE(log.Has(path));
}

TEST(Preferences, WriteLaterWhatCouldNotBeWritten) {
    TemporaryFolder folder;
    Preferences preferences(folder / "blocked");
    File::WriteText(folder / "blocked", "a file where the folder should be");
    preferences.SetInt("a", 1);
    EXPECT_THROW(preferences.Flush(), FileError);
    EXPECT_NO_THROW(preferences.Flush());
    EXPECT_THROW(preferences.Save(), FileError);
    File::Delete(folder / "blocked");
    preferences.Flush();
    EXPECT_EQ(Preferences(folder / "blocked").GetInt("a"), 1);
}

TEST(Preferences, TheRunWritesItsPreferencesEveryFrameAndAtTheEnd) {
    TemporaryFolder folder;
    std::string fresh;
    {
        App app;
        fresh = Single<DataRoots>().Writable;
        Single<DataRoots>().KeepDataIn(folder.Path);
        EXPECT_FALSE(Folder::Exists(fresh));
        Single<Preferences>().SetInt("frame", 1);
        app.Step();
        EXPECT_EQ(Preferences(folder.Path).GetInt("frame"), 1);
        Single<Preferences>().SetInt("pause", 1);
        app.Pause(true);
        EXPECT_EQ(Preferences(folder.Path).GetInt("pause"), 1);
        Single<Preferences>().SetInt("end", 1);
    }
    EXPECT_EQ(Preferences(folder.Path).GetInt("end"), 1);

    {
        App app;
        fresh = Single<DataRoots>().Writable;
        EXPECT_FALSE(Single<Preferences>().Has("end"));
        Single<Preferences>().SetInt("end", 1);
    }
    EXPECT_FALSE(Folder::Exists(fresh));
}

}  // namespace engine
