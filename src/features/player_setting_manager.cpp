/*
 * Applies the stored settings to the engine, the music and the crowd of players on the screen. The
 * constructor ties handlers to the settings and waits for the tables; once they are loaded, the
 * quality is chosen and the music values are sent out. OnSetQuality then spreads the one quality
 * level over shadows, screen effects, resolution and the number of players. That number is later
 * used to pick who is drawn, and everyone else is hidden together with their pets.
 */
#include "features/player_setting_manager.h"

#include <cmath>
#include <set>

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/cameras/screen_effects.h"
#include "engine/device/device.h"
#include "engine/input/screen.h"
#include "engine/rendering/quality.h"
#include "scene/touch_input_provider.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "world/agent_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::ShadowQuality;
using engine::Single;
using enum CPlayerSettingManager::GameQualityLevel;

namespace {

// In MB. The limits are multiples of it.
constexpr int BaseMemorySize = 1024;

int Memory() {
    return Single<engine::Device>().MemoryMegabytes;
}

void SetShadows(ShadowQuality shadows, float distance) {
    engine::Quality& quality = Single<engine::Quality>();
    quality.Shadows = shadows;
    quality.ShadowDistance = distance;
}

// Tells the music manager, when there is one.
template <class T>
engine::Callback<T> ForMusic(void (CMusicManage::*set)(T)) {
    // The music manager is looked up at each call and not captured, so the handler can be made
    // before the manager exists. A value that comes while there is none is dropped here;
    // InitSettingData sends all four again.
    return [set](T value) {
        if (auto music = Ioo::MusicManager()) ((*music).*set)(value);
    };
}

}  // namespace

// The display size is taken once, so each later resolution is worked out from the same source and
// not from a picture that was already lowered.
CPlayerSettingManager::CPlayerSettingManager()
    : m_SourceWidth(Single<engine::Screen>().DisplayWidth), m_SourceHeight(Single<engine::Screen>().DisplayHeight) {
    GameQuality.Changed = [this](int) { OnSetQuality(); };
    IsOpenMusic.Changed = ForMusic(&CMusicManage::SetMusicIsOpen);
    IsOpenMusicEffect.Changed = ForMusic(&CMusicManage::SetMusicEffectIsOpen);
    IsOpenMusicVolume.Changed = ForMusic(&CMusicManage::SetMusicVolume);
    IsOpenMusicEffectVolume.Changed = ForMusic(&CMusicManage::SetMusicEffectVolume);
    CameraType.Changed = [](int type) {
        auto player = Ioo::MainPlayer();
        // Each link may be missing, for example before there is a main player; the camera is then
        // left as it is.
        auto camera = player && player->TouchInput ? player->TouchInput->AlterCamera : nullptr;
        if (camera) camera->SetCameraType(CAlterCamera::ECameraType(type));
    };
    DataTableManager::Instance().OnFinishLoadTable += {this, &CPlayerSettingManager::InitSettingData};
}

void CPlayerSettingManager::InitSettingData() {
    // Both distances are read before GameQuality is set, because SetShadowQuality, which its
    // handler reaches, builds on them.
    m_ShadowDistanceMiddle = Constant<float>(CTableDefine::TypeShadowDistanceMiddle);
    m_ShadowDistanceHigh = Constant<float>(CTableDefine::TypeShadowDistanceHigh);
    // A stored level counts only if it is one of the named values other than NONE. A stored 3, for
    // example, is a mix of two bits and no level, so the device decides instead.
    bool isChosen =
        GameQuality.IsStored() && GetCurrentLevel() != TYPE_GAME_LEVEL_NONE && engine::IsDefinedEnum(GetCurrentLevel());
    GameQuality = isChosen ? int(GameQuality) : GetCurrentModileSetting();
    // The music handlers are called by hand, since loading the tables changes none of these values
    // and the music manager still has to learn them.
    IsOpenMusic.Changed(IsOpenMusic);
    IsOpenMusicEffect.Changed(IsOpenMusicEffect);
    IsOpenMusicVolume.Changed(IsOpenMusicVolume);
    IsOpenMusicEffectVolume.Changed(IsOpenMusicEffectVolume);
}

// Bits 0, 1 and 2 become three switches: a value of 5 gives 1, 0 and 1. Higher bits are ignored.
void CPlayerSettingManager::SetSettingValue(uint32_t value) {
    IsCloseFrientInvite = value & 1;
    IsCloseTeamInvite = value >> 1 & 1;
    IsNotAddSociatyInvite = value >> 2 & 1;
}

