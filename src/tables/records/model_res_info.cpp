/*
 * Finds parts of a model below a given parent by the paths in its row, and switches a whole list
 * of them on or off. A missing parent or part gives null or leaves the list as it was.
 */
#include "tables/records/model_res_info.h"

#include "core/logger.h"
#include "engine/objects/app.h"

float CModelResInfo::GetDistance() const {
    return engine::App::Get().Random.Range(DeathMinDistance, DeathMaxdistance);
}

engine::Ref<engine::SceneObject> CModelResInfo::GetTargetObject(const engine::Ref<engine::SceneObject>& parent) const {
    if (!parent) {
        Logger::LogError("GetTargetObject  function:::Parent is null");
        return nullptr;
    }
    auto target = parent->Find(PathChangeRes);
    // The failure is only logged, so callers still have to test the result for null.
    if (!target) Logger::LogError("does not find Object which is path " + PathChangeRes);
    return target;
}

CModelResInfo::ObjectList CModelResInfo::AddTargetVisibleList(ObjectList list,
                                                              const engine::Ref<engine::SceneObject>& parent) const {
    if (!parent) return list;
    for (const std::string* path : {&TypeHead, &TypeBody, &TypeArm, &TypeOther}) {
        // A cell that is empty or "nul" means the model has no such part, so nothing is searched
        // for.
        if (IsNullResource(*path)) continue;
        if (auto part = parent->Find(*path)) list.push_back(part);
    }
    return list;
}

void CModelResInfo::ChangTargetListValue(const ObjectList& list, bool active) {
    for (const auto& object : list) {
        if (object) object->SetActive(active);
    }
}
