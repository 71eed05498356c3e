#include "engine/exposed.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeInput() {
    DescribeEnum<TouchPhase>("TouchPhase");
    DescribeEnum<Key>("Key");
    Describe<Touch>("Touch").MadeByScripts().Fields<&Touch::FingerId, &Touch::Position, &Touch::Phase>();
    Describe<Input>("Input")
        // Scripts may keep the list, so they get a copy.
        .Property<[] { return Single<Input>().Touches(); }>("Touches")
        .PropertyOfTheRun<&Input::PointerPosition>()
        .OfTheRun<&Input::WentDown, &Input::WentUp>();
    Describe<Screen>("Screen")
        .Property<[] { return Single<Screen>().Width; }>("Width")
        .Property<[] { return Single<Screen>().Height; }>("Height")
        .OfTheRun<&Screen::SetSize>();
}

}  // namespace engine
