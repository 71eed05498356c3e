-- The zones to play in, as the client has them from the servers.
Zones = {}

local RECOMMENDED = 2

function Zones.All()
    return loadstring("return " .. Const.m_vZoneInfo)()
end

-- The one chosen last time, else a recommended one, else the last.
function Zones.Current()
    local chosen, found = Preferences.GetInt("SelectZoneId"), nil
    for _, zone in ipairs(Zones.All()) do
        if zone.ZoneID == chosen then return zone end
        if not found or found.ZoneAttrib ~= RECOMMENDED then found = zone end
    end
    return found
end

function Zones.Choose(zone)
    Preferences.SetInt("SelectZoneId", zone.ZoneID)
end

-- Connects to the login server of the current zone.
function Zones.Connect()
    local zone = Zones.Current()
    for _, line in ipairs(loadstring("return " .. Const.m_vZoneLineInfo)()) do
        if line.ZoneID == zone.ZoneID then
            Constants.SocketAddress = line.IP
            Constants.SocketPort = line.Port
            Ioo.NetworkManager:SendConnect()
            return
        end
    end
end
