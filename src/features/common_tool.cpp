/*
 * Fetches rows of the definition and text tables, so that callers can read the fields without a
 * null check.
 */
#include "features/common_tool.h"

#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "tables/table_data_mng.h"

namespace {

template <class T>
std::shared_ptr<T> RecordOrEmpty(ENUM_TABLE_TYPE type, int key) {
    auto record = CTableDataMng::GetDataByRow<T>(type, key);
    // Each miss makes a new record, so writing to it reaches no other caller.
    return record ? record : std::make_shared<T>();
}

}  // namespace

std::shared_ptr<CTableDefine> CCommonTool::GetDefineInfo(int Index) {
    return RecordOrEmpty<CTableDefine>(ETT_DEFINE_CONFIG, Index);
}

std::shared_ptr<TxtInfo> CCommonTool::GetTxtData(int index) {
    return RecordOrEmpty<TxtInfo>(ETT_TXT, index);
}
