#pragma once

#include <cstdint>
#include <memory>

struct CTableDefine;
struct TxtInfo;

// What the scripts, and many classes of the game, use to reach the data tables and a set of helpers.
// Unfinished.
class CCommonTool {
 public:
    // These answer with an empty record where the table has none.
    static std::shared_ptr<CTableDefine> GetDefineInfo(int Index);
    static std::shared_ptr<TxtInfo> GetTxtData(int index);

    // The mark of a movement layer, which takes the place of a target position's height.
    static int GetMoveLayer(uint8_t iLayer) { return iLayer == 2 ? 1 << 20 : 1 << 16; }
};
