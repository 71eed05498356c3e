#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"

class ByteBuffer;

// The commands of game masters: testers type their names, servers know them by message ids.
class GmManager {
 public:
    void Client_createCommand(int eType, const std::string& sName);
    // GMI_CTOS_WIZARD_CMD_INVALID when there is no such command.
    int CMD_GetCommandIDByName(const std::string& szinput) const;
    // Carries out what the client answers itself. False for anything else.
    bool Client_Gm_Local_Function(const std::string& sFuncName) const;

    // The commands typed since the last login.
    std::vector<std::string> m_input;
    void AddData(const std::string& strInfo) { m_input.push_back(strInfo); }
    void ClearData() { m_input.clear(); }

    // Reads nothing.
    bool SerializeServerGmReturnInfo(const std::shared_ptr<ByteBuffer>& /*databuffer*/) const { return false; }

 private:
    using Commands = engine::OrderedMap<int, std::string>;
    // The run's, by message id.
    static Commands& m_GmCMD();
};
