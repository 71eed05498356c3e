#include "tables/records/table_equip_attr_index.h"

#include "features/tool/common_tool.h"
#include "tables/records/txt_info.h"

std::string CTableEquipAttrIndex::GetTextContent() const {
    return CCommonTool::GetTxtData(TextID)->m_str();
}
