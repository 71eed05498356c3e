#include "engine/animation/clip_player.h"

namespace engine {

void Animation::OnMotion() {
    float seconds = App::Get().Clock.Delta();
    std::vector<Ref<ClipPlayer>> players = Single<Live<ClipPlayer>>().Snapshot();
    std::vector<Ref<Transform>> posed;
    for (const Ref<ClipPlayer>& player : players) {
        if (player && player->Running()) Guarded([&] { player->Advance(seconds, posed); });
    }
    Transform::TellPoses(posed);
    for (const Ref<ClipPlayer>& player : players) {
        if (player) player->TellChanges();
    }
    for (const Ref<ClipPlayer>& player : players) {
        if (player) player->RunEvents();
    }
}

void ClipPlayer::TellChanges() {
    if (m_Changes.empty()) return;
    Ref<ClipPlayer> self = this;
    for (const auto& tell : std::exchange(m_Changes, {})) {
        if (self && Running()) tell();
    }
}

void ClipPlayer::RunEvents() {
    if (m_DueEvents.empty()) return;
    Ref<ClipPlayer> self = this;
    for (const DueEvent& event : std::exchange(m_DueEvents, {})) {
        if (!self || !Running()) return;
        m_Told = &event;
        CallByName(&Host(), event.Function, event.Parameter);
        if (self) m_Told = nullptr;
    }
}

}  // namespace engine
