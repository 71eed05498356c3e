/*
 * Keeps texts by message id and hands those that are due to a script function. AddMsg fills the
 * map, StartCheck sets a repeating call going, and each run of CheckBroadcastMsg writes
 * lastShowTime back into the shared message, which decides when that text is due again.
 */
#include "net/broadcast_msg_manager.h"

#include "core/ioo.h"
#include "core/time_manager.h"
#include "engine/base/ref.h"
#include "scripting/lua_script_mgr.h"

void CBroadcastMsgManager::AddMsg(const std::shared_ptr<CBroadcastMsg>& bmsg) {
    m_allBroadcastMsg.Set(engine::Need(bmsg).messageID, bmsg);
}

void CBroadcastMsgManager::StartCheck() {
    // A second start must not add a second repeating call.
    if (!IsCallPending(&CBroadcastMsgManager::CheckBroadcastMsg)) {
        CallRepeating(&CBroadcastMsgManager::CheckBroadcastMsg, 0, 0.2f);
    }
}

void CBroadcastMsgManager::StopCheck() {
    CancelCalls(&CBroadcastMsgManager::CheckBroadcastMsg);
}

void CBroadcastMsgManager::CheckBroadcastMsg() {
    engine::DateTime now = Ioo::TimerManager()->GetCurrentTime();
    // Showing one runs a script, which may change the list.
    for (uint32_t id : m_allBroadcastMsg.Keys()) {
        auto* found = m_allBroadcastMsg.TryGet(id);
        if (!found) continue;
        // This share keeps the message alive for the write to lastShowTime, even if the script
        // removes it from the map.
        std::shared_ptr<CBroadcastMsg> message = *found;
        auto nextTime = message->lastShowTime + engine::TimeSpan::FromSeconds(message->interval);
        // Intervals may be longer than the time since 1970.
        bool isDue = message->lastShowTime == engine::DateTime::FromUnixSeconds(0) || now >= nextTime;
        if (now < message->startTime || now > message->endTime || !isDue) continue;
        LuaScriptMgr::Instance().CallLuaFunction("BroadcastMsgPanel.BroadCastMsg", {message->content});
        message->lastShowTime = now;
    }
}
