/*
 * Runs a Lua script against the ByteBuffer exposed to scripts: it writes values, copies the bytes
 * and reads them back.
 */
#include <gtest/gtest.h>

#include "exposed.h"
#include "scripting/lua_script_mgr.h"

TEST(ExposedNet, ScriptsWriteAndReadMessages) {
    engine::App app;
    ExposeNet();
    // The 64-bit value travels as text because 2^53 + 1 doesn't fit a double. List index 2 is bit
    // 2 of 5, binary 101.
    LuaScriptMgr::Instance().DoString(R"(
        local buffer = ByteBuffer.New()
        buffer:WriteUShort(10001)
        buffer:WriteInt64("-9007199254740993")
        buffer:WriteInt64(5)
        buffer:WriteString("城")
        buffer:WriteBytes({1, 2, 3}, 1, 2)
        assert(buffer.Length == 27 and buffer.Postion == 0)

        local copy = ByteBuffer.New(buffer.Buffer)
        copy.Postion = 2
        assert(copy:ReadInt64ToString() == "-9007199254740993")
        assert(copy:ReadInt64ToList()[2] == 1)
        assert(copy:ReadString() == "城")
        assert(copy:ReadBytes(1)[0] == 2 and copy:ReadBytes()[0] == 3)
        assert(not pcall(copy.ReadInt, copy))
    )");
}
