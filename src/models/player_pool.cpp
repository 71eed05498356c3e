/*
 * Builds, takes back and counts pooled instances, looking up the scene's pool anew on each call. A
 * missing pool is an ordinary case: building answers null, releasing destroys, and counting gives
 * zero.
 */
#include "models/player_pool.h"

#include "core/ioo.h"
#include "world/creation/pool_manage.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

// Null once the run is ending.
static CPoolManage::Pool PoolOfPlayers() {
    // Quitting is tested first, so the scene manager is not even asked for while the run ends.
    auto scene = engine::App::Get().Quitting() ? nullptr : Ioo::SceneManager();
    return scene ? scene->PoolMng->Player : nullptr;
}

void BuildPlayerInstance(const std::string& resourceName, std::function<void(const Ref<SceneObject>&)> answer) {
    auto pool = PoolOfPlayers();
    // Answers at once, so that the caller's callback is not left waiting.
    if (!pool) return answer(nullptr);
    auto deliver = [answer = std::move(answer)](const Ref<engine::Object>& instance, const engine::Value&) {
        answer(engine::As<SceneObject>(instance));
    };
    pool->BuildObj(resourceName, deliver, nullptr);
}

void ReleasePlayerInstance(const Ref<SceneObject>& instance) {
    auto pool = PoolOfPlayers();
    // A foreign instance must not reach ReleaseObj, hence the question about its origin first.
    if (pool && pool->HasHandedOut(instance))
        pool->ReleaseObj(instance);
    else
        engine::Destroy(instance);
}

int CountPlayerInstances(const std::string& resourceName) {
    auto pool = PoolOfPlayers();
    return pool ? pool->GetCurrentPrefabNum(resourceName, CNewSpawnPool::EResourceType::TypeAll) : 0;
}
