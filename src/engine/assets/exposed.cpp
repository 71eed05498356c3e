#include "engine/exposed.h"

#include "engine/assets/text_asset.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeAssets() {
    Describe<Asset>("Asset").Base<Object>().Transient<&Asset::Name>();
    Describe<TextAsset>("TextAsset").Base<Asset>().Property<&TextAsset::Text>().ReadOnly<&TextAsset::Bytes>();
}

}  // namespace engine