CPlayerSettingManager::GameQualityLevel CPlayerSettingManager::GetCurrentModileSetting() const {
    int memory = Memory(), processors = Single<engine::Device>().ProcessorCount;
    Logger::Log(
        fmt::format("GetCurrentAndroidQualitySetting::SystemInfo.systemMemorySize:::{}::::SystemInfo."
                    "processorCount:::{}",
                    memory, processors));
    // The weaker of the two measures decides. Eight processors with 3072 MB give Low, since that
    // limit is inclusive; four with 8192 MB give Middle; six with 5120 MB are just enough for
    // High.
    if (processors < 4 || memory <= 3 * BaseMemorySize) return TYPE_GAME_LEVEL_Low;
    if (processors < 6 || memory < 5 * BaseMemorySize) return TYPE_GAME_LEVEL_Middle;
    return TYPE_GAME_LEVEL_High;
}

bool CPlayerSettingManager::IsClearResource() const {
    return Memory() <= 2 * BaseMemorySize;
}

bool CPlayerSettingManager::IsIOSLow() const {
    return Memory() <= 1.5 * BaseMemorySize;
}

void CPlayerSettingManager::OnSetQuality() {
    SetShadowQuality(0);
    SetCameraEffect();
    SetPlayerShadow();
    SetScreenResolution();
    SetScreenPlayerNum();
}

// The distance is added to the one for the level: 15 for Middle and a distance of 5 make 20. Low
// only switches shadows off and leaves the old ShadowDistance in place.
void CPlayerSettingManager::SetShadowQuality(float distance) {
    engine::Quality& quality = Single<engine::Quality>();
    switch (GameQuality) {
        case TYPE_GAME_LEVEL_High:
            SetShadows(ShadowQuality::All, m_ShadowDistanceHigh + distance);
            break;
        case TYPE_GAME_LEVEL_Middle:
            SetShadows(ShadowQuality::All, m_ShadowDistanceMiddle + distance);
            break;
        case TYPE_GAME_LEVEL_Low:
            quality.Shadows = ShadowQuality::Off;
            break;
    }
    quality.BonesPerVertex = 4;
}

void CPlayerSettingManager::SetShadowHighState(bool isOn) {
    // The 30 is fixed and ignores the quality; it holds until SetShadowQuality next sets a
    // distance.
    SetShadows(isOn ? ShadowQuality::All : ShadowQuality::Off, isOn ? 30 : 0);
}

void CPlayerSettingManager::SetCameraEffect(int type, bool state) {
    if (!engine::IsDefinedEnum(ECameraEffectType(type))) {
        return Logger::LogError("SetCameraEffect:::ECameraEffectType ERROR  type is :::" + std::to_string(type));
    }
    // TypeNone is a defined value and passes the check above, so it needs its own way out. After
    // it only bloom and sharpening remain, which is why the choice below needs just one test.
    if (type == ECameraEffectType::TypeNone) return;
    const auto& effect = type == ECameraEffectType::TypeCameraBloom ? m_Bloom : m_Sharpening;
    // The low bits of the type are matched with the level. Sharpening, 0x406, has 2 and 4, so it
    // runs at Middle and High; bloom, 0x804, has only 4, so it runs at High. The effect is null
    // until a camera has supplied it.
    if (effect) effect->SetEnabled(state && IsSettingEffect(type));
}

void CPlayerSettingManager::SetCameraEffect() {
    SetCameraEffect(ECameraEffectType::TypeCameraBloom, true);
    SetCameraEffect(ECameraEffectType::TypeCameraSharpen, true);
}

void CPlayerSettingManager::UpdateCameraEffect(const Ref<engine::SceneObject>& camera) {
    // With a null camera the effects already held are kept, and the quality is still applied
    // again.
    if (camera) {
        m_Sharpening = camera->Get<engine::Sharpening>();
        m_Bloom = camera->Get<engine::Bloom>();
    }
    OnSetQuality();
}

void CPlayerSettingManager::SetPlayerShadow() {
    auto scene = Ioo::SceneManager();
    if (!scene) return;
    bool isLow = GameQuality == TYPE_GAME_LEVEL_Low;
    for (const auto& [crid, object] : *scene->Objects.CreateSceneObjs) {
        // This reaches only the players that exist now; other kinds of objects are passed over.
        if (auto player = engine::As<AgentPlayer>(object)) player->SetShadowState(isLow);
    }
}

void CPlayerSettingManager::SetScreenResolution() {
    // LowerResolution divides by the display height and by the shape made from it, so a size of 0
    // must not get that far.
    if (m_SourceWidth <= 0 || m_SourceHeight <= 0) return;
    engine::Screen& screen = Single<engine::Screen>();
    bool isLarge = m_SourceWidth > 1920;
    switch (GameQuality) {
        case TYPE_GAME_LEVEL_High:
            if (isLarge)
                LowerResolution(1920, 1080);
            else
                screen.SetSize(m_SourceWidth, m_SourceHeight, true);
            break;
        case TYPE_GAME_LEVEL_Middle:
            // On a display wider than 1920, Middle asks for the same size as High; the two differ
            // only on smaller displays.
            isLarge ? LowerResolution(1920, 1080) : LowerResolution(1280, 720);
            break;
        case TYPE_GAME_LEVEL_Low:
            LowerResolution(1280, 720);
            break;
    }
    Logger::Log(fmt::format("SetScreenResolution::::width:::::{}:::height:::{}", screen.Width, screen.Height));
}

