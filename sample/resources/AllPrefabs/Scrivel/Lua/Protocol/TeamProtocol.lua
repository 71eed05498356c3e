-- The messages of the team. The client does the following itself, once it knows where the leader is; but only within a
-- scene.
TeamProtocol = {leader = ""}

local ASK, LEAVE, INFO, LEADER_PLACE = 11027, 11030, 22030, 22113

function TeamProtocol.Join()
    network.Send(ASK)
end

function TeamProtocol.Leave()
    network.Send(LEAVE)
end

function TeamProtocol.RegisterProtocols()
    network.listeners[INFO] = function(body)
        local user, leader = Ioo.SceneManager.UserInfo, body:ReadUInt()
        local team = user.TeamManager
        TeamProtocol.leader = body:ReadStringByByte()
        team:ClearData()
        if leader ~= 0 then
            team.HasTeam, team.LeaderGlobalId, team.SlotIndexInTeam = true, leader, 1
            team:AddMember(leader)
            team:AddMember(user.GlobalDBID)
        end
        TeamPanel.Refresh()
    end
    network.listeners[LEADER_PLACE] = function(body)
        local scene, x, z = body:ReadByte(), body:ReadFloat(), body:ReadFloat()
        local user = Ioo.SceneManager.UserInfo
        local player = user:GetCurPlayer()
        user.TeamManager:UpdateLeaderPosition(scene, x, z)
        local is_left_behind = user.TeamManager.IsFollowing and scene ~= Ioo.SceneManager.SceneID
        if is_left_behind and player and player.AnimFsm:IsDefaultState() then player:SetSeekTarget(scene, Vector3.New(x, 0, z)) end
    end
end
