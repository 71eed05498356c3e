// A player who asks for a team joins the nearest player. For one who is alone a companion comes whom only he sees.
#include <memory>
#include <optional>
#include <utility>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

enum : int { ASK_TEAM = 11027, LEAVE_TEAM = 11030, TEAM_INFO = 22030, LEADER_PLACE = 22113 };

// Far above those of the roles that players make.
constexpr U32 CompanionId = 900;
constexpr const char* CompanionName = "阿岚 Lan";
// The seconds after which members hear again where their leader is, and after which the companion walks on.
constexpr float ReportPace = 1, RoundPace = 8;

struct Membership {
    U32 Leader;
    std::optional<Role> Companion = {};
    double NextWalk = 0;
    int Walks = 0;
};

class Teams {
 public:
    explicit Teams(Game& game) : m_Game(game) {}

    void Join(Player& player) {
        if (!player.InScene || TeamOf(player.Character.Id) != 0) return;
        const Role* leader = NearestLeader(player);
        Membership& membership = m_Members[player.Character.Id] = {leader ? leader->Id : CompanionId};
        if (!leader) membership.Companion = Role{CompanionId, "", CompanionName, 1, 5, player.Where()};
        ShowTeams(player);
    }

    // The team ends with its leader.
    void Leave(Player& gone) {
        std::erase_if(m_Members, [&](const auto& entry) {
            const auto& [member, membership] = entry;
            if (member != gone.Character.Id) return membership.Leader == gone.Character.Id;
            if (membership.Companion) gone.Send(RemovalOf(membership.Companion->ObjectId()));
            return true;
        });
        TellTeams();
    }

    // The companion comes along into every scene.
    void ShowTeams(Player& player) {
        auto membership = m_Members.find(player.Character.Id);
        if (membership != m_Members.end() && membership->second.Companion) {
            Role& companion = *membership->second.Companion;
            companion.Where = WaitingPlaceIn(player.Where().Scene);
            membership->second.NextWalk = m_Game.Now() + RoundPace / 2;
            player.Send(CreationOf(companion));
            player.Send(Change(companion.ObjectId(), Property::Team, I32(CompanionId)));
            player.Send(Change(companion.ObjectId(), Property::Guild, SampleGuild));
        }
        if (!m_Members.empty()) TellTeams();
    }

    void Pass() {
        if (m_Game.Now() < m_NextReport) return;
        m_NextReport = m_Game.Now() + ReportPace;
        for (Player& player : m_Game.Players) {
            auto membership = m_Members.find(player.Character.Id);
            if (membership != m_Members.end() && player.InScene) Lead(player, membership->second);
        }
    }

 private:
    // A team has its leader's number; 0 for none.
    I32 TeamOf(U32 role) const {
        for (const auto& [member, membership] : m_Members) {
            if (member == role || membership.Leader == role) return I32(membership.Leader);
        }
        return 0;
    }

    const Role* NearestLeader(const Player& player) const {
        const Role* nearest = nullptr;
        for (const Player& other : m_Game.Players) {
            if (&other == &player || !other.InScene || other.Where().Scene != player.Where().Scene) continue;
            if (m_Members.contains(other.Character.Id)) continue;
            if (!nearest || Distance(other.Where(), player.Where()) < Distance(nearest->Where, player.Where()))
                nearest = &other.Character;
        }
        return nearest;
    }

    std::string NameOf(I32 team) const {
        if (team == 0) return "";
        return team == I32(CompanionId) ? CompanionName : m_Game.World.Roles[size_t(team - 1)].Name;
    }

    // Everybody sees the teams of those around him. Whose own has changed, the leader too, is told who leads it.
    void TellTeams() {
        for (const Player& player : m_Game.Players) {
            I32 team = TeamOf(player.Character.Id);
            if (player.InScene) m_Game.Tell(player.Where().Scene, Change(player.Id(), Property::Team, team));
            if (std::exchange(player.Character.Team, team) == team) continue;
            player.Send(Message(TEAM_INFO).Add(U32(team), Text<U8>{NameOf(team)}));
        }
    }

    void Lead(const Player& member, Membership& membership) {
        auto report = [&](const Place& at) { member.Send(Message(LEADER_PLACE).Add(at.Scene, at.X, at.Z)); };
        if (membership.Companion) {
            if (m_Game.Now() >= membership.NextWalk) WalkOn(member, membership);
            return report(membership.Companion->Where);
        }
        for (const Player& player : m_Game.Players) {
            if (player.Character.Id == membership.Leader) report(player.Where());
        }
    }

    // Beside the safe place, where players appear.
    Place WaitingPlaceIn(U8 scene) const {
        Place place = m_Game.World.SafePlaceIn(scene);
        place.X += 2;
        return place;
    }

    // Away from there, and back.
    void WalkOn(const Player& member, Membership& membership) {
        constexpr float Way = 12;
        Role& companion = *membership.Companion;
        Place goal = WaitingPlaceIn(companion.Where.Scene);
        if (membership.Walks++ % 2 == 0) {
            goal = m_Game.World.SafePlaceIn(companion.Where.Scene);
            goal.Z += goal.Z < 50 ? Way : -Way;
        }
        member.Send(Walk(companion.ObjectId(), companion.Where, goal));
        companion.Where = goal;
        membership.NextWalk = m_Game.Now() + RoundPace;
    }

    Game& m_Game;
    // The members by role; leaders are not among them.
    std::map<U32, Membership> m_Members;
    double m_NextReport = 0;
};

}  // namespace

void AddTeams(Game& game) {
    auto teams = std::make_shared<Teams>(game);
    game.Messages[ASK_TEAM] += [teams](Player& player, Message&) { teams->Join(player); };
    game.Messages[LEAVE_TEAM] += [teams](Player& player, Message&) { teams->Leave(player); };
    game.Appeared += [teams](Player& player) { teams->ShowTeams(player); };
    game.Left += [teams](Player& player) { teams->Leave(player); };
    game.Tick += [teams](float) { teams->Pass(); };
}

}  // namespace sample
