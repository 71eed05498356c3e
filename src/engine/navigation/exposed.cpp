#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/navigation/navigation_agent.h"

namespace engine {

void ExposeNavigation() {
    Describe<NavigationMesh>("NavigationMesh")
        .Base<Component>()
        .Field<&NavigationMesh::CellSize>("CellSize", AtLeast(0.01));
    Describe<NavigationArea>("NavigationArea").Base<Component>().Field<&NavigationArea::Area>("Area");
    Describe<NavigationLink>("NavigationLink")
        .Base<Component>()
        .Field<&NavigationLink::End>("End")
        .Field<&NavigationLink::BothWays>("BothWays");
    Describe<NavigationAgent>("NavigationAgent")
        .Base<Component>()
        .Field<&NavigationAgent::Speed>("Speed")
        .Field<&NavigationAgent::Acceleration>("Acceleration")
        .Field<&NavigationAgent::AngularSpeed>("AngularSpeed")
        .Field<&NavigationAgent::StoppingDistance>("StoppingDistance")
        .Field<&NavigationAgent::AutoBraking>("AutoBraking")
        .Field<&NavigationAgent::AutoRepath>("AutoRepath")
        .Field<&NavigationAgent::BaseOffset>("BaseOffset")
        .Field<&NavigationAgent::WritesPosition>("WritesPosition")
        .Field<&NavigationAgent::WritesRotation>("WritesRotation")
        .Field<&NavigationAgent::AreaMask>("AreaMask")
        .Field<&NavigationAgent::Avoidance>("Avoidance")
        .Field<&NavigationAgent::AvoidancePriority>("AvoidancePriority")
        .Field<&NavigationAgent::Height>("Height")
        .Field<&NavigationAgent::CrossesLinks>("CrossesLinks")
        .Property<&NavigationAgent::OnMesh>("OnMesh")
        .Property<&NavigationAgent::PathPending>("PathPending")
        .Property<&NavigationAgent::RemainingDistance>("RemainingDistance")
        .Method<&NavigationAgent::SetDestination>("SetDestination")
        .Method<&NavigationAgent::Stop>("Stop")
        .Method<&NavigationAgent::Move>("Move")
        .Method<&NavigationAgent::FindPath>("FindPath");
}

}  // namespace engine
