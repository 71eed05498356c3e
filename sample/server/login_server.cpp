#include "sample/server/login_server.h"

#include <algorithm>
#include <asio/awaitable.hpp>
#include <limits>
#include <utility>

namespace sample {

// The client itself reads ENTER_RETURN, BROADCAST and GAME_SERVER, and may send LOGOUT. All others are left to its
// scripts.
enum : int {
    LOGIN = 4001,         // text account, text password
    LOGOUT = 4002,        // nothing
    ENTER = 4004,         // u32 role
    ROLES = 4006,         // nothing
    CREATE = 4007,        // u8 profession, short text name
    DELETE_ROLE = 4008,   // u32 role
    LOGIN_RETURN = 5001,  // i32 Result
    ENTER_RETURN = 5004,
    ROLES_RETURN = 5006,   // u8 count; each: u32 role, short text name, u8 profession, level, weapon, coat, wings
    CREATE_RETURN = 5007,  // i32 Result, u32 role
    DELETE_RETURN = 5008,  // i32 Result
    ROLES_END = 5009,
    BROADCAST = 5017,
    GAME_SERVER = 5126,
};
enum Result : I32 { Done, BadName, NameTaken, NoRoom, NoSuchRole };

static constexpr size_t MostRoles = 4, LongestName = 60;

// The broadcast that every player sees once in the world, at any time.
static Message Greeting() {
    constexpr I32 Always = 0, ForEver = std::numeric_limits<I32>::max();
    constexpr U32 Never = std::numeric_limits<U32>::max();
    return Message(BROADCAST).Add(U32(1), U8(0), U16(0), U16(0), Text<I32>{"云溪欢迎你 Welcome to the brook"}, Always,
                                  ForEver, Never);
}

LoginServer::LoginServer(asio::io_context& run, int port, World& world) : Service(run, port), m_World(world) {}

asio::awaitable<void> LoginServer::Serve(Client client) {
    std::string account;
    U32 role = 0;
    while (true) {
        Message message = co_await Receive(client);
        if (message.Id == LOGIN) {
            account = message.TakeText<I32>();
            client->Send(Message(LOGIN_RETURN).Add(I32(account.empty() ? BadName : Done)));
        } else if (message.Id == LOGOUT) {
            LoggedOut(std::exchange(role, 0));
            account.clear();
        } else if (account.empty()) {
            throw std::runtime_error("the client has to log in first");
        } else if (message.Id == ROLES) {
            client->Send(RolesOf(account));
            client->Send(Message(ROLES_END));
        } else if (message.Id == CREATE) {
            client->Send(Create(account, message));
        } else if (message.Id == DELETE_ROLE) {
            bool deleted = m_World.DeleteRole(account, message.Take<U32>());
            client->Send(Message(DELETE_RETURN).Add(I32(deleted ? Done : NoSuchRole)));
        } else if (message.Id == ENTER) {
            U32 id = message.Take<U32>();
            if (Enter(client, account, id)) role = id;
        }
    }
}

Message LoginServer::RolesOf(const std::string& account) const {
    auto roles = m_World.RolesOf(account);
    Message list(ROLES_RETURN);
    list.Add(U8(roles.size()));
    for (const Role* role : roles) {
        list.Add(role->Id, Text<U8>{role->Name}, role->Profession, role->Level);
        for (Outfit::Slot slot : {Outfit::Weapon, Outfit::Coat, Outfit::Wings})
            list.Add(U8(role->Outfit.Worn.contains(slot)));
    }
    return list;
}

Message LoginServer::Create(const std::string& account, Message& request) {
    U8 profession = request.Take<U8>();
    std::string name = request.TakeText<U8>();
    Result result = name.empty() || name.size() > LongestName      ? BadName
                    : m_World.IsTaken(name)                        ? NameTaken
                    : m_World.RolesOf(account).size() >= MostRoles ? NoRoom
                                                                   : Done;
    U32 id = result == Done ? m_World.AddRole(account, name, profession).Id : 0;
    return Message(CREATE_RETURN).Add(I32(result), id);
}

bool LoginServer::Enter(const Client& client, const std::string& account, U32 id) {
    auto roles = m_World.RolesOf(account);
    bool found = std::ranges::find(roles, id, &Role::Id) != roles.end();
    client->Send(Message(ENTER_RETURN).Add(I32(0), I32(found ? Done : NoSuchRole), id, U32(0), U8(0)));
    if (!found) return false;
    client->Send(Greeting());
    Message server(GAME_SERVER);
    server.Add(id, m_World.TicketFor(id), U8(127), U8(0), U8(0), U8(1), U32(GamePort), U32(0));
    client->Send(server.Add(U16(0), U16(0), I32(0), I32(0), U8(0)));
    return true;
}

}  // namespace sample
