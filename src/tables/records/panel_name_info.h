#pragma once

#include "engine/maths/vectors.h"
#include "tables/record.h"

#define PANEL_NAME_INFO_COLUMNS(column)                \
    column(int, m_Id, "id")                            \
    column(std::string, m_ResourcePath, "panelName")   \
    column(std::string, S8ResourcePath, "S8PanelName") \
    column(uint8_t, m_IsCanEscape, "IsCanEscape")

// Where a panel's template lies.
struct CPanelNameInfo {
    TABLE_RECORD(CPanelNameInfo, "panelName", PANEL_NAME_INFO_COLUMNS)

    // The path of the template for this device's screen.
    const std::string& ResourcePath() const;
};

#define CREATE_PANEL_PARA_COLUMNS(column)                           \
    column(int, Id, "id")                                           \
    column(uint8_t, IsCreateCoinPanel, "isCreateCoinPanel")         \
    column(int, CoinPanelShowType, "coinPanelShowType")             \
    column(uint8_t, IsShowBorder, "isShowBorder")                   \
    column(uint8_t, isSecondPanel, "isSecondPanel")                 \
    column(uint8_t, RelationWithMainPanel, "relationWithMainPanel") \
    column(uint8_t, JumpSave, "relationWithDrawerPanel")            \
    column(uint8_t, RelationWithHud, "relationWithHud")             \
    column(uint8_t, IsCreateSceneUI, "isCreateSceneUI")             \
    column(uint8_t, IsShowMainCamera, "main_scene")                 \
    column(float, PosX, "posX")                                     \
    column(float, PosY, "posY")                                     \
    column(float, PosZ, "posZ")                                     \
    column(float, RotX, "rotX")                                     \
    column(float, RotY, "rotY")                                     \
    column(float, RotZ, "rotZ")                                     \
    column(float, FieldOfView, "fieldOfView")                       \
    column(float, CameraDepth, "cameraDepth")

// What opening a panel does to the rest of the screen, and the camera of its 3D view.
struct CCreatePanelPara {
    TABLE_RECORD(CCreatePanelPara, "CreatePanelPara", CREATE_PANEL_PARA_COLUMNS)

    // The camera of the panel's 3D view; the rotation in Euler angles.
    engine::Vector3 GetLocalPos() const { return {PosX, PosY, PosZ}; }
    engine::Vector3 GetRotationPos() const { return {RotX, RotY, RotZ}; }
    bool IsBorder() const { return IsShowBorder == 1; }
};

#define UI3D_RES_INFO_COLUMNS(column) \
    column(int, keyID, "id")          \
    column(int, modelID, "modelID")   \
    column(int, panelID, "Panel_id")  \
    column(int, key1, "key1")         \
    column(int, key2, "key2")         \
    column(float, posX, "p_x")        \
    column(float, posY, "p_y")        \
    column(float, posZ, "p_z")        \
    column(float, rotX, "r_x")        \
    column(float, rotY, "r_y")        \
    column(float, rotZ, "r_z")        \
    column(float, sclX, "s_x")        \
    column(float, sclY, "s_y")        \
    column(float, sclZ, "s_z")

// Where a model stands in the 3D view of a panel.
struct CUI3dResInfo {
    TABLE_RECORD(CUI3dResInfo, "ui3d_res", UI3D_RES_INFO_COLUMNS)

    engine::Vector3 GetLocalPos() const { return {posX, posY, posZ}; }
    // The model's rotation in Euler angles.
    engine::Vector3 GetLocalRot() const { return {rotX, rotY, rotZ}; }
    engine::Vector3 GetLocalScl() const { return {sclX, sclY, sclZ}; }
    // The first of the ids that tell the placements of a model apart, three at most.
    std::vector<int> GetKeyList(int num) const;
};
