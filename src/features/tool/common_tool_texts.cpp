/*
 * Checks text against the banned words of CHardcode, measures and cuts strings, and builds texts
 * from text ids. Lengths count UTF-16 units, whereas GetStringByteLength and GetString work on
 * bytes. Most methods that take a MaybeText treat a missing one as empty.
 */
#include "core/constants.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "features/tool/common_tool.h"
#include "tables/find.h"
#include "tables/records/hardcode.h"
#include "tables/records/table_equip_attr_index.h"

// Only Korea has banned words of its own for each context. Null where no words are banned.
static std::string CHardcode::*BannedWordsOf(const std::optional<std::string>& key) {
    // Outside Korea the Name words apply whatever the key is. In Korea an unknown or missing key
    // falls through to null.
    if (Constants::Instance().GetRegional() != Regional::R_KR || key == "name") return &CHardcode::Name;
    if (key == "guild") return &CHardcode::Guild;
    return key == "chat" ? &CHardcode::Chat : nullptr;
}

// The result names what was objected to: a banned word, or the whole text if it holds a surrogate.
// An empty result means that nothing was found, which also covers blank text and a null column.
std::string CCommonTool::IsLegitimacyByText(MaybeText text, MaybeText key) {
    auto column = BannedWordsOf(key);
    if (!text || engine::Trim(*text).empty() || !column) return "";
    auto rows = Rows<CHardcode>();
    // Chat skips the surrogate check everywhere; outside Korea an empty table turns it off as
    // well.
    bool checksCharacters =
        key != "chat" && (Constants::Instance().GetRegional() == Regional::R_KR || rows.Count() > 0);
    if (checksCharacters && IsNameCorrent(text)) return *text;
    for (const auto& [id, row] : rows) {
        const std::string& word = (*row).*column;
        // Every text contains the empty word, so without this test a blank cell would end the loop
        // with "", which reads as accepted, before later rows are tried.
        if (!word.empty() && engine::Contains(*text, word)) return word;
    }
    return "";
}

// True means that a character above U+FFFF was found: U+1F600 becomes D83D DE00, and both units
// lie in the range. Null gives false.
bool CCommonTool::IsNameCorrent(MaybeText value) {
    auto isSurrogate = [](char16_t unit) { return unit >= 0xD800 && unit <= 0xDFFF; };
    return value && std::ranges::any_of(engine::ToUtf16(*value), isSurrogate);
}

int CCommonTool::GetStringLength(MaybeText str) {
    return str ? engine::Utf16Length(*str) : 0;
}

int CCommonTool::GetStringLengthByTextID(int textID) {
    return engine::Utf16Length(::Text(textID));
}

// Gives the bytes themselves, not their number.
std::vector<uint8_t> CCommonTool::GetStringByteLength(MaybeText str) {
    std::string valid = engine::ValidText(str.value_or(""));
    return {valid.begin(), valid.end()};
}

std::string CCommonTool::GetString(const std::vector<uint8_t>& bytes, int start, int count) {
    // The signs are tested first because a negative int would turn into a huge size_t, and the sum
    // is taken in size_t so that it can't overflow int. Of 10 bytes, start 8 with count 2 passes
    // and count 3 throws.
    if (start < 0 || count < 0 || size_t(start) + size_t(count) > bytes.size())
        throw std::out_of_range(
            fmt::format("expected a range within {} bytes, found {} from {} on", bytes.size(), count, start));
    return engine::ValidText(std::string(bytes.begin() + start, bytes.begin() + start + count));
}

std::string CCommonTool::GetSubStr(Text str, int startIndex, int subLength) {
    return engine::Substring(str, startIndex, subLength);
}

std::vector<std::string> CCommonTool::GetListByString(MaybeText message, int /*splitType*/) {
    auto parts = engine::Split(message.value_or(""), ' ');
    // The first part is dropped, so "a b c" gives "b" and "c". Erasing from an empty vector would
    // be undefined, hence the test.
    if (!parts.empty()) parts.erase(parts.begin());
    return parts;
}

std::string CCommonTool::GetTextString(int iTextID, MaybeText strTextContent) {
    return engine::Format(::Text(iTextID), strTextContent.value_or(""));
}

std::string CCommonTool::GetAttrNameByAttrID(int index) {
    return ::Text(RowOrEmpty<CTableEquipAttrIndex>(index)->TextID);
}

std::string CCommonTool::SocialTimeChange(int time) {
    // The hour sits in the hundreds: 930 gives 930 / 100 = 9 and 930 % 100 = 30, so "09:30".
    if (time <= 2399) return fmt::format("{:02}:{:02}", time / 100, time % 100);
    Logger::LogError("社交活动表时间填写错误");
    return "00:00";
}

std::string CCommonTool::GetGB2312_UTF8(Text text) {
    return engine::DecodeGb2312(engine::EncodeGb2312(text));
}
