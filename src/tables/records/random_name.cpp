/*
 * Fills the numbered placeholders of a name format with the given strings.
 */
#include "tables/records/random_name.h"

#include "engine/base/format.h"

std::string CRandomName::GetTextStringContent(const std::vector<std::string>& strText) const {
    return engine::FormatList(m_str, std::vector<engine::Value>(strText.begin(), strText.end()));
}
