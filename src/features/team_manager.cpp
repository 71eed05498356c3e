/*
 * Holds what is known of the team and walks the player after its leader. Update checks step by
 * step whether following is due, and FollowToLeader then picks a target from the leader's place.
 * That place comes from the leader's actor if one is found, or else from the last
 * UpdateLeaderPosition. A change of leader blocks the walk until that method is called again. The
 * caption effect at the end shares no state with the team; it turns one label into a row of moving
 * copies.
 */
#include "features/team_manager.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/instantiate.h"
#include "engine/base/integers.h"
#include "engine/base/text.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/label.h"
#include "scene/ui_joystick.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Vector3;

void CTeamManager::ClearData() {
    HasTeam = false;
    FollowState = SlotIndexInTeam = 0;
    SetLeaderGlobalId(0);
    LeaderSceneId = -1;
    LeaderPosX = LeaderPosZ = 0;
    MemberList.clear();
    m_LeaderAgent = nullptr;
}

void CTeamManager::AddMember(int globalId) {
    // An id that is there already is not added again, so RemoveMember needs to erase one entry at
    // most.
    if (!std::ranges::count(MemberList, globalId)) MemberList.push_back(globalId);
}

void CTeamManager::RemoveMember(int globalId) {
    if (auto found = std::ranges::find(MemberList, globalId); found != MemberList.end()) MemberList.erase(found);
}

void CTeamManager::SetLeaderGlobalId(uint32_t globalId) {
    // Telling the same leader again must not reset the flag below, or the walk would stop until
    // the next position comes.
    if (globalId == m_LeaderGlobalId) return;
    m_LeaderGlobalId = globalId;
    Logger::LogStep(fmt::format("队长ID::{}", globalId));
    LeaderPositionUpdated = false;
}

bool CTeamManager::IsLeader() const {
    return Ioo::User()->IsCurPlayer(m_LeaderGlobalId);
}

engine::Ref<AgentPlayer> CTeamManager::LeaderAgent() {
    // A pooled actor may be another player by now.
    bool stillLeads = m_LeaderAgent && m_LeaderAgent->Host().Active() && m_LeaderAgent->RoleAttribute &&
                      m_LeaderAgent->RoleAttribute->GlobalDBID == m_LeaderGlobalId;
    // The search through the scene is made only when the kept actor fails the test above; the
    // result may be null and is then searched for again at the next call.
    if (!stillLeads) m_LeaderAgent = Ioo::SceneManager()->Objects.GetPlayerByGlobalId(int(m_LeaderGlobalId));
    return m_LeaderAgent;
}

void CTeamManager::UpdateLeaderPosition(int sceneId, float posX, float posZ) {
    LeaderSceneId = sceneId;
    LeaderPosX = posX;
    LeaderPosZ = posZ;
    LeaderPositionUpdated = true;
}

Vector3 CTeamManager::GetLeaderPos() {
    auto leader = LeaderAgent();
    if (!leader) return {LeaderPosX, 0, LeaderPosZ};
    Vector3 position = leader->Position();
    return {position.x, 0, position.z};
}

int CTeamManager::FollowingRange() {
    // Read from the table at first use and kept from then on.
    if (m_FollowingRange == -1) m_FollowingRange = Constant<int>(6080);
    return m_FollowingRange;
}

float CTeamManager::RefollowDelayTime() {
    if (m_RefollowDelayTime == -1) m_RefollowDelayTime = Constant<float>(6081);
    return m_RefollowDelayTime;
}

void CTeamManager::EnableFollowTime() {
    // Counts from now, so each further call pushes the moment back; Update does nothing before it.
    m_RefollowTime = engine::App::Get().Clock.Now() + RefollowDelayTime();
}

