#include "core/config_file.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>
#include <unordered_map>

#include "engine/base/text.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/objects/app.h"

namespace {

constexpr std::string_view KeySeparator = "：";
constexpr std::string_view LastLine = "EndOfFile";

bool ParseBool(const std::string& text) {
    std::string lower = engine::LowerCase(text);
    if (lower != "true" && lower != "false") {
        throw std::invalid_argument(fmt::format("expected True or False, found \"{}\"", text));
    }
    return lower == "true";
}

template <class Record>
Record& Last(std::vector<Record>& records) {
    if (records.empty()) throw std::invalid_argument("expected a MessageInfo or Tip line before the fields of one");
    return records.back();
}

template <auto Member>
void SetText(ConfigFile& file, const std::string& value) {
    file.*Member = value;
}
template <auto Member>
void SetNumber(ConfigFile& file, const std::string& value) {
    file.*Member = engine::Parse<int>(value);
}
template <auto Member>
void SetBool(ConfigFile& file, const std::string& value) {
    file.*Member = ParseBool(value);
}
template <auto Member>
void SetMessageText(ConfigFile& file, const std::string& value) {
    Last(file.MessageTextInfoList).*Member = value;
}
template <auto Member>
void SetMessageNumber(ConfigFile& file, const std::string& value) {
    Last(file.MessageTextInfoList).*Member = engine::Parse<int>(value);
}

using Setter = void (*)(ConfigFile& file, const std::string& value);
const std::unordered_map<std::string_view, Setter>& Keys() {
    static const std::unordered_map<std::string_view, Setter> keys = {
        {"ConfigFormat", [](ConfigFile&, const std::string&) {}},
        {"Regional", SetNumber<&ConfigFile::Regional>},
        {"ProgramVersion", SetNumber<&ConfigFile::ProgramVersion>},
        {"IsDebug", SetBool<&ConfigFile::IsDebug>},
        {"LogType", SetNumber<&ConfigFile::LogType>},
        {"IsSwitchBackground", SetBool<&ConfigFile::IsSwitchBackground>},
        {"BackgroundMaxNum", SetNumber<&ConfigFile::BackgroundMaxNum>},
        {"SocketUrl", SetText<&ConfigFile::SocketUrl>},
        {"SocketIp", [](ConfigFile& file, const std::string& value) { file.SocketIps.push_back(value); }},
        {"TestSocketUrl", SetText<&ConfigFile::TestSocketUrl>},
        {"MessageInfo", [](ConfigFile& file, const std::string&) { file.MessageTextInfoList.emplace_back(); }},
        {"MType", SetMessageNumber<&MessageTextInfo::Type>},
        {"MTitle", SetMessageText<&MessageTextInfo::Title>},
        {"MContent", SetMessageText<&MessageTextInfo::Content>},
        {"MButtonType", SetMessageNumber<&MessageTextInfo::ButtonType>},
        {"MLeft", SetMessageText<&MessageTextInfo::LeftButton>},
        {"MRight", SetMessageText<&MessageTextInfo::RightButton>},
        {"Tip", [](ConfigFile& file, const std::string&) { file.LoadTipInfoList.emplace_back(); }},
        {"TType", [](ConfigFile& file,
                     const std::string& value) { Last(file.LoadTipInfoList).Type = engine::Parse<int>(value); }},
        {"TContent", [](ConfigFile& file, const std::string& value) { Last(file.LoadTipInfoList).Content = value; }},
        {LastLine, [](ConfigFile&, const std::string&) {}},
    };
    return keys;
}

void ApplyLine(ConfigFile& file, const std::string& line) {
    std::vector<std::string> parts = engine::Split(line, KeySeparator, engine::EmptyParts::Drop);
    if (parts.empty()) return;
    auto key = Keys().find(parts[0]);
    if (key == Keys().end()) {
        engine::LogWarning(fmt::format("Unhandled Config line: '{}'", line));
        return;
    }
    key->second(file, parts.size() > 1 ? engine::Trim(parts[1]) : "");
}

const char* BoolText(bool value) {
    return value ? "True" : "False";
}

}  // namespace

