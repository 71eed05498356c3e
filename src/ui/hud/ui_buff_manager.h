#pragma once

#include <memory>
#include <unordered_map>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

class ByteBuffer;
struct CBuffInfo;

// One buff of one actor.
struct UIBuffInfo {
    static constexpr int Endless = -1;

    int BuffId = 0;
    int CRID = 0;
    // The message has the seconds that are left; kept is the end on the server's clock.
    int Time = 0;
    uint8_t Layer = 0;
};

// Keeps the buffs of each actor for the scripts' buff panel, which gets the whole list after every change.
class UIBuffManager final : public engine::Component {
 public:
    // A time below 1 removes the buff, unless it is endless.
    void UpdataBuff(const std::shared_ptr<ByteBuffer>& buffer);
    void UpdataBuff(const std::shared_ptr<UIBuffInfo>& buffInfo);
    void AddBuffInfo(int CRID, const std::shared_ptr<UIBuffInfo>& buffInfo);
    // Ends the buff's effect on the actor, too.
    void RemoveBuffInfo(int CRID, int buffId);
    // For an actor that has died: no message tells the end of its buffs.
    void ForgetBuffs(int CRID) { m_AllUIBuffInfos.erase(CRID); }
    void UpdateBuffInfos(int CRID);
    std::shared_ptr<CBuffInfo> GetBuffInfo(int buffId) const;

 private:
    static constexpr size_t FewActors = 64;

    void ForgetThoseWhoLeft();

    // The buffs by their bearer's CRID, then by buff id.
    std::unordered_map<int, engine::OrderedMap<int, std::shared_ptr<UIBuffInfo>>> m_AllUIBuffInfos;
    size_t m_ForgetAt = FewActors;
};
