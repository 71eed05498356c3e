#include "core/timer.h"

#include <algorithm>

#include "engine/base/ref.h"
#include "engine/log/log.h"
#include "engine/lua/lua_value.h"
#include "engine/members/function_of.h"
#include "engine/objects/app.h"

namespace {

bool Contains(const std::vector<Timer::Handle>& timers, const Timer::Handle& timer) {
    return std::ranges::find(timers, timer) != timers.end();
}

}  // namespace

engine::Ref<Timer> Timer::Instance() {
    auto& m_Instance = engine::Single<engine::Ref<Timer>>();
    if (!m_Instance) {
        auto object = engine::SceneObject::Create("Timer_Instance");
        object->Survive();
        object->Marks = engine::SceneObject::NotEditable;
        m_Instance = object->Add<Timer>();
    }
    return m_Instance;
}

Timer::Handle Timer::AddTimer(float duration, int loop, engine::Callback<> call, bool beScale) {
    if (!call.Target()) throw std::invalid_argument("a timer needs a function to call, found none");
    auto timer = std::make_shared<TimerProc>(TimerProc{duration, duration, loop, beScale, std::move(call)});
    addList.push_back(timer);
    return timer;
}

void Timer::ResetTimer(const Handle& timer, float duration, int loop, engine::Callback<> call, bool beScale) {
    engine::Need(timer) = {duration, duration, loop, beScale, std::move(call)};
    if (timer == m_Calling) m_Calling = nullptr;
    if (!Contains(list, timer) && !Contains(addList, timer)) addList.push_back(timer);
}

void Timer::StopTimer(const Handle& proc) {
    delList.push_back(proc);
}

void Timer::StopAllTimer() {
    delList.insert(delList.end(), list.rbegin(), list.rend());
}

void Timer::Yield(int frame, engine::Callback<> action) {
    StartRoutine(CountFrames(frame, std::move(action)));
}

engine::Routine Timer::CountFrames(int frame, engine::Callback<> action) {
    for (; frame >= 1; --frame) co_await engine::NextFrame();
    action();
}

void Timer::WaitEndOfFrame(engine::Callback<> action) {
    StartRoutine(CallAtFrameEnd(std::move(action)));
}

engine::Routine Timer::CallAtFrameEnd(engine::Callback<> action) {
    co_await engine::EndOfFrame();
    action();
}

void Timer::Update() {
    OnUpdate(engine::App::Get().Clock.Delta());
}

void Timer::OnUpdate(float deltaTime) {
    list.insert(list.end(), addList.begin(), addList.end());
    addList.clear();
    for (const Handle& timer : delList) {
        // A script's function may hold the handle, and the two would keep each other for ever.
        if (std::erase(list, timer)) timer->Call = [] {};
    }
    delList.clear();

    float realDelta = engine::App::Get().Clock.UnscaledDelta();
    for (size_t i = 0; i < list.size(); ++i) {
        Handle timer = list[i];
        // An earlier timer's call may have stopped this one.
        if (!Contains(delList, timer)) Advance(timer, deltaTime, realDelta);
    }
}

void Timer::Advance(const Handle& timer, float deltaTime, float realDelta) {
    timer->SubTime(deltaTime, realDelta);
    if (!(timer->time <= 0)) return;
    m_Calling = timer;
    try {
        engine::Need(timer->Call.Target());
        engine::Callback<> call = timer->Call;
        // Called as a callback, a script would report its error and keep it from us.
        auto* script = dynamic_cast<const engine::LuaTarget*>(call.Target().get());
        script ? void(script->Function->CallOrThrow()) : call();
    } catch (const std::exception& exception) {
        delList.push_back(timer);
        engine::LogError(std::string("timer call exception: ") + exception.what());
        return;
    }
    if (!std::exchange(m_Calling, nullptr)) return;
    // The rest of the old duration counts for the new one, so that repeated calls keep their schedule.
    if (timer->loop != 0) timer->time += timer->duration;
    // Real time also passes in a pause, which is not made up for.
    if (!timer->beScale && timer->time <= -timer->duration) timer->time = timer->duration;
    if (timer->loop > 0) --timer->loop;
    // A timer also ends when the object that it calls is gone.
    if (timer->loop == 0 || !timer->Call) delList.push_back(timer);
}

void Timer::OnDestroy() {
    list.clear();
    addList.clear();
    delList.clear();
}
