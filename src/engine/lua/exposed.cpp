/*
 * Describes class infos and enum values for scripts under the names "Type" and "Enum", hidden, so
 * that ExposeClasses makes no global tables for them.
 */
#include "engine/exposed.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeLua() {
    Describe<ClassInfo>("Type").Hidden().Text<&ClassInfo::Title>().ReadOnly<&ClassInfo::Name>();
    Describe<EnumValue>("Enum")
        .Hidden()
        .Text<[](const EnumValue& value) { return Value(value).ToText(); }>()
        .ReadOnly<&EnumValue::Number>()
        .Property<[](const EnumValue& value) { return Value(value).ToText(); }>("Name");
}

}  // namespace engine
