/*
 * Finds an attribute's name through the text id in its row.
 */
#include "tables/records/table_equip_attr_index.h"

#include "tables/find.h"

std::string CTableEquipAttrIndex::GetTextContent() const {
    return Text(TextID);
}
