#include "tables/records/table_define.h"

#include <unordered_set>

#include "engine/base/format.h"
#include "engine/base/text.h"
#include "core/logger.h"
#include "engine/objects/app.h"
#include "features/common_tool.h"
#include "tables/records/txt_info.h"

namespace {

struct ReportedConstants {
    std::unordered_set<int> Ids;
};

template <class Number>
Number ReadNumber(const CTableDefine& constant, const char* expected) {
    if (auto number = engine::TryParse<Number>(constant.DefineContent)) return *number;
    if (engine::Single<ReportedConstants>().Ids.insert(constant.DefineID).second) {
        Logger::LogError(
            fmt::format("Constant {}: expected {}, found \"{}\"", constant.DefineID, expected, constant.DefineContent));
    }
    return 0;
}

}  // namespace

int CTableDefine::GetIntContent() const {
    return ReadNumber<int>(*this, "a whole number");
}

float CTableDefine::GetFloatContent() const {
    return ReadNumber<float>(*this, "a number");
}

std::string CTableDefine::GetTextContent() const {
    return CCommonTool::GetTxtData(GetIntContent())->m_str();
}

std::string CTableDefine::GetTextStringContent(const std::vector<std::string>& strText) const {
    return engine::FormatList(DefineContent, std::vector<engine::Value>(strText.begin(), strText.end()));
}

engine::Color CTableDefine::GetColorContent() const {
    if (DefineContent.size() > 9 && DefineContent[9] == ']') {
        return engine::Color::FromHex(std::string_view(DefineContent).substr(1), true);
    }
    Logger::LogError("GetColorContent:::Is Error:::" + DefineContent);
    return engine::Color::White;
}
