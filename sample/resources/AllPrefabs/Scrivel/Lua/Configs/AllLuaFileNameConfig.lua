-- The scripts, in the order in which they are run.
AllLuaFileNameConfig = {
    UtilityLuaFileTable = {
        "Utility/ValueTypes.lua",
        "Utility/Frames.lua",
        "Utility/Widgets.lua",
    },
    VariableLuaFileTable = {
        "Variable/Panels.lua",
        "Variable/Season.lua",
        "Variable/Unheeded.lua",
    },
    ManagerLuaFileTable = {
        "Manager/LuaGameManager.lua",
        "Manager/Zones.lua",
        "Manager/CreateAndSelectRoleScene.lua",
    },
    ProtocolLuaFileTable = {
        "Protocol/BagProtocol.lua",
        "Protocol/ChatProtocol.lua",
        "Protocol/GuildProtocol.lua",
        "Protocol/TeamProtocol.lua",
        "Protocol/LoginProtocol.lua",
    },
    PanelLuaFileTable = {
        "Panel/MessageTextBox.lua",
        "Panel/NoticePanel.lua",
        "Panel/WebDownloadPanel.lua",
        "Panel/OnLogin.lua",
        "Panel/ComeInGame.lua",
        "Panel/SelectServer.lua",
        "Panel/SelectRole.lua",
        "Panel/CreateRole.lua",
        "Panel/Main.lua",
        "Panel/Tips.lua",
        "Panel/Attack.lua",
        "Panel/Company.lua",
        "Panel/TeamPanel.lua",
        "Panel/MailPanel.lua",
        "Panel/Chat.lua",
        "Panel/AuctionBuy.lua",
        "Panel/WorldMapPanel.lua",
        "Panel/PlayerSettingPanel.lua",
        "Panel/BuffListPanel.lua",
        "Panel/PlayerRevivePanel.lua",
        "Panel/BagPanel.lua",
        "Panel/Missions.lua",
        "Panel/MoviePlotPanel.lua",
        "Panel/NewPlayerGuidePanel.lua",
        "Panel/Keyboard.lua",
        "Panel/Dungeon.lua",
    },
}

-- How many have run when the configuration, the last of them, begins. Later scripts must not move the bar back.
local count = 1
for _, files in pairs(AllLuaFileNameConfig) do
    count = count + #files
end
AllLuaFileNameConfig.FileNum = {count}
