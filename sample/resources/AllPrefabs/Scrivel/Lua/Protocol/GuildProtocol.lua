-- The names of guilds, which the client asks for when it shows one of their members.
GuildProtocol = {}
GuildManager = {}

local JOIN, ASK_NAMES, NAMES = 11131, 16011, 22082

function GuildProtocol.Join()
    network.Send(JOIN)
end

-- This world has one guild, and no ranks.
function GuildProtocol.RequestGuildName()
    network.Send(ASK_NAMES)
end

function GuildManager.GetJobTitleName()
    return ""
end

function GuildProtocol.RegisterProtocols()
    network.listeners[NAMES] = function(body)
        local id = body:ReadInt()
        local guild = {body:ReadStringByByte(), body:ReadStringByByte(), body:ReadByte()}
        Ioo.SceneManager.UserInfo.GuildManager:SetGuildIdNames({[id] = guild})
    end
end
