-- Which scripts there are, in the order in which they are run.
AllLuaFileNameConfig = {
    UtilityLuaFileTable = {"Utility/ValueTypes.lua", "Utility/Frames.lua"},
    VariableLuaFileTable = {"Variable/Panels.lua"},
    ManagerLuaFileTable = {"Manager/LuaGameManager.lua"},
    ProtocolLuaFileTable = {"Protocol/ChatProtocol.lua"},
    PanelLuaFileTable = {"Panel/Main_panel.lua"},
}

-- With this list and the configuration.
local count = 2
for _, files in pairs(AllLuaFileNameConfig) do
    count = count + #files
end
AllLuaFileNameConfig.FileNum = {count}
