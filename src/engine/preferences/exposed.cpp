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
        .OfTheRun<&Preferences::SetInt, &Preferences::SetFloat, &Preferences::SetText, &Preferences::Has,
                  &Preferences::Delete, &Preferences::Save>();
}

}  // namespace engine
