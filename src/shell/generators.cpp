/*
 * Makes an object from the prefab of the same name unless an active one bears that name, so coming
 * back to a scene adds no second copy.
 */
#include "shell/generators.h"

#include "core/constants.h"
#include "core/tools/utility.h"

static void MakeObject(const std::string& name) {
    if (!engine::FindActive(name)) Utility::Instantiate(CConstDefine::ResourcePrefabStr + name, nullptr, name);
}

void GlobalGenerator::Start() {
    MakeObject(CConstDefine::GameManagerStr);
}

void UpdateGenerator::Awake() {
    MakeObject("UpdateManager");
}
