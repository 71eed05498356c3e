#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/navigation/navigation_agent.h"

namespace engine {

void ExposeNavigation() {
    Describe<NavigationMesh>("NavigationMesh")
        .Base<Component>()
        .Field<&NavigationMesh::CellSize>("CellSize", AtLeast(0.01));
    Describe<NavigationArea>("NavigationArea").Base<Component>().Field<&NavigationArea::Area>();
    Describe<NavigationLink>("NavigationLink")
        .Base<Component>()
        .Fields<&NavigationLink::End, &NavigationLink::BothWays>();
    Describe<NavigationAgent>("NavigationAgent")
        .Base<Component>()
        .Fields<&NavigationAgent::Speed, &NavigationAgent::Acceleration, &NavigationAgent::AngularSpeed,
                &NavigationAgent::StoppingDistance, &NavigationAgent::AutoBraking, &NavigationAgent::AutoRepath,
                &NavigationAgent::BaseOffset, &NavigationAgent::WritesPosition, &NavigationAgent::WritesRotation,
                &NavigationAgent::AreaMask, &NavigationAgent::Avoidance, &NavigationAgent::AvoidancePriority,
                &NavigationAgent::Height, &NavigationAgent::CrossesLinks>()
        .Properties<&NavigationAgent::OnMesh, &NavigationAgent::PathPending, &NavigationAgent::RemainingDistance>()
        .Methods<&NavigationAgent::SetDestination, &NavigationAgent::Stop, &NavigationAgent::Move,
                 &NavigationAgent::FindPath>();
}

}  // namespace engine