void CPlayerSettingManager::LowerResolution(int width, int height) {
    float source = float(m_SourceWidth) / float(m_SourceHeight), target = float(width) / float(height);
    // One side is stretched to the shape of the display. For 1280 x 720, a 2880 x 1440 display has
    // the shape 2 and gets 1440 x 720; a 2160 x 1440 display has the shape 1.5 and gets 1280 x
    // 853.
    if (target < source) width = int(std::floor(source * float(height)));
    if (target > source) height = int(std::floor(float(width) / source));
    // Comparing the widths is enough, because both sizes have the same shape.
    bool isLower = width < m_SourceWidth;
    Single<engine::Screen>().SetSize(isLower ? width : m_SourceWidth, isLower ? height : m_SourceHeight, true);
}

void CPlayerSettingManager::SetScreenPlayerNum() {
    // Only a count of 0 is filled in, so a later change of quality does not replace a number that
    // is already set.
    if (SameScreenPlayerNum != 0) return;
    float share = GameQuality == TYPE_GAME_LEVEL_High ? 1 : GameQuality == TYPE_GAME_LEVEL_Middle ? 0.5f : 0;
    SameScreenPlayer = share;
    // High gives 25 + 5 = 30 players, Middle 12.5 rounded up to 13 + 5 = 18, and Low 5.
    SameScreenPlayerNum = int(std::ceil(share * 25)) + 5;
}

CPlayerSettingManager::Players CPlayerSettingManager::GetSameScreenPlayers() {
    Players players;
    const AgentManager& agents = *Ioo::SceneManager()->AgentManager;
    // The order of the passes is the priority, because SetsameScreenPlayers takes nobody once the
    // list is full. The last pass offers all players for the places left; the list is keyed by
    // CRID, so nobody fills two.
    if (ShowSociatyPlayer == 1) {
        for (const auto& [crid, player] : *agents.TeamAgentPlayers) SetsameScreenPlayers(player, players);
    }
    if (ShowTeamPlayer == 1) {
        for (const auto& [crid, player] : *agents.SociatyAgentPlayers) SetsameScreenPlayers(player, players);
    }
    for (const Player& player : agents.GetAgentPlayers()) SetsameScreenPlayers(player, players);
    return players;
}

void CPlayerSettingManager::SetsameScreenPlayers(const Player& player, Players& players) {
    if (int(players.Count()) >= SameScreenPlayerNum || !player || !player->RoleAttribute) return;
    // Players with a PlaneID of 1 or more get no place, so UpdateSetsameScreenPlayer hides them.
    if (player->RoleAttribute->PlaneID < 1) players.Add(player->RoleAttribute->CRID, player);
}

void CPlayerSettingManager::UpdateSetsameScreenPlayer(const Ref<Agent>& /*agent*/) {
    auto scene = Ioo::SceneManager();
    // Planes have no limit of players on the screen.
    if (scene->UserInfo()->IsPlane()) return;
    Player mainPlayer = scene->UserInfo()->GetCurPlayer();
    if (!mainPlayer || !mainPlayer->RoleAttribute) return;
    Players shown = GetSameScreenPlayers();
    std::set<int> hidden;
    AgentManager& agents = *scene->AgentManager;
    for (const Player& player : agents.GetAgentPlayers()) {
        // The main player is passed over and so is not hidden here, even when the list has no
        // place for them.
        if (!player->RoleAttribute || player->RoleAttribute->CRID == mainPlayer->RoleAttribute->CRID) continue;
        int crid = player->RoleAttribute->CRID;
        bool isHidden = !shown.Contains(crid);
        if (isHidden) hidden.insert(crid);
        // Hide is called for shown players too, so that one who was hidden earlier and now has a
        // place appears again.
        agents.Hide(player, ActorHider::Crowd, isHidden);
    }
    // A pet that outlasts its master is seen again.
    for (const auto& [master, pets] : scene->Objects.PetsByMaster()) {
        bool isHidden = hidden.contains(master);
        for (const auto& pet : pets) {
            // A pet is touched only if it must be hidden or was hidden for the crowd before; the
            // others need no call.
            if (isHidden || pet->HiddenBy.IsBy(ActorHider::Crowd)) agents.Hide(pet, ActorHider::Crowd, isHidden);
        }
    }
}
