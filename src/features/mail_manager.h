#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"

class CMainPlayerInfo;

// The head of a mail, or its content.
struct MailInfo {
    // A number of 64 bits.
    std::string m_n64MailID;
    uint8_t m_eMailType = 0;
    std::string m_szTitle, m_szName;
    uint16_t m_dwSenderID = 0;
    std::string m_SendTime;
    // Bits of MailManager::EMailState.
    uint16_t m_eState = 0;
    int m_isNewMail = 0;
    std::string m_Content;
    int m_affixMoneySilver = 0, m_affixTongBao = 0;
    uint16_t m_byItemNum = 0;
    int m_isRead = 0;
    uint32_t m_itemID = 0, m_itemCount = 0;
    std::vector<std::shared_ptr<MailInfo>> list;
};

// The main player's mailbox.
class MailManager {
    using Mail = std::shared_ptr<MailInfo>;

 public:
    NAMED_ENUM(EMailState, MS_Read = 1, MS_Overdue = 2, MS_Deleted = 4, MS_NoAffix = 8, MS_TakeAffixItem = 16,
               MS_TakeAffixMoney = 32, MS_TakeAffixSilver = 64, MS_TakeAffixTongBao = 128, MS_TakeAffixTongBei = 256,
               MS_Takeing = 512);
    NAMED_ENUM(E_STOC_MAILMSG_TAKEAFFIXRESULT, ESMT_SUCCESS_TAKEITEM = 1, ESMT_SUCCESS_TAKEMONEY = 2,
               ESMT_SUCCESS_TAKEBINDMONEY = 4, ESMT_SUCCESS_TAKETONGBAO = 8, ESMT_SUCCESS_TAKEBINDTONGBAO = 16,
               ESMT_FAILED_TAKEITEM = 32, ESMT_FAILED_TAKEMONEY = 64, ESMT_FAILED_TAKEBINDMONEY = 128,
               ESMT_FAILED_TAKETONGBAO = 256, ESMT_FAILED_TAKEBINDTONGBAO = 512);

    explicit MailManager(CMainPlayerInfo& /*userInfo*/) {}
    // The counts stay.
    void ClearData();

    int MaxMailCount = 0, NotReadMail = 0;
    bool IsNewMail = false;

    // Of heads and of contents, the first of an id stays. The answer is always true.
    bool AddMialInServer(const Mail& info);
    void AddMailInServerContent(const Mail& info);
    static int IsReadMial(uint16_t mailState) { return mailState & EMailState::MS_Read; }
    Mail GetMailContent(const std::string& mailID) const;
    // The heads, by the texts of their ids from the last to the first. None is new after that.
    std::vector<Mail> GetAllMail();
    // Marks it as read.
    void UpdateMailState(const std::string& mailID);
    // Deletes only a mail whose content is here.
    void DeleteMailByID(const std::string& m_n64MailID);
    // Tells the player whether the attached items have come.
    static void IsMailSuccess(uint16_t wState);
    void UpdatePlayerMailCount(int maxCount, int count);
    void AddPlayerMail(int count);
    // Whether a mail is unread.
    bool IsCanAddHint() const;

 private:
    static bool MailSort(const Mail& x, const Mail& y) { return x->m_n64MailID > y->m_n64MailID; }

    engine::OrderedMap<std::string, Mail> m_MailInfo, m_MailInfoContent;
};