std::shared_ptr<ConfigFile> ConfigFile::ParseOrNull(std::string_view text) {
    auto file = std::make_shared<ConfigFile>();
    bool complete = false;
    std::string lines(text);
    std::ranges::replace(lines, '\r', '\n');
    for (const std::string& untrimmed : engine::Split(lines, '\n', engine::EmptyParts::Drop)) {
        std::string line = engine::Trim(untrimmed);
        if (line == LastLine) complete = true;
        ApplyLine(*file, line);
    }
    if (!complete) return nullptr;
    file->RefreshFileLists();
    return file;
}

void ConfigFile::RefreshFileLists() {
    auto addNew = [](auto& map, int type, const auto& value) {
        using Key = std::decay_t<decltype(map.First().first)>;
        if (!map.Add(Key(type), value)) throw std::invalid_argument(fmt::format("two records have the type {}", type));
    };
    MessageTextInfoDic.Clear();
    for (const MessageTextInfo& message : MessageTextInfoList) addNew(MessageTextInfoDic, message.Type, message);
    MessageTextInfoList.clear();
    LoadTipInfoDic.Clear();
    for (const LoadTipInfo& tip : LoadTipInfoList) addNew(LoadTipInfoDic, tip.Type, tip.Content);
    LoadTipInfoList.clear();
}

std::shared_ptr<ConfigFile> ConfigFile::LoadConfig() {
    auto text = engine::File::TryReadText(engine::Single<engine::DataRoots>().Shipped + "/" + ConfigFileName);
    return text ? ParseOrNull(*text) : nullptr;
}

void ConfigFile::SaveToFile(const std::string& folder) const {
    SaveToTextWriter(folder + "/" + ConfigFileName);
}

void ConfigFile::SaveToTextWriter(const std::string& path) const {
    std::string text;
    auto write = [&text](std::string_view key, const auto& value) {
        text += fmt::format("{}{}{}\n", key, KeySeparator, value);
    };
    write("ConfigFormat", "");
    write("  Regional", Regional);
    write("  ProgramVersion", ProgramVersion);
    write("  IsDebug", BoolText(IsDebug));
    write("  LogType", LogType);
    write("  IsSwitchBackground", BoolText(IsSwitchBackground));
    write("  BackgroundMaxNum", BackgroundMaxNum);
    write("  SocketUrl", SocketUrl);
    for (const std::string& address : SocketIps) write("  SocketIp", address);
    write("  TestSocketUrl", TestSocketUrl);
    for (const auto& [type, message] : MessageTextInfoDic) {
        write("  MessageInfo", "");
        write("      MType", int(type));
        write("      MTitle", message.Title);
        write("      MContent", message.Content);
        write("      MButtonType", message.ButtonType);
        write("      MLeft", message.LeftButton);
        write("      MRight", message.RightButton);
    }
    for (const auto& [type, tip] : LoadTipInfoDic) {
        write("  Tip", "");
        write("      TType", int(type));
        write("      TContent", tip);
    }
    engine::File::WriteText(path, text.append(LastLine).append("\n"));
}

bool ConfigFile::IsCounterpart(const ConfigFile* a, const ConfigFile* b) {
    if (!a) return true;
    if (!b) return false;
    auto settings = [](const ConfigFile& file) {
        return std::tie(file.ProgramVersion, file.Regional, file.IsDebug, file.LogType, file.IsSwitchBackground,
                        file.BackgroundMaxNum, file.SocketUrl, file.TestSocketUrl);
    };
    if (settings(*a) != settings(*b)) return true;
    // Servers that the second file lists beyond the first's do not count.
    size_t count = a->SocketIps.size();
    return b->SocketIps.size() < count || !std::equal(a->SocketIps.begin(), a->SocketIps.end(), b->SocketIps.begin());
}
