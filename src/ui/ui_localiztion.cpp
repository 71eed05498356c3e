/*
 * Looks up a text by its ID and writes it into the label on the same object.
 */
#include "ui/ui_localiztion.h"

#include "core/logger.h"
#include "engine/objects/scene_object.h"
#include "engine/widgets/label.h"
#include "tables/find.h"
#include "tables/records/txt_info.h"

void CUILocaliztion::SetLabelContent() {
    auto text = Row<TxtInfo>(m_iLabelID);
    if (!text) Logger::LogError("文本表中没有当前ID,ID为:" + std::to_string(m_iLabelID));
    // An ID without a row is logged and empties the label.
    SetLabelText(text ? text->m_str() : "");
}

void CUILocaliztion::SetLabelText(const std::string& strText) {
    if (auto label = Host().Get<engine::Label>())
        label->SetText(strText);
    else
        Logger::LogError("当前对象没有Label组件");
}
