/*
 * Reads a constant's text as the type that the caller wants. The typed getters lead to ReadNumber
 * or ReadBool, which parse the text on every call and turn to ReportOnce when it does not fit. The
 * set of reported ids is shared by all constants and types.
 */
#include "tables/records/table_define.h"

#include <unordered_set>

#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/objects/app.h"
#include "tables/find.h"
#include "tables/records/txt_info.h"

namespace {

struct ReportedConstants {
    std::unordered_set<int> Ids;
};

void ReportOnce(const CTableDefine& constant, const char* expected) {
    // The insertion fails for an id already in the set, so a constant read every frame logs one
    // line. A second failure as another type stays silent too.
    if (!engine::Single<ReportedConstants>().Ids.insert(constant.DefineID).second) return;
    Logger::LogError(
        fmt::format("Constant {}: expected {}, found \"{}\"", constant.DefineID, expected, constant.DefineContent));
}

template <class Number>
Number ReadNumber(const CTableDefine& constant) {
    if (auto number = engine::TryParse<Number>(constant.DefineContent)) return *number;
    ReportOnce(constant, std::is_integral_v<Number> ? "a whole number" : "a number");
    return 0;
}

bool ReadBool(const CTableDefine& constant) {
    // Case and outer spaces do not matter: " True " reads as true. Unreadable text gives false.
    std::string word = engine::LowerCase(engine::Trim(constant.DefineContent));
    if (word != "true" && word != "false") ReportOnce(constant, "True or False");
    return word == "true";
}

}  // namespace

engine::Value CTableDefine::GetContent(EContentType type) const {
    switch (type) {
        case EContentType::TypeBool:
            return ReadBool(*this);
        case EContentType::TypeInt:
            return GetIntContent();
        case EContentType::TypeShort:
            return ReadNumber<int16_t>(*this);
        case EContentType::TypeUShort:
            return ReadNumber<uint16_t>(*this);
        case EContentType::TypeByte:
            return ReadNumber<uint8_t>(*this);
        case EContentType::TypeLong:
            return ReadNumber<int64_t>(*this);
        case EContentType::TypeFloat:
            return GetFloatContent();
        // TypeString and TypeNone both end here and give the raw text.
        default:
            return DefineContent;
    }
}

int CTableDefine::GetIntContent() const {
    return ReadNumber<int>(*this);
}

float CTableDefine::GetFloatContent() const {
    return ReadNumber<float>(*this);
}

std::string CTableDefine::GetTextContent() const {
    return Text(GetIntContent());
}

std::string CTableDefine::GetTextStringContent(const std::vector<std::string>& strText) const {
    return engine::FormatList(DefineContent, std::vector<engine::Value>(strText.begin(), strText.end()));
}

engine::Color CTableDefine::GetColorContent() const {
    // In "[RRGGBBAA]" the closing bracket is at index 9, so the length is checked before that
    // character is read.
    if (DefineContent.size() > 9 && DefineContent[9] == ']') {
        return engine::Color::FromHex(std::string_view(DefineContent).substr(1), true);
    }
    Logger::LogError("GetColorContent:::Is Error:::" + DefineContent);
    return engine::Color::White;
}
