#include "engine/exposed.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeInput() {
    DescribeEnum<TouchPhase>("TouchPhase");
    DescribeEnum<Key>("Key");
    Describe<Touch>("Touch")
        .MadeByScripts()
        .Field<&Touch::FingerId>("FingerId")
        .Field<&Touch::Position>("Position")
        .Field<&Touch::Phase>("Phase");
    Describe<Input>("Input")
        // A copy: scripts may keep it.
        .Property<[] { return Single<Input>().Touches(); }>("Touches")
        .PropertyOfTheRun<&Input::PointerPosition>("PointerPosition")
        .OfTheRun<&Input::WentDown>("WentDown")
        .OfTheRun<&Input::WentUp>("WentUp");
    Describe<Screen>("Screen")
        .Property<[] { return Single<Screen>().Width; }>("Width")
        .Property<[] { return Single<Screen>().Height; }>("Height")
        .OfTheRun<&Screen::SetSize>("SetSize");
}

}  // namespace engine
