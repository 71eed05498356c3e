// Answers that come late: whether anybody still wants them.
#pragma once

#include <memory>

namespace engine {

// What its owner waits for. A round begins when he asks anew, and ends when he no longer wants an answer; either makes
// all earlier tickets stale, as does his own end.
//
//     auto mine = m_Round.Begin();
//     Load(path, [this, mine](const Ref<Object>& loaded) {
//         if (!mine) return;
class Round {
 public:
    // Taken along by a request, and looked at when its answer comes.
    class Ticket {
     public:
        // One that was never given out is stale.
        Ticket() = default;
        explicit operator bool() const { return !m_Round.expired(); }

     private:
        friend class Round;
        explicit Ticket(const std::shared_ptr<char>& round) : m_Round(round) {}
        std::weak_ptr<char> m_Round;
    };

    Round() = default;
    // Whoever is copied waits for nothing yet.
    Round(const Round&) {}
    Round& operator=(const Round&) {
        End();
        return *this;
    }

    Ticket Begin() {
        m_Current = std::make_shared<char>();
        return Ticket(m_Current);
    }
    // One more request of this round, for answers that are wanted side by side.
    Ticket Join() { return m_Current ? Ticket(m_Current) : Begin(); }
    void End() { m_Current = nullptr; }
    // Not ended yet.
    explicit operator bool() const { return m_Current != nullptr; }

 private:
    std::shared_ptr<char> m_Current;
};

}  // namespace engine
