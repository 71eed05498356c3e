-- The main screen: who the player is, and the way to the other panels.
Main = {}

local PANEL = ENUM_PANEL_MAIN

function Main.Start()
    Widgets.OnClick(PANEL, "Bag", function() Widgets.Open(ENUM_PANEL_BAGPANEL) end)
end

function Main.OnEnable()
    local player = Ioo.SceneManager.UserInfo.RoleAttribute
    Widgets.SetText(PANEL, "Player/Name", player.Name)
    Widgets.SetText(PANEL, "Player/Level", player.Level .. "级")
end

function Main.Update()
    local player = Ioo.SceneManager.UserInfo.RoleAttribute
    if player.MaxHealth > 0 then
        LuaHelper.GetComponent(Widgets.Find(PANEL, "Health"), "Slider").Value = player.Health / player.MaxHealth
    end
end
