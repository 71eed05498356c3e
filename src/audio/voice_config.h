#pragma once

#include <string>

// The settings of the voice chat. All times are milliseconds.
class CVoiceConfig {
 public:
    CVoiceConfig();

    // Reads the settings for the running edition, and empties the voice folder. Throws for a text that lacks any of
    // them.
    void Init();
    // Who the player is to the voice service; empty without a character.
    std::string openId() const;

    int maxMessageLength = 60000;
    int applyMessageTimeout = 30000;
    int uploadRecordFileTimeout = 30000;
    int downloadRecordFileTimeout = 30000;
    // Also limits the joining of a national room.
    int joinTeamRoomTimeout = 30000;
    int quitRoomTimeout = 30000;
    int speechTimeout = 30000;
    // The folder for new voice files.
    std::string voicePath;
    std::string appId, appKey, server;
    // Every message that is sent is turned into text.
    bool autoSpeech = false;
    // The text of the configuration, which is loaded once.
    std::string configJsonText;

 private:
    void Parse();
    void EmptyVoiceFolder();
};
