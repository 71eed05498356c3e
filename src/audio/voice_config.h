#pragma once

#include <string>

// The settings of the voice chat. All times are milliseconds.
class CVoiceConfig {
 public:
    CVoiceConfig();

    // Reads them for the running edition, and empties the voice folder. Throws for a text that lacks any of them.
    void Init();
    // The player's id at the voice service; empty without a character.
    std::string openId() const;

    int maxMessageLength = 60000;
    int applyMessageTimeout = 30000;
    int uploadRecordFileTimeout = 30000;
    int downloadRecordFileTimeout = 30000;
    // The limit holds for national rooms too.
    int joinTeamRoomTimeout = 30000;
    int quitRoomTimeout = 30000;
    int speechTimeout = 30000;
    // The folder of new voice files.
    std::string voicePath;
    std::string appId, appKey, server;
    // Every message that is sent is turned into text.
    bool autoSpeech = false;
    // Loaded once.
    std::string configJsonText;

 private:
    void Parse();
    void EmptyVoiceFolder();
};
