// The colours of the fixed part, and the marks of players.
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/base/format.h"
#include "engine/widgets/atlas.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "tables/find.h"
#include "tables/records/alta_info.h"
#include "tables/records/camp.h"
#include "tables/records/guild_info.h"
#include "tables/records/map_info.h"
#include "tables/records/pk_system_info.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_hud_fix.h"
#include "ui/ui_atlas_manager.h"

using engine::Format;

namespace {

// Row of AltaInfo whose sprite serves all relations; the gradient colours tell them apart.
constexpr int HpBarPicture = 6100;
// With a team number the weapon stands 56 units further right, at 186 instead of 130.
constexpr engine::Vector3 WeaponBesideTeam{186, 27, 0}, WeaponAlone{130, 27, 0};

// The first icon whose flag is set is shown.
constexpr struct {
    // Tested as a bit, so the order of the rows matters: 0x24 contains both 0x4 and 0x20 and gets
    // the row of 0x4.
    uint16_t Flag;
    // Ids, not values: a row of AltaInfo, a text and a colour constant.
    int Picture, Text, Color;
} PKModes[] = {
    {0x2, 11, 11101, CTableDefine::ALLModelNameColor},
    {0x4, 12, 11103, CTableDefine::GuildModelNameColor},
    {0x20, 13, 11102, CTableDefine::CampModelNameColor},
};

// The constant holds the colour as a hexadecimal string.
engine::Color ColorConstant(int id) {
    return engine::Color::FromHex(Constant<std::string>(id));
}

// The field is a number rather than a flag: 1 and 3 count as activity scenes, other values do not.
bool IsActivityMap(const MapInfo& map) {
    return map.IsActivityScene == 1 || map.IsActivityScene == 3;
}

// Relies on the relations lying next to each other in the enum, from Allied to Neutral.
bool IsRelation(CampRelationType type) {
    return type >= CampRelationType::Allied && type <= CampRelationType::Neutral;
}

// An id of 0 or a picture that cannot be shown clears both atlas and name, so the sprite does not
// keep the picture it had before.
void ShowPictureOrNothing(engine::Sprite& sprite, int pictureId) {
    if (pictureId != 0 && CUIAtlasManager::ShowPicture(sprite, pictureId)) return;
    sprite.SetAtlas(nullptr);
    sprite.SetSpriteName("");
}

}  // namespace

// With needsPicture, a missing picture row leaves the bar entirely unchanged. Without it the
// colours are still set, over whatever sprite the bar has.
void UIHUDFix::PaintBar(int top, int bottom, bool needsPicture) {
    auto picture = Row<AltaInfo>(HpBarPicture);
    if (!_progressBarForeground || (needsPicture && !picture)) return;
    if (picture) _progressBarForeground->SetSpriteName(picture->PicStr);
    _progressBarForeground->SetGradientTop(ColorConstant(top));
    _progressBarForeground->SetGradientBottom(ColorConstant(bottom));
}

// Has colours for MonsterNormal alone; other types are logged and leave the bar as it was.
void UIHUDFix::SetMainPlayerHpSprite(MonsterBossType monsterType) {
    if (monsterType != MonsterBossType::MonsterNormal)
        return Logger::LogError(Format("there is no sprite content which type is:::{0}", monsterType));
    PaintBar(CTableDefine::HpColorAlliedTop, CTableDefine::HpColorAlliedBottom, true);
}

void UIHUDFix::SetHpSprite(CampRelationType type, MonsterBossType monsterType) {
    if (!engine::IsDefinedEnum(monsterType) || !IsRelation(type)) return;
    if (type == CampRelationType::Opposed)
        return PaintBar(CTableDefine::HpColorOpposedTop, CTableDefine::HpColorOpposedBottom, true);
    if (type == CampRelationType::Neutral)
        return PaintBar(CTableDefine::HpColorNeutralTop, CTableDefine::HpColorNeutralBottom, true);
    PaintBar(CTableDefine::HpColorAlliedTop, CTableDefine::HpColorAlliedBottom, true);
    // Reached by allies only, since the other relations have returned above. The next change of
    // health shows the bar again, unless the rule is TypeHide.
    if (monsterType != MonsterBossType::MonsterNormal) SetHpShow(false);
}

