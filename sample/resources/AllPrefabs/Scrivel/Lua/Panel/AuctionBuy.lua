-- The auction's search, with every letter that is typed; a click on a name tells what it is.
local PANEL, ROWS = ENUM_PANEL_AUCTIONPANEL, 5
local HINT = "搜索 Search, as for: Bamboo"
AuctionBuy = Company.Window(PANEL)

local found = {}

function AuctionBuy.Prepare()
    Widgets.SetText(PANEL, "Hint", HINT)
end

-- Every search begins anew.
local enable = AuctionBuy.OnEnable
function AuctionBuy.OnEnable()
    if Ioo.PanelManager:GetPanel(PANEL) then Widgets.Input(PANEL, "Search").Text = "" end
    enable()
end

-- The client's search heeds capitals, which players don't. So it only lists all names.
local ANY_NAME = "\\S"

function AuctionBuy.OnSearchChange()
    local wanted = Widgets.Input(PANEL, "Search").Text:lower()
    local names = Ioo.SceneManager.UserInfo.AuctionManager:GetPropTextInfos(ANY_NAME)
    found = {}
    for i = 0, names.Count - 1 do
        if wanted ~= "" and names[i].Text:lower():find(wanted, 1, true) then table.insert(found, names[i]) end
    end
    for row = 1, ROWS do
        Widgets.Find(PANEL, "Found" .. row).Active = found[row] ~= nil
        if found[row] then Widgets.SetText(PANEL, "Found" .. row, found[row].Text) end
    end
    local finds_nothing = #found == 0 and wanted ~= ""
    Widgets.SetText(PANEL, "Hint", finds_nothing and "没有找到，试试： Nothing found. Try: Bamboo" or HINT)
end

for row = 1, ROWS do
    AuctionBuy.clicks["Found" .. row] = function()
        local item = ItemAttribute.New(found[row].ExcelIds[0])
        Widgets.SetText(PANEL, "Hint", CCommonTool.GetTxtData(item:GetIntroID()).m_str)
    end
end
