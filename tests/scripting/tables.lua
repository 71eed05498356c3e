-- Scripts read the rows of the package's tables.

local SmallPotion = 30101
local row = CCommonTool.GetItemInfo(SmallPotion)
assert(row and row.MaxNum == 99, "the small potion has no row, or another one's")
local name = CCommonTool.GetTxtData(row.NameTextID).m_str
assert(name:find("Small potion", 1, true), name)