// Works in activity scenes, where SetNameColorByKillValue does nothing, so the two can be called
// one after the other without overwriting each other's colour. The name is left alone too when the
// bar's foreground is missing.
void UIHUDFix::SetNameColor(CampRelationType type, int sceneId) {
    auto map = Row<MapInfo>(sceneId);
    if (!_progressBarForeground || !_labelName || !map || !IsActivityMap(*map) || !IsRelation(type)) return;
    if (type == CampRelationType::Opposed) {
        _labelName->SetColor(ColorConstant(CTableDefine::NameColorOpposed));
        PaintBar(CTableDefine::HpColorOpposedTop, CTableDefine::HpColorOpposedBottom, false);
    } else {
        // Neutral shares the allied colours here, while SetHpSprite gives it colours of its own.
        _labelName->SetColor(ColorConstant(CTableDefine::NameColorAllied));
        PaintBar(CTableDefine::HpColorAlliedTop, CTableDefine::HpColorAlliedBottom, false);
    }
}

void UIHUDFix::SetNameColorByKillValue(int killValue, int pkRiskState, int sceneId) {
    auto map = Row<MapInfo>(sceneId);
    if (!map || !_labelName || IsActivityMap(*map)) return;
    if (killValue < 1) {
        // The risk state matters at exactly 0 kills: 0 with state 1 gets the PK colour, and -1
        // with state 1 gets the allied one.
        bool isAtRisk = killValue == 0 && pkRiskState == 1;
        _labelName->SetColor(ColorConstant(isAtRisk ? CTableDefine::PKModelNameColor : CTableDefine::NameColorAllied));
        return;
    }
    for (const auto& [id, row] : Rows<CPKSystemInfo>()) {
        // Both bounds belong to the range, so a row from 1 to 9 takes 1 as well as 9. A value
        // outside all rows keeps the present colour.
        if (killValue >= row->MinMassacre && killValue <= row->MaxMassacre)
            _labelName->SetColor(engine::Color::FromHex(row->NameColor));
    }
}

void UIHUDFix::SetPKInfo(uint16_t mType) {
    if (mType != 0) ShowPKMode(mType);
    // Runs for 0 as well, since the lines below may have changed.
    UpdatePosition();
}

void UIHUDFix::ShowPKMode(uint16_t mType) {
    // Hidden before the search, so that a value without a known flag, such as 0x8, does not leave
    // the former mode on display.
    hud::SetShown(m_LabelPKName, false);
    auto* mode = std::ranges::find_if(PKModes, [&](const auto& each) { return (mType & each.Flag) != 0; });
    if (!m_LabelPKName || !m_SpritePKIcon || mode == std::end(PKModes)) return;
    hud::SetShown(m_LabelPKName, true);
    if (auto picture = Row<AltaInfo>(mode->Picture)) m_SpritePKIcon->SetSpriteName(picture->PicStr);
    m_LabelPKName->SetText(Text(mode->Text));
    m_LabelPKName->SetColor(ColorConstant(mode->Color));
}

void UIHUDFix::SetVipLv(uint8_t lv) {
    hud::SetShown(m_LabelVipLv, lv != 0);
    if (!m_LabelVipLv || lv == 0) return;
    m_LabelVipLv->SetText(Format("V{0}", lv));
    Object child = m_LabelVipLv->Host().Find("Sprite_Icon");
    Sprite icon = child ? child->Get<engine::Sprite>() : nullptr;
    if (!icon) return;
    icon->SetAtlas(CUIAtlasManager::AtlasNamed("StoreAtlasV04"));
    // The level is padded to two digits behind the fixed 0: level 7 gives "UI_TuBiao_VIP_1_007"
    // and level 12 gives "UI_TuBiao_VIP_1_012".
    icon->SetSpriteName(Format("UI_TuBiao_VIP_1_0{0:00}", lv));
}

