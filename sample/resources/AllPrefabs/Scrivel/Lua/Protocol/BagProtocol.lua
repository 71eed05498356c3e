-- The messages about what the player carries and wears. The client keeps the items, and drinks potions by itself.
BagProtocol = {CARRIED = 0, WORN = 6}

local USE, ITEM = 11005, 22900
-- The share of full health below which the player drinks.
local DRINKS_BELOW = 0.5

function BagProtocol.Use(item)
    network.Send(USE, function(message)
        message:WriteInt(Ioo.SceneManager.UserInfo.RoleAttribute.CRID)
        message:WriteByte(item.PanelPos)
        message:WriteByte(item.PakID)
        message:WriteByte(1)
    end)
end

local function add(user, id, row, panel, cell, count)
    local item = ItemAttribute.New(row)
    item.CRID, item.PanelPos, item.PakID, item.ItemNum = id, panel, cell, count
    user.BagManager:AddGoodsItem(item)
    user.UseMedManager:StoCSetCurrentHpPercent(DRINKS_BELOW)
    user.UseMedManager:AddItemCheckUseMed(row)
end

local function change(user, item, panel, cell, count)
    local bag = user.BagManager
    if count == 0 then
        bag:RemoveGoodsItem(item)
    else
        bag:UpdateItemPosOnlyOne(item.CRID, panel, cell)
        bag:UpdateItemNum(panel, item.ExcelID, item.ItemNum, count, false, false)
        item.ItemNum = count
    end
    user.UseMedManager:AutoUpdateSettingMed(item)
end

function BagProtocol.RegisterProtocols()
    network.listeners[ITEM] = function(body)
        local id, row, panel, cell, count = body:ReadInt(), body:ReadInt(), body:ReadByte(), body:ReadByte(), body:ReadUShort()
        local user = Ioo.SceneManager.UserInfo
        local item = user.BagManager:GetGoodsItem(id)
        if item then change(user, item, panel, cell, count) else add(user, id, row, panel, cell, count) end
        BagPanel.Refresh()
    end
end
