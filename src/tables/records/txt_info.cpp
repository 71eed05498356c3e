/*
 * Picks a text by the language switch in Constants and fills its placeholders from a list of
 * strings.
 */
#include "tables/records/txt_info.h"

#include "core/constants.h"
#include "engine/base/format.h"

const std::string& TxtInfo::m_str() const {
    return Constants::Instance().IsOriginalLanguage ? m_originalStr : CnStr;
}

std::string TxtInfo::GetTextStringContent(const std::vector<std::string>& strText) const {
    return engine::FormatList(m_str(), std::vector<engine::Value>(strText.begin(), strText.end()));
}
