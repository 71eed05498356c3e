/*
 * Reads a message of notices and appends them to the list, skipping a leading byte and a number
 * before each notice.
 */
#include "net/notice_manager.h"

#include "engine/base/text.h"
#include "net/byte_buffer.h"

void CNoticeManager::SetNoticeData(ByteBuffer& buffer) {
    // Line breaks arrive as a backslash and an n, and become real ones here.
    auto readText = [&](int length) { return engine::ReplaceAll(buffer.ReadString(length), "\\n", "\n"); };
    buffer.ReadByte();
    for (int count = buffer.ReadUShort(); count > 0; --count) {
        buffer.ReadInt();
        auto notice = std::make_shared<NoticeInfo>();
        notice->Title = readText(buffer.ReadByte());
        notice->Desc = readText(buffer.ReadUShort());
        m_NoticeInfos.push_back(notice);
    }
}
