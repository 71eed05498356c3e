// The base of scene objects, components and assets, and their destruction.
#pragma once

#include <string>

#include "engine/base/ref.h"

namespace engine {

class Object : public Referable {
 public:
    Object();
    Object(const Object&) = delete;
    virtual ~Object();

    // Never used twice in a run.
    int InstanceId() const { return m_InstanceId; }
    // What texts show of the object: "name (Class)".
    virtual std::string Describe() const;

    // Whether the destruction was asked for; it is carried out at the end of the frame.
    bool DestroyRequested() const { return m_DestroyRequested; }

 protected:
    // Carries the destruction out. First all that goes with the object hears of it, and can still be read: who was
    // running hears OnDisable, who has ever been awake OnDestroy. Then all references to it are dead. The App frees the
    // memory at the end of the frame.
    //
    // So whoever calls out can go on afterwards, but may count on nothing that it has not asked a `Ref` again: every
    // callback may destroy anything, also the caller and the objects above it.
    virtual void Dismantle() = 0;

    bool m_Dismantled = false;

 private:
    friend class App;
    friend void Destroy(const Ref<Object>& object);
    friend void DestroyNow(const Ref<Object>& object);

    int m_InstanceId;
    bool m_DestroyRequested = false;
};

// Destroys at the end of the frame; until then the object runs, is found and can be used. Harmless for an object that
// is gone.
void Destroy(const Ref<Object>& object);
// Destroys after seconds of game time, whatever the active flag does meanwhile.
void DestroyAfter(const Ref<Object>& object, float seconds);
// The object is gone when the call returns; callbacks run inside it.
void DestroyNow(const Ref<Object>& object);

}  // namespace engine
