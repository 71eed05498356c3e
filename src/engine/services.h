#pragma once

namespace engine {

class App;

// The parts of the engine that work in every frame, in the order in which they run within a phase.
void AddServices(App& app);

}  // namespace engine
