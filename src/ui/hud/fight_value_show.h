#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "ui/base_lua.h"

class CTweenPositionEx;
namespace engine {
class AlphaTween;
class Label;
class Sprite;
class TableLayout;
}  // namespace engine

// Shows how the combat power changes: its digits roll to the new value one place after the other, then it closes.
class CFightValueShow final : public BaseLua {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    // What the panel is told.
    struct CFightTable {
        int fightValue = 0;
        bool isHigher = false;
        int changeValue = 0;
    };

    // The change, for a rise and for a fall.
    Ref<engine::Label> m_Highlabel, m_Lowlabel;
    Ref<engine::AlphaTween> m_highAlpha, m_lowAlpha;
    Ref<CTweenPositionEx> m_highPosition, m_lowPosition;
    Ref<engine::TableLayout> m_tableComp;
    // The title, beside the highest digit.
    Ref<engine::Sprite> m_ZhanLiSprite;
    // The digits' objects, each with a label, the units first.
    std::vector<Ref<engine::SceneObject>> NumObjs;
    // Seconds before and after the roll.
    float m_DelayTime = 0.5f, m_WaitTime = 1;
    int m_FrameNumChangeNext = 2;

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    // Tells that the notice is over, even when there was nothing to see. The next notice waits for that.
    static void ReportEnd();
    // Prepares the next roll, and leaves a running one alone. False when there is nothing to show.
    bool InitData(const engine::Value& obj);

 private:
    static constexpr int MostDigits = 7;

    bool IsComplete() const;
    void InitAllInfo();
    void ResetShow();
    void ResetPosAndTween();
    void RollStep();
    void ShowDigit(int place, int digit);
    engine::Routine Finish();

    std::shared_ptr<CFightTable> m_FightTable;
    std::string m_NeedShowFightValue, m_BeforeFightValue, m_changeValue;
    // The value to which the running roll leads.
    std::string m_FightValue;
    bool m_IsHigher = true;
    // Places count from 0 at the units.
    int m_length = 0, m_curRollDigit = 0, m_curCountDigits = 0;
    std::array<int, MostDigits> m_curNums{};
    int m_framesCurDigit = 0;
    float m_Time = 0;
    bool m_IsFinishing = false;
    bool m_IsCreated = false;
    // The end of this notice has not been reported yet.
    bool m_IsAwaited = false;
};
