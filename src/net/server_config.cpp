/*
 * Turns the configuration text into a ServerConfig. ParseOrNull takes the values out of the JSON
 * by way of GetJsonDataToString, and AddServer collects the addresses in the order in which they
 * stand there.
 */
#include "net/server_config.h"

#include <algorithm>

#include "engine/base/json.h"
#include "engine/base/text.h"

std::shared_ptr<ServerConfig> ServerConfig::ParseOrNull(const std::string& text) {
    auto config = std::make_shared<ServerConfig>();
    const engine::Json document = engine::ParseJson(text);
    // A JSON null is no error: the caller gets a config with its defaults and no servers.
    if (document.is_null()) return config;

    config->Type = GetJsonDataToString(document.at("type"));
    const engine::Json& detail = document.at("detail");
    if (detail.is_null()) return config;
    auto read = [&](const char* name) { return GetJsonDataToString(detail.at(name)); };
    config->AddServer(read("serverAddress"), read("serverPort"));
    config->AddServer(read("serverAddress2"), read("serverPort2"));
    // Both numbers arrive as texts, and one that can't be parsed counts as 0.
    config->LogLevel = engine::TryParse<int>(read("logLevel")).value_or(0);
    config->TestUser = engine::TryParse<int>(read("testUser")).value_or(0);
    return config;
}

std::string ServerConfig::GetJsonDataToString(const engine::Json& value) {
    return value.is_null() ? "" : value.get<std::string>();
}

void ServerConfig::AddServer(const std::string& address, const std::string& port) {
    // Half an address is dropped, so a second server whose members are null adds nothing.
    if (address.empty() || port.empty()) return;
    std::string server = address + ":" + port;
    if (std::find(SocketIps.begin(), SocketIps.end(), server) == SocketIps.end()) SocketIps.push_back(server);
}
