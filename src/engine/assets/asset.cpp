/*
 * Keeps each asset's index in step with the app's list, so that removal needs no search.
 */
#include "engine/assets/asset.h"

#include "engine/members/class_info.h"
#include "engine/objects/app.h"

namespace engine {

Asset::Asset() : m_Index(App::Get().m_Assets.size()) {
    App::Get().m_Assets.emplace_back(this);
}

std::string Asset::Describe() const {
    return Name + " (" + ClassName(typeid(*this)) + ")";
}

void Asset::Dismantle() {
    if (m_Dismantled) return;
    m_Dismantled = true;
    CutReferences();
    App& app = App::Get();
    std::unique_ptr<Asset> last = std::move(app.m_Assets.back());
    app.m_Assets.pop_back();
    // The last asset fills the gap: of five, removing index 1 moves the one at 4 there.
    if (last.get() != this) {
        last->m_Index = m_Index;
        last.swap(app.m_Assets[m_Index]);
    }
    app.m_Graveyard.push_back(std::move(last));
}

}  // namespace engine
