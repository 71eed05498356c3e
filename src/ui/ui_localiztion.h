#pragma once

#include <string>

#include "engine/objects/component.h"

// Gives the label of its object a text of the tables, in the running language.
class CUILocaliztion final : public engine::Component {
 public:
    int m_iLabelID = 0;

    void Awake() override { SetLabelContent(); }
    void SetLabelContent();
    void SetLabelText(const std::string& strText);
};
