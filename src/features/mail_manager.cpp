/*
 * Keeps mail heads and mail contents in two maps under the same mail id, since each is added by
 * its own call. Listing gives the heads only, and a content is looked up by id. The unread and
 * maximum counts are set by separate calls and are not worked out from the maps.
 */
#include "features/mail_manager.h"

#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"

void MailManager::ClearData() {
    m_MailInfo.Clear();
    m_MailInfoContent.Clear();
}

bool MailManager::AddMialInServer(const Mail& info) {
    // The read flag is derived from the state only for a head that was really added; a repeated id
    // leaves the stored head alone.
    if (m_MailInfo.Add(engine::Need(info).m_n64MailID, info))
        info->m_isRead = IsReadMial(info->m_eState);
    else
        Logger::Log("邮件已存在");
    return true;
}

void MailManager::AddMailInServerContent(const Mail& info) {
    if (!m_MailInfoContent.Add(engine::Need(info).m_n64MailID, info)) Logger::Log("邮件内容已存在");
}

MailManager::Mail MailManager::GetMailContent(const std::string& mailID) const {
    if (auto* content = m_MailInfoContent.TryGet(mailID)) return *content;
    Logger::Log("邮件内容B不存在");
    return nullptr;
}

std::vector<MailManager::Mail> MailManager::GetAllMail() {
    IsNewMail = false;
    std::vector<Mail> heads;
    for (const auto& [id, head] : m_MailInfo) heads.push_back(head);
    // Ids are compared as text, so "9" comes before "10".
    std::ranges::stable_sort(heads, MailSort);
    return heads;
}

void MailManager::UpdateMailState(const std::string& mailID) {
    auto* head = m_MailInfo.TryGet(mailID);
    if (!head) return;
    (*head)->m_isRead = 1;
    (*head)->m_isNewMail = 0;
}

void MailManager::DeleteMailByID(const std::string& m_n64MailID) {
    // A copy, since the parameter may belong to the mail that goes.
    std::string id = m_n64MailID;
    if (!m_MailInfoContent.Remove(id)) return Logger::Log("DeleteMailByID id " + id);
    m_MailInfo.Remove(id);
}

void MailManager::IsMailSuccess(uint16_t wState) {
    // The mask joins the five ESMT_FAILED bits: 32 + 64 + 128 + 256 + 512 = 0x3E0. One failed part
    // outweighs any success, so 1 + 64 = 65 plays the failure sound.
    constexpr int AnyFailure = 0x3E0, FailureSound = 4010, SuccessSound = 4073;
    bool failed = wState & AnyFailure;
    Ioo::MusicManager()->OnLoadMusic(failed ? FailureSound : SuccessSound);
    Logger::LogStep(failed ? "失败" : "成功");
}

void MailManager::UpdatePlayerMailCount(int maxCount, int count) {
    MaxMailCount = maxCount;
    NotReadMail = count;
    // A count of 0 does not clear the flag; GetAllMail does that.
    if (count >= 1) IsNewMail = true;
}

void MailManager::AddPlayerMail(int count) {
    NotReadMail = engine::WrappingAdd(NotReadMail, count);
    IsNewMail = true;
}

bool MailManager::IsCanAddHint() const {
    return std::any_of(m_MailInfo.begin(), m_MailInfo.end(),
                       [](const auto& entry) { return entry.second->m_isRead == 0; });
}
