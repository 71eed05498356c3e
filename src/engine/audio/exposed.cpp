#include "engine/exposed.h"

#include "engine/audio/audio_source.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeAudio() {
    Describe<Sound>("Sound").Base<Asset>().Property<[](Sound& sound) { return sound.Length; }>("Length");
    Describe<AudioListener>("AudioListener").Base<Component>();
    Describe<AudioSource>("AudioSource")
        .Base<Component>()
        .Field<&AudioSource::Clip>()
        .AuthoredProperty<&AudioSource::Volume, &AudioSource::SetVolume>()
        .Fields<&AudioSource::Pitch, &AudioSource::Loops, &AudioSource::Spread, &AudioSource::SpatialBlend,
                &AudioSource::MaxDistance>()
        .Property<&AudioSource::IsPlaying>()
        .Methods<&AudioSource::Play, &AudioSource::Pause, &AudioSource::Resume, &AudioSource::Stop>();
}

}  // namespace engine
