// A run in which scripts drive the main player's features, and a server hears what comes of it.
#pragma once

#include <gtest/gtest.h>

#include "tables/all_records.h"
#include "tests/support/network.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"

struct Features : testing::Test, NetworkShell {
    Features() {
        App.SetLayers({"Default", "Player", "Monster", "Item", "NavMesh", "NotRender", "Effect", "UI(2D)"});
        ConnectTo(Server);
        Ioo::TimerManager()->SetCurrentTime(Today);
        RunScript(R"(
            user = Ioo.SceneManager.UserInfo
            bag = user.BagManager
            heard = {}
            function hear(name) return function(...) heard[#heard + 1] = table.concat({name, ...}, " ") end end
            function told() local all = table.concat(heard, "; ") heard = {} return all end
            function put(crid, id, count, panel, cell)
                local item = ItemAttribute.New(id)
                item.CRID, item.ItemNum, item.PanelPos, item.PakID = crid, count, panel, cell
                bag:AddGoodsItem(item)
                return item
            end
            function each(list, field)
                local texts = {}
                for i = 0, list.Count - 1 do texts[i + 1] = field and list[i][field] or list[i] end
                return table.concat(texts, " ")
            end)");
    }

    static std::shared_ptr<CItemInfo> AddItem(int id, int stack) {
        CItemInfo row;
        row.ItemID = id;
        row.MaxNum = stack;
        return AddRow(row);
    }
    engine::Ref<AgentPlayer> AddMainPlayer() {
        auto role = User->RoleAttribute;
        User->GlobalDBID = role->GlobalDBID = 1;
        role->CRID = 7;
        role->BrObjType = BrObjType::CtPlayer;
        role->Health = role->MaxHealth = 100;
        auto player = engine::SceneObject::Create("Player")->Add<AgentPlayer>();
        player->SetAgentAttribute(role);
        Wait(0.5f);
        return player;
    }
    void Wait(float seconds) {
        for (int i = 0; i < int(seconds * 20 + 0.5f); ++i) App.Step(0.05f);
    }
    // The next message of this id.
    std::vector<uint8_t> Sent(int id) {
        std::string body = Server.ReadBody(id);
        return {body.begin(), body.end()};
    }
    template <class... Values>
    static std::shared_ptr<ByteBuffer> Message(const Values&... values) {
        return ::Message(values...);
    }
    using Case = std::pair<const char*, const char*>;
    // Expressions, and what they give.
    static void Expect(std::initializer_list<Case> cases) {
        for (auto [script, answer] : cases) EXPECT_EQ(RunScript(std::string("return ") + script), answer) << script;
    }

    static constexpr int Today = 1'700'000'000;
    MessageServer Server;
    LogRecorder Errors{engine::LogKind::Error};
    std::shared_ptr<CMainPlayerInfo> User = Scene->UserInfo();
};
