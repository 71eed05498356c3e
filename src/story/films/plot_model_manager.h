#pragma once

#include <memory>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

struct CFilmresChange;

// Knows in which clips of films the player's own figure takes the place of an actor.
class CPlotModelManager final : public engine::Component {
 public:
    // The manager that was made last.
    static engine::Ref<CPlotModelManager>& Instance();

    void Awake() override { Instance() = this; }
    void Start() override;
    void OnDestroy() override;
    // Reads the tables, once they are loaded.
    void Initialize();

    // The changes of each clip, by its id.
    engine::OrderedMap<int, std::vector<std::shared_ptr<CFilmresChange>>> FilmChanges;
};
