// Chat lines go to everybody. Each role has one mail, which invites it into the only guild.
#include <memory>
#include <set>

#include "sample/server/game.h"
#include "sample/server/keepsakes.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

enum : int {
    SAY = 11032,
    JOIN_GUILD = 11131,
    ASK_MAIL = 11163,
    ASK_GUILD_NAMES = 16011,
    SAID = 22025,
    GUILD_NAMES = 22082,
    MAIL = 22241,
};

// The line ends with the file of a voice message and its milliseconds, if it is one.
void Say(Game& game, const Player& speaker, Message& line) {
    std::string text = line.TakeText<U8>(), voice = line.TakeText<U8>();
    Message said(SAID);
    said.Add(Text<U8>{speaker.Character.Name}, Text<U8>{text}, Text<U8>{voice}, line.Take<I32>());
    for (const Player& player : game.Players) player.Send(said);
}

Message Invitation(bool isTaken) {
    std::string_view text = isTaken ? "你是云溪会的人了。 You are a member of our guild."
                                    : "来云溪会吧，大家都在等你。 Come and join our guild.";
    return Message(MAIL).Add(Text<U8>{"陆村长 Elder Lu"}, Text<U8>{"云溪会欢迎你 An invitation"}, Text<U8>{text},
                             U8(isTaken));
}

}  // namespace

void AddSociety(Game& game) {
    auto members = std::make_shared<std::set<U32>>();
    Keep(game, "guild", members);
    game.Messages[SAY] += [&game](Player& player, Message& line) { Say(game, player, line); };
    game.Messages[ASK_MAIL] +=
        [members](Player& player, Message&) { player.Send(Invitation(members->contains(player.Character.Id))); };
    game.Messages[JOIN_GUILD] += [&game, members](Player& player, Message&) {
        members->insert(player.Character.Id);
        game.Tell(player.Where().Scene, Change(player.Id(), Property::Guild, SampleGuild));
        player.Send(Invitation(true));
    };
    game.Messages[ASK_GUILD_NAMES] += [](Player& player, Message&) {
        player.Send(Message(GUILD_NAMES).Add(SampleGuild, Text<U8>{"云溪会 Brook"}, Text<U8>{"溪"}, U8(1)));
    };
    game.Appeared += [&game, members](Player& newcomer) {
        U8 scene = newcomer.Where().Scene;
        for (const Player& player : game.Players) {
            if (player.InScene && player.Where().Scene == scene && members->contains(player.Character.Id))
                game.Tell(scene, Change(player.Id(), Property::Guild, SampleGuild));
        }
    };
}

}  // namespace sample
