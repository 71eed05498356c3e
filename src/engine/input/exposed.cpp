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
        .Property<[] { return Single<Input>().Touches(); }>("Touches")
        .Property<[] { return Single<Input>().PointerPosition(); }>("PointerPosition")
        .Method<[](Key key) { return Single<Input>().WentDown(key); }>("WentDown")
        .Method<[](Key key) { return Single<Input>().WentUp(key); }>("WentUp");
    Describe<Screen>("Screen")
        .Property<[] { return Single<Screen>().Width; }>("Width")
        .Property<[] { return Single<Screen>().Height; }>("Height")
        .Method<[](int width, int height, bool fullScreen) { Single<Screen>().SetSize(width, height, fullScreen); }>(
            "SetSize");
}

}  // namespace engine
