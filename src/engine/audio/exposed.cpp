#include "engine/exposed.h"

#include "engine/audio/audio_source.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeAudio() {
    Describe<Sound>("Sound").Base<Asset>().Property<[](Sound& sound) { return sound.Length; }>("Length");
    Describe<AudioListener>("AudioListener").Base<Component>();
    Describe<AudioSource>("AudioSource")
        .Base<Component>()
        .Field<&AudioSource::Clip>("Clip")
        .AuthoredProperty<&AudioSource::Volume, &AudioSource::SetVolume>("Volume")
        .Field<&AudioSource::Pitch>("Pitch")
        .Field<&AudioSource::Loops>("Loops")
        .Field<&AudioSource::Spread>("Spread")
        .Field<&AudioSource::SpatialBlend>("SpatialBlend")
        .Field<&AudioSource::MaxDistance>("MaxDistance")
        .Property<&AudioSource::IsPlaying>("IsPlaying")
        .Method<&AudioSource::Play>("Play")
        .Method<&AudioSource::Pause>("Pause")
        .Method<&AudioSource::Resume>("Resume")
        .Method<&AudioSource::Stop>("Stop");
}

}  // namespace engine
