/*
 * Finds a creature's texts by id and dresses its name and title in the colour that suits the
 * viewer's relation. ColorOf picks a constant from the relation and the AI row, and Colored turns
 * it into a format around the text. A text id of 0 skips the lookup.
 */
#include "tables/records/map_npc.h"

#include "tables/find.h"
#include "tables/records/aidate.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"

namespace {

// The text, coloured by the format of that constant; `otherwise` where there is none.
std::string Colored(int constant, const std::string& text, const std::string& otherwise) {
    // ColorOf answers 0 for "no colour", so the lookup is skipped.
    if (constant == 0) return otherwise;
    auto format = Row<CTableDefine>(constant);
    return format ? format->GetTextStringContent({text}) : otherwise;
}

}  // namespace

std::shared_ptr<TxtInfo> MapNpc::GetText(int id) {
    return Row<TxtInfo>(id);
}

// Enemies that do not attack by themselves look like neutral creatures.
int MapNpc::ColorOf(CampRelationType relationType, int allied, int neutral, int opposed) const {
    if (relationType == CampRelationType::Allied) return allied;
    if (relationType == CampRelationType::Neutral) return neutral;
    if (relationType != CampRelationType::Opposed) return 0;
    auto ai = Row<CAidate>(AiId);
    // Without an AI row, or with a Firemode above 1, there is no colour. Otherwise 0 gives the
    // opposed colour and 1 the neutral one.
    if (!ai || ai->Firemode > 1) return 0;
    return ai->Firemode == 0 ? opposed : neutral;
}

std::string MapNpc::GetNpcName(CampRelationType relationType) const {
    auto name = NpcName != 0 ? GetText(NpcName) : nullptr;
    return name ? GetNameByRelation(relationType, name->m_str()) : std::string();
}

std::string MapNpc::GetNameByRelation(CampRelationType relationType, const std::string& name) const {
    // Needed before ColorOf, which would give 0 here and so lose the name.
    if (relationType == CampRelationType::TypeNone) return name;
    int color = ColorOf(relationType, CTableDefine::TypeColorAlliedName, CTableDefine::TypeColorNeutralName,
                        CTableDefine::TypeColorOpposedName);
    // A name without a colour format becomes empty.
    return Colored(color, name, "");
}

std::string MapNpc::GetNPCTittle(CampRelationType relationType) const {
    auto title = NpcTitle != 0 ? GetText(NpcTitle) : nullptr;
    if (!title) return {};
    int color = ColorOf(relationType, CTableDefine::TypeColorAlliedTittle, CTableDefine::TypeColorNeutralTittle,
                        CTableDefine::TypeColorOpposedTittle);
    // Unlike the name, the title stays readable, uncoloured.
    return Colored(color, title->m_str(), title->m_str());
}

std::string MapNpc::GetNPCContent() const {
    auto content = NpcContent != 0 ? GetText(NpcContent) : nullptr;
    return content ? content->m_str() : std::string();
}
