#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "engine/objects/app.h"

class ByteBuffer;

// The notices that players read before they log in.
class CNoticeManager : public engine::Referable {
 public:
    struct NoticeInfo {
        std::string Title, Desc;
    };
    using Notices = std::vector<std::shared_ptr<NoticeInfo>>;

    // The one created last.
    static engine::Ref<CNoticeManager> Instance() { return engine::Single<engine::Ref<CNoticeManager>>(); }
    CNoticeManager() { engine::Single<engine::Ref<CNoticeManager>>() = this; }

    Notices m_NoticeInfos;

    // Adds those of a message. What stands before the end of one that is cut short stays.
    void SetNoticeData(ByteBuffer& buffer);
    Notices& GetNoticeInfos() { return m_NoticeInfos; }
    bool IsShow() const { return !m_NoticeInfos.empty(); }
};
