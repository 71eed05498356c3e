-- The auction's search. The client finds the names, with every letter that is typed; a click on one tells what it is.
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

function AuctionBuy.OnSearchChange(names)
    for row = 1, ROWS do
        found[row] = row <= names.Count and names[row - 1] or nil
        Widgets.Find(PANEL, "Found" .. row).Active = found[row] ~= nil
        if found[row] then Widgets.SetText(PANEL, "Found" .. row, found[row].Text) end
    end
    local finds_nothing = names.Count == 0 and Widgets.Input(PANEL, "Search").Text ~= ""
    Widgets.SetText(PANEL, "Hint", finds_nothing and "没有找到，试试： Nothing found. Try: Bamboo" or HINT)
end

for row = 1, ROWS do
    AuctionBuy.clicks["Found" .. row] = function()
        local item = ItemAttribute.New(found[row].ExcelIds[0])
        Widgets.SetText(PANEL, "Hint", CCommonTool.GetTxtData(item:GetIntroID()).m_str)
    end
end
