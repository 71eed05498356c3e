// What scripts reach through the objects of a running game.
#include "engine/input/input.h"
#include "engine/members/class_info.h"
#include "scripting/lua_script_mgr.h"
#include "tests/journey/journey.h"

namespace {

using ScriptReach = Journey;

TEST_F(ScriptReach, TheManagersOfAnActorAndOfThePlayerWork) {
    EnterWorld();
    auto results = LuaScriptMgr::Instance().DoString(R"(
        local scene = Ioo.SceneManager
        local me = scene.UserInfo:GetCurPlayer()

        local skill = me.SkillMng:GetSkill(0)
        assert(me.SkillMng:GetSkillLv(skill.SkillId) == skill.SkillLv)
        me.SkillMng.MainSkillID = 1
        assert(me.SkillMng.MainSkillID == 1 and me.AttackManager.Interruptible == true)
        me.AttackManager.LuaMsg = me.AttackManager.LuaMsg
        assert(me.AttributeEffect.BuffManager:GetBuff(1) == nil)
        assert(me.AnimManager.MotionManager:GetCurrentClipLength() > 0)
        assert(scene.EffectManager:IsExist(-1) == false)

        local mails, mail = scene.UserInfo.GetMailManager, MailInfo.New()
        mails:AddMialInServer(mail)
        assert(mails:GetAllMail()[0] == mail)
        assert(MissionManager.New(scene.UserInfo).UserInfo == scene.UserInfo)

        -- Nil for a record is an error of the script, not the end of the client.
        local spawner = scene.CreateBrObjectManager
        assert(not pcall(me.RideMountManager.StoCGetOnMount, me.RideMountManager, nil))
        assert(not pcall(spawner.CreateBrObject, spawner, nil))
        assert(not pcall(spawner.CreateBrObject, spawner, BrObjType.CtMonster, 1, nil))
        -- Nobody would live in the model.
        local made, why = pcall(spawner.CreateBrObject, spawner, BrObjType.CtMonster, 30001, BaseAttribute.New())
        assert(not made and why:find("found a plain BaseAttribute"), why)
        local part = LuaHelper.GetComponentInChildren(me.Host, "SkinnedRenderer")
        assert(part and not pcall(scene.AgentManager.SetMaterial, scene.AgentManager, nil, part, nil))
        return true
    )");
    EXPECT_TRUE(results && !results->empty()) << testing::PrintToString(Failures());
}

TEST_F(ScriptReach, WhatScriptsMakeIsSeenTouchedAndWrittenIntoInEachPanel) {
    EnterWorld();
    LuaScriptMgr::Instance().DoString(R"(
        function AddOwn(panel)
            local own = SceneObject.New("Own")
            local label = own:AddComponent("Label")
            label.Text, label.Depth = "made by a script", 900
            own:AddComponent("BoxCollider").Size = Vector3.New(100, 100, 0)
            own:AddComponent("TextInput").Shown = label
            EventListener.Of(own).Click = function() label.Text = "touched" end
            own.Transform.Parent = panel
            own.Transform.LocalPosition, own.Transform.LocalScale = Vector3.New(0, -290, 0), Vector3.New(1, 1, 1)
        end
    )");
    for (auto [button, panel] : {std::pair<std::string, std::string>("Main/Bag", "BagPanel"),
                                 {"Main/Company/Mail", "MailPanel"},
                                 {"Main/Company/Chat", "Chat"},
                                 {"Main/Company/Auction", "AuctionBuy"}}) {
        SCOPED_TRACE(panel);
        Click(button);
        Await("it is open", [&] { return bool(Shown(panel + "/Close")); });
        CallLua("AddOwn", {Shown(panel + "/Close")->Placement().Parent()});
        EXPECT_TRUE(Reads("made by a script"));
        Click(panel + "/Own");
        EXPECT_TRUE(Reads("touched"));
        Step();
        engine::Single<engine::Input>().TypeText("written");
        Step(2);
        EXPECT_TRUE(Reads("written"));
        Click(panel + "/Close");
        Settle(0.5f);
    }
}

TEST_F(ScriptReach, EveryClassThatAMemberHandsOutHasATable) {
    std::set<std::string> lacking;
    auto check = [&](const engine::TypeInfo* type) {
        for (; type; type = type->Inner) {
            const engine::ClassInfo* info = type->Class;
            if (!info || info->Described()) continue;
            bool isContainer = info->InPlace && info->InPlace->Kind != engine::TypeKind::Class;
            if (!isContainer) lacking.insert(info->Title());
        }
    };
    for (const engine::ClassInfo* info : engine::ClassInfo::All()) {
        for (const auto& field : info->Fields()) check(field.Getter ? field.Getter->Result : field.Type);
        for (const auto& method : info->Methods()) check(method.Function->Result);
    }
    // Two mere handles, and a manager that is never made.
    EXPECT_EQ(lacking, (std::set<std::string>{"Bundle", "Routine", "CapsuleManager"}));
}

}  // namespace
