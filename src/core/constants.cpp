#include "core/constants.h"

#include "core/event_dispatcher.h"
#include "core/events.h"

void Constants::SetShowVersion(bool show) {
    m_ShowVersion = show;
    EventDispatcher::TriggerEvent(Events::GameVersionEvent::ShowVersion, show);
}

std::shared_ptr<Const::BattleModes> Const::BattleModeDic() {
    return m_BattleModeDic = std::make_shared<BattleModes>(
               BattleModes{{int16_t(1), 10}, {int16_t(2), 11}, {int16_t(4), 12}, {int16_t(32), 13}});
}
