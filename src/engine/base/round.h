// Answers that come late: whether anybody still wants them.
#pragma once

#include <memory>

#include "engine/base/ref.h"

namespace engine {

// An answer that the owner of the round waits for. A round begins when the owner asks anew, and ends when it no longer
// wants an answer; either makes all earlier tickets stale, as does the owner's end.
//
//     engine::Round m_Request{this};
//
//     auto mine = m_Request.Begin();
//     Load(path, [this, mine](const Ref<Object>& loaded) {
//         if (!mine) return;
class Round {
    using Owner = Ref<const Referable>;

 public:
    // A request takes a ticket along, and looks at it when the answer comes.
    class Ticket {
     public:
        // A ticket that no round gave out is stale.
        Ticket() = default;
        explicit operator bool() const {
            auto owner = m_Owner.lock();
            return owner && (*owner || owner->Identity() == 0);
        }

     private:
        friend class Round;
        explicit Ticket(const std::shared_ptr<Owner>& owner) : m_Owner(owner) {}
        std::weak_ptr<Owner> m_Owner;
    };

    // The object that the round is a member of. An object that references lead to can end before its memory does.
    explicit Round(const Referable* owner) : m_Owner(owner) {}
    // An owner that no reference leads to ends with its memory.
    explicit Round(const void* /*owner*/) {}
    Round(const Round&) = delete;
    Round& operator=(const Round&) = delete;

    Ticket Begin() {
        m_Current = std::make_shared<Owner>(m_Owner);
        return Ticket(m_Current);
    }
    // One more ticket of this round, for answers that are wanted side by side.
    Ticket Join() { return m_Current ? Ticket(m_Current) : Begin(); }
    void End() { m_Current = nullptr; }
    // Begun, and not ended since.
    explicit operator bool() const { return m_Current != nullptr; }

 private:
    Owner m_Owner;
    std::shared_ptr<Owner> m_Current;
};

}  // namespace engine
