// The rows of the table of constants that fights depend on. One that is missing is reported, and reads as 0.
#pragma once

#include "features/tool/common_tool.h"
#include "tables/records/table_define.h"

inline int IntConstant(CTableDefine::EDefineContentID id) {
    return CCommonTool::GetDefineInfo(id)->GetIntContent();
}

inline float FloatConstant(CTableDefine::EDefineContentID id) {
    return CCommonTool::GetDefineInfo(id)->GetFloatContent();
}
