/*
 * Supplies the voice chat with its settings and with a folder for its files. Init loads a JSON
 * text once and keeps it, Parse copies the values of the running edition into the public fields,
 * and then the voice folder is emptied. The constructor sets just the folder's path, so Init has
 * to run before the service settings can be used. When the text can't be loaded, Init takes
 * fallback settings and leaves the folder as it is.
 */
#include "audio/voice_config.h"

#include "assets/asset_manager.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/text_asset.h"
#include "engine/base/json.h"
#include "engine/files/data_roots.h"
#include "sdk/sdk_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

// Settings for a build without the configuration. They open no real service: a deployment names its own in the
// resource.
constexpr const char* FallbackAppId = "0000000000";
constexpr const char* FallbackAppKey = "00000000000000000000000000000000";
constexpr const char* FallbackServer = "udp://localhost:10001";

std::string VoiceFolder() {
    return engine::Single<engine::DataRoots>().Writable + "/voice";
}

// The result is a key under "initparams", so a name without a block there makes Parse throw. The
// SDK decides before the region: SDK_TW gives "taiwan" even when the region is R_KR.
const char* VoiceEdition() {
    std::string sdk = CSDKManager::sdkName();
    if (sdk == CSDKManager::SDK_Tarsk) return "tarsk";
    if (sdk == CSDKManager::SDK_TW) return "taiwan";
    if (sdk == CSDKManager::SDK_Ombrel) return "ombrel";
    return Constants::Instance().GetRegional() == Regional::R_KR ? "test_kr" : "test_cn";
}

}  // namespace

CVoiceConfig::CVoiceConfig() : voicePath(VoiceFolder()) {}

std::string CVoiceConfig::openId() const {
    auto user = Ioo::User();
    // An id of 0 stands for no character, just like a missing user.
    uint32_t id = user ? user->GlobalDBID : 0;
    return id != 0 ? std::to_string(id) : "";
}

void CVoiceConfig::Init() {
    // A later Init skips the load, but parses again and empties the folder again.
    if (configJsonText.empty()) {
        auto file = Ioo::AssetBundleManager()->Load<engine::TextAsset>("AllPrefabs/Configs/VoiceConfig.txt");
        if (!file) {
            // The timeouts and the message length keep their present values. The text stays empty,
            // so the next Init tries to load it again.
            appId = FallbackAppId, appKey = FallbackAppKey, server = FallbackServer;
            autoSpeech = false;
            return Logger::LogError("ERROR: cloud voice config file -> 'Configs/VoiceConfig.txt' not find!");
        }
        configJsonText = file->Text();
    }
    // Comes before the emptying, so a text that makes it throw leaves the folder untouched.
    Parse();
    EmptyVoiceFolder();
}

// The fields are set one after another: if "uploadrecord" is missing, appId and
// applyMessageTimeout are already new when the exception leaves.
void CVoiceConfig::Parse() {
    auto text = [](const engine::Json& object, const char* key) { return engine::JsonToText(object.at(key)); };
    auto number = [&](const engine::Json& object, const char* key) { return engine::Value(text(object, key)).ToInt(); };
    const engine::Json settings = engine::ParseJson(configJsonText);

    const engine::Json& edition = settings.at("initparams").at(VoiceEdition());
    appId = text(edition, "appId");
    appKey = text(edition, "appKey");
    server = text(edition, "server");
    autoSpeech = text(edition, "speech") == "true";

    const engine::Json& timeouts = settings.at("timeout");
    applyMessageTimeout = number(timeouts, "applymessage");
    uploadRecordFileTimeout = number(timeouts, "uploadrecord");
    downloadRecordFileTimeout = number(timeouts, "downloadrecord");
    joinTeamRoomTimeout = number(timeouts, "jointeamroom");
    quitRoomTimeout = number(timeouts, "quitroom");
    speechTimeout = number(timeouts, "speech");
    maxMessageLength = number(settings, "max_message_length");
}

// The folder is not taken from voicePath: after a failure that is the data folder, with all downloads and settings.
void CVoiceConfig::EmptyVoiceFolder() {
    try {
        engine::Folder::Delete(VoiceFolder());
        engine::Folder::Create(VoiceFolder());
        // Set again, because a failure in an earlier Init may have moved it to the data folder.
        voicePath = VoiceFolder();
    } catch (const engine::FileError& error) {
        voicePath = engine::Single<engine::DataRoots>().Writable;
        Logger::LogError(std::string("CVoiceConfig.Init ") + error.what());
    }
}