void CTeamManager::Update() {
    constexpr float SecondsBetweenSteps = 1.5f;
    if (!IsFollowing() || !LeaderPositionUpdated) return;
    auto joystick = CUIJoystick::Instance();
    // The player's own steering goes first, and a leader in another scene is not followed. Without
    // a joystick there is no telling whether the player steers, so nothing happens either.
    if (!joystick || joystick->GetMovementDir() != Vector3::Zero || Ioo::SceneManager()->SceneID != LeaderSceneId)
        return;
    float now = engine::App::Get().Clock.Now();
    if (now < m_RefollowTime || now < m_NextFindingTime) return;
    // Set before the walk is tried, so that a failed try also waits: after a step at 10.0 the next
    // comes at 11.5 or later.
    m_NextFindingTime = now + SecondsBetweenSteps;
    FollowToLeader();
}

// Walks to the point short of the leader, or else to one of eight around the leader.
void CTeamManager::FollowToLeader() {
    auto player = Ioo::MainPlayer();
    if (!player) return;
    Vector3 leader = GetLeaderPos(), way = leader - player->Position();
    way.y = 0;
    // Slot 0 keeps 0.5 from the leader and slot 3 keeps 2. With a range of 3, the player in slot 3
    // sets off only when he is more than 5 away.
    float gap = (float(SlotIndexInTeam) + 1) * 0.5f, distance = way.Length();
    // Besides sparing short walks, this keeps a distance of zero or one that is not finite out of
    // the division below, as long as slot and range are not negative.
    if (!std::isfinite(distance) || distance <= gap + float(FollowingRange())) return;
    // The first side points from the leader back to the player and has length 1, so the straight
    // way is tried first. The diagonals are longer, so their points lie about 1.41 gaps away.
    const Vector3 sides[] = {way / -distance, {1, 0, 0},   {1, 0, 1},  {0, 0, 1}, {-1, 0, 1},
                             {-1, 0, 0},      {-1, 0, -1}, {0, 0, -1}, {1, 0, -1}};
    for (const Vector3& side : sides) {
        Vector3 target = leader + side * gap;
        // The first point that can be reached ends the search. If none can, the player's target
        // stays as it was until the next step.
        if (player->IsCanGoToTarget(target)) return player->SetSeekTarget(LeaderSceneId, target);
    }
}

void CTeamFollowEffect::Start() {
    if (TextId <= 0 || !m_Label) return;
    if (std::string text = Text(TextId); !text.empty()) {
        m_Label->SetText(text);
        BuildLetters(text);
    }
    // Hidden even when the text is empty, since the label is only a template; the letters must be
    // copied from it before.
    m_Label->Host().SetActive(false);
}

void CTeamFollowEffect::BuildLetters(const std::string& text) {
    std::u16string letters = engine::ToUtf16(text);
    auto advance = [this, measures = m_Label->Measures()](char16_t letter) {
        return measures.WidthOf(letter) + float(Space);
    };
    // Adds up the widths to centre the row on x = 0. A total of 45 starts at -22, as the division
    // of whole numbers drops the half.
    int total = 0;
    for (char16_t letter : letters) total = engine::WrappingAdd(total, engine::ToInt32(advance(letter)));

    float x = -float(total / 2);
    for (size_t i = 0; i < letters.size(); ++i) {
        auto copy = engine::AddChild(m_Label->Placement().Parent(), &m_Label->Host());
        // The label may be on this very object, and a letter has no letters of its own.
        engine::DestroyNow(copy->Get<CTeamFollowEffect>());
        copy->Placement().SetLocalPosition({x, 0, 0});
        copy->Get<engine::Label>()->SetText(engine::FromUtf16(letters.substr(i, 1)));
        x += advance(letters[i]);
        auto tween = copy->GetOrAdd<engine::PositionTween>();
        tween->From = {x, 0, 0};
        tween->To = {x, 9, 0};
        tween->Style = engine::TweenStyle::PingPong;
        // Each letter starts 0.15 seconds after the one before, so the fourth waits 0.45; this
        // makes the hop run along the row.
        tween->Delay = float(i) * 0.15f;
        tween->Duration = 0.6f;
    }
}
