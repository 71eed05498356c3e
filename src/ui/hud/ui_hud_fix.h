#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/component.h"
#include "tables/kinds/camp_relation_type.h"
#include "tables/kinds/monster_boss_type.h"
#include "tables/kinds/monster_hud.h"

namespace engine {
class Label;
class ProgressBar;
class Sprite;
}  // namespace engine

// The part of a head-up display that stays: name, title, bars and marks. Its template may lack any of the widgets.
class UIHUDFix final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Label = Ref<engine::Label>;
    using Sprite = Ref<engine::Sprite>;
    using Object = Ref<engine::SceneObject>;

 public:
    Sprite _progressBarForeground;
    // Health, and the share of hits that still do no damage.
    Ref<engine::ProgressBar> _progressBarHp, _progressBarHitNum;
    Sprite m_SpFightState;
    Label _labelName;
    // The object with the camp's icon.
    Object _BattleMode;
    Label m_LabelGuildName, m_LabelGuildFlagName;
    Sprite m_SpriteGuildFlagIcon;
    Sprite m_TitleIcon;
    Label m_LabelTittle;
    // What a player has said in the chat.
    Object m_LiaoTianPrompt;
    Label m_LiaoTianPromptLabel;
    Label m_LabelGuildWarTeamID;
    Sprite m_SpriteGuildWarWeaponSp, m_SpriteBorderWarLetterSp;
    Label m_LabelVipLv;
    Label m_LabelAttr;
    Object m_SpriteCanCapture;
    Label m_LabelPKName;
    Sprite m_SpritePKIcon;

    // Normal bars and names are shown for a while after each change of health. InitShow applies the rules.
    EMonsterHpType ShowType = EMonsterHpType::TypeNormal;
    EMonsterNameShowType NameShowType = EMonsterNameShowType::TypeShow;

    void Awake() override;
    void InitShow();

    // Bars; their values are shares.
    void SetHpShow(bool state);
    void Hide() { SetHpShow(false); }
    void SetHp(float hp);
    // Sets the health without hiding the bar later.
    void SetPlayerHp(float hp);
    void SetNotHitNum(float notHitNum);
    void SetNotHitNumShow(bool state);

    // Texts.
    void SetNameShow(bool state);
    void UpdateNameState();
    void SetName(const std::string& name);
    // Only the text's id lays the lines out again.
    void SetTittle(const std::string& name);
    void SetTittle(int textId);
    void SetRandomAttr(const std::shared_ptr<std::vector<int>>& attrTextIds);
    void SetLiaoTianPromptState(bool state);
    void SetLiaoTianPromptContent(const std::string& content);
    // Stacks the lines above the name, without gaps for the empty ones.
    void UpdatePosition();

    // Colours. Names show the relation in activity scenes, and the kills in all others.
    void SetMainPlayerHpSprite(MonsterBossType monsterType);
    void SetHpSprite(CampRelationType type, MonsterBossType monsterType);
    void SetNameColor(CampRelationType type, int sceneId);
    void SetNameColorByKillValue(int killValue, int pkRiskState, int sceneId);

    // Marks. A number of 0 hides its mark, but leaves the PK line as it is.
    void SetFightState(bool state);
    void InitPetCaptureHud(int monsterID);
    void SetPKInfo(uint16_t mType);
    void SetVipLv(uint8_t lv);
    void SetGuildName(const std::string& guildName, const std::string& guildJobName, const std::string& guildFlagName,
                      int guildLevel);
    void SetGuildWarTeamID(uint8_t ID);
    void SetGuildWarWeaponSp(int ID);
    void SetBorderWarLetterSp(int taskID);
    void SetBattleMode(int picId);
    void SetBattleModeState(bool state);
    void SetTitleIcon(int pictureId);

 private:
    void HideName() { SetNameShow(false); }
    void ShowHealth(float hp);
    void SetShowHPTime();
    void EndHpTime();
    void HideLater(const char* suffix, void (UIHUDFix::*hide)());
    // Takes the colours from two constants, given by their ids.
    void PaintBar(int top, int bottom, bool needsPicture);
    void ShowPKMode(uint16_t mType);

    bool m_KnowsHealth = false;
};
