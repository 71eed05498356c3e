#include "sample/server/world.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace sample {

float Distance(const Place& one, const Place& other) {
    return one.Scene == other.Scene ? std::hypot(one.X - other.X, one.Z - other.Z) : INFINITY;
}

float Direction(const Place& from, const Place& to) {
    return std::atan2(to.X - from.X, to.Z - from.Z);
}

World::World()
    : Inhabitants{
          {1, Kind::Npc, 101, 1, {Village, 47, 53}, 10, false},
          {2, Kind::Monster, 201, 2, {Village, 54, 59}, 60, true, {301, 5, 40, {30101}}},
          {3, Kind::Monster, 201, 2, {Village, 49.5f, 64}, 60, true, {301, 5, 40, {30101}}},
          {4, Kind::Monster, 202, 3, {Valley, 44, 44}, 120, true, {301, 14, 80, {30102}}},
          {5, Kind::Monster, 203, 4, {Valley, 64, 64}, 400, false, {302, 35, 200, {30201}, 3.4f}},
          {6, Kind::Box, 301, 5, {Valley, 57, 37}, 1, false},
          {8, Kind::Box, 301, 5, {Valley, 62.5f, 40}, 1, false},
          {7, Kind::Monster, 204, 6, {Ridge, 54, 50}, 120, true, {301, 14, 80, {30102}}},
      },
      Doors{
          {{Village, 50, 80}, {Valley, 50, 26}},
          {{Valley, 38, 26}, {Village, 50, 74}},
          {{Valley, 62, 24}, {Ridge, 50, 36}},
          {{Ridge, 50, 22}, {Valley, 52, 29}},
      } {}

Place World::SafePlaceIn(U8 scene) const {
    if (scene == Ridge) return {Ridge, 50, 36};
    if (scene == Cave) return {Cave, 50, 24};
    return scene == Valley ? Place{Valley, 50, 26} : Place{Village, 50, 50};
}

std::vector<const Role*> World::RolesOf(const std::string& account) const {
    std::vector<const Role*> roles;
    for (const Role& role : Roles) {
        if (role.Account == account) roles.push_back(&role);
    }
    return roles;
}

bool World::IsTaken(const std::string& name) const {
    return std::ranges::any_of(Roles, [&](const Role& role) { return role.Name == name && !role.Account.empty(); });
}

Role& World::AddRole(const std::string& account, const std::string& name, U8 profession) {
    return Roles.emplace_back(Role{U32(Roles.size() + 1), account, name, profession, 1, SafePlaceIn(Village)});
}

bool World::DeleteRole(const std::string& account, U32 id) {
    if (id == 0 || id > Roles.size() || Roles[id - 1].Account != account) return false;
    Roles[id - 1].Account.clear();
    return true;
}

U32 World::TicketFor(U32 id) {
    return Roles.at(id - 1).Ticket = ++m_LastTicket;
}

Role* World::Admit(U32 id, U32 ticket) {
    if (id == 0 || id > Roles.size() || ticket == 0) return nullptr;
    Role& role = Roles[id - 1];
    return std::exchange(role.Ticket, 0) == ticket ? &role : nullptr;
}

}  // namespace sample
