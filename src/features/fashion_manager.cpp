/*
 * Keeps the activated fashion rows by role and applies fashion changes from the network to
 * players. Once the tables have loaded, OnInitAuctionData fills m_ProFashions, which
 * GetFashionInfos filters by type. UpdateFashion decodes a message, stores the new id through
 * SetFashionData, tells the panel if the main player is meant, and then has Dress change the
 * model. The two IsFashionExist checks read the stored ids of the main player, where 0 means that
 * nothing is worn.
 */
#include "features/fashion_manager.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/base/random.h"
#include "engine/base/ref.h"
#include "features/catalogue.h"
#include "features/individuation_manager.h"
#include "models/look/player_change_equip.h"
#include "net/byte_buffer.h"
#include "scripting/lua_script_mgr.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/fashion.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Need;

void CFashionManager::Awake() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CFashionManager::OnInitAuctionData};
}

void CFashionManager::OnDestroy() {
    // Takes out the same pair of object and method that Awake added, so that no callback into a
    // destroyed component remains.
    DataTableManager::Instance().OnFinishLoadTable -= {this, &CFashionManager::OnInitAuctionData};
}

void CFashionManager::OnInitAuctionData() {
    for (const auto& [id, row] : Rows<CFashion>()) {
        // Rows with Activate 0 are dropped here, so GetFashionInfos never returns them.
        if (row->Activate != 0) m_ProFashions[row->Role].push_back(row);
    }
}

void CFashionManager::UpdateFashion(const engine::Ref<AgentPlayer>& agent, const std::shared_ptr<ByteBuffer>& buffer) {
    constexpr int TakeOff = 3;
    // The message holds four integers: the type, the id, one that is skipped, and the action,
    // where 3 takes the fashion off. All four are read before the first return, so the buffer ends
    // at the same position even if the player is gone.
    int type = Need(buffer).ReadInt(), id = buffer->ReadInt();
    buffer->ReadInt();
    bool takesOff = buffer->ReadInt() == TakeOff;
    if (!agent) return;
    auto fashion = takesOff ? nullptr : Row<CFashion>(id);
    // An id without a row changes nothing, and the fashion worn before stays stored.
    if (!takesOff && !fashion) return;

    // Stored before the script call and before Dress, so both work with the new state.
    SetFashionData(agent, FashionType(type), takesOff ? 0 : id);
    if (Ioo::User()->IsCurPlayer(agent->RoleAttribute->GlobalDBID)) CallLua("FashionPanel.UpdateFashion", {type});
    // The player is tested again because script code has run since the first test. While
    // IsOtherShape is set, only the stored id changes and the model is left alone.
    if (agent && agent->PlayerChangerEquip && !agent->IsOtherShape) Dress(*agent, FashionType(type), fashion.get());
}

void CFashionManager::Dress(AgentPlayer& agent, FashionType type, const CFashion* fashion) {
    auto clothes = agent.PlayerChangerEquip;
    clothes->SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState::TypeRecover);
    // The delay keeps a crowd from combining its meshes all in one frame.
    float delay = engine::Single<engine::Random>().Range(1.0f, 5.0f);
    // Parts other than hair need a single call, in which model 0 stands for no fashion.
    if (type != FashionType::FT_Hair)
        return clothes->SetScenePlayerFashion(int(type), fashion ? fashion->ModelresId : 0, true, delay);
    if (fashion) {
        // Fashion hair takes two calls, the model and then its material. Only the second passes
        // true and the delay, as the single call for the other parts does.
        clothes->SetScenePlayerFashion(int(type), fashion->ModelresId, false, 0);
        return clothes->SetScenePlayerFashion(FT_HairMaterial, fashion->MaterialId, true, delay);
    }
    // With the hair fashion off, the player's own hair returns, looked up by the profession, style
    // and colour in the role attributes.
    auto looks = Ioo::SceneManager()->IndividuationMng;
    auto role = agent.RoleAttribute;
    clothes->SetChangeEquip(looks->GetHairResID(role->ProID, role->HairID));
    clothes->SetChangeEquip(looks->GetHairColorResID(role->ProID, role->HairID, role->HairColor), true, delay);
}

void CFashionManager::SetFashionData(const engine::Ref<AgentPlayer>& agent, FashionType fashionType, int excelId) {
    RoleAttribute& role = Need(agent->RoleAttribute);
    if (fashionType == FashionType::FT_Hair) role.FashionHairId = excelId;
    if (fashionType == FashionType::FT_Face) role.FashionFaceId = excelId;
    if (fashionType == FashionType::FT_Clothes) role.FashionClothesId = excelId;
    if (fashionType == FashionType::FT_Wing) role.FashionWingId = excelId;
    if (fashionType == FashionType::FT_Weapon) role.FashionWeaponId = excelId;
}

std::vector<std::shared_ptr<CFashion>> CFashionManager::GetFashionInfos(int proId, int equipType) const {
    // This has to be a copy: erase_if on a reference would remove the other types from
    // m_ProFashions for good.
    auto rows = ValueOf(m_ProFashions, proId);
    std::erase_if(rows, [&](const auto& row) { return row->Type != equipType; });
    return rows;
}

bool CFashionManager::IsFashionExist() const {
    const RoleAttribute& role = Need(Ioo::User()->RoleAttribute);
    return role.FashionFaceId || role.FashionHairId || role.FashionClothesId || role.FashionWingId ||
           role.FashionWeaponId;
}

bool CFashionManager::IsFashionExist(const engine::Ref<Agent>& agent, int type) const {
    using Part = CPlayerChangeEquip::EChangeType;
    auto part = Part(type);
    auto user = Ioo::User();
    auto player = engine::As<AgentPlayer>(agent);
    // Both pointers are tested before GlobalDBID is read. Actors that are not players, and players
    // other than the main one, get false.
    if (!player || !player->RoleAttribute || !user->IsCurPlayer(player->RoleAttribute->GlobalDBID)) return false;
    const RoleAttribute& role = Need(user->RoleAttribute);
    return (part == Part::TypeClothes && role.FashionClothesId) || (part == Part::TypeWeapon && role.FashionWeaponId) ||
           (part == Part::TypeWing && role.FashionWingId) || (part == Part::TypeFace && role.FashionFaceId) ||
           (part == Part::TypeHair && role.FashionHairId);
}
