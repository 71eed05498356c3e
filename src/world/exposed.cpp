#include "exposed.h"

#include "engine/members/describe.h"
#include "world/base_init_data.h"

void ExposeWorld() {
    engine::Describe<BaseInitData>("BaseInitData")
        .Constructor<>()
        .Field<&BaseInitData::CRID>("CRID")
        .Field<&BaseInitData::PlaneID>("PlaneID")
        .Field<&BaseInitData::ExcelID>("ExcelID")
        .Field<&BaseInitData::Name>("Name")
        .Field<&BaseInitData::MoveLayerMode>("MoveLayerMode")
        .Method<&BaseInitData::IsFlyMove>("IsFlyMove");
}
