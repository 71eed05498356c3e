#include "exposed.h"

#include "engine/members/describe.h"
#include "ui/base_lua.h"

static void ExposePanels() {
    using Data = CPanelManager::PanelData;
    engine::Describe<Data>("PanelData")
        .Hidden()
        .Field<&Data::PanelID>("PanelID")
        .Field<&Data::CausePanelID>("CausePanelID")
        .Field<&Data::Active>("Active")
        .Field<&Data::PanelParameter>("PanelParameter");
    engine::Describe<BaseLua>("BaseLua")
        .Base<engine::Component>()
        .Transient<&BaseLua::InitSuccess>("InitSuccess")
        .Transient<&BaseLua::PanelParameter>("PanelParameter")
        .Transient<&BaseLua::CurrentPanelData>("CurrentPanelData")
        .Property<&LuaScriptMgr::Instance>("luaMgr")
        .Method<&BaseLua::Start>("Start")
        .Method<&BaseLua::Update>("Update")
        .Method<&BaseLua::OnDestroy>("OnDestroy")
        // These two are left over: the scripts may still call them.
        .Method<[](BaseLua&, const engine::Value&, const std::string&) {}>("OnInit")
        .Method<[](BaseLua& self, const std::string&) { return engine::Ref(&self.Host()); }>("GetGameObject");
}

void ExposeUi() {
    ExposePanels();
}
