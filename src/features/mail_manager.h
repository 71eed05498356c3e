#pragma once

class CMainPlayerInfo;

// Unfinished.
class MailManager {
 public:
    explicit MailManager(CMainPlayerInfo& /*userInfo*/) {}

    void ClearData() {}
};
