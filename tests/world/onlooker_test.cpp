// A player on his own client, and beside it the client of an onlooker, who hears of everything a moment later. In the
// end both have him in the same place, whatever he does. More sequences, or others:
//   SEED=7 SEQUENCES=5000 build/world_tests --gtest_filter='Onlooker.*'
#include <random>

#include "behaviour/move_execute_manage.h"
#include "net/candgs_msg.h"
#include "tests/support/settings.h"
#include "tests/world/server_world.h"

namespace {

class Onlooker : public ServerWorld {
 protected:
    Onlooker() {
        // Nobody reaches the end of this ground.
        engine::NavigationMesh::MakeFlat(std::vector(Width, std::string(Width, '.')), Corner);
        ConnectTo(Server);
        Animated(AddHero());
        m_Wolf = AddWolf({});
        LetDashesCarry();
        Date[Bolt]->NeedTarget = NeedTargetType::NTT_One;
    }

    // Has the player do five things by chance. Returns where he is then.
    Vector3 PlayAsHimself(unsigned seed) {
        m_Dice.seed(seed);
        m_News.clear();
        m_Story.clear();
        m_Frame = 0;
        Me->PutAt(Start);
        Me->SetRotation({});
        Play(30);
        TakeSent(GMI_CTOS_GS_RECEIVECOMMAND);
        for (int deed = 0; deed < 5; ++deed) {
            m_Story += fmt::format("\n  frame {}: he {}", m_Frame, DoAnything());
            PlayOwn(OneIn(3) ? Below(4) : Below(45));
        }
        Me->AgentOrderMng->CreateOrderStop();
        PlayOwn(2);
        EXPECT_TRUE(PlayUntil([&] { return PlayOwn(1), Stands(Me); }));
        return Me->Position();
    }

    // Shows the same to the onlooker. Returns where he has the player.
    Vector3 PlayAsSeen() {
        Actor other = AddFighter(Start);
        std::ranges::stable_sort(m_News, {}, &News::Frame);
        int frame = 0;
        for (const News& news : m_News) {
            // The line is not always as fast, but nothing overtakes anything.
            int arrival = std::max(frame, news.Frame + Delay + Below(4));
            Play(arrival - std::exchange(frame, arrival));
            NetworkManager::AddEvent(GMI_STOC_RECEIVECOMMAND, ::Message(CridOf(other), news.Command));
        }
        Play(2);
        EXPECT_TRUE(PlayUntil([&] { return Stands(other); }));
        Vector3 place = other->Position();
        TakeAway(other);
        return place;
    }

    const std::string& Story() const { return m_Story; }

 private:
    // A command without the actor's id, and the frame in which the servers tell it.
    struct News {
        int Frame;
        Body Command;
    };

    int Below(int end) { return int(m_Dice() % unsigned(end)); }
    bool OneIn(int chances) { return Below(chances) == 0; }

    const char* DoAnything() {
        const Vector3 goal = Start + Vector3(float(Below(30) - 15), 0, float(Below(30) - 15));
        switch (Below(12)) {
            case 0:
                return Me->AgentOrderMng->CreateOrderStop(), "stops";
            case 1:
            case 2:
                return Me->SetMovePath(goal, nullptr), "walks to a place";
            case 3:
            case 4:
                return Me->UseSkill(Dash), "dashes";
            case 5:
            case 6:
                return Me->UseSkill(Bolt), "uses a skill";
            case 7:
                return Befall(NUCL_BEATACK, CridOf(m_Wolf), u8(1)), "is hit";
            case 8:
                // The servers don't heed what he tells before he hears of it.
                std::erase_if(m_News, [&](const News& news) { return news.Frame > m_Frame - Delay; });
                return Befall(NUCL_SETPOS, goal.x, goal.z, u8(0)), "is put elsewhere";
            default:
                if (Me->AutoMovePath) Me->MoveBreak();
                return Me->AgentOrderMng->CreateOrderMove((goal - Start).Normalized()), "steers";
        }
    }

    // The servers tell him as late as the onlooker.
    template <class... Values>
    void Befall(int kind, const Values&... values) {
        m_News.push_back({m_Frame - Delay, ::Message(u8(kind), values...)});
        NetworkManager::AddEvent(GMI_STOC_RECEIVECOMMAND, ::Message(CridOf(Me), m_News.back().Command));
    }

    // The player's own client tells the servers what he does, and they pass it on.
    void PlayOwn(int frames) {
        for (; frames > 0; --frames) {
            Play();
            ++m_Frame;
            for (const auto& told : TakeSent(GMI_CTOS_GS_RECEIVECOMMAND))
                m_News.push_back({m_Frame + Delay, PassedOn(told)});
        }
    }
    static Body PassedOn(const std::vector<uint8_t>& told) {
        // The kind takes two bytes on this way.
        const u8 kind = told[0];
        std::vector<uint8_t> values(told.begin() + 2, told.end());
        constexpr u8 runs = 1;
        if (kind == NUCL_MOVE) values.push_back(runs);
        // The sub-skill has the number of the skill, and stands before the last four bytes.
        constexpr int skill = 18;
        if (kind == NUCL_USE_LGS_ITEM) values.insert(values.end() - 4, {values[skill], values[skill + 1]});
        return ::Message(kind, values);
    }

    static constexpr int Delay = 3, Width = 150;
    static constexpr Vector3 Corner{50, 0, 50}, Start{125, 0, 125};

    Actor m_Wolf;
    std::mt19937 m_Dice;
    std::vector<News> m_News;
    std::string m_Story;
    int m_Frame = 0;
};

}  // namespace

TEST_F(Onlooker, SeesThePlayerWhereHisOwnClientHasHim) {
    const int first = 1000 * Setting("SEED", 1);
    // Nobody is moved for a skill that he is seen to use less than 1 away.
    constexpr float tolerance = 1.2f;
    for (int seed = first; seed < first + Setting("SEQUENCES", 300); ++seed) {
        Vector3 own = PlayAsHimself(unsigned(seed)), seen = PlayAsSeen();
        EXPECT_TRUE(IsNear(seen, own, tolerance)) << "sequence " << seed << Story();
    }
}
