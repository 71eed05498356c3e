-- The player's things, as a list beside the figure. A click on a line uses the thing, or puts it on or off.
BagPanel, FightValueShowPanel = {}, {}

local PANEL, POWER_POPUP, WINGS = ENUM_PANEL_BAGPANEL, 140, 3000001
-- Things that work in the world, each with a text that says so.
local WORLDLY = {
    [22001] = "马来了，点骑乘。 Your horse is here: press Ride.",
    [31001] = "变身二十秒，再用就变回。 For 20 seconds, or until you use it again.",
}
local PICTURES = {"medicine", "sword", "staff", "robe", "stone", "coin", "face", "coat", "wings", "whistle", "mask"}
local list

local function item_of(id)
    return Ioo.SceneManager.UserInfo.BagManager:GetGoodsItem(id)
end

local function fill(_, cell, id)
    local item = item_of(id)
    if not item then return end
    local function part(name, class) return LuaHelper.GetComponent(cell.Host.Transform:Find(name).Host, class) end
    part("Icon", "Sprite").SpriteName = PICTURES[item:GetImageIdById()]
    part("Name", "Label").Text = item:GetItemName()
    local is_worn = item.PanelPos == BagProtocol.WORN
    part("Hint", "Label").Text = is_worn and item.ExcelID == WINGS and "现在点飞行 Now press Fly" or CCommonTool.GetTxtData(item:GetIntroID()).m_str
    part("Count", "Label").Text = is_worn and "已穿 Worn" or "×" .. item.ItemNum
end

function BagPanel.OnCloseClick()
    Widgets.Close(PANEL)
end

-- On the main screen the popup would cover the player's bars, and several may wait for their turn.
table.insert(Main.updates, function()
    local panels = Ioo.PanelManager
    if panels:IsOpenPanel(POWER_POPUP) == 1 and panels:IsOpenPanel(PANEL) ~= 1 then Widgets.Close(POWER_POPUP) end
end)

local function use(_, cell)
    -- Who uses a thing by a double click would put it on and off again. Only of what comes in stacks each click takes one.
    local is_second = Widgets.NoteClick(PANEL, "Window/List")
    local item = item_of(list:GetData(cell.dataIndex))
    if not item or is_second and CCommonTool.GetMaxNumByExcelID(item.ExcelID) == 1 then return end
    BagProtocol.Use(item)
    local tip = WORLDLY[item.ExcelID]
    if not tip then return end
    BagPanel.OnCloseClick()
    if Ioo.SceneManager.UserInfo.RoleAttribute.ChangeID <= 0 then ShowSystemFlowTips(tip) end
end

-- The things stand in the order in which the player got them, so that no line moves under the finger.
local function all_ids()
    local ids = {}
    for _, panel in ipairs {BagProtocol.CARRIED, BagProtocol.WORN} do
        local items = Ioo.SceneManager.UserInfo.BagManager:GetGoodsByItemType(panel)
        for i = 0, (items and items.Count or 0) - 1 do table.insert(ids, items[i].CRID) end
    end
    table.sort(ids)
    return ids
end

local function show_items()
    local ids = all_ids()
    while list.dataCount > #ids do list:RemoveData(list.dataCount - 1) end
    for i, id in ipairs(ids) do
        if i > list.dataCount then list:AddData(id) else list:SetData(i - 1, id, "") end
    end
    list:Refresh()
end

local function show()
    local user = Ioo.SceneManager.UserInfo
    Widgets.SetText(PANEL, "Money", "铜钱 Coins " .. tostring(user.NotBindCoin) .. "  元宝 Ingots " .. tostring(user.NotBindDiamond))
    show_items()
    local wish = ByteBuffer.New()
    wish:WriteInt(PANEL)
    wish.Postion = 0
    Ioo.PanelManager:SetSceneUIdataByLua(wish)
end

function BagPanel.Start()
    Widgets.OnClick(PANEL, "Close", BagPanel.OnCloseClick)
    list = LuaHelper.GetComponent(Widgets.Find(PANEL, "Window/List"), "UIListView")
    list:SetInitCallback(fill)
    list:SetClickCallback(use)
    show()
end

function BagPanel.OnEnable()
    if list then show() end
end

function BagPanel.OnDestroy()
    list = nil
end

function BagPanel.Refresh()
    if list then show_items() end
end

-- The figure wears its wings, which the client shows by itself only in flight.
FashionManager = {RefreshFashion = function(figure) figure:SetScenePlayerFashionWing(true) end}

-- The potion that is drunk automatically, under the player's bars.
table.insert(Main.updates, function()
    local user = Ioo.SceneManager.UserInfo
    local potion = user.UseMedManager.CurrentSetMedExcelID
    local count = potion ~= 0 and user.BagManager:GetExcelItemNum(BagProtocol.CARRIED, potion) or 0
    Widgets.Tell(ENUM_PANEL_MAIN, "Potions", count > 0 and "自动服药 Pills ×" .. count or "")
end)
