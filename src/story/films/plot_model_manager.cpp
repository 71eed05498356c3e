/*
 * Groups the rows of CFilmresChange by clip once the tables have loaded; Start subscribes
 * Initialize to that event and OnDestroy takes it off again.
 */
#include "story/films/plot_model_manager.h"

#include "engine/objects/app.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/filmdata_info.h"

engine::Ref<CPlotModelManager>& CPlotModelManager::Instance() {
    return engine::Single<engine::Ref<CPlotModelManager>>();
}

void CPlotModelManager::Start() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CPlotModelManager::Initialize};
}

void CPlotModelManager::OnDestroy() {
    DataTableManager::Instance().OnFinishLoadTable -= {this, &CPlotModelManager::Initialize};
}

void CPlotModelManager::Initialize() {
    // The first row of a clip makes its list and later rows join it, so a clip without changes has
    // no entry.
    for (const auto& [key, row] : Rows<CFilmresChange>()) FilmChanges[row->PlotClipId].push_back(row);
}
