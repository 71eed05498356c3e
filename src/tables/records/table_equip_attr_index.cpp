#include "tables/records/table_equip_attr_index.h"

#include "tables/find.h"
#include "tables/records/txt_info.h"

std::string CTableEquipAttrIndex::GetTextContent() const {
    return Text(TextID);
}
