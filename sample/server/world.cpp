#include "sample/server/world.h"

#include <algorithm>
#include <utility>

namespace sample {

static constexpr U8 Village = 1, Valley = 2;

World::World()
    : Inhabitants{
          {1, Kind::Npc, 101, 1, {Village, 44, 50}, 10, false},
          {2, Kind::Monster, 201, 2, {Village, 55, 43}, 60, true},
          {3, Kind::Monster, 201, 2, {Village, 42, 44}, 60, true},
          {4, Kind::Monster, 202, 3, {Valley, 40, 60}, 120, true},
          {5, Kind::Monster, 203, 4, {Valley, 64, 64}, 400, false},
      },
      Doors{
          {{Village, 50, 80}, {Valley, 50, 26}},
          {{Valley, 38, 26}, {Village, 50, 74}},
      } {}

std::vector<const Role*> World::RolesOf(const std::string& account) const {
    std::vector<const Role*> roles;
    for (const Role& role : m_Roles) {
        if (role.Account == account) roles.push_back(&role);
    }
    return roles;
}

bool World::IsTaken(const std::string& name) const {
    return std::ranges::any_of(m_Roles, [&](const Role& role) { return role.Name == name && !role.Account.empty(); });
}

Role& World::AddRole(const std::string& account, const std::string& name, U8 profession) {
    return m_Roles.emplace_back(Role{U32(m_Roles.size() + 1), account, name, profession, 1, {Village, 50, 50}});
}

bool World::DeleteRole(const std::string& account, U32 id) {
    if (id == 0 || id > m_Roles.size() || m_Roles[id - 1].Account != account) return false;
    m_Roles[id - 1].Account.clear();
    return true;
}

U32 World::TicketFor(U32 id) {
    return m_Roles.at(id - 1).Ticket = ++m_LastTicket;
}

Role* World::Admit(U32 id, U32 ticket) {
    if (id == 0 || id > m_Roles.size() || ticket == 0) return nullptr;
    Role& role = m_Roles[id - 1];
    return std::exchange(role.Ticket, 0) == ticket ? &role : nullptr;
}

}  // namespace sample