void UIHUDFix::SetGuildName(const std::string& guildName, const std::string& guildJobName,
                            const std::string& guildFlagName, int guildLevel) {
    hud::SetShown(m_LabelGuildName, !guildName.empty());
    // "Wolves" and "Elder" become "[Wolves]Elder". Without a guild the text must be emptied as
    // well as hidden, because UpdatePosition looks at the text and would otherwise keep a gap for
    // it.
    hud::SetText(m_LabelGuildName, guildName.empty() ? "" : "[" + guildName + "]" + guildJobName);
    if (m_LabelGuildName && !guildName.empty()) {
        hud::SetText(m_LabelGuildFlagName, guildFlagName);
        if (m_SpriteGuildFlagIcon) {
            auto guild = Row<CGuildInfo>(guildLevel);
            // Without a row for this level or a picture for its flag, the atlas is removed so that
            // no former flag remains.
            if (!guild || !CUIAtlasManager::ShowPicture(*m_SpriteGuildFlagIcon, guild->FlagIconSmall))
                m_SpriteGuildFlagIcon->SetAtlas(nullptr);
        }
    }
    UpdatePosition();
}

void UIHUDFix::SetGuildWarTeamID(uint8_t ID) {
    hud::SetShown(m_LabelGuildWarTeamID, ID != 0);
    if (!m_LabelGuildWarTeamID || ID == 0) return;
    m_LabelGuildWarTeamID->SetText(std::to_string(ID));
    // Needed when the weapon was shown first and stands at WeaponAlone. In the other order
    // SetGuildWarWeaponSp finds the active team label and picks the place itself.
    if (m_SpriteGuildWarWeaponSp && m_SpriteGuildWarWeaponSp->Host().Active())
        m_SpriteGuildWarWeaponSp->Placement().SetLocalPosition(WeaponBesideTeam);
}

void UIHUDFix::SetGuildWarWeaponSp(int ID) {
    hud::SetShown(m_SpriteGuildWarWeaponSp, ID >= 1);
    if (!m_SpriteGuildWarWeaponSp || ID < 1 || !m_LabelGuildWarTeamID) return;
    // Asks the label's object instead of a stored number, so it follows what SetGuildWarTeamID
    // last showed.
    bool showsTeam = m_LabelGuildWarTeamID->Host().Active();
    m_SpriteGuildWarWeaponSp->Placement().SetLocalPosition(showsTeam ? WeaponBesideTeam : WeaponAlone);
}

void UIHUDFix::SetBorderWarLetterSp(int taskID) {
    hud::SetShown(m_SpriteBorderWarLetterSp, taskID >= 1);
    if (!m_SpriteBorderWarLetterSp || taskID < 1) return;
    auto task = RowIfAny<CCampbordertask>(taskID);
    if (!task) return;
    m_SpriteBorderWarLetterSp->SetAtlas(CUIAtlasManager::AtlasNamed("ItemAtlasV04"));
    // The picture depends on the quality of the task, not on its id: quality 3 gives
    // "UI_DJ_TuBiao_JuanZhou_003".
    m_SpriteBorderWarLetterSp->SetSpriteName(Format("UI_DJ_TuBiao_JuanZhou_00{0}", task->QualityId));
}

// Here 0 clears the picture. UIHUD::SetBattleMode holds back -1 before it gets this far.
void UIHUDFix::SetBattleMode(int picId) {
    if (Sprite icon = _BattleMode ? _BattleMode->Get<engine::Sprite>() : nullptr) ShowPictureOrNothing(*icon, picId);
}

// Switches the whole object and leaves its picture alone, so mark and picture can be set in either
// order.
void UIHUDFix::SetBattleModeState(bool state) {
    SetObjectState(_BattleMode, state);
}

void UIHUDFix::SetTitleIcon(int pictureId) {
    if (!m_TitleIcon) return;
    ShowPictureOrNothing(*m_TitleIcon, pictureId);
    UpdatePosition();
}
