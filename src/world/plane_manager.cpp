/*
 * Awake lowers the loaded flag and subscribes to the event that raises it; OnDestroy removes the
 * same handler so that the dispatcher does not keep it.
 */
#include "world/plane_manager.h"

#include "core/event_dispatcher.h"
#include "core/events.h"

void CPlaneManager::Awake() {
    IsLoadPlayerFinish = false;
    EventDispatcher::AddEventListener<>(Events::PlaneEvent::PlayerLoadFinish,
                                        {this, &CPlaneManager::OnPlayerLoadFinish});
}

void CPlaneManager::OnDestroy() {
    EventDispatcher::RemoveEventListener<>(Events::PlaneEvent::PlayerLoadFinish,
                                           {this, &CPlaneManager::OnPlayerLoadFinish});
}
