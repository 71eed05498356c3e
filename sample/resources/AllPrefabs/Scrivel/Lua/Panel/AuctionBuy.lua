-- The auction's search. The client finds the names, with every letter that is typed.
local PANEL, ROWS = ENUM_PANEL_AUCTIONPANEL, 5
AuctionBuy = Company.Window(PANEL, "Search")

function AuctionBuy.OnSearchChange(found)
    for row = 1, ROWS do
        Widgets.SetText(PANEL, "Found" .. row, row <= found.Count and found[row - 1].Text or "")
    end
end
