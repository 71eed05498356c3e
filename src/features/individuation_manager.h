#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"

// The models of the hair styles, hair colours and faces that players choose from.
class CIndividuationManager : public engine::Referable {
 public:
    CIndividuationManager();

    // Indexes count from 0. The answer is 0 where there is none.
    int GetHairResID(int iPro, int iHairIndex) const;
    int GetHairColorResID(int iPro, int iHairIndex, uint32_t iHairColorIndex) const;
    int GetHeadResID(int iPro, int iHeadIndex) const;
    void ClearData() {}

 private:
    template <class T>
    using By = engine::OrderedMap<int, T>;

    void InitHairColorResData();
    void InitHeadResData();
    void InitHairResData();

    // By profession, then by style and colour, which count from 1 here.
    By<By<int>> m_hairResDic;
    By<By<By<int>>> m_hairColorResDic;
    By<std::vector<int>> m_headResDic;
};
