#pragma once

#include <cstdint>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "features/stored_setting.h"

class Agent;
class AgentPlayer;
namespace engine {
class SceneObject;
class ScreenEffect;
}  // namespace engine

// The player's settings on this device, and what the quality of the graphics means for shadows, resolution, screen
// effects and the number of other players that are drawn. It lives for the whole run.
class CPlayerSettingManager : public engine::Referable {
 public:
    // Bits.
    NAMED_ENUM(GameQualityLevel, TYPE_GAME_LEVEL_NONE = 0, TYPE_GAME_LEVEL_Low = 1, TYPE_GAME_LEVEL_Middle = 2,
               TYPE_GAME_LEVEL_High = 4);
    // The low bits are the qualities at which the effect may be on.
    NAMED_ENUM(ECameraEffectType, TypeNone = 0, TypeCameraSharpen = 0x406, TypeCameraBloom = 0x804);
    using Player = engine::Ref<AgentPlayer>;
    using Players = engine::OrderedMap<int, Player>;

    CPlayerSettingManager();

    // Settings that nothing else mentions are there for the scripts. Switches are 0 or 1.
    StoredSetting<int> GameQuality{"GameQuality", 0};
    StoredSetting<int> HideOtherPlayer{"HideOtherPlayer", 0};
    // Whether members of the guild, and of the team, are drawn before others: the names are the wrong way round.
    StoredSetting<int> ShowTeamPlayer{"ShowTeamPlayer", 1};
    StoredSetting<int> ShowSociatyPlayer{"ShowSociatyPlayer", 1};
    StoredSetting<int> IsOpenMusic{"IsOpenMusic", 1, StoredSetting<int>::Write};
    StoredSetting<int> IsOpenMusicEffect{"IsOpenMusicEffect", 1, StoredSetting<int>::Write};
    StoredSetting<float> IsOpenMusicVolume{"isOpenMusicVolumeString", 1};
    StoredSetting<float> IsOpenMusicEffectVolume{"isOpenMusicEffectVolumeString", 1};
    StoredSetting<int> AutoAttack{"IsAutoAttack ", 1, StoredSetting<int>::Default};
    StoredSetting<int> AutoResolve{"IsAutoResolve", 0, StoredSetting<int>::Default};
    StoredSetting<int> IsFrientChat{"IsFrientChatString", 0};
    StoredSetting<int> IsSystemMessage{"IsSystemMessageString", 0};
    // How many other players are drawn, and the share of the greatest number that it was made of.
    StoredSetting<int> SameScreenPlayerNum{"SameScreenPlayerNumString", 0, StoredSetting<int>::Default};
    StoredSetting<float> SameScreenPlayer{"SameScreenPlayerString", 0};
    StoredSetting<int> IsShowWing{"ShowWingString", 1};
    StoredSetting<int> IsShowTeamPlayer{"IsShowTeamPlayerString", 0};
    StoredSetting<int> IsShowSociatyPlayer{"IsShowSociatyPlayerString", 0};
    // 1 for 3D, 2 for 2.5D.
    StoredSetting<int> CameraType{"CameraType", 1, StoredSetting<int>::Default};

    // Settings that the server keeps.
    int IsCloseFrientInvite = 0, IsCloseTeamInvite = 0, IsNotAddSociatyInvite = 0;
    void SetSettingValue(uint32_t value);

    // Chooses the quality once the tables are there.
    void InitSettingData();
    // The quality that suits the device.
    GameQualityLevel GetCurrentModileSetting() const;
    GameQualityLevel GetCurrentLevel() const { return static_cast<GameQualityLevel>(int(GameQuality)); }
    // Whether the device has so little memory that unused resources are given up early.
    bool IsClearResource() const;
    bool IsIOSLow() const;
    bool IsAutoAttack() const { return AutoAttack == 1; }

    // Puts the quality into force.
    void OnSetQuality();
    // The distance is that of the camera.
    void SetShadowQuality(float distance);
    void SetShadowHighState(bool isOn);
    // Switches the effect on only at qualities that allow it.
    void SetCameraEffect(int type, bool state);
    void SetCameraEffect();
    void SetScreenResolution();
    // Takes the screen effects of a new main camera, which may be null.
    void UpdateCameraEffect(const engine::Ref<engine::SceneObject>& camera);

    // Draws some of the other players, and hides the rest. Scripts pass the one that has just come.
    void UpdateSetsameScreenPlayer(const engine::Ref<Agent>& agent);
    // The players to draw, by CRID.
    Players GetSameScreenPlayers();

    // The settings survive a logout.
    void ClearData() {}

 private:
    bool IsSettingEffect(int type) const { return (type & GameQuality) != 0; }
    void SetPlayerShadow();
    // Lowers the picture to this size, in the shape of the display; a smaller display keeps its own size.
    void LowerResolution(int width, int height);
    void SetScreenPlayerNum();
    void SetsameScreenPlayers(const Player& player, Players& players);

    float m_ShadowDistanceMiddle = 15, m_ShadowDistanceHigh = 30;
    // The display's own size.
    const int m_SourceWidth, m_SourceHeight;
    engine::Ref<engine::ScreenEffect> m_Sharpening, m_Bloom;
};
