/*
 * Describes the shapes that characters can change into and the genies. CShapeshiftingInfo adds
 * small accessors that turn raw number columns into an enum, a bool and a skill list, computed
 * from the row on each call without changing it. CGenieData is data only and names a shape through
 * ShapeShiftingId.
 */
#pragma once

#include "engine/base/enum_names.h"
#include "tables/record.h"

// Flags such as IsChangeCamp are uint8_t and not bool, so they can hold more than 0 and 1 and
// should be tested against 0. The last seven entries keep the lower-case spelling of their columns
// as member names, from isPlayCameraAni on. The effect column is spelled "tranformGoEffectID", and
// its member likewise.
#define SHAPESHIFTING_INFO_COLUMNS(column)                          \
    column(int, Id, "id")                                           \
    column(uint8_t, TransformType, "transformType")                 \
    column(int, ModelID, "modelID")                                 \
    column(uint8_t, IsChangeCamp, "isChangeCamp")                   \
    column(int, TransformCampID, "transformCampID")                 \
    column(uint8_t, IsCanBeReplaced, "isCanBeReplaced")             \
    column(uint8_t, IsHaveSkill, "isHaveSkill")                     \
    column(int, TransformAttack1, "transformAttack1")               \
    column(int, TransformAttack2, "transformAttack2")               \
    column(int, TransformAttack3, "transformAttack3")               \
    column(int, TransformAttack4, "transformAttack4")               \
    column(int, TransformSkill1, "transformSkill1")                 \
    column(int, TransformSkill2, "transformSkill2")                 \
    column(int, TransformSkill3, "transformSkill3")                 \
    column(int, TransformSkill4, "transformSkill4")                 \
    column(int, TransformSkill5, "transformSkill5")                 \
    column(int, TransformSkill6, "transformSkill6")                 \
    column(int, TransformTime, "transformTime")                     \
    column(uint8_t, IsOfflineDel, "isOfflineDel")                   \
    column(int, TranformGoEffectID, "tranformGoEffectID")           \
    column(std::string, TransformActionName, "transformActionName") \
    column(int, TransformSoundID, "transformSoundID")               \
    column(std::string, SkyboxName, "skybox_name")                  \
    column(uint8_t, Actionfusion, "actionfusion")                   \
    column(uint8_t, isPlayCameraAni, "isPlayCameraAni")             \
    column(uint8_t, isSelfView, "isSelfView")                       \
    column(float, cameraDistance, "cameraDistance")                 \
    column(float, cameraAngle, "cameraAngle")                       \
    column(float, cameraDirection, "cameraDirection")               \
    column(float, cameraDefaultPosY, "cameraDefaultPosY")

// A shape that a character can take for a while, with the camera for the main player in it.
struct CShapeshiftingInfo {
    TABLE_RECORD(CShapeshiftingInfo, "shapeShifting", SHAPESHIFTING_INFO_COLUMNS)

    NAMED_ENUM(EShapeShiftType, TypeNone, TypeSkill);

    // The cast does not check the number, so TransformType must hold a value that EShapeShiftType
    // names.
    EShapeShiftType GetShapeShiftType() const { return static_cast<EShapeShiftType>(TransformType); }
    // Any value but 0 counts as yes, so 2 gives true just as 1 does.
    bool IsUseSkill() const { return IsHaveSkill != 0; }
    // Hands the six skill columns to UsedIds in slot order. The four TransformAttack ids are left
    // out, and IsHaveSkill is not looked at, so a caller that cares about that flag must ask
    // IsUseSkill itself.
    std::vector<int> GetSkillList() const {
        return UsedIds(
            {TransformSkill1, TransformSkill2, TransformSkill3, TransformSkill4, TransformSkill5, TransformSkill6});
    }
};

// Six attribute slots of four columns each: AttId, AttEach, AttNum and PictureId. Members with the
// same number belong together, so a slot must be read as a whole, for example AttId3 with
// AttEach3, AttNum3 and PictureId3. Name is an int, so it cannot be shown as text directly.
#define GENIE_DATA_COLUMNS(column)                   \
    column(int, Id, "id")                            \
    column(int, ShapeShiftingId, "shapeShifting_id") \
    column(int, Name, "name")                        \
    column(int, Modelres, "modelres")                \
    column(int, IconID, "iconID")                    \
    column(int, GenieBeforeId, "Genie_before_id")    \
    column(int, LevelId, "level_id")                 \
    column(int, Key1, "key1")                        \
    column(int, Key2, "key2")                        \
    column(int, Key3, "key3")                        \
    column(int, SingleExp, "single_exp")             \
    column(int, TotalExp, "total_exp")               \
    column(int, AttId1, "Att_id1")                   \
    column(int, AttEach1, "Att_each1")               \
    column(int, AttNum1, "Att_num1")                 \
    column(int, PictureId1, "picture_id1")           \
    column(int, AttId2, "Att_id2")                   \
    column(int, AttEach2, "Att_each2")               \
    column(int, AttNum2, "Att_num2")                 \
    column(int, PictureId2, "picture_id2")           \
    column(int, AttId3, "Att_id3")                   \
    column(int, AttEach3, "Att_each3")               \
    column(int, AttNum3, "Att_num3")                 \
    column(int, PictureId3, "picture_id3")           \
    column(int, AttId4, "Att_id4")                   \
    column(int, AttEach4, "Att_each4")               \
    column(int, AttNum4, "Att_num4")                 \
    column(int, PictureId4, "picture_id4")           \
    column(int, AttId5, "Att_id5")                   \
    column(int, AttEach5, "Att_each5")               \
    column(int, AttNum5, "Att_num5")                 \
    column(int, PictureId5, "picture_id5")           \
    column(int, AttId6, "Att_id6")                   \
    column(int, AttEach6, "Att_each6")               \
    column(int, AttNum6, "Att_num6")                 \
    column(int, PictureId6, "picture_id6")           \
    column(int, Value, "value")

// A genie.
struct CGenieData {
    TABLE_RECORD(CGenieData, "Genie_data", GENIE_DATA_COLUMNS)
};
