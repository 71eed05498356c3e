/*
 * Decodes the payloads of server commands about movement, skills, collecting, flight and item
 * slots from a byte buffer. Each constructor consumes its fields in the order of the stream, so a
 * reordered, added or dropped read shifts everything after it. The skill record also answers
 * questions about its caster: it turns the ground coordinates into places through the agent and
 * looks its target up in the current scene.
 */
#include "world/command_records.h"

#include "actors/agent.h"
#include "core/ioo.h"
#include "core/tools/mathfx.h"
#include "engine/base/integers.h"
#include "net/byte_buffer.h"
#include "net/pack_game_msg.h"
#include "tables/find.h"
#include "tables/records/skill_main.h"
#include "world/scene_manager.h"

using engine::Vector3;

namespace {

float ReadPosition(ByteBuffer& buffer) {
    return PackGameMsg::UnpackMsgPosValue(buffer.ReadUShort());
}

}  // namespace

// Members are initialised in the order in which the class declares them, not in the order of this
// list. The declarations in the header therefore fix the order of the reads, here and in the other
// records.
CSTOCMoveStopInfo::CSTOCMoveStopInfo(ByteBuffer& buffer)
    : m_fPosX(ReadPosition(buffer)),
      m_fPosZ(ReadPosition(buffer)),
      m_fDir(PackGameMsg::ReadExactDir(buffer.ReadUShort())),
      m_MoveType(MoveType(buffer.ReadByte())) {}

CSTOCMoveInfo::CSTOCMoveInfo(ByteBuffer& buffer)
    : m_fPosX(ReadPosition(buffer)),
      m_fPosZ(ReadPosition(buffer)),
      m_fDesPosX(ReadPosition(buffer)),
      m_fDesPosZ(ReadPosition(buffer)),
      m_iWalkState(buffer.ReadByte()) {}

bool CSTOCMoveInfo::IsStop() const {
    // The limit is on the squared distance, so it is about 0.7 units.
    return Mathfx::SqrDistance({m_fPosX, 0, m_fPosZ}, {m_fDesPosX, 0, m_fDesPosZ}) < 0.5f;
}

uint16_t CSTOCMoveInfo::PackMsgPosValue(float value) {
    // Positions travel in steps of 0.05, and the added half rounds to the nearest step. 16 bits
    // hold 0 to 3276.75.
    return uint16_t(engine::ToInt32(value * 20 + 0.5f));
}

CSTOCUseUpDataSkillInfo::CSTOCUseUpDataSkillInfo(ByteBuffer& buffer)
    : m_ySkillPhase(buffer.ReadByte()),
      m_yFlag(buffer.ReadByte()),
      m_fDesPosX(ReadPosition(buffer)),
      m_fDesPosZ(ReadPosition(buffer)),
      m_fNowX(ReadPosition(buffer)),
      m_fNowZ(ReadPosition(buffer)),
      m_fDir(buffer.ReadFinite()),
      m_dwTargetLGID(buffer.ReadUInt()),
      m_wMainSkillID(buffer.ReadUShort()) {
    // The values that are not kept must still be read, to bring the buffer to the next field. That
    // is why the last fields are filled here and not in the list above.
    buffer.ReadUInt();
    m_usSubSkillID = buffer.ReadUShort();
    buffer.ReadByte();
    buffer.ReadUShort();
    m_iSelectType = buffer.ReadByte();
}

bool CSTOCUseUpDataSkillInfo::IsMovePosition(const Agent& agent) const {
    Vector3 now = agent.GetAgentPos(Vector3(m_fNowX, 0, m_fNowZ));
    return (now - agent.Position()).Length() > 1;
}

Vector3 CSTOCUseUpDataSkillInfo::GetPlaceAfterwards(const Agent& agent) const {
    auto row = Row<SSkillMain>(m_wMainSkillID);
    // A skill without a row in the table is treated like one that does not move its caster.
    if (row && row->IsMove()) return GetTargetPosition(agent);
    return agent.GetAgentPos(Vector3(m_fNowX, 0, m_fNowZ));
}

engine::Ref<Agent> CSTOCUseUpDataSkillInfo::GetTargetInfo() const {
    auto scene = Ioo::SceneManager();
    auto target = scene ? engine::As<Agent>(scene->Objects.GetSceneObj(m_dwTargetLGID)) : nullptr;
    // Null results without a scene, for an unknown target, and for an object that is not an agent.
    return target && target->IsAgentObj() ? target : nullptr;
}

Vector3 CSTOCUseUpDataSkillInfo::GetTargetPosition(const Agent& agent) const {
    return agent.GetAgentPos(Vector3(m_fDesPosX, 0, m_fDesPosZ));
}

float CSTOCUseUpDataSkillInfo::GetDistance(const Vector3& target) const {
    return Mathfx::Distance(target, {m_fNowX, 0, m_fNowZ});
}

CSTOCCollectionInfo::CSTOCCollectionInfo(ByteBuffer& buffer)
    : m_yGatherType(buffer.ReadByte()),
      m_dwCollectionID(buffer.ReadUInt()),
      m_eCollectionStep(buffer.ReadByte()),
      m_CollectionTime(buffer.ReadByte()),
      m_nCollectTxtID(buffer.ReadInt()),
      m_nCollectIconID(buffer.ReadInt()) {}

CSTOFfyState::CSTOFfyState(ByteBuffer& buffer)
    : m_yFlyState(buffer.ReadByte()),
      m_yLineIndex(buffer.ReadByte()),
      m_yPointIndex(buffer.ReadByte()),
      FlyItemID(buffer.ReadUInt()) {}

CSTOCUpdateItemPos::CSTOCUpdateItemPos(ByteBuffer& buffer) {
    // The count comes first, then six bytes for each item: its id, the panel and the position.
    for (int left = buffer.ReadUShort(); left > 0; --left) {
        UpdateItemPosInfo info;
        info.m_ItemCRID = buffer.ReadInt();
        info.m_bDesPanel = buffer.ReadByte();
        info.m_bDesPos = buffer.ReadByte();
        m_vUpdateInfo.push_back(info);
    }
}
