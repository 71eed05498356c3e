#include "actors/slow_motion.h"

#include "actors/agent.h"
#include "core/ioo.h"
#include "engine/objects/app.h"
#include "shell/game_manager.h"
#include "story/films/movie_plot_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

struct SlowMotion {
    engine::Ref<const Agent> Boss;
};

// A player who leaves the scene waits in game time for the next one.
bool IsBeingLeft(const CSceneManager& scene) {
    auto game = Ioo::GameManager();
    return !scene.isInGame() || (game && game->HasLeftWorld());
}

}  // namespace

void SlowDown(const Agent& boss, float timeScale) {
    if (boss.SceneMng->UserInfo()->GetMoviePlotManager->IsMoviePlot || IsBeingLeft(*boss.SceneMng)) return;
    engine::Single<SlowMotion>().Boss = &boss;
    engine::App::Get().Clock.TimeScale = timeScale;
}

engine::Ref<const Agent> SlowingBoss() {
    return engine::Single<SlowMotion>().Boss;
}

void EndSlowMotion() {
    engine::Single<SlowMotion>().Boss = nullptr;
    engine::App::Get().Clock.TimeScale = 1;
}
