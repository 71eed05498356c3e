#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/objects/app.h"
#include "engine/preferences/preferences.h"

namespace engine {

namespace {

// Scripts use the run's preferences without holding them: Preferences.GetInt("key", 1)
template <auto Method>
struct OfTheRun;
template <class R, class... A, R (Preferences::*Method)(A...)>
struct OfTheRun<Method> {
    static R Call(A... arguments) { return (Single<Preferences>().*Method)(arguments...); }
};
template <class R, class... A, R (Preferences::*Method)(A...) const>
struct OfTheRun<Method> {
    static R Call(A... arguments) { return (Single<Preferences>().*Method)(arguments...); }
};

}  // namespace

void ExposePreferences() {
    Describe<Preferences>("Preferences")
        .Method<&OfTheRun<&Preferences::GetInt>::Call>("GetInt", {0})
        .Method<&OfTheRun<&Preferences::GetFloat>::Call>("GetFloat", {0.0f})
        .Method<&OfTheRun<&Preferences::GetText>::Call>("GetText", {""})
        .Method<&OfTheRun<&Preferences::SetInt>::Call>("SetInt")
        .Method<&OfTheRun<&Preferences::SetFloat>::Call>("SetFloat")
        .Method<&OfTheRun<&Preferences::SetText>::Call>("SetText")
        .Method<&OfTheRun<&Preferences::Has>::Call>("Has")
        .Method<&OfTheRun<&Preferences::Delete>::Call>("Delete")
        .Method<&OfTheRun<&Preferences::Save>::Call>("Save");
}

}  // namespace engine
