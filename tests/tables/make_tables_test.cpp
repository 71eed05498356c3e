#include <gtest/gtest.h>

#include "engine/base/text.h"
#include "engine/files/file.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/tool.h"

using engine::File;
using engine::Folder;

TEST(MakeTables, TakesFilesThatASpreadsheetHasSavedOnWindows) {
    TemporaryFolder folder;
    for (const auto& [name, isFolder] : Folder::List("sample/tables")) {
        std::string text = File::ReadText("sample/tables/" + name);
        File::WriteText(folder / "in/" + name, engine::ReplaceAll(text, "\n", "\t\t\r\n"), true);
    }
    ASSERT_EQ(RunTool("make_tables", "sample/tables " + folder / "expected"), 0);
    ASSERT_EQ(RunTool("make_tables", folder / "in " + folder / "out"), 0);
    for (const auto& [name, isFolder] : Folder::List(folder / "expected"))
        EXPECT_EQ(File::ReadText(folder / "out/" + name), File::ReadText(folder / "expected/" + name)) << name;
}
