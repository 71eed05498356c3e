/*
 * Translates the command names that testers type into the message ids that servers know, and
 * answers one command on the client itself. One table of ids and names serves every GmManager:
 * lookups walk through it and Client_createCommand writes to it, so a name set through one object
 * is found through all others. Client_Gm_Local_Function stands apart from the table: it compares
 * the name itself and prints its answer in the chat, and its result tells the caller whether the
 * command has been dealt with.
 */
#include "shell/debug/gm_manager.h"

#include "core/ioo.h"
#include "engine/objects/app.h"
#include "engine/widgets/text_list.h"
#include "net/candgs_msg.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

// Holds the built-in commands as the default value of a local struct's member, so the table is
// filled when the struct is made. To add a command, add its id and name here. The names are what
// testers type, so changing one changes what they have to enter.
GmManager::Commands& GmManager::m_GmCMD() {
    struct Table {
        Commands All = {
            {GMI_CTOS_WIZARD_CMD_MONEY, "money"},
            {GMI_CTOS_WIZARD_CMD_BIRTH_ITEM, "birthitem"},
            {GMI_CTOS_WIZARD_CMD_GOTO_SCENE, "gotoscene"},
            {GMI_CTOS_WIZARD_CMD_LOOK_TASK, "looktask"},
            {GMI_CTOS_WIZARD_CMD_LOOK, "look"},
            {GMI_CTOS_WIZARD_CMD_INVENTORY, "inventory"},
            {GMI_CTOS_WIZARD_CMD_KILL, "kill"},
            {GMI_CTOS_WIZARD_CMD_WHERE, "where"},
            {GMI_CTOS_WIZARD_CMD_RIGHTS, "rights"},
            {GMI_CTOS_WIZARD_CMD_WHO, "who"},
            {GMI_CTOS_WIZARD_CMD_ATTRIBUTE, "attribute"},
            {GMI_CTOS_WIZARD_CMD_EXP, "exp"},
            {GMI_CTOS_WIZARD_CMD_ATT_EDIT, "attrchange"},
            {GMI_CTOS_WIZARD_CMD_SETPOS, "setpos"},
            {GMI_CTOS_WIZARD_CMD_SUBEFFECT, "subeffect"},
            {GMI_CTOS_WIZARD_CMD_SKILL_LEVEL, "skilllevel"},
            {GMI_CTOS_WIZARD_CMD_SKILL_FLAG, "skillflag"},
            {GMI_CTOS_WIZARD_CMD_TASK, "task"},
            {GMI_CTOS_WIZARD_CMD_LEVELUP, "levelup"},
            {GMI_CTOS_WIZARD_CMD_RELOAD_CFG, "reloadcfg"},
            {GMI_CTOS_WIZARD_CMD_CLEAR_ITEM, "clearitem"},
            {GMI_CTOS_WIZARD_CMD_MINESTATE, "minestate"},
            {FMT_CTOS_WIZARD_CMD_LEVELDOWN, "leveldown"},
            {GMI_CTOS_WIZARD_CMD_BIRTHMONSTER, "birthmonster"},
            {GMI_CTOS_WIZARD_CMD_RELOAD_TABLE, "reloadtable"},
            {GMI_COTS_WIZARD_CMD_ADD_SKILL, "addskill"},
            {GMI_CTOS_WIZARD_CMD_PASSTASK, "passtask"},
            {GMI_CTOS_WIZARD_CMD_ADD_TASK, "addtask"},
            {GMI_CTOS_WIZARD_CMD_SEND_MAIL, "sendmail"},
            {GMI_CTOS_WIZARD_CMD_ADDQUALITYEXP, "qualitystarexp"},
            {GMI_CTOS_WIZARD_CMD_SENDSERVERPOS, "sendserverpos"},
            {GMI_CTOS_WIZARD_CMD_CHANGE_GOLD, "changegold"},
            {GMI_CTOS_WIZARD_CMD_OPEN_DUNGEON, "opendungeon"},
            {GMI_CTOS_WIZARD_CMD_ADD_THEW, "addthew"},
            {GMI_CTOS_WIZARD_CMD_LUA_RELOAD_FILE, "rlua"},
            {GMI_CTOS_WIZARD_CMD_NUQI, "setanger"},
            {GMI_CTOS_WIZARD_CMD_APPEARANCE, "setappearance"},
            {GMI_CTOS_WIZARD_CMD_SET_HP, "sethp"},
            {GMI_CTOS_WIZARD_CMD_DELETE_MY_MISSION, "deletemymission"},
            {GMI_CTOS_WIZARD_CMD_SET_MY_ELE_DAM_TYPE, "seteletype"},
            {GMI_CTOS_WIZARD_CMD_DELETE_TASK, "deletetask"},
            {GMI_CTOS_WIZARD_CMD_FORCERELOAD_CFG, "forcereloadcfg"},
            {GMI_CTOS_WIZARD_CMD_CHANGE, "change"},
            {GMI_CTOS_WIZARD_CMD_HUODONG_JOIN_NUM, "rfb"},
            {GMI_CTOS_WIZARD_CMD_LIANSHENTAI, "resetlianshentai"},
            {GMI_CTOS_WIZARD_CMD_NUMBER_ALERT, "numberalert"},
            {GMI_CTOS_WIZARD_CMD_OPEN_ALLSYSTEM, "openallsystem"},
            {CMI_CTOS_WIZARD_CMD_UNION, "union"},
            {GMI_CTOS_WIZARD_CMD_UPDATE_RANK, "updaterank"},
            {GMI_CTOS_WIZARD_CMD_OVERWHELMING, "overwhelming"},
            {GMI_CTOS_WIZARD_CMD_ADD_EXPLOIT, "addexploit"},
            {GMI_CTOS_WIZARD_CMD_CORPS, "corps"},
            {GMI_CTOS_WIZARD_CMD_SENDBULLETTRACE, "sendbullettrace"},
            {GMI_CTOS_WIZARD_CMD_MODIFY_SWITCHER, "modiswitch"},
            {GMI_CTOS_WIZARD_CMD_OPEN_SYSTEM, "opensystem"},
            {GMI_CTOS_WIZARD_CMD_ADD_TALENT_POINT, "addtalentpoint"},
            {GMI_CTOS_WIZARD_CMD_ADD_REFRESH_NPC, "refreshnpc"},
            {GMI_CTOS_WIZARD_CMD_ADD_KILL_NPC, "killnpc"},
            {GMI_CTOS_WIZARD_CMD_ADD_KILL_ALL_NPC, "killall"},
            {GMI_CTOS_WIZARD_CMD_ADD_INTENSIFY_BAR, "forcebar"},
            {GMI_CTOS_WIZARD_CMD_RESET_SKILL_CD, "rskillCD"},
            {GMI_CTOS_WIZARD_CMD_RESET_ITEM_CD, "ritemCD"},
            {GMI_CTOS_WIZARD_CMD_NO_SKILL_COST, "rskillcost"},
            {GMI_CTOS_WIZARD_CMD_GM_PLAYER_ATTR, "setplayerattr"},
            {GMI_CTOS_WIZARD_CMD_GET_ROOM_ID, "roomid"},
            {GMI_CTOS_WIZARD_CMD_ADD_BATTLEFIELDCOIN, "addbattlemoney"},
            {GMI_CTOS_WIZARD_CMD_ADD_THIRTYDAYSIGNIN, "signin"},
            {GMI_CTOS_WIZARD_CMD_GIVEPKVALUE, "givepkvalue"},
            {GMI_CTOS_WIZARD_CMD_UNION_NEW, "unionnew"},
            {GMI_CTOS_WIZARD_CMD_ADD_HONOUR, "changehonour"},
            {GMI_CTOS_WIZARD_CMD_VIP, "vip"},
            {GMI_CTOS_WIZARD_CMD_HUNT_MAGIC_MONEY, "addhuntmoney"},
            {GMI_CTOS_WIZARD_CMD_GOD_MONEY, "addgodmoney"},
            {GMI_CTOS_WIZARD_CMD_PET_ABOUT, "pet"},
        };
    };
    // The reference leads to the shared table and not to a copy, which is what lets
    // Client_createCommand change it for later lookups.
    return engine::Single<Table>().All;
}

