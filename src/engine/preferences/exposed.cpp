#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/objects/app.h"
#include "engine/preferences/preferences.h"

namespace engine {

void ExposePreferences() {
    Describe<Preferences>("Preferences")
        .OfTheRun<&Preferences::GetInt>("GetInt", {0})
        .OfTheRun<&Preferences::GetFloat>("GetFloat", {0.0f})
        .OfTheRun<&Preferences::GetText>("GetText", {""})
        .OfTheRun<&Preferences::SetInt>("SetInt")
        .OfTheRun<&Preferences::SetFloat>("SetFloat")
        .OfTheRun<&Preferences::SetText>("SetText")
        .OfTheRun<&Preferences::Has>("Has")
        .OfTheRun<&Preferences::Delete>("Delete")
        .OfTheRun<&Preferences::Save>("Save");
}

}  // namespace engine