// Takes any id and name without a check. The id is the key, so two names cannot stand under one
// id.
void GmManager::Client_createCommand(int eType, const std::string& sName) {
    m_GmCMD().Set(eType, sName);
}

// Searches by value in a map that is keyed by id, so it goes through the entries one by one until
// a name fits. That is cheap enough for something typed by hand.
int GmManager::CMD_GetCommandIDByName(const std::string& szinput) const {
    for (const auto& [id, name] : m_GmCMD()) {
        // The whole text has to match, including case: "rskillCD" is found, "rskillcd" is not.
        // Arguments have to be cut off first, as "money 100" is not the name "money".
        if (name == szinput) return id;
    }
    return GMI_CTOS_WIZARD_CMD_INVALID;
}

// Knows the single name "getglbid", which is missing from the built-in table. A caller that gets
// false can go on to look the name up as a server command.
bool GmManager::Client_Gm_Local_Function(const std::string& sFuncName) const {
    if (sFuncName != "getglbid") return false;
    uint32_t id = Ioo::User()->RoleAttribute->GlobalDBID;
    // Needs a player whose role attributes are there and an active object "Chat Area" with a
    // TextList, so it belongs in the world and not at the login.
    engine::FindActive("Chat Area")->Get<engine::TextList>()->Add(fmt::format("PlayerGlobalId ={}", id));
    return true;
}
